/*
 * Passes on the table of cz.json and adds the Czech further texts, with the annotation rejecting a
 * key that default.ts does not define.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../cz.json'

/**
 * "Vložte ho" depends on the masculine "Odkaz" in the copied message; another noun could need
 * another pronoun. The polite plural is used for the user, so "přihlášeni" and "přihlásili" carry
 * plural endings even when one person reads them.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Odkaz byl zkopírován',
  BRANCH_LINK__PASTE_LINK: 'Vložte ho do zprávy člověku, kterého chcete pozvat.',
  EMOJI_CATEGORY__PEOPLE: 'Lidé',
  EMOJI_CATEGORY__NATURE: 'Příroda',
  EMOJI_CATEGORY__FOOD: 'Jídlo',
  EMOJI_CATEGORY__ACTIVITIES: 'Aktivity',
  EMOJI_CATEGORY__TRAVEL: 'Cestování',
  EMOJI_CATEGORY__OBJECTS: 'Předměty',
  EMOJI_CATEGORY__SYMBOLS: 'Symboly',
  EMOJI_CATEGORY__FLAGS: 'Vlajky',
  KEYBOARD__SPACE: 'Mezerník',
  BUTTON__RECORD: 'Nahrát',
  BUTTON__PLAY_SLOWLY: 'Přehrát pomalu',
  BUTTON__PLAY_RECORDING: 'Přehrát nahrávku',
  TITLE__PLAYBACK_POSITION: 'Pozice přehrávání',
  GLOBAL__WOMAN: 'Žena',
  GLOBAL__MAN: 'Muž',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Už jste přihlášeni',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Do této výzvy jste se už přihlásili.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Tento DuzuDuver už nemůžete hrát.',
  ALERT_RECORDING__NO_MICROPHONE: 'Mikrofon není dostupný.',
}
