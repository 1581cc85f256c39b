import { defineRecord, field } from '../record'
import { shared } from '../untrusted'

/** Gained and reachable points of one course. */
export class SkillsModel extends defineRecord(shared(field('gainedPoints', 'gainedPoints', 1)), {
  ...shared(field('totalPoints', 'totalPoints', 1)),
  show: (total: number) => Math.max(1, total || 1),
}) {}
