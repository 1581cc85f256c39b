/*
 * Contributes the Korean table of ko.json and the further texts, with keys held to those of
 * default.ts.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../ko.json'

/**
 * Sentences address the user with honorific forms such as "분" and "하셨습니다", while buttons are short
 * nouns or noun-like phrases. The particle "에는" is joined directly to the Latin name in the match
 * alert; its form does not depend on the final sound of the word before it.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: '링크 복사됨',
  BRANCH_LINK__PASTE_LINK: '초대하고 싶은 분에게 보낼 메시지에 붙여 넣으세요.',
  EMOJI_CATEGORY__PEOPLE: '사람',
  EMOJI_CATEGORY__NATURE: '자연',
  EMOJI_CATEGORY__FOOD: '음식',
  EMOJI_CATEGORY__ACTIVITIES: '활동',
  EMOJI_CATEGORY__TRAVEL: '여행',
  EMOJI_CATEGORY__OBJECTS: '사물',
  EMOJI_CATEGORY__SYMBOLS: '기호',
  EMOJI_CATEGORY__FLAGS: '깃발',
  KEYBOARD__SPACE: '띄어쓰기',
  BUTTON__RECORD: '녹음',
  BUTTON__PLAY_SLOWLY: '천천히 재생',
  BUTTON__PLAY_RECORDING: '녹음 재생',
  TITLE__PLAYBACK_POSITION: '재생 위치',
  GLOBAL__WOMAN: '여성',
  GLOBAL__MAN: '남성',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: '이미 신청 완료',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: '이 챌린지 참가는 이미 신청하셨습니다.',
  ALERT_MATCH__CANNOT_BE_JOINED: '이 DuzuDuver에는 더 이상 참가하실 수 없습니다.',
  ALERT_RECORDING__NO_MICROPHONE: '마이크를 사용할 수 없습니다.',
}
