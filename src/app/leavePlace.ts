// Phones see to it themselves.
export const leavePlace = () => () => {}

export const released = async () => {}
