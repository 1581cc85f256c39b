import type { FurtherTexts } from './default'

export { default as table } from '../sq.json'

export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Lidhja u kopjua',
  BRANCH_LINK__PASTE_LINK: 'Ngjite në një mesazh për personin që dëshiron të ftosh.',
  EMOJI_CATEGORY__PEOPLE: 'Njerëz',
  EMOJI_CATEGORY__NATURE: 'Natyrë',
  EMOJI_CATEGORY__FOOD: 'Ushqim',
  EMOJI_CATEGORY__ACTIVITIES: 'Aktivitete',
  EMOJI_CATEGORY__TRAVEL: 'Udhëtime',
  EMOJI_CATEGORY__OBJECTS: 'Objekte',
  EMOJI_CATEGORY__SYMBOLS: 'Simbole',
  EMOJI_CATEGORY__FLAGS: 'Flamuj',
  KEYBOARD__SPACE: 'Hapësirë',
  BUTTON__RECORD: 'Regjistro',
  BUTTON__PLAY_SLOWLY: 'Dëgjo ngadalë',
  BUTTON__PLAY_RECORDING: 'Dëgjo regjistrimin',
  TITLE__PLAYBACK_POSITION: 'Pozicioni i luajtjes',
  GLOBAL__WOMAN: 'Grua',
  GLOBAL__MAN: 'Burrë',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Je regjistruar tashmë',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Je regjistruar tashmë në këtë sfidë.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Nuk mund të hysh më në këtë DuzuDuver.',
  ALERT_RECORDING__NO_MICROPHONE: 'Mikrofoni nuk është i disponueshëm.',
}
