/*
 * Contains the Pashto further texts and passes on the table of ps.json, with both exports named as
 * in the other languages.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../ps.json'

/**
 * Full sentences end with "۔", a character distinct from the Latin full stop, so a check for
 * sentence ends must allow for it. The strings are stored in reading order, and the Latin name in
 * the match alert runs left to right inside the right-to-left sentence.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'لنک کاپي شو',
  BRANCH_LINK__PASTE_LINK: 'دا هغه چا ته واستوئ چي بلنه ورکول ورته غواړئ۔',
  EMOJI_CATEGORY__PEOPLE: 'خلک',
  EMOJI_CATEGORY__NATURE: 'طبيعت',
  EMOJI_CATEGORY__FOOD: 'خواړه',
  EMOJI_CATEGORY__ACTIVITIES: 'فعاليتونه',
  EMOJI_CATEGORY__TRAVEL: 'سفر',
  EMOJI_CATEGORY__OBJECTS: 'شيان',
  EMOJI_CATEGORY__SYMBOLS: 'سمبولونه',
  EMOJI_CATEGORY__FLAGS: 'بيرغونه',
  KEYBOARD__SPACE: 'تشه',
  BUTTON__RECORD: 'غږ ثبتول',
  BUTTON__PLAY_SLOWLY: 'ورو غږول',
  BUTTON__PLAY_RECORDING: 'ثبت شوے غږ واورئ',
  TITLE__PLAYBACK_POSITION: 'د غږولو ځای',
  GLOBAL__WOMAN: 'ښځه',
  GLOBAL__MAN: 'سړے',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'نوم ليکلے شوے دے',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'تاسو په دي چيلنج کي خپل نوم ليکلے دے۔',
  ALERT_MATCH__CANNOT_BE_JOINED: 'تاسو په دي DuzuDuver کي نور نه شئ ګډيدے۔',
  ALERT_RECORDING__NO_MICROPHONE: 'مائيکروفون نشته۔',
}
