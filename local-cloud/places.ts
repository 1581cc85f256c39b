import path from 'node:path'

// In a module of their own: in one that an .mts file imports, __dirname is wrong.
export const sampleContent = path.join(__dirname, 'content')
export const rulesFile = path.join(__dirname, 'database.rules.json')
export const defaultData = path.join(__dirname, '..', '.cloud')
