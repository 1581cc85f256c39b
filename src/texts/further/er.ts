/*
 * Joins the table of er.json with Spanish further texts, giving importers one module for both;
 * only the key check depends on default.ts, and that import is erased at compile time.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../er.json'

/**
 * "Pégalo" ends in the masculine "lo" for "Enlace" in the copied message, so the pronoun follows
 * that noun. The sign-up title and text both say "Ya te anotaste"; a new verb in one should be
 * carried to the other. That form also works for a user of either gender.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Enlace copiado',
  BRANCH_LINK__PASTE_LINK: 'Pégalo en un mensaje para la persona que quieres invitar.',
  EMOJI_CATEGORY__PEOPLE: 'Personas',
  EMOJI_CATEGORY__NATURE: 'Naturaleza',
  EMOJI_CATEGORY__FOOD: 'Comida',
  EMOJI_CATEGORY__ACTIVITIES: 'Actividades',
  EMOJI_CATEGORY__TRAVEL: 'Viajes',
  EMOJI_CATEGORY__OBJECTS: 'Objetos',
  EMOJI_CATEGORY__SYMBOLS: 'Símbolos',
  EMOJI_CATEGORY__FLAGS: 'Banderas',
  KEYBOARD__SPACE: 'Espacio',
  BUTTON__RECORD: 'Grabar',
  BUTTON__PLAY_SLOWLY: 'Reproducir despacio',
  BUTTON__PLAY_RECORDING: 'Reproducir la grabación',
  TITLE__PLAYBACK_POSITION: 'Posición de reproducción',
  GLOBAL__WOMAN: 'Mujer',
  GLOBAL__MAN: 'Hombre',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Ya te anotaste',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Ya te anotaste en este desafío.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Ya no podés entrar a este DuzuDuver.',
  ALERT_RECORDING__NO_MICROPHONE: 'El micrófono no está disponible.',
}
