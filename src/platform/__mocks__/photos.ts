const photo = { address: 'file:///cache/photo.jpg', width: 4000, height: 3000 }

export const pickPhoto = jest.fn(async () => photo)
export const findLatePhoto = jest.fn(async (): Promise<string | undefined> => undefined)
export const resizePhoto = jest.fn(async (address: string) => address)
export const deletePhotos = jest.fn(async () => {})
