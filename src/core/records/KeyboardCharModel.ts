import { defineFields, field } from '../record'

/** A key of the keyboard in writing exercises. */
export class KeyboardCharModel extends defineFields(
  'set',
  field('char', 'char', ''),
  field('key', 'key', 0),
  field('highlighted', 'highlighted', false),
) {}
