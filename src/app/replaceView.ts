// Phones see to it themselves.
export const replaceView = async (replace: (restoreFocus: () => void) => void) => replace(() => {})
