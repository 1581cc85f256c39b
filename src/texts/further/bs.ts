/*
 * Makes the Bosnian texts available through the names table and further, the first passed straight
 * on from bs.json and the second written out here under a compile-time key check.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../bs.json'

/**
 * "Zalijepi ga" refers back to the masculine "Link" in the copied message, so the pronoun must
 * follow that noun. The past tense marks gender, hence "prijavio/la" in the sign-up text, while
 * the title avoids the choice by making "Prijava" the subject.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Link je kopiran',
  BRANCH_LINK__PASTE_LINK: 'Zalijepi ga u poruku osobi koju želiš pozvati.',
  EMOJI_CATEGORY__PEOPLE: 'Ljudi',
  EMOJI_CATEGORY__NATURE: 'Priroda',
  EMOJI_CATEGORY__FOOD: 'Hrana',
  EMOJI_CATEGORY__ACTIVITIES: 'Aktivnosti',
  EMOJI_CATEGORY__TRAVEL: 'Putovanja',
  EMOJI_CATEGORY__OBJECTS: 'Predmeti',
  EMOJI_CATEGORY__SYMBOLS: 'Simboli',
  EMOJI_CATEGORY__FLAGS: 'Zastave',
  KEYBOARD__SPACE: 'Razmak',
  BUTTON__RECORD: 'Snimi',
  BUTTON__PLAY_SLOWLY: 'Pusti sporo',
  BUTTON__PLAY_RECORDING: 'Pusti snimak',
  TITLE__PLAYBACK_POSITION: 'Pozicija reprodukcije',
  GLOBAL__WOMAN: 'Žena',
  GLOBAL__MAN: 'Muškarac',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Prijava već postoji',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Već si se prijavio/la na ovaj izazov.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'U ovaj DuzuDuver više ne možete ući.',
  ALERT_RECORDING__NO_MICROPHONE: 'Mikrofon nije dostupan.',
}
