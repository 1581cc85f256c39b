import type { FurtherTexts } from './default'

export { default as table } from '../ur.json'

export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'لنک کاپی ہو گیا',
  BRANCH_LINK__PASTE_LINK: 'جسے مدعو کرنا ہو، اسے بھیجے جانے والے پیغام میں یہ لنک پیسٹ کریں۔',
  EMOJI_CATEGORY__PEOPLE: 'لوگ',
  EMOJI_CATEGORY__NATURE: 'فطرت',
  EMOJI_CATEGORY__FOOD: 'کھانا',
  EMOJI_CATEGORY__ACTIVITIES: 'سرگرمیاں',
  EMOJI_CATEGORY__TRAVEL: 'سفر',
  EMOJI_CATEGORY__OBJECTS: 'اشیاء',
  EMOJI_CATEGORY__SYMBOLS: 'علامات',
  EMOJI_CATEGORY__FLAGS: 'پرچم',
  KEYBOARD__SPACE: 'اسپیس',
  BUTTON__RECORD: 'ریکارڈ کریں',
  BUTTON__PLAY_SLOWLY: 'آہستہ سنیں',
  BUTTON__PLAY_RECORDING: 'ریکارڈنگ سنیں',
  TITLE__PLAYBACK_POSITION: 'پلے بیک کی پوزیشن',
  GLOBAL__WOMAN: 'عورت',
  GLOBAL__MAN: 'مرد',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'پہلے ہی سائن اپ ہے',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'آپ اس چیلنج کے لیے پہلے ہی سائن اپ کر چکے ہیں۔',
  ALERT_MATCH__CANNOT_BE_JOINED: 'اب آپ اس ڈوزوڈوور میں شامل نہیں ہو سکتے۔',
  ALERT_RECORDING__NO_MICROPHONE: 'مائیکروفون دستیاب نہیں ہے۔',
}
