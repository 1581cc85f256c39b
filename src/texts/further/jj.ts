/*
 * Connects the table of jj.json with Japanese further texts that are spelled more simply than
 * those in ja.ts.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../jj.json'

/**
 * Spaces separate words and phrases, and many words are in kana, for example "ろくおん" where ja.ts
 * has "録音". The emoji categories keep their kanji and differ from ja.ts only in "人" for "人々". Text
 * copied over from ja.ts therefore needs respelling.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'リンクを コピーしました',
  BRANCH_LINK__PASTE_LINK: 'しょうたいしたい ひとへの メッセージに はりつけてください。',
  EMOJI_CATEGORY__PEOPLE: '人',
  EMOJI_CATEGORY__NATURE: '自然',
  EMOJI_CATEGORY__FOOD: '食べ物',
  EMOJI_CATEGORY__ACTIVITIES: 'アクティビティ',
  EMOJI_CATEGORY__TRAVEL: '旅行',
  EMOJI_CATEGORY__OBJECTS: '物',
  EMOJI_CATEGORY__SYMBOLS: '記号',
  EMOJI_CATEGORY__FLAGS: '旗',
  KEYBOARD__SPACE: 'スペース',
  BUTTON__RECORD: 'ろくおん',
  BUTTON__PLAY_SLOWLY: 'ゆっくり 再生',
  BUTTON__PLAY_RECORDING: 'ろくおんを 再生',
  TITLE__PLAYBACK_POSITION: '再生の いち',
  GLOBAL__WOMAN: 'おんなの ひと',
  GLOBAL__MAN: 'おとこの ひと',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'もう もうしこんで います',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'この チャレンジには もう もうしこんで います。',
  ALERT_MATCH__CANNOT_BE_JOINED: 'このDuzuDuverには もう はいれません。',
  ALERT_RECORDING__NO_MICROPHONE: 'マイクが つかえません。',
}
