import { type TextKey, t } from '#/texts/texts'

/** What screen readers call a button that shows only an icon, by the icon's name without its "md-" or "ios-". */
const labels: Record<string, TextKey> = {
  add: 'SUBTITLE__ADD_NEW_COURSE',
  camera: 'PROFILE_PICTURE__CAMERA',
  close: 'BUTTON_BADGES__CLOSE',
  create: 'GLOBAL__CHANGE',
  eye: 'BUTTON_EXERCISE__SHOW_ANSWER',
  globe: 'INFO_DICTIONARY__ERROR_NO_LANG_FOUND_BUTTON_TEXT',
  'information-circle-outline': 'TITLE__INFO',
  mic: 'BUTTON__RECORD',
  search: 'FORM_PLACEHOLDER_DICTIONARY__FILTER',
  send: 'BUTTON_SUPPORT__SUBMIT',
  settings: 'TITLE_SETTINGS',
  trash: 'GLOBAL__DELETE',
}

export const iconLabel = (icon: string | undefined): string => {
  const key = labels[icon?.replace(/^(md|ios)-/, '') ?? '']
  return key ? t(key) : ''
}
