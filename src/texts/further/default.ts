export { default as table } from '../default.json'

/**
 * The keys of this object are the master list: FurtherTexts is derived from them with keyof
 * typeof, so a key added here becomes allowed in each language object, and one removed here makes
 * an annotated literal that still has it fail to compile. There is no annotation on purpose of
 * that inference: keys stay exact, while values widen to string, so a translation may hold other
 * words than the English ones.
 */
export const further = {
  BRANCH_LINK__LINK_COPIED: 'Link copied',
  BRANCH_LINK__PASTE_LINK: 'Paste it into a message to the person you want to invite.',
  EMOJI_CATEGORY__PEOPLE: 'People',
  EMOJI_CATEGORY__NATURE: 'Nature',
  EMOJI_CATEGORY__FOOD: 'Food',
  EMOJI_CATEGORY__ACTIVITIES: 'Activities',
  EMOJI_CATEGORY__TRAVEL: 'Travel',
  EMOJI_CATEGORY__OBJECTS: 'Objects',
  EMOJI_CATEGORY__SYMBOLS: 'Symbols',
  EMOJI_CATEGORY__FLAGS: 'Flags',
  KEYBOARD__SPACE: 'Space',
  BUTTON__RECORD: 'Record',
  BUTTON__PLAY_SLOWLY: 'Play slowly',
  BUTTON__PLAY_RECORDING: 'Play recording',
  TITLE__PLAYBACK_POSITION: 'Playback position',
  GLOBAL__WOMAN: 'Woman',
  GLOBAL__MAN: 'Man',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'Already signed up',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'You have already signed up for this challenge.',
  ALERT_MATCH__CANNOT_BE_JOINED: 'You can no longer join this DuzuDuver.',
  ALERT_RECORDING__NO_MICROPHONE: 'The microphone is not available.',
}

/** The further texts of a language; English stands in for those it lacks. */
export type FurtherTexts = Partial<Record<keyof typeof further, string>>
