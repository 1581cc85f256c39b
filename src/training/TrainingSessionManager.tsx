import { useEffect, useRef } from 'react'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { Loading } from '#/ui/progress/Loading'
import { makeSession, type Session } from './session/Session'
import { endSession, run, startSession } from './session/sessionSteps'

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
    // Its first screens load while the words are chosen.
    for (const load of [() => import('./IntroTraining'), () => import('./Training')]) load().catch(() => {})
    return () => {
      session.isOver = true
    }
  }, [route.params])

  useEffect(
    () =>
      navigation.addListener('focus', () => {
        const session = current.current
        // Whoever comes back to this screen has left the session's first round.
        if (session) void run(session, () => endSession(session))
      }),
    [navigation],
  )
  return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
}
