import { defineFields, field } from '../record'
import { WordModel } from './WordModel'

/** A card or a zone of the drag exercise; those of one word share its pair id. */
export class DragNDropObjectModel extends defineFields(
  'set',
  field('id', 'id', 1),
  field('pairId', 'pairId', 1),
  field('word', 'word', () => new WordModel()),
) {}
