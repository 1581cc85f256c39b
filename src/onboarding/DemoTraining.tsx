import { type ComponentType, createRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { ERROR_IDS } from '#/core/errorIds'
import type { WordModel } from '#/core/records/WordModel'
import type { ScreenProps } from '#/core/routes'
import { CardSuccess } from '#/exercises/cards/CardSuccess'
import type { Exercise } from '#/exercises/cards/ExerciseContract'
import type { HostProps } from '#/exercises/exercises'
import { DEMO_EXERCISES, isCelebrated } from '#/exercises/exerciseTypes'
import { vibrate } from '#/platform/device'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { Header } from '#/ui/layout/Header'
import { PromiseComponent } from '#/ui/PromiseComponent'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { StyleConstants } from '#/ui/StyleConstants'

interface State {
  Component?: ComponentType<HostProps>
  /** A word that was answered wrongly comes again at the end. */
  data: readonly WordModel[]
  activeWordNumber: number
  possibleAnswers: readonly WordModel[]
  /** How many cards were celebrated. */
  successes: number
}

/** Plays one exercise with all words of a package. Nothing is stored. */
export class DemoTraining extends PromiseComponent<ScreenProps<'DemoTraining'>, State> {
  state: State = { data: [], activeWordNumber: 0, possibleAnswers: [], successes: 0 }
  private readonly database = new LocalDatabaseService(this.store.logger)
  private readonly exercise = createRef<Exercise>()
  private errorMade = false

  private get parameters() {
    return this.props.route.params
  }

  async componentDidMount() {
    const { wordPackage, language, title, exerciseType } = this.parameters
    // A finger that moves a card from the screen's edge would leave the screen.
    this.props.navigation.setOptions({ gestureEnabled: false })
    try {
      const { EXERCISES } = await import('#/exercises/exercises')
      await this.promisedSetState({ Component: EXERCISES[DEMO_EXERCISES[exerciseType].type] })
      const words = await this.database.getWordsForDemoPractice(wordPackage, language, title)
      await this.show(words, 0)
    } catch (error) {
      this.store.logger.logWarning(error, ERROR_IDS.DEMOTRAINING_LOADCONTENT_01)
      goBackFrom(this.props)
    }
  }

  private async show(data: readonly WordModel[], activeWordNumber: number) {
    const { language, title } = this.parameters
    const possibleAnswers = await this.database.getAnswersForTraining(language, title, data[activeWordNumber], 4)
    await this.promisedSetState({ data, activeWordNumber, possibleAnswers })
    this.errorMade = false
    this.exercise.current?.swipeCardIn()
  }

  private wrongAnswerGiven = () => {
    vibrate()
    this.errorMade = true
  }

  private correctAnswerGiven = (revealed?: boolean) => {
    const { type } = DEMO_EXERCISES[this.parameters.exerciseType]
    if (!revealed && isCelebrated(type)) this.setState(({ successes }) => ({ successes: successes + 1 }))
  }

  private completed = async () => {
    const { activeWordNumber } = this.state
    const { errorMade } = this
    const data = errorMade ? [...this.state.data, this.state.data[activeWordNumber]] : this.state.data
    if (activeWordNumber + 1 === data.length) return goBackFrom(this.props)
    try {
      await this.show(data, activeWordNumber + 1)
    } catch (error) {
      this.store.logger.logWarning(
        error,
        errorMade ? ERROR_IDS.DEMOTRAINING_COMPLETED_04 : ERROR_IDS.DEMOTRAINING_COMPLETED_01,
      )
    }
  }

  render() {
    const { store } = this
    const { language, title } = this.parameters
    const { Component, data, activeWordNumber, possibleAnswers, successes } = this.state
    const word = data[activeWordNumber]
    return (
      <View style={styles.screen}>
        <Header
          progress={(activeWordNumber + 1) / Math.max(data.length, 1)}
          onBack={() => goBackFrom(this.props)}
          colorPrimary={store.colorPrimary}
          sponsorRight={store.sponsor}
        />
        {/* Cards wait beside the screen. */}
        <View style={styles.area}>
          {word && Component && (
            <Component
              key={activeWordNumber}
              ref={this.exercise}
              word={word}
              possibleAnswers={possibleAnswers}
              language={language}
              title={title}
              targetLanguage={language}
              user={store.user}
              colorPrimary={store.colorPrimary}
              logger={store.logger}
              useJapaneseTransliterations={!!word.getWordTransliteration()}
              hints={[]}
              saveHintToDB={() => {}}
              correctAnswerGiven={this.correctAnswerGiven}
              wrongAnswerGiven={this.wrongAnswerGiven}
              completed={this.completed}
            />
          )}
          <CardSuccess count={successes} />
        </View>
      </View>
    )
  }
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1 },
  area: { flex: 1, overflow: 'hidden' },
})
