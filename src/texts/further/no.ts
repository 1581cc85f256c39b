/*
 * Presents the Norwegian texts as the table of no.json plus a set of further strings, the latter
 * typed so that misspelt keys are caught when compiling.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../no.json'

/**
 * "Lim den" takes "den" from "Lenken" in the copied message, so the two must agree. The match name
 * is inflected like a Norwegian noun, with the definite ending "-en" after "denne", so a plain
 * search and replace of the name must keep that ending. The user is addressed as "du".
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Lenken er kopiert',
  BRANCH_LINK__PASTE_LINK: 'Lim den inn i en melding til personen du vil invitere.',
  EMOJI_CATEGORY__PEOPLE: 'Mennesker',
  EMOJI_CATEGORY__NATURE: 'Natur',
  EMOJI_CATEGORY__FOOD: 'Mat',
  EMOJI_CATEGORY__ACTIVITIES: 'Aktiviteter',
  EMOJI_CATEGORY__TRAVEL: 'Reise',
  EMOJI_CATEGORY__OBJECTS: 'Gjenstander',
  EMOJI_CATEGORY__SYMBOLS: 'Symboler',
  EMOJI_CATEGORY__FLAGS: 'Flagg',
  KEYBOARD__SPACE: 'Mellomrom',
  BUTTON__RECORD: 'Ta opp',
  BUTTON__PLAY_SLOWLY: 'Spill av sakte',
  BUTTON__PLAY_RECORDING: 'Spill av opptaket',
  TITLE__PLAYBACK_POSITION: 'Avspillingsposisjon',
  GLOBAL__WOMAN: 'Kvinne',
  GLOBAL__MAN: 'Mann',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Du er allerede påmeldt',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Du har allerede meldt deg på denne utfordringen.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Du kan ikke lenger bli med i denne DuzuDuveren.',
  ALERT_RECORDING__NO_MICROPHONE: 'Mikrofonen er ikke tilgjengelig.',
}
