/*
 * Sets the Lithuanian further texts beside the table passed through from lt.json, so an importer
 * finds both under fixed names.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../lt.json'

/**
 * "ją" is feminine because it stands for "Nuoroda" in the copied message. The match name is left
 * uninflected inside the quotation marks „ and “, with "šio" carrying the case; these marks differ
 * from the straight quote and so do not end the literal. The user is addressed in the polite
 * plural.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Nuoroda nukopijuota',
  BRANCH_LINK__PASTE_LINK: 'Įklijuokite ją į žinutę žmogui, kurį norite pakviesti.',
  EMOJI_CATEGORY__PEOPLE: 'Žmonės',
  EMOJI_CATEGORY__NATURE: 'Gamta',
  EMOJI_CATEGORY__FOOD: 'Maistas',
  EMOJI_CATEGORY__ACTIVITIES: 'Veikla',
  EMOJI_CATEGORY__TRAVEL: 'Kelionės',
  EMOJI_CATEGORY__OBJECTS: 'Daiktai',
  EMOJI_CATEGORY__SYMBOLS: 'Simboliai',
  EMOJI_CATEGORY__FLAGS: 'Vėliavos',
  KEYBOARD__SPACE: 'Tarpas',
  BUTTON__RECORD: 'Įrašyti',
  BUTTON__PLAY_SLOWLY: 'Leisti lėtai',
  BUTTON__PLAY_RECORDING: 'Leisti įrašą',
  TITLE__PLAYBACK_POSITION: 'Atkūrimo vieta',
  GLOBAL__WOMAN: 'Moteris',
  GLOBAL__MAN: 'Vyras',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Jau užsiregistravote',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Jau užsiregistravote į šį iššūkį.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Prie šio „DuzuDuver“ prisijungti nebegalite.',
  ALERT_RECORDING__NO_MICROPHONE: 'Mikrofonas nepasiekiamas.',
}
