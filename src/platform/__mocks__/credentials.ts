const entries = new Map<string, { username: string; password: string }>()

export const setCredentials = async (server: string, username: string, password: string) =>
  void entries.set(server, { username, password })
export const getCredentials = async (server: string) => entries.get(server) ?? null
export const areCredentialsLost = async (server: string) => !entries.has(server)
export const resetCredentials = async (server: string) => void entries.delete(server)
