import type { FurtherTexts } from './default'

export { default as table } from '../ar.json'

export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'تم نسخ الرابط',
  BRANCH_LINK__PASTE_LINK: 'الصقه في رسالة إلى الشخص الذي تريد دعوته.',
  EMOJI_CATEGORY__PEOPLE: 'الأشخاص',
  EMOJI_CATEGORY__NATURE: 'الطبيعة',
  EMOJI_CATEGORY__FOOD: 'الطعام',
  EMOJI_CATEGORY__ACTIVITIES: 'الأنشطة',
  EMOJI_CATEGORY__TRAVEL: 'السفر',
  EMOJI_CATEGORY__OBJECTS: 'الأشياء',
  EMOJI_CATEGORY__SYMBOLS: 'الرموز',
  EMOJI_CATEGORY__FLAGS: 'الأعلام',
  KEYBOARD__SPACE: 'مسافة',
  BUTTON__RECORD: 'تسجيل',
  BUTTON__PLAY_SLOWLY: 'تشغيل ببطء',
  BUTTON__PLAY_RECORDING: 'تشغيل التسجيل',
  TITLE__PLAYBACK_POSITION: 'موضع التشغيل',
  GLOBAL__WOMAN: 'امرأة',
  GLOBAL__MAN: 'رجل',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'أنت مشترك بالفعل',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'لقد اشتركت بالفعل في هذا التحدي.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'لم يعد بإمكانك الانضمام إلى هذه المباراة المباشرة.',
  ALERT_RECORDING__NO_MICROPHONE: 'الميكروفون غير متاح.',
}
