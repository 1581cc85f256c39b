/*
 * Pairs the table of en.json with a short set of further texts.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../en.json'

/**
 * Lists just two entries, which use contractions where default.ts has full forms.
 */
export const further: FurtherTexts = {
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: "You've already signed up for this challenge.",
  ALERT_RECORDING__NO_MICROPHONE: "The microphone isn't available.",
}
