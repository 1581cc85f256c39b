import { useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { MediaButton } from './MediaPlayer'

interface Props {
  resolutions: readonly string[]
  chosen: string
  onOpen: () => void
  /** Nothing was chosen. */
  onClose: () => void
  onChoose: (resolution: string) => void
}

/** Lets the learner choose how sharp a film is, if it comes in several resolutions. */
export function ResolutionMenu({ resolutions, chosen, onOpen, onClose, onChoose }: Props) {
  const [isOpen, setIsOpen] = useState(false)
  if (resolutions.length < 2) return null
  return (
    <>
      <MediaButton
        icon="ios-settings"
        label={t('DESCRIPTION_SETTINGS__VIDEO_RESOLUTION')}
        isOn={isOpen}
        onPress={() => {
          setIsOpen(!isOpen)
          if (isOpen) onClose()
          else onOpen()
        }}
      />
      {isOpen && (
        <View style={styles.menu}>
          {resolutions.map((key) => (
            <Pressable
              key={key}
              role="radio"
              aria-checked={key === chosen}
              onPress={() => {
                setIsOpen(false)
                onChoose(key)
              }}
            >
              <FixedText style={[styles.resolution, key === chosen && { color: COLORS.DARK_GREY_3 }]}>{key}</FixedText>
            </Pressable>
          ))}
        </View>
      )}
    </>
  )
}

const { BORDER_RADIUS_SMALL, COLORS, FONT_FAMILIES } = StyleConstants

const styles = StyleSheet.create({
  menu: {
    flexDirection: 'row',
    marginStart: 4,
    borderRadius: BORDER_RADIUS_SMALL,
    backgroundColor: 'rgba(255,255,255,0.9)',
  },
  resolution: {
    paddingHorizontal: 6,
    fontSize: 14,
    lineHeight: 40,
    fontFamily: FONT_FAMILIES.NORMAL,
    color: COLORS.GRAY_600,
  },
})
