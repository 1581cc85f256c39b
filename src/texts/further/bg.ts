import type { FurtherTexts } from './default'

export { default as table } from '../bg.json'

/**
 * BRANCH_LINK__PASTE_LINK says only "го" for the link, a masculine pronoun that relies on "Линкът"
 * in BRANCH_LINK__LINK_COPIED, so a change of noun there affects both. The user is addressed in
 * the polite plural, and the match is named with the ordinary word "мач".
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Линкът е копиран',
  BRANCH_LINK__PASTE_LINK: 'Поставете го в съобщение до човека, когото искате да поканите.',
  EMOJI_CATEGORY__PEOPLE: 'Хора',
  EMOJI_CATEGORY__NATURE: 'Природа',
  EMOJI_CATEGORY__FOOD: 'Храна',
  EMOJI_CATEGORY__ACTIVITIES: 'Дейности',
  EMOJI_CATEGORY__TRAVEL: 'Пътувания',
  EMOJI_CATEGORY__OBJECTS: 'Предмети',
  EMOJI_CATEGORY__SYMBOLS: 'Символи',
  EMOJI_CATEGORY__FLAGS: 'Знамена',
  KEYBOARD__SPACE: 'Интервал',
  BUTTON__RECORD: 'Запис',
  BUTTON__PLAY_SLOWLY: 'Бавно пускане',
  BUTTON__PLAY_RECORDING: 'Пускане на записа',
  TITLE__PLAYBACK_POSITION: 'Позиция на възпроизвеждане',
  GLOBAL__WOMAN: 'Жена',
  GLOBAL__MAN: 'Мъж',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Вече сте записани',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Вече сте записани за това предизвикателство.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Вече не можете да се включите в този мач.',
  ALERT_RECORDING__NO_MICROPHONE: 'Микрофонът не е достъпен.',
}
