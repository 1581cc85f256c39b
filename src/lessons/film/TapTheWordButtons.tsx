import { Pressable, StyleSheet, View } from 'react-native'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { Ionicon } from '#/ui/pictures/Ionicon'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import { WORD_LIMIT } from './subtitleWords'
import { type TapTheWord, TapTheWordStage } from './useTapTheWord'

/** Beneath a text while its words are translated: the way to mark several, and the way back to the lesson. */
export function TapTheWordButtons({ tapTheWord, onClose }: { tapTheWord: TapTheWord; onClose: () => void }) {
  const { colorPrimary } = useStore()
  const { stage, hasMarked, showsInfo, hideInfo, startMarking, translateMarked } = tapTheWord
  const isMarking = stage === TapTheWordStage.HIGHLIGHT_MODE
  const isWaiting = isMarking && !hasMarked
  return (
    <SafeAreaContainer>
      {showsInfo && (
        <Pressable onPress={hideInfo} style={styles.info}>
          <Ionicon name="information-circle-outline" style={styles.infoIcon} />
          <RegularText
            text={t('INFO__EXPLANATION_WORD_LIMIT_TAP_THE_WORDS', { wordLimit: WORD_LIMIT })}
            style={styles.infoText}
          />
        </Pressable>
      )}
      <View style={styles.buttons}>
        <View style={{ flex: 1 }}>
          <ButtonSecondary icon="close" buttonPressed={onClose} />
        </View>
        <View style={{ flex: 4 }}>
          <ButtonPrimary
            wraps
            text={t(isMarking ? 'BUTTON__TRANSLATE' : 'BUTTON__HIGHLIGHT_MULTIPLE')}
            colorPrimary={isWaiting ? COLORS.LIGHT_GREY_3 : colorPrimary}
            disabled={isWaiting}
            buttonPressed={isMarking ? translateMarked : startMarking}
          />
        </View>
      </View>
    </SafeAreaContainer>
  )
}

const { COLORS, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  info: { flexDirection: 'row', alignItems: 'center', gap: PADDING_SMALL, marginBottom: PADDING_SMALL },
  infoIcon: { fontSize: 24, color: COLORS.DARK_GREY_2 },
  infoText: { flex: 1, color: COLORS.DARK_GREY_2 },
  buttons: { alignSelf: 'stretch', flexDirection: 'row', gap: PADDING_SMALL },
})
