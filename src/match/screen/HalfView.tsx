import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import type { MatchModel } from '#/core/records/MatchModel'
import type { SponsorModel } from '#/core/records/SponsorModel'
import { useStore } from '#/core/useStore'
import { StyleConstants } from '#/ui/StyleConstants'
import { CIRCLE_RISE, CountdownCircle } from '../boards/CountdownCircle'
import { MatchStandings } from '../boards/MatchStandings'
import { ProgressBar } from '../boards/ProgressBar'
import type { MatchQuestion } from '../questionSet'
import { MatchTraining } from '../questions/MatchTraining'

/** The clock ticks on while a card moves: nothing about the questions may be drawn anew by it. */
const Questions = memo(MatchTraining)

interface Props {
  match: MatchModel
  homeSponsor: SponsorModel | null
  guestSponsor: SponsorModel | null
  secondsLeft: number
  /** The share of the half that is over. */
  fill: number
  /** This and what follows has to stay the same from tick to tick. */
  matchWords: readonly MatchQuestion[]
  addScore: () => void
  addError: () => void
  onEnd?: () => void
  isTestMatch?: boolean
}

/** A running half, or a placement test: the score, the clock and the questions. */
export function HalfView({ match, homeSponsor, guestSponsor, secondsLeft, fill, ...questions }: Props) {
  const { colorPrimary, sponsor } = useStore()
  return (
    <View style={styles.screen}>
      <MatchStandings match={match} sponsor={sponsor} homeSponsor={homeSponsor} guestSponsor={guestSponsor} />
      <View style={styles.play}>
        <ProgressBar fill={fill} color={colorPrimary} />
        {questions.matchWords.length > 0 && <Questions {...questions} />}
        <View style={styles.circle}>
          <CountdownCircle number={secondsLeft} colorPrimary={colorPrimary} />
        </View>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: StyleConstants.COLORS.WHITE },
  play: { flex: 1, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_2 },
  circle: {
    position: 'absolute',
    top: -CIRCLE_RISE,
    start: 0,
    end: 0,
    alignItems: 'center',
    pointerEvents: 'none',
  },
})
