import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import type { WordModel } from '#/core/records/WordModel'
import type { ScreenParameters } from '#/core/routes'
import { type ExerciseType, IS_WRITTEN } from '#/exercises/exerciseTypes'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { isStorageFull } from '#/storage/isStorageFull'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { type Card, isMatching, lookUpMedia, pickExercise } from './exerciseChoice'
import type { RoundReport } from './RoundReport'
import { activeWord, afterCard, type Round, startRound } from './round'

export interface RoundView {
  round: Round
  /** The card on screen; none before the first and after the last. */
  card?: Card & { type: ExerciseType }
  popUpType: '' | 'writingExercise' | 'generalError' | 'storageFull'
}

/** A card needs this long to come in. What follows it is looked up after that. */
const CARD_IN_MS = 700

/** Plays one round: picks each word's exercise, stores what was answered, and hands the finished round over. */
export class RoundPlayer {
  view: RoundView
  readonly hints: string[] = []
  private readonly database: LocalDatabaseService
  private readonly entries = new AsyncStorageService()
  private readonly matchedPackages = new Set<number>()
  private readonly user
  private readonly course
  private playingTime = 0
  private gainedPoints = 0
  private clock?: ReturnType<typeof setInterval>
  private lookAhead?: ReturnType<typeof setTimeout>
  private upcoming?: { word: WordModel; card: Promise<Card> }
  private errorMade = false
  /** Resolves when the answer is stored. Undefined until the card on screen is solved without an error. */
  private progress?: Promise<void>
  private isFirstWriting = false
  private isBetweenCards = false

  constructor(
    private readonly store: ApplicationStore,
    private readonly params: ScreenParameters['Training'],
    private readonly draw: (view: RoundView) => void,
    private readonly celebrate: () => void,
  ) {
    this.database = new LocalDatabaseService(store.logger)
    this.user = store.user
    const { userLanguage, targetLanguage } = params.course
    this.course = {
      language: userLanguage.getLanguage(),
      title: userLanguage.getTitle(),
      isMonolingual: targetLanguage.getMonoLingual(),
    }
    this.view = { round: startRound(params.words, params.isNewSet), popUpType: '' }
  }

  private update(change: Partial<RoundView>) {
    this.view = { ...this.view, ...change }
    this.draw(this.view)
  }

  async start(): Promise<void> {
    this.clock = setInterval(() => this.playingTime++, 1000)
    void this.store.setStatus(AppConfig.USER_STATUS.IN_TRAINING)
    const { language, title } = this.course
    try {
      this.hints.push(...(await this.database.getHintStatus(this.user.getId(), language, title)))
    } catch (error) {
      this.store.logger.logWarning(error, ERROR_IDS.TRAINING_LOAD_CONTENT_01)
    }
    await this.show(this.view.round).catch((error) => this.fail(error, ERROR_IDS.TRAINING_COMPLETED_01))
  }

  stop(): void {
    clearInterval(this.clock)
    clearTimeout(this.lookAhead)
  }

  fail(error: unknown, id: string): void {
    this.store.logger.logWarning(error, id)
    this.update({ popUpType: isStorageFull(error) ? 'storageFull' : 'generalError' })
  }

  /** Stores the answer after the learner has made room for it. */
  async tryAgain(): Promise<void> {
    this.update({ popUpType: '' })
    this.progress = undefined
    await this.completed()
  }

  private async lookUp(word: WordModel): Promise<Card> {
    const { language, title } = this.course
    return lookUpMedia(word, await this.database.getAnswersForTraining(language, title, word, 4, this.user.getId()))
  }

  private async show(round: Round) {
    const word = activeWord(round)
    const card = await (this.upcoming?.word === word ? this.upcoming.card : this.lookUp(word))
    const type = pickExercise(card, {
      pass: round.pass,
      isMonolingual: this.course.isMonolingual,
      isSilent: this.store.silentMode,
      isBlankMode: this.store.blankMode,
      isAskedAboutWriting: this.view.popUpType === 'writingExercise',
      matchedPackages: this.matchedPackages,
    })
    if (isMatching(type)) this.matchedPackages.add(word.getWordPackage())
    this.errorMade = false
    this.progress = undefined
    this.update({ round, card: { ...card, type } })
    if (IS_WRITTEN[type] && !this.course.isMonolingual) this.noteFirstWriting()
    this.lookAhead = setTimeout(() => this.prepareNext(), CARD_IN_MS)
  }

