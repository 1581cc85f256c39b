/*
 * Serves the Indonesian table of id.json and the further texts from one module, so both parts of
 * the language are imported together.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../id.json'

/**
 * "Tempelkan" leaves out its object, so the paste text makes sense only with the link already
 * mentioned, as BRANCH_LINK__LINK_COPIED does. The user is "kamu", the informal form, in each
 * sentence that names them. "Putar rekaman" takes up "Rekam", which links the playback button to
 * the record button.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Tautan disalin',
  BRANCH_LINK__PASTE_LINK: 'Tempelkan di pesan untuk orang yang ingin kamu undang.',
  EMOJI_CATEGORY__PEOPLE: 'Orang',
  EMOJI_CATEGORY__NATURE: 'Alam',
  EMOJI_CATEGORY__FOOD: 'Makanan',
  EMOJI_CATEGORY__ACTIVITIES: 'Aktivitas',
  EMOJI_CATEGORY__TRAVEL: 'Perjalanan',
  EMOJI_CATEGORY__OBJECTS: 'Benda',
  EMOJI_CATEGORY__SYMBOLS: 'Simbol',
  EMOJI_CATEGORY__FLAGS: 'Bendera',
  KEYBOARD__SPACE: 'Spasi',
  BUTTON__RECORD: 'Rekam',
  BUTTON__PLAY_SLOWLY: 'Putar pelan',
  BUTTON__PLAY_RECORDING: 'Putar rekaman',
  TITLE__PLAYBACK_POSITION: 'Posisi pemutaran',
  GLOBAL__WOMAN: 'Perempuan',
  GLOBAL__MAN: 'Laki-laki',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Sudah mendaftar',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Kamu sudah mendaftar untuk tantangan ini.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Kamu tidak bisa lagi bergabung ke DuzuDuver ini.',
  ALERT_RECORDING__NO_MICROPHONE: 'Mikrofon tidak tersedia.',
}
