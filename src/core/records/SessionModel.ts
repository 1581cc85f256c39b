import { defineRecord, field } from '../record'

/**
 * Trainings finished in a course on one day. `date` is the midnight that starts the day. A new course begins with eleven
 * days that have one each, today included.
 */
export class SessionModel extends defineRecord(
  field('id', 'ID', 1),
  field('date', 'Date', () => Date.now()),
  field('sessionCount', 'SessionCount', 1),
) {}
