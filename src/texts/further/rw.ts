/*
 * Furnishes the Kinyarwanda table from rw.json along with the further texts, each under its own
 * export name.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../rw.json'

/**
 * The prefix in "Rishyire" agrees with the noun class of "Ihuza" in the copied message, so a
 * different word for the link would change the verb as well. "Umva ijwi wafashe" repeats the noun
 * and verb of "Fata ijwi", which makes clear that the playback button plays what the record button
 * captured.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Ihuza ryakoporowe',
  BRANCH_LINK__PASTE_LINK: 'Rishyire mu butumwa woherereza uwo ushaka gutumira.',
  EMOJI_CATEGORY__PEOPLE: 'Abantu',
  EMOJI_CATEGORY__NATURE: 'Ibidukikije',
  EMOJI_CATEGORY__FOOD: 'Ibiryo',
  EMOJI_CATEGORY__ACTIVITIES: 'Ibikorwa',
  EMOJI_CATEGORY__TRAVEL: 'Ingendo',
  EMOJI_CATEGORY__OBJECTS: 'Ibintu',
  EMOJI_CATEGORY__SYMBOLS: 'Ibimenyetso',
  EMOJI_CATEGORY__FLAGS: 'Amabendera',
  KEYBOARD__SPACE: 'Akanya',
  BUTTON__RECORD: 'Fata ijwi',
  BUTTON__PLAY_SLOWLY: 'Umva buhoro',
  BUTTON__PLAY_RECORDING: 'Umva ijwi wafashe',
  TITLE__PLAYBACK_POSITION: 'Aho bigeze',
  GLOBAL__WOMAN: 'Umugore',
  GLOBAL__MAN: 'Umugabo',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Wamaze kwiyandikisha',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Wamaze kwiyandikisha muri iri rushanwa.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Ntugishobora kwinjira muri iyi DuzuDuver.',
  ALERT_RECORDING__NO_MICROPHONE: 'Mikoro ntiboneka.',
}
