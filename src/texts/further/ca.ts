/*
 * Brings together the Catalan table from ca.json and the further texts kept in code, so that an
 * importer gets both from one module under fixed names.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../ca.json'

/**
 * Two strings stand in double quotes because they contain an apostrophe, which would end a
 * single-quoted literal. The "'l" in "Enganxa'l" means the masculine "Enllaç" of the copied
 * message. The user is addressed as "tu", and the match is called "Partida en Directe" here
 * instead of keeping the default's name.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Enllaç copiat',
  BRANCH_LINK__PASTE_LINK: "Enganxa'l en un missatge per a la persona que vols convidar.",
  EMOJI_CATEGORY__PEOPLE: 'Persones',
  EMOJI_CATEGORY__NATURE: 'Natura',
  EMOJI_CATEGORY__FOOD: 'Menjar',
  EMOJI_CATEGORY__ACTIVITIES: 'Activitats',
  EMOJI_CATEGORY__TRAVEL: 'Viatges',
  EMOJI_CATEGORY__OBJECTS: 'Objectes',
  EMOJI_CATEGORY__SYMBOLS: 'Símbols',
  EMOJI_CATEGORY__FLAGS: 'Banderes',
  KEYBOARD__SPACE: 'Espai',
  BUTTON__RECORD: 'Gravar',
  BUTTON__PLAY_SLOWLY: 'Reproduir a poc a poc',
  BUTTON__PLAY_RECORDING: 'Reproduir la gravació',
  TITLE__PLAYBACK_POSITION: 'Posició de reproducció',
  GLOBAL__WOMAN: 'Dona',
  GLOBAL__MAN: 'Home',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Inscripció ja feta',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: "Ja t'has apuntat a aquest repte.",
  ALERT_MATCH__CANNOT_BE_JOINED: 'Ja no et pots unir a aquesta Partida en Directe.',
  ALERT_RECORDING__NO_MICROPHONE: 'El micròfon no està disponible.',
}
