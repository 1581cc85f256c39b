import { defineFields, field } from '../record'
import { WordModel } from './WordModel'

export type MemoryCardType = 'image' | 'audio' | 'text'

/** A card of the memory game; the two cards of one word share its pair id. */
export class MemoryCardObjectModel extends defineFields(
  'set',
  field('id', 'id', 1),
  field('pairId', 'pairId', 1),
  field('type', 'type', () => undefined as unknown as MemoryCardType),
  field('word', 'word', () => new WordModel()),
) {}
