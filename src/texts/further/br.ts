/*
 * Offers the Portuguese texts in two parts, the JSON table under the name table and a typed object
 * of further strings; the type import leaves no trace at run time.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../br.json'

/**
 * The "-o" in "Cole-o" stands for the masculine "link" of the entry before it, so both must keep
 * the same gender. The user is "você" throughout the full sentences, and the sign-up title uses a
 * noun phrase that does not depend on the user's gender.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Link copiado',
  BRANCH_LINK__PASTE_LINK: 'Cole-o em uma mensagem para a pessoa que você quer convidar.',
  EMOJI_CATEGORY__PEOPLE: 'Pessoas',
  EMOJI_CATEGORY__NATURE: 'Natureza',
  EMOJI_CATEGORY__FOOD: 'Comida',
  EMOJI_CATEGORY__ACTIVITIES: 'Atividades',
  EMOJI_CATEGORY__TRAVEL: 'Viagens',
  EMOJI_CATEGORY__OBJECTS: 'Objetos',
  EMOJI_CATEGORY__SYMBOLS: 'Símbolos',
  EMOJI_CATEGORY__FLAGS: 'Bandeiras',
  KEYBOARD__SPACE: 'Espaço',
  BUTTON__RECORD: 'Gravar',
  BUTTON__PLAY_SLOWLY: 'Reproduzir devagar',
  BUTTON__PLAY_RECORDING: 'Reproduzir gravação',
  TITLE__PLAYBACK_POSITION: 'Posição da reprodução',
  GLOBAL__WOMAN: 'Mulher',
  GLOBAL__MAN: 'Homem',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Inscrição já feita',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Você já se inscreveu neste desafio.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Não é mais possível entrar neste DuzuDuver.',
  ALERT_RECORDING__NO_MICROPHONE: 'O microfone não está disponível.',
}
