/*
 * Exposes the German texts as table, taken whole from de.json, and further, an object literal that
 * the compiler compares with the keys of default.ts.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../de.json'

/**
 * "Füge ihn" takes its masculine pronoun from "Link" in the copied message, so the two entries
 * have to be changed together. The user is addressed as "du". BUTTON__RECORD and
 * BUTTON__PLAY_RECORDING share the stem of "Aufnehmen" and "Aufnahme", which ties the playback
 * button to the recording one.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Link kopiert',
  BRANCH_LINK__PASTE_LINK: 'Füge ihn in eine Nachricht an die Person ein, die du einladen möchtest.',
  EMOJI_CATEGORY__PEOPLE: 'Menschen',
  EMOJI_CATEGORY__NATURE: 'Natur',
  EMOJI_CATEGORY__FOOD: 'Essen',
  EMOJI_CATEGORY__ACTIVITIES: 'Aktivitäten',
  EMOJI_CATEGORY__TRAVEL: 'Reisen',
  EMOJI_CATEGORY__OBJECTS: 'Gegenstände',
  EMOJI_CATEGORY__SYMBOLS: 'Symbole',
  EMOJI_CATEGORY__FLAGS: 'Flaggen',
  KEYBOARD__SPACE: 'Leertaste',
  BUTTON__RECORD: 'Aufnehmen',
  BUTTON__PLAY_SLOWLY: 'Langsam abspielen',
  BUTTON__PLAY_RECORDING: 'Aufnahme abspielen',
  TITLE__PLAYBACK_POSITION: 'Wiedergabeposition',
  GLOBAL__WOMAN: 'Frau',
  GLOBAL__MAN: 'Mann',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Schon angemeldet',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Du hast dich zu dieser Challenge schon angemeldet.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Bei diesem DuzuDuver kannst du nicht mehr mitspielen.',
  ALERT_RECORDING__NO_MICROPHONE: 'Das Mikrofon ist nicht verfügbar.',
}
