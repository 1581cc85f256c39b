/** A message of a community to its members. */
export interface News {
  id: string
  /** By interface language. */
  text: Record<string, string>
  image: string
}
