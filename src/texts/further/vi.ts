import type { FurtherTexts } from './default'

export { default as table } from '../vi.json'

export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Đã sao chép liên kết',
  BRANCH_LINK__PASTE_LINK: 'Dán liên kết vào tin nhắn gửi cho người bạn muốn mời.',
  EMOJI_CATEGORY__PEOPLE: 'Con người',
  EMOJI_CATEGORY__NATURE: 'Thiên nhiên',
  EMOJI_CATEGORY__FOOD: 'Đồ ăn',
  EMOJI_CATEGORY__ACTIVITIES: 'Hoạt động',
  EMOJI_CATEGORY__TRAVEL: 'Du lịch',
  EMOJI_CATEGORY__OBJECTS: 'Đồ vật',
  EMOJI_CATEGORY__SYMBOLS: 'Ký hiệu',
  EMOJI_CATEGORY__FLAGS: 'Cờ',
  KEYBOARD__SPACE: 'Dấu cách',
  BUTTON__RECORD: 'Ghi âm',
  BUTTON__PLAY_SLOWLY: 'Phát chậm',
  BUTTON__PLAY_RECORDING: 'Phát bản ghi âm',
  TITLE__PLAYBACK_POSITION: 'Vị trí phát',
  GLOBAL__WOMAN: 'Nữ',
  GLOBAL__MAN: 'Nam',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Đã đăng ký rồi',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Bạn đã đăng ký tham gia thử thách này rồi.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Bạn không thể vào trận đấu này nữa.',
  ALERT_RECORDING__NO_MICROPHONE: 'Không dùng được micrô.',
}
