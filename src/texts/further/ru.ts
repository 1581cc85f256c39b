/*
 * Assembles the Russian texts from the table of ru.json and the further strings below, whose keys
 * come from the English object.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../ru.json'

/**
 * "Вставьте её" is feminine because it stands for "Ссылка" in the copied message. The polite
 * plural "Вы" also spares the sign-up texts a gendered singular verb. The match alert leaves the
 * Latin name uninflected and lets "этому" show the case, with the impersonal "нельзя" in place of
 * a direct address.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Ссылка скопирована',
  BRANCH_LINK__PASTE_LINK: 'Вставьте её в сообщение тому, кого хотите пригласить.',
  EMOJI_CATEGORY__PEOPLE: 'Люди',
  EMOJI_CATEGORY__NATURE: 'Природа',
  EMOJI_CATEGORY__FOOD: 'Еда',
  EMOJI_CATEGORY__ACTIVITIES: 'Занятия',
  EMOJI_CATEGORY__TRAVEL: 'Путешествия',
  EMOJI_CATEGORY__OBJECTS: 'Предметы',
  EMOJI_CATEGORY__SYMBOLS: 'Символы',
  EMOJI_CATEGORY__FLAGS: 'Флаги',
  KEYBOARD__SPACE: 'Пробел',
  BUTTON__RECORD: 'Записать',
  BUTTON__PLAY_SLOWLY: 'Воспроизвести медленно',
  BUTTON__PLAY_RECORDING: 'Воспроизвести запись',
  TITLE__PLAYBACK_POSITION: 'Позиция воспроизведения',
  GLOBAL__WOMAN: 'Женщина',
  GLOBAL__MAN: 'Мужчина',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Вы уже записаны',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Вы уже записались на этот челлендж.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'К этому DuzuDuver уже нельзя присоединиться.',
  ALERT_RECORDING__NO_MICROPHONE: 'Микрофон недоступен.',
}
