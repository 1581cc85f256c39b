const clamp = (value: number, max: number) => Math.min(Math.max(value, 0), max)

/** Red, green and blue; black when the digits are no number. */
function channels(digits: string) {
  const color = Number(`0x${digits}`)
  return [color >> 16, color >> 8, color].map((channel) => channel & 0xff)
}

export const ColorHelper = {
  /** Takes three digits too; a missing colour is white. */
  getRGBAStringFromHex(hex: string | null | undefined, alpha: number): string {
    const digits = (hex ?? 'FFFFFF').replace('#', '')
    const sixDigits = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits
    return `rgba(${channels(sixDigits).join(',')},${clamp(alpha, 1)})`
  },

  /** A positive amount lightens, a negative one darkens. */
  lightenDarkenColor(hex: string, amount: number): string {
    const shifted = channels(hex.replace(/^#/, '')).map((channel) => clamp(channel + amount, 255))
    return `#${shifted.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`
  },
}
