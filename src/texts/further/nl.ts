/*
 * Returns the Dutch table of nl.json under the name table and keeps the further texts in an object
 * checked against the English keys.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../nl.json'

/**
 * "Plak hem" refers to "Link" in the copied message, so another noun there might call for "het"
 * instead. The user is addressed as "je". GLOBAL__MAN is spelled as in default.ts, since the Dutch
 * and English words coincide; the equal value is a translation and not an untranslated entry.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Link gekopieerd',
  BRANCH_LINK__PASTE_LINK: 'Plak hem in een bericht aan de persoon die je wilt uitnodigen.',
  EMOJI_CATEGORY__PEOPLE: 'Mensen',
  EMOJI_CATEGORY__NATURE: 'Natuur',
  EMOJI_CATEGORY__FOOD: 'Eten',
  EMOJI_CATEGORY__ACTIVITIES: 'Activiteiten',
  EMOJI_CATEGORY__TRAVEL: 'Reizen',
  EMOJI_CATEGORY__OBJECTS: 'Voorwerpen',
  EMOJI_CATEGORY__SYMBOLS: 'Symbolen',
  EMOJI_CATEGORY__FLAGS: 'Vlaggen',
  KEYBOARD__SPACE: 'Spatie',
  BUTTON__RECORD: 'Opnemen',
  BUTTON__PLAY_SLOWLY: 'Langzaam afspelen',
  BUTTON__PLAY_RECORDING: 'Opname afspelen',
  TITLE__PLAYBACK_POSITION: 'Afspeelpositie',
  GLOBAL__WOMAN: 'Vrouw',
  GLOBAL__MAN: 'Man',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Al aangemeld',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Je bent al aangemeld voor deze uitdaging.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Je kunt niet meer meedoen aan deze DuzuDuver.',
  ALERT_RECORDING__NO_MICROPHONE: 'De microfoon is niet beschikbaar.',
}
