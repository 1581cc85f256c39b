import type { FurtherTexts } from './default'

export { default as table } from '../tr.json'

export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Bağlantı kopyalandı',
  BRANCH_LINK__PASTE_LINK: 'Davet etmek istediğin kişiye göndereceğin mesaja yapıştır.',
  EMOJI_CATEGORY__PEOPLE: 'İnsanlar',
  EMOJI_CATEGORY__NATURE: 'Doğa',
  EMOJI_CATEGORY__FOOD: 'Yiyecekler',
  EMOJI_CATEGORY__ACTIVITIES: 'Aktiviteler',
  EMOJI_CATEGORY__TRAVEL: 'Seyahat',
  EMOJI_CATEGORY__OBJECTS: 'Nesneler',
  EMOJI_CATEGORY__SYMBOLS: 'Semboller',
  EMOJI_CATEGORY__FLAGS: 'Bayraklar',
  KEYBOARD__SPACE: 'Boşluk',
  BUTTON__RECORD: 'Ses kaydet',
  BUTTON__PLAY_SLOWLY: 'Yavaş dinle',
  BUTTON__PLAY_RECORDING: 'Kaydı dinle',
  TITLE__PLAYBACK_POSITION: 'Oynatma konumu',
  GLOBAL__WOMAN: 'Kadın',
  GLOBAL__MAN: 'Erkek',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Zaten kaydoldun',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Bu yarışmaya zaten kaydoldun.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Bu canlı maça artık katılamazsın.',
  ALERT_RECORDING__NO_MICROPHONE: 'Mikrofon kullanılamıyor.',
}
