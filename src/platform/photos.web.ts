import type { Photo } from './photos'

async function measure(address: string): Promise<HTMLImageElement> {
  const image = new Image()
  image.src = address
  await image.decode()
  return image
}

export function pickPhoto(): Promise<Photo | 'cancelled'> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*', hidden: true })
  // On iPhones, an element outside the page may be gone before the user has found a photo.
  document.body.append(input)
  return new Promise<Photo | 'cancelled'>((resolve, reject) => {
    input.oncancel = () => resolve('cancelled')
    input.onchange = () => {
      const file = input.files?.[0]
      if (!file) return resolve('cancelled')
      const address = URL.createObjectURL(file)
      measure(address).then(({ naturalWidth, naturalHeight }) => {
        resolve({ address, width: naturalWidth, height: naturalHeight })
      }, reject)
    }
    input.click()
  }).finally(() => input.remove())
}

/** A browser's choice goes with the page. */
export const findLatePhoto = async (): Promise<string | undefined> => undefined

export async function resizePhoto(
  address: string,
  { width, height, quality = 0.8 }: { width?: number; height?: number; quality?: number },
): Promise<string> {
  const image = await measure(address)
  const { naturalWidth, naturalHeight } = image
  const canvas = document.createElement('canvas')
  canvas.width = width ?? (height ? (height * naturalWidth) / naturalHeight : naturalWidth)
  canvas.height = height ?? (canvas.width * naturalHeight) / naturalWidth
  canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height)
  return new Promise((resolve, reject) =>
    canvas.toBlob(
      (blob) => (blob ? resolve(URL.createObjectURL(blob)) : reject(new Error('The photo can’t be made smaller'))),
      'image/jpeg',
      quality,
    ),
  )
}

/** They go with the page. */
export async function deletePhotos(): Promise<void> {}
