/*
 * Provides the Greek table from el.json next to the Greek further texts, both under the export
 * names that the other language modules use.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../el.json'

/**
 * The pronoun in "Επικολλήστε τον" is masculine because it stands for "σύνδεσμος" in the copied
 * message, so replacing that noun means checking this sentence too. Verbs address the user in the
 * polite plural. The match name stays in Latin letters and is treated as neuter, as "αυτό το"
 * shows.
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'Ο σύνδεσμος αντιγράφηκε',
  BRANCH_LINK__PASTE_LINK: 'Επικολλήστε τον σε ένα μήνυμα προς το άτομο που θέλετε να προσκαλέσετε.',
  EMOJI_CATEGORY__PEOPLE: 'Άνθρωποι',
  EMOJI_CATEGORY__NATURE: 'Φύση',
  EMOJI_CATEGORY__FOOD: 'Φαγητό',
  EMOJI_CATEGORY__ACTIVITIES: 'Δραστηριότητες',
  EMOJI_CATEGORY__TRAVEL: 'Ταξίδια',
  EMOJI_CATEGORY__OBJECTS: 'Αντικείμενα',
  EMOJI_CATEGORY__SYMBOLS: 'Σύμβολα',
  EMOJI_CATEGORY__FLAGS: 'Σημαίες',
  KEYBOARD__SPACE: 'Διάστημα',
  BUTTON__RECORD: 'Ηχογράφηση',
  BUTTON__PLAY_SLOWLY: 'Αργή αναπαραγωγή',
  BUTTON__PLAY_RECORDING: 'Αναπαραγωγή ηχογράφησης',
  TITLE__PLAYBACK_POSITION: 'Θέση αναπαραγωγής',
  GLOBAL__WOMAN: 'Γυναίκα',
  GLOBAL__MAN: 'Άνδρας',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Έχετε ήδη δηλώσει συμμετοχή',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'Έχετε ήδη δηλώσει συμμετοχή σε αυτή την πρόκληση.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'Δεν μπορείτε πλέον να συμμετάσχετε σε αυτό το DuzuDuver.',
  ALERT_RECORDING__NO_MICROPHONE: 'Το μικρόφωνο δεν είναι διαθέσιμο.',
}
