/*
 * Publishes the Armenian texts in two pieces, the unchanged table of hy.json and the further
 * strings, which are checked by key at compile time only.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../hy.json'

/**
 * The colon at the end of the full sentences serves as the Armenian full stop and does not
 * announce more text, so nothing should be appended after it. The name in the match alert takes
 * its case ending after a hyphen, "-ին", which keeps the Latin letters apart from the Armenian
 * ones. Verbs use the polite plural.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Հղումը պատճենված է',
  BRANCH_LINK__PASTE_LINK: 'Տեղադրեք այն հաղորդագրության մեջ և ուղարկեք նրան, ում ցանկանում եք հրավիրել:',
  EMOJI_CATEGORY__PEOPLE: 'Մարդիկ',
  EMOJI_CATEGORY__NATURE: 'Բնություն',
  EMOJI_CATEGORY__FOOD: 'Ուտելիք',
  EMOJI_CATEGORY__ACTIVITIES: 'Զբաղմունքներ',
  EMOJI_CATEGORY__TRAVEL: 'Ճամփորդություն',
  EMOJI_CATEGORY__OBJECTS: 'Առարկաներ',
  EMOJI_CATEGORY__SYMBOLS: 'Նշաններ',
  EMOJI_CATEGORY__FLAGS: 'Դրոշներ',
  KEYBOARD__SPACE: 'Բացատ',
  BUTTON__RECORD: 'Ձայնագրել',
  BUTTON__PLAY_SLOWLY: 'Լսել դանդաղ',
  BUTTON__PLAY_RECORDING: 'Լսել ձայնագրությունը',
  TITLE__PLAYBACK_POSITION: 'Նվագարկման դիրքը',
  GLOBAL__WOMAN: 'Կին',
  GLOBAL__MAN: 'Տղամարդ',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Արդեն գրանցված եք',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Դուք արդեն գրանցվել եք այս մարտահրավերին:',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Այս DuzuDuver-ին այլևս չեք կարող միանալ:',
  ALERT_RECORDING__NO_MICROPHONE: 'Խոսափողը հասանելի չէ:',
}
