import { defineRecord, field, optional } from '../record'

/** How far a learner is with one word of a course. */
export class WordProgressModel extends defineRecord(
  field('id', 'ID', 1),
  field('wordId', 'WordID', 1),
  field('dueDate', 'DueDate', 1),
  field('phase', 'Phase', 1),
  field('wordPackage', 'Package', 1),
  optional('deactivated', 'Deactivated', false),
) {}
