import type { TextStyle, ViewStyle } from 'react-native'
import { PlatformConstants } from './PlatformConstants'
import { getWindowSize } from './windowMetrics'

const { FONT_REGULAR, FONT_SEMIBOLD, FONT_BOLD, FONT_COND_REGULAR, FONT_COND_SEMIBOLD } = PlatformConstants
const WINDOW_WIDTH = getWindowSize().width

const SUBTITLE: TextStyle = { fontSize: 20, fontFamily: FONT_BOLD, color: '#212121', textAlign: 'left' }
const SUBTITLE_CONTAINER_NO_VERTICAL_PADDING: ViewStyle = {
  width: WINDOW_WIDTH,
  flexDirection: 'row',
  alignItems: 'center',
  paddingHorizontal: 16,
}

/** Everything the screens share in spacing, colour and type. The sponsor's colour travels as `colorPrimary`. */
export const StyleConstants = {
  /** As it was at the start. */
  WINDOW_WIDTH,
  IS_SMALL_SCREEN: WINDOW_WIDTH <= 320,

  PADDING_SMALL: 8,
  PADDING_MEDIUM: 16,
  PADDING_LARGE: 24,
  HORIZONTAL_PADDING: 16,
  HORIZONTAL_PADDING_BORDER: 24,
  BORDER_RADIUS_LARGE: 6,
  BORDER_RADIUS_SMALL: 8,
  PLACEHOLDER_TEXT_COLOR: '#cccccc',

  COLORS: {
    WHITE: '#FFFFFF',
    LIGHT_GREY_1: '#F8F8F8',
    LIGHT_GREY_2: '#F2F2F2',
    LIGHT_GREY_3: '#BBBBBB',
    DARK_GREY_1: '#999999',
    DARK_GREY_2: '#777777',
    DARK_GREY_3: '#212121',
    IOS_TITLE_BORDER: '#efeff4',
    CORRECT_ANSWER_GREEN: '#afd888',
    WRONG_ANSWER_RED: '#af3818',
    GRAY_700: '#393e41',
    GRAY_600: '#787878',
    GRAY_500: '#768089',
    GRAY_400: '#8a959e',
    GRAY_300: '#aeb6b8',
    GRAY_200: '#d7dcdd',
    GRAY_100: '#e7eaeb',
    GRAY_000: '#eff2f3',
  },

  FONT_SIZES: {
    XSMALL: 10,
    SMALL: 12,
    NORMAL: 14,
    MEDIUM: 15,
    LARGE: 16,
    XLARGE: 18,
    TITLE: 20,
    SLARGE_TITLE: 22,
    LARGE_TITLE: 24,
    XLARGE_TITLE: 28,
    BUTTON: 16,
    BUTTON_LIGHT: 14,
  },
  FONT_FAMILIES: {
    NORMAL: FONT_REGULAR,
    LARGE: FONT_BOLD,
    TITLE: FONT_BOLD,
    BUTTON: FONT_SEMIBOLD,
    BUTTON_LIGHT: FONT_REGULAR,
    COND: FONT_COND_REGULAR,
    COND_BOLD: FONT_COND_SEMIBOLD,
  },

  /** The roles of the kit's own text widgets; EXCERCISE is the word or solution of an exercise. */
  FONT_SIZES_REDESIGN: {
    SMALL: 12,
    TEXT: 16,
    TEXT_IMPORTANT: 16,
    BUTTON: 17,
    EXCERCISE: 18,
    HEADLINE_SMALL: 18,
    HEADLINE_LARGE: 24,
  },
  FONT_FAMILIES_REDESIGN: {
    SMALL: FONT_REGULAR,
    TEXT: FONT_REGULAR,
    TEXT_IMPORTANT: FONT_SEMIBOLD,
    BUTTON: FONT_SEMIBOLD,
    EXCERCISE: FONT_REGULAR,
    HEADLINE_SMALL: FONT_SEMIBOLD,
    HEADLINE_LARGE: FONT_BOLD,
    BOLD: FONT_BOLD,
    NORMAL: FONT_REGULAR,
  },

  SUBTITLE,
  SUBTITLE_CONTAINER_NO_VERTICAL_PADDING,
}
