import { useEffect, useRef } from 'react'
import { beginBusy } from '#/core/busy'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { Loading } from '#/ui/progress/Loading'
import { makeSession, type Session } from './session/Session'
import { endSession, run, startSession } from './session/sessionSteps'

/** The first screens load while the words are chosen. The last ones shall be there without a connection, too. */
async function loadScreens() {
  await Promise.all([import('./IntroTraining'), import('./Training')])
  const ends = [import('./TrainingResult'), import('./OutroTraining'), import('./MilestoneScreen')]
  await Promise.all([...ends, import('./TrainingSuccess')])
}

/** The way into every training. It stays beneath the session's screens, and opens one after the other. */
export function TrainingSessionManager({ navigation, route }: ScreenProps<'TrainingSessionManager'>) {
  const store = useStore()
  const current = useRef<Session>(undefined)
  const { params = {} } = route

  // biome-ignore lint/correctness/useExhaustiveDependencies: only new parameters start another session
  useEffect(() => {
    const session = makeSession(store, navigation, params)
    current.current = session
    void run(session, () => startSession(session, params.language))
    void loadScreens().catch(() => {})
    const isAtEnd = () => navigation.getState().routes.some(({ name }) => name === 'TrainingSuccess')
    const end = beginBusy(() => !session.isOver && !isAtEnd())
    return () => {
      session.isOver = true
      end()
    }
  }, [route.params])

  useEffect(
    () =>
      navigation.addListener('focus', () => {
        const session = current.current
        // Focus returns here when the user has left the session's first round.
        if (session) void run(session, () => endSession(session))
      }),
    [navigation],
  )

  // When the user goes back while words are chosen, no round may open over the home screen.
  useEffect(
    () =>
      navigation.addListener('beforeRemove', () => {
        if (current.current) current.current.isOver = true
      }),
    [navigation],
  )
  return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
}
