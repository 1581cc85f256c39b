export const isIos = (): boolean => false
