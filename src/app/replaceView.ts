// Only browsers lose clicks and the focus.
export const replaceView = async (replace: (restoreFocus: () => void) => void) => replace(() => {})
