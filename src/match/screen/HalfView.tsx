import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import { useStore } from '#/core/useStore'
import { StyleConstants } from '#/ui/StyleConstants'
import { CIRCLE_RISE, CountdownCircle } from '../boards/CountdownCircle'
import { MatchStandings } from '../boards/MatchStandings'
import { ProgressBar } from '../boards/ProgressBar'
import { MatchTraining } from '../questions/MatchTraining'
import type { LiveMatch, MatchView } from './LiveMatch'
import { halfClock } from './phases'

/** The clock ticks on while a card moves: nothing about the questions may be drawn anew by it. */
const Questions = memo(MatchTraining)

interface Props {
  view: MatchView
  live: LiveMatch
}

/** A running half: the score, the clock and the questions. */
export function HalfView({ view, live }: Props) {
  const { colorPrimary, logger, downloader, sponsor } = useStore()
  const { match, now, homeSponsor, guestSponsor, matchWords } = view
  const { secondsLeft, fill } = halfClock(now - (live.own.getUserDeviceStartTime() ?? 0))
  return (
    <View style={styles.screen}>
      <MatchStandings
        match={match}
        sponsor={sponsor}
        homeSponsor={homeSponsor}
        guestSponsor={guestSponsor}
        logger={logger}
        downloader={downloader}
      />
      <View style={styles.play}>
        <ProgressBar fill={fill} color={colorPrimary} />
        {matchWords.length > 0 && (
          <Questions matchWords={matchWords} addScore={live.addScore} addError={live.addError} />
        )}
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
