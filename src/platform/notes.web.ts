// A browser gives these a space of their own, apart from that of the databases.

export const readNote = async (key: string): Promise<string | null> => localStorage.getItem(key)

export const writeNote = async (key: string, text: string): Promise<void> => localStorage.setItem(key, text)

export const removeNote = async (key: string): Promise<void> => localStorage.removeItem(key)
