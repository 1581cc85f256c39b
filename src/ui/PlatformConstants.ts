import { fontFamily } from './texts/fontFamily'

export const PlatformConstants = {
  FONT_REGULAR: fontFamily('NotoSans-Regular'),
  FONT_SEMIBOLD: fontFamily('NotoSans-SemiBold'),
  FONT_BOLD: fontFamily('NotoSans-Bold'),
  FONT_COND_REGULAR: fontFamily('NotoSans-Condensed'),
  FONT_COND_SEMIBOLD: fontFamily('NotoSans-CondensedSemiBold'),
  HEADER_HEIGHT: 56,
}
