import { defineRecord, field } from '../record'

/** A course that counts for a league, with the user's points in it. */
export class CourseModel extends defineRecord(
  field('id', 'ID', 1),
  field('leagueId', 'LeagueId', ''),
  field('language', 'Language', ''),
  field('title', 'Title', ''),
  field('score', 'Score', 0),
) {}
