const entries = new Map<string, string>()

export const getItem = async (group: string, key: string) => entries.get(`${group}/${key}`) ?? null
export const setItem = async (group: string, key: string, value: string) => void entries.set(`${group}/${key}`, value)
export const listKeys = async (group: string) =>
  [...entries.keys()].flatMap((key) => (key.startsWith(`${group}/`) ? key.slice(group.length + 1) : []))
export const removeItem = async (group: string, key: string) => void entries.delete(`${group}/${key}`)
export const changeItem = async (group: string, key: string, change: (value: string | null) => string) =>
  void entries.set(`${group}/${key}`, change(entries.get(`${group}/${key}`) ?? null))
