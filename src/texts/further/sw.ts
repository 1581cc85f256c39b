import type { FurtherTexts } from './default'

export { default as table } from '../sw.json'

export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Kiungo kimenakiliwa',
  BRANCH_LINK__PASTE_LINK: 'Kibandike kwenye ujumbe kwa mtu unayetaka kumwalika.',
  EMOJI_CATEGORY__PEOPLE: 'Watu',
  EMOJI_CATEGORY__NATURE: 'Mazingira',
  EMOJI_CATEGORY__FOOD: 'Vyakula',
  EMOJI_CATEGORY__ACTIVITIES: 'Shughuli',
  EMOJI_CATEGORY__TRAVEL: 'Safari',
  EMOJI_CATEGORY__OBJECTS: 'Vitu',
  EMOJI_CATEGORY__SYMBOLS: 'Alama',
  EMOJI_CATEGORY__FLAGS: 'Bendera',
  KEYBOARD__SPACE: 'Nafasi',
  BUTTON__RECORD: 'Rekodi',
  BUTTON__PLAY_SLOWLY: 'Sikiliza polepole',
  BUTTON__PLAY_RECORDING: 'Sikiliza ulichorekodi',
  TITLE__PLAYBACK_POSITION: 'Mahali ilipofika',
  GLOBAL__WOMAN: 'Mwanamke',
  GLOBAL__MAN: 'Mwanamume',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Tayari umejiandikisha',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Tayari umejiandikisha kwenye changamoto hii.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Huwezi tena kujiunga na DuzuDuver hii.',
  ALERT_RECORDING__NO_MICROPHONE: 'Maikrofoni haipatikani.',
}
