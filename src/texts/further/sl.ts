import type { FurtherTexts } from './default'

export { default as table } from '../sl.json'

export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Povezava je kopirana',
  BRANCH_LINK__PASTE_LINK: 'Prilepi jo v sporočilo osebi, ki jo želiš povabiti.',
  EMOJI_CATEGORY__PEOPLE: 'Ljudje',
  EMOJI_CATEGORY__NATURE: 'Narava',
  EMOJI_CATEGORY__FOOD: 'Hrana',
  EMOJI_CATEGORY__ACTIVITIES: 'Dejavnosti',
  EMOJI_CATEGORY__TRAVEL: 'Potovanja',
  EMOJI_CATEGORY__OBJECTS: 'Predmeti',
  EMOJI_CATEGORY__SYMBOLS: 'Simboli',
  EMOJI_CATEGORY__FLAGS: 'Zastave',
  KEYBOARD__SPACE: 'Presledek',
  BUTTON__RECORD: 'Posnemi',
  BUTTON__PLAY_SLOWLY: 'Predvajaj počasi',
  BUTTON__PLAY_RECORDING: 'Predvajaj posnetek',
  TITLE__PLAYBACK_POSITION: 'Položaj predvajanja',
  GLOBAL__WOMAN: 'Ženska',
  GLOBAL__MAN: 'Moški',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Prijava že obstaja',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Prijava na ta izziv je že oddana.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'V ta DuzuDuver ne moreš več vstopiti.',
  ALERT_RECORDING__NO_MICROPHONE: 'Mikrofon ni na voljo.',
}
