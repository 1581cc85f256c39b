// Phones see to it themselves.
export const leavePlace = async (leave: (findPlace: () => void) => void) => leave(() => {})
