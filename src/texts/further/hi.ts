/*
 * Combines the Hindi table from hi.json with further texts in Devanagari, reachable under the same
 * two export names as in the other language modules.
 */
import type { FurtherTexts } from './default'

export { default as table } from '../hi.json'

/**
 * Full sentences end with the danda "।" and not with a Latin full stop, while labels have no end
 * mark. In the sign-up entries the verb agrees with "नाम", so the wording does not depend on the
 * user's gender. The match is written as the single word "लाइवमैच".
 */
export const further: FurtherTexts = {
  BRANCH_LINK__LINK_COPIED: 'लिंक कॉपी हो गया',
  BRANCH_LINK__PASTE_LINK: 'जिसे आमंत्रित करना हो, उसे भेजे जाने वाले संदेश में इसे पेस्ट करें।',
  EMOJI_CATEGORY__PEOPLE: 'लोग',
  EMOJI_CATEGORY__NATURE: 'प्रकृति',
  EMOJI_CATEGORY__FOOD: 'खान-पान',
  EMOJI_CATEGORY__ACTIVITIES: 'गतिविधियाँ',
  EMOJI_CATEGORY__TRAVEL: 'यात्रा',
  EMOJI_CATEGORY__OBJECTS: 'वस्तुएँ',
  EMOJI_CATEGORY__SYMBOLS: 'चिह्न',
  EMOJI_CATEGORY__FLAGS: 'झंडे',
  KEYBOARD__SPACE: 'स्पेस',
  BUTTON__RECORD: 'रिकॉर्ड करें',
  BUTTON__PLAY_SLOWLY: 'धीरे सुनें',
  BUTTON__PLAY_RECORDING: 'रिकॉर्डिंग सुनें',
  TITLE__PLAYBACK_POSITION: 'प्लेबैक की स्थिति',
  GLOBAL__WOMAN: 'महिला',
  GLOBAL__MAN: 'पुरुष',
  CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED: 'नाम पहले से दर्ज है',
  CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED: 'आपने इस चुनौती के लिए पहले ही नाम दर्ज कर लिया है।',
  ALERT_MATCH__CANNOT_BE_JOINED: 'अब आप इस लाइवमैच में शामिल नहीं हो सकते।',
  ALERT_RECORDING__NO_MICROPHONE: 'माइक्रोफ़ोन उपलब्ध नहीं है।',
}
