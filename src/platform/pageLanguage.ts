/** Phones take the language from the system. */
export function showLanguage(_tag: string): void {}
