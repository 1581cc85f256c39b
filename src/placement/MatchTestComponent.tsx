import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { GameConstants } from '#/core/GameConstants'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { MatchWaiting } from '#/match/boards/MatchWaiting'
import { HalfView } from '#/match/screen/HalfView'
import { t } from '#/texts/texts'
import { showFailure } from '#/ui/popups/showFailure'
import { Loading } from '#/ui/progress/Loading'
import { StyleConstants } from '#/ui/StyleConstants'
import { useBackKey } from '#/ui/useBackKey'
import { askToLeaveTest } from './askToLeaveTest'
import type { LanguageTestModel } from './LanguageTestModel'
import { TestMatch } from './TestMatch'
import { TestResult } from './TestResult'

const { READY_PHASE_LENGTH } = GameConstants

export interface MatchTestProps extends Partial<ScreenProps> {
  languageTest: LanguageTestModel
  /** The learner starts with the recommended course. */
  selectCourse?(language: string, title: string): void
  goToManualCourseSelection?(): void
  /** The learner has left the test. */
  cancel?(): void
}

/** A short match against the bot. The score decides which course to offer. */
export function MatchTestComponent(props: MatchTestProps) {
  const { languageTest, cancel } = props
  const store = useStore()
  const { logger, sponsor } = store
  const colorPrimary = useStore((current) => current.colorPrimary)
  const latest = useRef(props)
  latest.current = props
  const [game] = useState(
    () =>
      new TestMatch(
        store,
        languageTest,
        (view) => setView(view),
        () => latest.current.cancel?.(),
      ),
  )
  const [view, setView] = useState(game.view)

  useEffect(() => {
    let isShown = true
    game.open().catch((error) => {
      logger.logWarning(error)
      if (!isShown) return
      showFailure(undefined, error)
      latest.current.goToManualCourseSelection?.()
    })
    return () => {
      isShown = false
      game.close()
    }
  }, [game, logger])

  useBackKey(() => askToLeaveTest(cancel))

  const { match, now, questions } = view
  const elapsed = (now - game.start) / 1000
  switch (game.phase) {
    case 'loading':
      return (
        <View style={styles.loading}>
          <Loading loadingText={t('DESCRIPTION_MATCH_TEST__CREATING_TEST')} />
        </View>
      )
    case 'getReady':
      return (
        <MatchWaiting
          counter={Math.ceil(READY_PHASE_LENGTH - elapsed)}
          counterStart={READY_PHASE_LENGTH}
          timeNow={now}
          userDeviceStartTime={game.start}
          matchUser={match.getHomeUser()}
          colorPrimary={colorPrimary}
          sponsor={sponsor}
        />
      )
    case 'play': {
      const duration = languageTest.getDuration() ?? 0
      const second = Math.ceil(elapsed) - READY_PHASE_LENGTH
      return (
        <HalfView
          match={match}
          homeSponsor={view.homeSponsor}
          guestSponsor={view.guestSponsor}
          secondsLeft={duration - second}
          fill={second / duration}
          matchWords={questions}
          addScore={game.addScore}
          addError={game.addError}
          onEnd={game.end}
          isTestMatch
        />
      )
    }
    default:
      return <TestResult {...props} view={view} />
  }
}

const styles = StyleSheet.create({
  loading: { flex: 1, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1 },
})
