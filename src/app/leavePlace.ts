// Phones see to it themselves.
export const leavePlace = async () => () => {}
