import type { ReactNode } from 'react'
import { Platform, StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { StatusBarLook } from '#/ui/layout/AppFrame'
import { Icon } from '#/ui/pictures/Icon'
import { iconLabel } from '#/ui/pictures/iconLabel'
import type { IconName } from '#/ui/pictures/icons'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'

interface Props {
  title?: string
  colorPrimary: string
  onBack?: () => void
  /** Stands beside a title only, and needs its function. */
  rightButtonName?: IconName
  onRightButtonClicked?: () => void
  backgroundColor?: string
  children: ReactNode
}

const IS_IOS = Platform.OS === 'ios'
const LONGEST = IS_IOS ? 34 : 38

/** A longer title would run beneath the buttons. */
const cutTitle = (title: string) => (title.length > LONGEST ? `${title.slice(0, LONGEST - 2)}...` : title)

/** A page of the extension below its title bar. */
export function ViewWithTitle(props: Props) {
  const { title, colorPrimary, onBack, rightButtonName, onRightButtonClicked, backgroundColor, children } = props
  return (
    <View style={[styles.page, { backgroundColor: backgroundColor ?? '#ffffff' }]}>
      <StatusBarLook color={StyleConstants.COLORS.LIGHT_GREY_1} />
      <View style={styles.bar}>
        {!!title && (
          <FixedText role="heading" numberOfLines={1} style={styles.title}>
            {cutTitle(title)}
          </FixedText>
        )}
        {onBack && (
          <Touchable aria-label={t('GLOBAL__BACK')} onPress={onBack} style={styles.back}>
            <Icon name="md-arrow-back" size={IS_IOS ? 30 : 24} color={colorPrimary} />
          </Touchable>
        )}
        {!!title && rightButtonName && onRightButtonClicked && (
          <Touchable aria-label={iconLabel(rightButtonName)} onPress={onRightButtonClicked} style={styles.right}>
            <Icon name={rightButtonName} size={24} color={colorPrimary} />
          </Touchable>
        )}
      </View>
      <View style={styles.content}>{children}</View>
    </View>
  )
}

const { COLORS, FONT_FAMILIES, FONT_SIZES } = StyleConstants
const { headerHeight, topAreaHeight } = ScreenMetrics

const styles = StyleSheet.create({
  page: { flex: 1 },
  bar: {
    height: topAreaHeight,
    justifyContent: 'flex-end',
    borderBottomWidth: 1,
    borderBottomColor: COLORS.IOS_TITLE_BORDER,
  },
  title: {
    height: headerHeight,
    lineHeight: headerHeight,
    marginHorizontal: 72,
    fontFamily: FONT_FAMILIES.TITLE,
    fontSize: IS_IOS ? 17 : FONT_SIZES.TITLE,
    color: COLORS.DARK_GREY_3,
    ...(IS_IOS && { textAlign: 'center' }),
  },
  back: {
    position: 'absolute',
    bottom: 0,
    start: 0,
    width: 54,
    height: 54,
    alignItems: IS_IOS ? 'flex-start' : 'center',
    justifyContent: IS_IOS ? 'flex-end' : 'center',
    ...(IS_IOS && { paddingStart: 16, paddingBottom: 7 }),
  },
  right: {
    position: 'absolute',
    bottom: 0,
    end: 16,
    width: headerHeight,
    height: headerHeight,
    alignItems: 'center',
    justifyContent: 'center',
  },
  content: { flex: 1, backgroundColor: COLORS.WHITE },
})
