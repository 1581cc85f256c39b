/*
 * Hands out the French table of fr.json together with the further texts written here, which are
 * typed so that an unknown key stops compilation.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../fr.json'

/**
 * Double quotes enclose the strings that contain an apostrophe. "Colle-le" relies on the masculine
 * "Lien" of the copied message. The sign-up entries make "inscription" the subject, so the
 * participles agree with that noun and not with the user's gender. The match is called "match
 * direct", and the user is addressed as "tu".
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Lien copié',
  BRANCH_LINK__PASTE_LINK: 'Colle-le dans un message à la personne que tu veux inviter.',
  EMOJI_CATEGORY__PEOPLE: 'Personnes',
  EMOJI_CATEGORY__NATURE: 'Nature',
  EMOJI_CATEGORY__FOOD: 'Nourriture',
  EMOJI_CATEGORY__ACTIVITIES: 'Activités',
  EMOJI_CATEGORY__TRAVEL: 'Voyages',
  EMOJI_CATEGORY__OBJECTS: 'Objets',
  EMOJI_CATEGORY__SYMBOLS: 'Symboles',
  EMOJI_CATEGORY__FLAGS: 'Drapeaux',
  KEYBOARD__SPACE: 'Espace',
  BUTTON__RECORD: 'Enregistrer ma voix',
  BUTTON__PLAY_SLOWLY: 'Écouter lentement',
  BUTTON__PLAY_RECORDING: "Écouter l'enregistrement",
  TITLE__PLAYBACK_POSITION: 'Position de lecture',
  GLOBAL__WOMAN: 'Femme',
  GLOBAL__MAN: 'Homme',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Inscription déjà faite',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Ton inscription à ce défi est déjà enregistrée.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Tu ne peux plus rejoindre ce match direct.',
  ALERT_RECORDING__NO_MICROPHONE: "Le micro n'est pas disponible.",
}
