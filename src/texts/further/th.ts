import type { FurtherTexts } from './default'

export { default as table } from '../th.json'

export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'คัดลอกลิงก์แล้ว',
  BRANCH_LINK__PASTE_LINK: 'วางลิงก์ในข้อความถึงคนที่คุณอยากชวน',
  EMOJI_CATEGORY__PEOPLE: 'ผู้คน',
  EMOJI_CATEGORY__NATURE: 'ธรรมชาติ',
  EMOJI_CATEGORY__FOOD: 'อาหาร',
  EMOJI_CATEGORY__ACTIVITIES: 'กิจกรรม',
  EMOJI_CATEGORY__TRAVEL: 'การเดินทาง',
  EMOJI_CATEGORY__OBJECTS: 'วัตถุ',
  EMOJI_CATEGORY__SYMBOLS: 'สัญลักษณ์',
  EMOJI_CATEGORY__FLAGS: 'ธง',
  KEYBOARD__SPACE: 'เว้นวรรค',
  BUTTON__RECORD: 'บันทึกเสียง',
  BUTTON__PLAY_SLOWLY: 'เล่นเสียงช้าๆ',
  BUTTON__PLAY_RECORDING: 'เล่นเสียงที่บันทึก',
  TITLE__PLAYBACK_POSITION: 'ตำแหน่งการเล่น',
  GLOBAL__WOMAN: 'ผู้หญิง',
  GLOBAL__MAN: 'ผู้ชาย',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'สมัครไว้แล้ว',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'คุณสมัครเข้าร่วมชา⁠เลน⁠จ์นี้ไว้แล้ว',
  ALERT_MATCH__CANNOT_BE_JOINED: 'เข้าร่วม DuzuDuver นี้ไม่ได้แล้ว',
  ALERT_RECORDING__NO_MICROPHONE: 'ใช้ไมโครโฟนไม่ได้',
}
