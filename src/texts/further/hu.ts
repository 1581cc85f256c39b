/*
 * Gives access to the Hungarian table of hu.json and to the further texts below, with the type
 * from default.ts limiting which keys may appear.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../hu.json'

/**
 * "Ehhez a DuzuDuver játékhoz" puts the case ending on "játék", so the name itself stays
 * uninflected and needs no suffix chosen by vowel harmony. The link is not named in the paste
 * text; the definite verb form "Illeszd" points back to it. The user is addressed informally.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Hivatkozás másolva',
  BRANCH_LINK__PASTE_LINK: 'Illeszd be egy üzenetbe, és küldd el annak, akit meg szeretnél hívni.',
  EMOJI_CATEGORY__PEOPLE: 'Emberek',
  EMOJI_CATEGORY__NATURE: 'Természet',
  EMOJI_CATEGORY__FOOD: 'Ételek',
  EMOJI_CATEGORY__ACTIVITIES: 'Tevékenységek',
  EMOJI_CATEGORY__TRAVEL: 'Utazás',
  EMOJI_CATEGORY__OBJECTS: 'Tárgyak',
  EMOJI_CATEGORY__SYMBOLS: 'Szimbólumok',
  EMOJI_CATEGORY__FLAGS: 'Zászlók',
  KEYBOARD__SPACE: 'Szóköz',
  BUTTON__RECORD: 'Felvétel',
  BUTTON__PLAY_SLOWLY: 'Lassú lejátszás',
  BUTTON__PLAY_RECORDING: 'Felvétel lejátszása',
  TITLE__PLAYBACK_POSITION: 'Lejátszási pozíció',
  GLOBAL__WOMAN: 'Nő',
  GLOBAL__MAN: 'Férfi',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Már jelentkeztél',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Erre a kihívásra már jelentkeztél.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Ehhez a DuzuDuver játékhoz már nem csatlakozhatsz.',
  ALERT_RECORDING__NO_MICROPHONE: 'A mikrofon nem érhető el.',
}
