import { StyleSheet, View } from 'react-native'
import { useStore } from '#/core/useStore'
import { useTapLock } from '#/social/friends/useTapLock'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import type { Character } from '#/ui/people/AvatarHelper'
import { TrikotComponent } from '#/ui/people/TrikotComponent'
import { StyleConstants } from '#/ui/StyleConstants'
import { fitWords, sized } from '#/ui/texts/fitWords'
import { Heading } from '#/ui/texts/Heading'

interface Props {
  character?: Character | null
  name?: string
  /** What the button says. */
  action: string
  onPress: () => Promise<void>
}

/** The chosen opponent, and the step that leads to the match. */
export function ChosenOpponent({ character, name = '', action, onPress }: Props) {
  const { sponsor, logger } = useStore()
  const onTap = useTapLock()
  return (
    <>
      <View style={styles.player}>
        <TrikotComponent
          character={character || '0-m-1'}
          size="Large"
          userSponsorId={Math.max(0, sponsor.getSponsorID())}
          resizeMode="contain"
          style={styles.avatar}
        />
        <Heading text={name} style={[styles.name, sized(fitWords(name, FONT_SIZES_REDESIGN.HEADLINE_LARGE, NAME))]} />
      </View>
      <ButtonPrimary
        text={action}
        buttonPressed={() => onTap(() => void onPress().catch((error) => logger.logWarning(error)))}
      />
    </>
  )
}

const { FONT_SIZES_REDESIGN, PADDING_LARGE, PADDING_MEDIUM, WINDOW_WIDTH } = StyleConstants
const AVATAR = 110
const NAME = WINDOW_WIDTH - 3 * PADDING_MEDIUM - AVATAR

const styles = StyleSheet.create({
  player: { flexDirection: 'row', alignItems: 'center', gap: PADDING_MEDIUM, marginBottom: PADDING_LARGE },
  avatar: { width: AVATAR, height: 1.5 * AVATAR },
  name: { flex: 1, minWidth: 0 },
})