  /** Preloads the next card. */
  private prepareNext() {
    const next = afterCard(this.view.round, false)
    if (next.isFinished) return
    const card = this.lookUp(activeWord(next))
    // `show` looks it up again, and reports a failure.
    card.catch(() => {
      this.upcoming = undefined
    })
    this.upcoming = { word: activeWord(next), card }
  }

  private noteFirstWriting() {
    if (!this.params.showTurnOffExercises || this.isFirstWriting) return
    const ifLater = () => {}
    const ifFirst = () => {
      this.isFirstWriting = true
    }
    this.entries.notFirstWritingExercise(ifLater, ifFirst)
  }

  wrongAnswerGiven(): void {
    this.errorMade = true
  }

  /** The answer is stored at once: the learner may leave while the card still shows what was right. */
  correctAnswerGiven(): void {
    if (!this.errorMade) this.progress ??= this.storeProgress()
  }

  private storeProgress(): Promise<void> {
    const { noWordsDue, increaseDueDate, topicId } = this.params
    if (noWordsDue) return Promise.resolve()
    const { language, title } = this.course
    const word = activeWord(this.view.round)
    const isKnown = !this.view.round.failedWords.has(word.getId())
    const place = [this.user.getId(), language, title] as const
    const progress = this.database.setWordProgress(...place, word, isKnown, increaseDueDate, topicId).then((gain) => {
      this.gainedPoints += gain
    })
    // `completed` tells of a failure.
    progress.catch(() => {})
    return progress
  }

  /** The card has left the screen. */
  async completed(): Promise<void> {
    if (this.isBetweenCards) return
    this.isBetweenCards = true
    clearTimeout(this.lookAhead)
    try {
      if (this.isFirstWriting) {
        this.isFirstWriting = false
        void this.entries.setNotFirstWritingExercise(true)
        this.update({ popUpType: 'writingExercise' })
      }
      this.correctAnswerGiven()
      await this.progress
      const next = afterCard(this.view.round, this.errorMade)
      if (next.isFinished) await this.finish(next)
      else await this.show(next)
    } catch (error) {
      this.fail(error, ERROR_IDS.TRAINING_COMPLETED_01)
    } finally {
      this.isBetweenCards = false
    }
  }

  private async finish(round: Round) {
    const { store, database, user } = this
    const { language, title } = this.course
    const { correctAnswers, isNewSet } = round
    this.stop()
    this.update({ round, card: undefined })
    try {
      await database.finishRound(user, {
        language,
        title,
        points: correctAnswers,
        seconds: this.playingTime,
        hasStartedNewWords: isNewSet,
      })
      store.incrementTotalSessionCount()
      void store.requestSync(user)
      this.celebrate()
      await this.params.endOfTraining(this.report())
    } catch (error) {
      this.fail(error, ERROR_IDS.TRAINING_COMPLETED_SYNC_FAILED_01)
    }
  }

  private report(): RoundReport {
    const { activeWordNumber, errors, correctAnswers, pass } = this.view.round
    return { activeWordNumber, errors, correctAnswers, gainedPoints: this.gainedPoints, pass }
  }

  /** The learner wants to leave. A finished round goes on to its result. */
  back(): void {
    const { round, card, popUpType } = this.view
    const hasFailed = popUpType === 'generalError' || popUpType === 'storageFull'
    if (hasFailed) this.params.endSession()
    if (hasFailed || round.isFinished) return
    const report = this.report()
    // A card that was solved counts, though it is still there.
    if (this.progress) report.correctAnswers++
    this.params.cancelTraining(report, card?.type)
  }

  saveHint(type: string): void {
    const { language, title } = this.course
    this.hints.push(type)
    this.database
      .setHintStatus(this.user.getId(), language, title, type)
      .catch((error) => this.store.logger.logWarning(error, ERROR_IDS.TRAINING_SAVE_HINT_TO_DB_01))
  }

  /** Closes the question about writing exercises, unless an error has replaced it meanwhile. */
  closePopup(): void {
    if (this.view.popUpType === 'writingExercise') this.update({ popUpType: '' })
  }

  async turnOffWriting(): Promise<void> {
    const { store } = this
    await store.changeSetting('BlankMode', true)
    store.logger.setUserProperties({ changed_no_writing_exercises_settings_on_popUp: true })
    this.closePopup()
  }
}
