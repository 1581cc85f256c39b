/*
 * Unites the Japanese table of ja.json with further texts typed against the key list of
 * default.ts.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../ja.json'

/**
 * Messages use the polite "です" and "ます" style, while buttons and categories are mostly bare nouns.
 * The paste text names no object, so it relies on "リンク" in the copied message. Only the longer
 * sentences end with "。"; the copied message and the sign-up title have none.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'リンクをコピーしました',
  BRANCH_LINK__PASTE_LINK: '招待したい人へのメッセージに貼り付けてください。',
  EMOJI_CATEGORY__PEOPLE: '人々',
  EMOJI_CATEGORY__NATURE: '自然',
  EMOJI_CATEGORY__FOOD: '食べ物',
  EMOJI_CATEGORY__ACTIVITIES: 'アクティビティ',
  EMOJI_CATEGORY__TRAVEL: '旅行',
  EMOJI_CATEGORY__OBJECTS: '物',
  EMOJI_CATEGORY__SYMBOLS: '記号',
  EMOJI_CATEGORY__FLAGS: '旗',
  KEYBOARD__SPACE: 'スペース',
  BUTTON__RECORD: '録音',
  BUTTON__PLAY_SLOWLY: 'ゆっくり再生',
  BUTTON__PLAY_RECORDING: '録音を再生',
  TITLE__PLAYBACK_POSITION: '再生位置',
  GLOBAL__WOMAN: '女性',
  GLOBAL__MAN: '男性',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: '申し込み済みです',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'このチャレンジには既に申し込んでいます。',
  ALERT_MATCH__CANNOT_BE_JOINED: 'このDuzuDuverにはもう参加できません。',
  ALERT_RECORDING__NO_MICROPHONE: 'マイクを利用できません。',
}
