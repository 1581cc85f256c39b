import { StyleSheet, View } from 'react-native'
import { capitalised } from '#/basics/capitalised'
import type { Streak } from '#/core/ApplicationServices'
import { useStore } from '#/core/useStore'
import { StreakComponent } from '#/people/StreakComponent'
import { t } from '#/texts/texts'
import { LeagueHelper } from '#/training/badges/LeagueHelper'
import { Touchable } from '#/ui/buttons/Touchable'
import type { Character } from '#/ui/people/AvatarHelper'
import { ProfilePicture } from '#/ui/people/ProfilePicture'
import { Icon } from '#/ui/pictures/Icon'
import type { IconName } from '#/ui/pictures/icons'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fitWords, sized } from '#/ui/texts/fitWords'
import { Heading } from '#/ui/texts/Heading'
import { textStyles } from '#/ui/texts/textStyles'

interface Props {
  friendId: string
  name: string
  character: Character
  score?: number
  starCount?: number
  /** In seconds. */
  playingTime?: number
  /** By the ids of those with whom the user plays. */
  streaks?: Record<string, Streak>
  pictureLoading?: boolean
  /** Makes the league a link. */
  onClickLeague?: () => void
  /** Puts a camera on the picture. */
  onClickIconInProfilePicture?: () => void
}

/** The head of a profile: who it is, and how far they have come. */
export function FriendInformation(props: Props) {
  const { friendId, name, character, streaks, onClickLeague, onClickIconInProfilePicture } = props
  const colorPrimary = useStore((current) => current.colorPrimary)
  const score = props.score || 0
  const league = LeagueHelper.getLeagueStringByScore(score)
  return (
    <View style={styles.block}>
      <View style={styles.person}>
        <View>
          <ProfilePicture
            size={120}
            firebaseUserId={friendId}
            name={name}
            character={character}
            pictureLoading={props.pictureLoading}
            icon={onClickIconInProfilePicture && 'camera'}
            onIconPressed={onClickIconInProfilePicture}
            doReloadOnChange={!!onClickIconInProfilePicture}
          />
          <View style={styles.streak}>
            <StreakComponent streak={streaks?.[friendId]} />
          </View>
        </View>
        <Heading
          center
          text={name}
          style={[styles.name, sized(fitWords(name, FONT_SIZES_REDESIGN.HEADLINE_LARGE, COLUMN))]}
        />
      </View>
      <View style={styles.figures}>
        <Figure icon="md-checkmark-circle-outline" name={t('TITLE__RANKING_POINTS')} text={`${score}`} />
        <Figure
          icon="md-star-outline"
          name={capitalised(t('GLOBAL__LEARNING_PROGRESS'))}
          text={`${props.starCount || 0}`}
        />
        <Figure icon="md-time" name={t('GLOBAL__PLAYING_TIME')} text={tellPlayingTime(props.playingTime)} />
        {onClickLeague ? (
          <Touchable
            onPress={onClickLeague}
            hitSlop={8}
            style={({ pressed }) => [styles.row, pressed && styles.pressed]}
          >
            <Icon name="ios-football" size={ICON} color={COLORS.DARK_GREY_2} />
            <FixedText style={[styles.figure, { color: colorPrimary }]}>{league}</FixedText>
            <Icon name="ios-arrow-forward" size={ICON} color={colorPrimary} />
          </Touchable>
        ) : (
          <Figure icon="ios-football" text={league} />
        )}
      </View>
    </View>
  )
}

interface FigureProps {
  icon: IconName
  /** Read aloud before a text that doesn't tell what it counts. */
  name?: string
  text: string
}

const Figure = ({ icon, name, text }: FigureProps) => (
  <View accessible role="img" aria-label={name ? `${name}: ${text}` : text} style={styles.row}>
    <Icon name={icon} size={ICON} color={COLORS.DARK_GREY_2} />
    <FixedText style={styles.figure}>{text}</FixedText>
  </View>
)

function tellPlayingTime(playingTime = 0): string {
  if (!playingTime) return '0 Min.'
  const key = StyleConstants.IS_SMALL_SCREEN ? 'PLAYING_TIME__SMALL' : 'PLAYING_TIME__LARGE'
  return t(key, { minutes: Math.floor(playingTime / 60), seconds: Math.floor(playingTime % 60) })
}

const { COLORS, FONT_SIZES_REDESIGN, PADDING_MEDIUM, PADDING_SMALL, WINDOW_WIDTH } = StyleConstants
const ICON = 24
const COLUMN = (WINDOW_WIDTH - 3 * PADDING_MEDIUM) / 2

const styles = StyleSheet.create({
  block: { flexDirection: 'row', alignItems: 'center', gap: PADDING_MEDIUM, padding: PADDING_MEDIUM },
  person: { flex: 1, alignItems: 'center', gap: PADDING_SMALL },
  streak: { position: 'absolute', end: -20, bottom: 0 },
  name: { maxWidth: '100%' },
  figures: { flex: 1, gap: PADDING_MEDIUM },
  row: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  pressed: { opacity: 0.7 },
  figure: { ...StyleSheet.flatten(textStyles.regular), flexShrink: 1 },
})
