import { type RefObject, useRef, useState } from 'react'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { ScreenProps } from '#/core/routes'
import { loadUserStatistics } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { warnOfNoVolume } from '#/exercises/warnOfNoVolume'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { showFailure } from '#/ui/popups/showFailure'
import { Loading } from '#/ui/progress/Loading'
import { useOnce } from '#/ui/useOnce'
import { useOpening } from '#/ui/useOpening'
import type { ExerciseRound } from './ExerciseResult'
import { LessonIntro } from './LessonIntro'
import { LessonRound } from './LessonRound'
import { type PreparedLesson, prepareLesson } from './prepareLesson'
import { usePictures } from './usePictures'

/** Keeps the best score. What a round adds to it counts for the user, unless it was a quiz. */
async function storeRound(
  store: ApplicationStore,
  id: string,
  isQuiz: boolean | undefined,
  maxPoints: number,
  wrong: number,
): Promise<ExerciseRound> {
  const { user, logger } = store
  const newResult = maxPoints - wrong
  let previousResult: number
  if (isQuiz) {
    const values = new AsyncStorageService()
    previousResult = await values.getUserSubtopicProgress(user.getId(), id)
    await values.setUserSubtopicProgress(user.getId(), id, Math.max(previousResult, newResult))
  } else {
    previousResult = await new LocalDatabaseService(logger).finishLesson(user, id, newResult)
    store.stateContainer.dispatch(loadUserStatistics(user))
    store.showCourses(user)
    void store.requestSync(user)
  }
  return { previousResult, scoreImprovement: Math.max(0, newResult - previousResult), newResult, maxPoints }
}

/** A lesson of words and questions. For another try the screen is opened again, and begins anew. */
export function ExerciseComponent(screen: ScreenProps<'ExerciseComponent'>) {
  const knowsOfVolume = useRef(false)
  return <Lesson key={useOpening(screen.route.params)} knowsOfVolume={knowsOfVolume} {...screen} />
}

interface Props extends ScreenProps<'ExerciseComponent'> {
  /** The learner has confirmed that the device is turned down. */
  knowsOfVolume: RefObject<boolean>
}

function Lesson({ navigation, route: { params }, knowsOfVolume }: Props) {
  const store = useStore()
  const { logger } = store
  const [lesson, setLesson] = useState<PreparedLesson>()
  const [hasBegun, setHasBegun] = useState(!!params.skipIntro)
  const thumbnail = (!params.skipIntro && params.exercise.thumbnail) || ''
  const pictures = usePictures(thumbnail ? [thumbnail] : [], 'error_downloading_exercise_image')
  const { course } = params

  const leaveWithFailure = (error?: unknown) => {
    showFailure(undefined, error)
    params.onCancel()
  }

  useOnce(() => {
    let isWanted = true
    async function open() {
      const prepared = await prepareLesson(logger, params.exercise, params.languageTitle, store.silentMode)
      if (!isWanted) return
      if (prepared.exercises.length === 0) return params.onEmpty ? params.onEmpty() : leaveWithFailure()
      setLesson(prepared)
      if (knowsOfVolume.current) return
      const whenConfirmed = () => {
        knowsOfVolume.current = true
      }
      warnOfNoVolume(navigation, store, whenConfirmed).catch((error) => logger.logInfo(error))
    }
    open().catch((error) => {
      logger.logWarning(error)
      if (isWanted) leaveWithFailure(error)
    })
    return () => {
      isWanted = false
    }
  })

  async function endRound(wrongAnswers: number) {
    const count = lesson?.exercises.length ?? 0
    try {
      params.endOfRound(await storeRound(store, params.id, params.isQuiz, count, wrongAnswers))
    } catch (error) {
      logger.logError(error)
      leaveWithFailure(error)
    }
  }

  if (!lesson || !pictures) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
  if (!hasBegun)
    return (
      <LessonIntro
        lesson={params.exercise}
        language={course?.getLanguage() ?? ''}
        picture={pictures[thumbnail]}
        onStart={() => setHasBegun(true)}
        onBack={params.onCancel}
      />
    )
  return (
    <LessonRound
      lesson={lesson}
      fullLength={params.exercise.content?.length ?? 1}
      course={course}
      navigation={navigation}
      onBack={params.onCancel}
      onEnd={endRound}
    />
  )
}
