type Names<Parts> = Parts extends readonly [infer First, ...infer Rest] ? keyof First | Names<Rest> : never
type NamesInTwo<Parts> = Parts extends readonly [infer First, ...infer Rest]
  ? Extract<keyof First, Names<Rest>> | NamesInTwo<Rest>
  : never
type Joined<Parts> = Parts extends readonly [infer First, ...infer Rest] ? First & Joined<Rest> : unknown

/**
 * Puts a large service together from one file of operations per area. A name that stands in two files is a type error,
 * since one of the two would hide the other.
 */
export const joinOperations = <Parts extends readonly object[]>(
  parts: readonly [...Parts] &
    ([NamesInTwo<Parts>] extends [never] ? unknown : { standsInTwoFiles: NamesInTwo<Parts> }),
) => Object.assign({}, ...parts) as Joined<Parts>
