/** By language, then by interface language or "default". Beside the languages there is an entry "version". */
export type NameTable = { readonly [language: string]: { readonly [code: string]: string | undefined } | undefined }
