import type { FurtherTexts } from './default'

export { default as table } from '../uk.json'

export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Посилання скопійовано',
  BRANCH_LINK__PASTE_LINK: 'Вставте його в повідомлення тому, кого хочете запросити.',
  EMOJI_CATEGORY__PEOPLE: 'Люди',
  EMOJI_CATEGORY__NATURE: 'Природа',
  EMOJI_CATEGORY__FOOD: 'Їжа',
  EMOJI_CATEGORY__ACTIVITIES: 'Заняття',
  EMOJI_CATEGORY__TRAVEL: 'Подорожі',
  EMOJI_CATEGORY__OBJECTS: 'Предмети',
  EMOJI_CATEGORY__SYMBOLS: 'Символи',
  EMOJI_CATEGORY__FLAGS: 'Прапори',
  KEYBOARD__SPACE: 'Пробіл',
  BUTTON__RECORD: 'Записати',
  BUTTON__PLAY_SLOWLY: 'Відтворити повільно',
  BUTTON__PLAY_RECORDING: 'Відтворити запис',
  TITLE__PLAYBACK_POSITION: 'Позиція відтворення',
  GLOBAL__WOMAN: 'Жінка',
  GLOBAL__MAN: 'Чоловік',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Вас уже записано',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Ви вже записалися на цей челендж.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'До цього DuzuDuver уже не можна приєднатися.',
  ALERT_RECORDING__NO_MICROPHONE: 'Мікрофон недоступний.',
}
