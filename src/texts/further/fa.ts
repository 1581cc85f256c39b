/*
 * Delivers the Persian texts as the table from fa.json and an object of further strings, whose
 * keys must be among those of default.ts.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../fa.json'

/**
 * The strings are stored in reading order, so the full stop is the last character although
 * right-to-left display puts it on the left. Parts such as "می" and "ها" are set off by an
 * ordinary space, which a text search has to match. The match is translated as "مسابقه زنده".
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'لینک کپی شد',
  BRANCH_LINK__PASTE_LINK: 'آن را در پیامی به کسی که می خواهید دعوت کنید بچسبانید.',
  EMOJI_CATEGORY__PEOPLE: 'افراد',
  EMOJI_CATEGORY__NATURE: 'طبیعت',
  EMOJI_CATEGORY__FOOD: 'غذا',
  EMOJI_CATEGORY__ACTIVITIES: 'فعالیت ها',
  EMOJI_CATEGORY__TRAVEL: 'سفر',
  EMOJI_CATEGORY__OBJECTS: 'اشیا',
  EMOJI_CATEGORY__SYMBOLS: 'نمادها',
  EMOJI_CATEGORY__FLAGS: 'پرچم ها',
  KEYBOARD__SPACE: 'فاصله',
  BUTTON__RECORD: 'ضبط صدا',
  BUTTON__PLAY_SLOWLY: 'پخش آهسته',
  BUTTON__PLAY_RECORDING: 'پخش صدای ضبط شده',
  TITLE__PLAYBACK_POSITION: 'موقعیت پخش',
  GLOBAL__WOMAN: 'زن',
  GLOBAL__MAN: 'مرد',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'قبلاً ثبت نام کرده اید',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'قبلاً در این چالش ثبت نام کرده اید.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'دیگر نمی توانید به این مسابقه زنده بپیوندید.',
  ALERT_RECORDING__NO_MICROPHONE: 'میکروفون در دسترس نیست.',
}
