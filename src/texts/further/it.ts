/*
 * Re-exports the table of it.json and defines the Italian further texts beside it, using the key
 * type of default.ts without loading that module at run time.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../it.json'

/**
 * "Incollalo" contains the masculine "lo" for "Link" in the copied message, so the noun and the
 * pronoun change together. The sign-up title is built on "Iscrizione", with which "fatta" agrees.
 * The playback buttons say "Ascolta", so they name what the user does, listening, in the informal
 * singular.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Link copiato',
  BRANCH_LINK__PASTE_LINK: 'Incollalo in un messaggio per la persona che vuoi invitare.',
  EMOJI_CATEGORY__PEOPLE: 'Persone',
  EMOJI_CATEGORY__NATURE: 'Natura',
  EMOJI_CATEGORY__FOOD: 'Cibo',
  EMOJI_CATEGORY__ACTIVITIES: 'Attività',
  EMOJI_CATEGORY__TRAVEL: 'Viaggi',
  EMOJI_CATEGORY__OBJECTS: 'Oggetti',
  EMOJI_CATEGORY__SYMBOLS: 'Simboli',
  EMOJI_CATEGORY__FLAGS: 'Bandiere',
  KEYBOARD__SPACE: 'Spazio',
  BUTTON__RECORD: 'Registra',
  BUTTON__PLAY_SLOWLY: 'Ascolta lentamente',
  BUTTON__PLAY_RECORDING: 'Ascolta la registrazione',
  TITLE__PLAYBACK_POSITION: 'Posizione di riproduzione',
  GLOBAL__WOMAN: 'Donna',
  GLOBAL__MAN: 'Uomo',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Iscrizione già fatta',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Ti sei già iscritto a questa sfida.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Non puoi più partecipare a questo DuzuDuver.',
  ALERT_RECORDING__NO_MICROPHONE: 'Il microfono non è disponibile.',
}
