import type { CourseNode, CourseNodes } from './Course'
import type { Collections } from './documentChanges'

/** What a cloud has so far. */
export interface Published {
  /** By the database's parts. */
  database: Record<string, unknown>
  documents: Collections
}

export const courseIn = ({ database }: Published, language: unknown, title: unknown): CourseNode =>
  (database.Words as CourseNodes | null)?.[`${language}`]?.[`${title}`] ?? {}
