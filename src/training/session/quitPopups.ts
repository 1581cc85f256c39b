import { randomBelow } from '#/basics/random'
import type { ExerciseType } from '#/exercises/exerciseTypes'
import { type TextKey, t } from '#/texts/texts'
import type { PopupInfoCenterProps } from '#/ui/popups/PopupInfoCenter'
import type { RoundReport } from '../RoundReport'
import type { Session, WordRound } from './Session'

type Popup = Omit<PopupInfoCenterProps, 'closePopUp'>

interface Answer {
  text: TextKey
  /** For analytics. */
  reason: string
}

function drawAnswers(): Answer[] {
  const [hard, other] = [randomBelow(3), randomBelow(2)]
  const easy = other === hard ? other + 1 : other
  const answers: Answer[] = []
  answers[hard] = { text: 'QUESTIONING_HARD', reason: 'difficult' }
  answers[easy] = { text: 'QUESTIONING_EASY', reason: 'other_issues' }
  answers[3 - hard - easy] = { text: 'QUESTIONING_BORING', reason: 'boring' }
  return answers
}

function askForReason(
  session: Readonly<Session>,
  { activeWordNumber }: RoundReport,
  exerciseType: ExerciseType | undefined,
  quit: () => Promise<void>,
) {
  const { store, entries, personalCourse } = session
  const give = (reason: string) => () => {
    store.logger.logEvent('questioning_training', {
      reason,
      exerciseType,
      learned_vocabulary: activeWordNumber + 1,
    })
    void entries.setTrainingCancelPopupShown(true)
    return quit()
  }
  const [first, second, third] = drawAnswers()
  return {
    header: t('ALERT_TRAINING__QUESTIONING_TITLE_NO_QUESTION_MARK'),
    infoText: t('ALERT_TRAINING__QUESTIONING_MESSAGE_NO_FORK_NAME'),
    primaryColoredButton: 3,
    primaryButtonText: t(first.text),
    primaryButtonAfterClose: give(first.reason),
    blockBackNavigationPrimary: !personalCourse,
    secondaryButtonText: t(second.text),
    secondaryButtonStyle: 'secondary',
    secondaryButtonAfterClose: give(second.reason),
    blockBackNavigationSecondary: !personalCourse,
    tertiaryButtonText: t(third.text),
    tertiaryButtonStyle: 'secondary',
    tertiaryButtonAfterClose: give(third.reason),
    blockBackNavigationTertiary: !personalCourse,
    fourthButtonText: t('ALERT_TRAINING__QUESTIONING_CONTINUE'),
  } satisfies Popup
}

/** What is asked before a learner leaves a round. `quit` ends it. */
export function quitPopup(
  session: Readonly<Session>,
  round: WordRound,
  report: RoundReport,
  exerciseType: ExerciseType | undefined,
  quit: () => Promise<void>,
): Popup {
  if (session.asksForReason) return askForReason(session, report, exerciseType, quit)
  // A word isn't left any more once it was answered, though it is asked again.
  const ofRound = Math.max(0, round.chunkSize - report.correctAnswers)
  const remainingNumberOfWords = ofRound + session.plan.selectedWords.length
  const texts =
    remainingNumberOfWords > 0
      ? {
          header: t('ALERT_TRAINING__QUIT_NEW_WORDS_LEFT_TITLE'),
          infoText: t('ALERT_TRAINING__QUIT_NEW_WORDS_LEFT_MESSAGE', { remainingNumberOfWords }),
          primaryButtonText: t('ALERT_TRAINING__QUESTIONING_TITLE_NO_QUESTION_MARK'),
          secondaryButtonText: t('ALERT_TRAINING__QUESTIONING_CONTINUE'),
        }
      : {
          header: t('ALERT_TRAINING__QUIT_TRAINING_TITLE'),
          infoText: t('ALERT_TRAINING__QUIT_TRAINING_MESSAGE'),
          primaryButtonText: t('GLOBAL__YES'),
          secondaryButtonText: t('GLOBAL__NO'),
        }
  return {
    ...texts,
    primaryColoredButton: 2,
    primaryButtonAfterClose: quit,
    blockBackNavigationPrimary: !session.personalCourse,
    secondaryButtonStyle: 'secondary',
    cancelable: true,
  }
}
