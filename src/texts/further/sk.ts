/*
 * Puts the Slovak further texts together with the table of sk.json, and relies on default.ts for
 * the permitted keys alone.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../sk.json'

/**
 * "Vložte ho" follows the masculine "Odkaz" in the copied message, so both entries belong together
 * in any rewording. The user is addressed in the polite plural, which gives "prihlásení" and
 * "prihlásili" their plural endings for a single reader too.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Odkaz bol skopírovaný',
  BRANCH_LINK__PASTE_LINK: 'Vložte ho do správy osobe, ktorú chcete pozvať.',
  EMOJI_CATEGORY__PEOPLE: 'Ľudia',
  EMOJI_CATEGORY__NATURE: 'Príroda',
  EMOJI_CATEGORY__FOOD: 'Jedlo',
  EMOJI_CATEGORY__ACTIVITIES: 'Aktivity',
  EMOJI_CATEGORY__TRAVEL: 'Cestovanie',
  EMOJI_CATEGORY__OBJECTS: 'Predmety',
  EMOJI_CATEGORY__SYMBOLS: 'Symboly',
  EMOJI_CATEGORY__FLAGS: 'Vlajky',
  KEYBOARD__SPACE: 'Medzera',
  BUTTON__RECORD: 'Nahrať',
  BUTTON__PLAY_SLOWLY: 'Prehrať pomaly',
  BUTTON__PLAY_RECORDING: 'Prehrať nahrávku',
  TITLE__PLAYBACK_POSITION: 'Pozícia prehrávania',
  GLOBAL__WOMAN: 'Žena',
  GLOBAL__MAN: 'Muž',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Už ste prihlásení',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Do tejto výzvy ste sa už prihlásili.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Tento DuzuDuver už nemôžete hrať.',
  ALERT_RECORDING__NO_MICROPHONE: 'Mikrofón nie je dostupný.',
}
