/*
 * Couples the Polish table from pl.json with the further texts, and borrows only a type from
 * default.ts, not its English values.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../pl.json'

/**
 * Polish past-tense verbs show the gender of the person addressed, so the sign-up entries use the
 * impersonal "zapisano" and the present "Bierzesz" instead. The match alert is impersonal too,
 * with "Nie można". "Wklej go" refers to the masculine "Link" of the copied message and has to
 * follow it.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Link został skopiowany',
  BRANCH_LINK__PASTE_LINK: 'Wklej go do wiadomości do osoby, którą chcesz zaprosić.',
  EMOJI_CATEGORY__PEOPLE: 'Ludzie',
  EMOJI_CATEGORY__NATURE: 'Przyroda',
  EMOJI_CATEGORY__FOOD: 'Jedzenie',
  EMOJI_CATEGORY__ACTIVITIES: 'Aktywność',
  EMOJI_CATEGORY__TRAVEL: 'Podróże',
  EMOJI_CATEGORY__OBJECTS: 'Przedmioty',
  EMOJI_CATEGORY__SYMBOLS: 'Symbole',
  EMOJI_CATEGORY__FLAGS: 'Flagi',
  KEYBOARD__SPACE: 'Spacja',
  BUTTON__RECORD: 'Nagraj',
  BUTTON__PLAY_SLOWLY: 'Odtwórz powoli',
  BUTTON__PLAY_RECORDING: 'Odtwórz nagranie',
  TITLE__PLAYBACK_POSITION: 'Pozycja odtwarzania',
  GLOBAL__WOMAN: 'Kobieta',
  GLOBAL__MAN: 'Mężczyzna',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Już Cię zapisano',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Bierzesz już udział w tym wyzwaniu.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Nie można już dołączyć do tego DuzuDuver.',
  ALERT_RECORDING__NO_MICROPHONE: 'Mikrofon jest niedostępny.',
}
