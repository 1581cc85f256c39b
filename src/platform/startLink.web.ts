export const isStartedByLink = async (): Promise<boolean> => location.search !== ''
