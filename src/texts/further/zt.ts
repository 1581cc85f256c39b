import type { FurtherTexts } from './default'

export { default as table } from '../zt.json'

export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: '連結已複製',
  BRANCH_LINK__PASTE_LINK: '把它貼到訊息裡, 傳給你想邀請的人。',
  EMOJI_CATEGORY__PEOPLE: '人物',
  EMOJI_CATEGORY__NATURE: '自然',
  EMOJI_CATEGORY__FOOD: '食物',
  EMOJI_CATEGORY__ACTIVITIES: '活動',
  EMOJI_CATEGORY__TRAVEL: '旅行',
  EMOJI_CATEGORY__OBJECTS: '物品',
  EMOJI_CATEGORY__SYMBOLS: '符號',
  EMOJI_CATEGORY__FLAGS: '旗幟',
  KEYBOARD__SPACE: '空格',
  BUTTON__RECORD: '錄音',
  BUTTON__PLAY_SLOWLY: '慢速播放',
  BUTTON__PLAY_RECORDING: '播放錄音',
  TITLE__PLAYBACK_POSITION: '播放位置',
  GLOBAL__WOMAN: '女',
  GLOBAL__MAN: '男',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: '已經報名',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: '你已經報名參加了這個挑戰賽.',
  ALERT_MATCH__CANNOT_BE_JOINED: '你已經無法加入這場對戰.',
  ALERT_RECORDING__NO_MICROPHONE: '無法使用麥克風.',
}
