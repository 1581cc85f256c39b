const PLURAL = /\{\s*count\s*,\s*plural\s*,\s*one\s*\{([^{}]*)\}\s*other\s*\{([^{}]*)\}\s*\}/

export const isPlural = (text: string) => PLURAL.test(text)

/** `one` stands for exactly 1 in every language, as the texts are written: 21 days aren't "1 day". */
export function formatPlural(text: string, count: number): string {
  return text.replace(PLURAL, (_, one: string, other: string) =>
    (count === 1 ? one : other).replaceAll('#', String(count)),
  )
}
