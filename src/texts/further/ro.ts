/*
 * Ships the Romanian table of ro.json and the further texts as one module, where the annotation
 * allows gaps but no keys unknown to default.ts.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../ro.json'

/**
 * "Lipește-l" depends on "Linkul" in the copied message for its pronoun. The sign-up title and the
 * start of its text share "Te-ai înscris deja", a form that does not vary with the user's gender,
 * so a rewording belongs in both. The user is addressed in the informal singular.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Linkul a fost copiat',
  BRANCH_LINK__PASTE_LINK: 'Lipește-l într-un mesaj către persoana pe care vrei să o inviți.',
  EMOJI_CATEGORY__PEOPLE: 'Oameni',
  EMOJI_CATEGORY__NATURE: 'Natură',
  EMOJI_CATEGORY__FOOD: 'Mâncare',
  EMOJI_CATEGORY__ACTIVITIES: 'Activități',
  EMOJI_CATEGORY__TRAVEL: 'Călătorii',
  EMOJI_CATEGORY__OBJECTS: 'Obiecte',
  EMOJI_CATEGORY__SYMBOLS: 'Simboluri',
  EMOJI_CATEGORY__FLAGS: 'Steaguri',
  KEYBOARD__SPACE: 'Spațiu',
  BUTTON__RECORD: 'Înregistrează',
  BUTTON__PLAY_SLOWLY: 'Redă încet',
  BUTTON__PLAY_RECORDING: 'Redă înregistrarea',
  TITLE__PLAYBACK_POSITION: 'Poziția redării',
  GLOBAL__WOMAN: 'Femeie',
  GLOBAL__MAN: 'Bărbat',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Te-ai înscris deja',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Te-ai înscris deja la această provocare.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Nu mai poți intra în acest DuzuDuver.',
  ALERT_RECORDING__NO_MICROPHONE: 'Microfonul nu este disponibil.',
}
