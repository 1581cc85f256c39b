import type { FurtherTexts } from './default'

export { default as table } from '../zh.json'

export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: '链接已复制',
  BRANCH_LINK__PASTE_LINK: '把它粘贴到消息里，发给你想邀请的人。',
  EMOJI_CATEGORY__PEOPLE: '人物',
  EMOJI_CATEGORY__NATURE: '自然',
  EMOJI_CATEGORY__FOOD: '食物',
  EMOJI_CATEGORY__ACTIVITIES: '活动',
  EMOJI_CATEGORY__TRAVEL: '旅行',
  EMOJI_CATEGORY__OBJECTS: '物品',
  EMOJI_CATEGORY__SYMBOLS: '符号',
  EMOJI_CATEGORY__FLAGS: '旗帜',
  KEYBOARD__SPACE: '空格',
  BUTTON__RECORD: '录音',
  BUTTON__PLAY_SLOWLY: '慢速播放',
  BUTTON__PLAY_RECORDING: '播放录音',
  TITLE__PLAYBACK_POSITION: '播放位置',
  GLOBAL__WOMAN: '女',
  GLOBAL__MAN: '男',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: '已经报名',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: '你已经报名参加了这个挑战赛。',
  ALERT_MATCH__CANNOT_BE_JOINED: '你已无法加入这场对战。',
  ALERT_RECORDING__NO_MICROPHONE: '麦克风不可用。',
}
