/** One meaning, with its name in each language by the app's codes. */
export interface Sense {
  id: string
  pos: string
  names: Record<string, string>
  /** Other forms of the names, which also lead here: "eats, eating". */
  forms?: Record<string, string>
  definition?: string
  example?: string
  variants?: string[]
  /** Which machine made a name. */
  machines?: Record<string, string>
  /** "Essential" when absent. */
  dictionary?: string
  picture?: true
}
