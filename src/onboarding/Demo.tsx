import { StyleSheet, View } from 'react-native'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import type { ScreenProps } from '#/core/routes'
import { type LocaleTable, localeCodes, SeedLocales } from '#/core/seeds/SeedLocales'
import { DEMO_EXERCISES } from '#/exercises/exerciseTypes'
import { alert } from '#/platform/alerts'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { courseDatabase } from '#/storage/schema'
import { getCurrentLocale, setCurrentLocale, t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Header } from '#/ui/layout/Header'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { PromiseComponent } from '#/ui/PromiseComponent'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { StyleConstants } from '#/ui/StyleConstants'
import { Choice } from './Choice'

interface State {
  /** The courses whose words are on this device. */
  targetLanguages: TargetLanguageModel[]
  targetLanguage: TargetLanguageModel
  allLocales: LocaleTable
  exerciseType: number
  wordPackage: number
}

const PACKAGES = Array.from({ length: 99 }, (_, index) => `${index + 1}`)

const nameOf = (course: TargetLanguageModel) => `${course.getLanguage()} ${course.getTitle()}`

/** Where anybody chooses what to try, without an account. */
export class Demo extends PromiseComponent<ScreenProps<'Demo'>, State> {
  state: State = {
    targetLanguages: [],
    targetLanguage: new TargetLanguageModel(),
    allLocales: SeedLocales,
    exerciseType: 0,
    wordPackage: 1,
  }
  private readonly database = new LocalDatabaseService(this.store.logger)

  async componentDidMount() {
    try {
      const allLocales = (await new AsyncStorageService().getLocales()) as LocaleTable | null
      if (allLocales) await this.promisedSetState({ allLocales })
      const targetLanguages: TargetLanguageModel[] = []
      for (const course of await this.database.getTargetLanguages())
        if (await this.database.checkDatabaseExists(courseDatabase(course.getLanguage(), course.getTitle())))
          targetLanguages.push(course)
      if (targetLanguages.length > 0) this.setState({ targetLanguages, targetLanguage: targetLanguages[0] })
    } catch (error) {
      this.store.logger.logWarning(error)
    }
  }

  private back = () => goBackFrom(this.props)

  private startTraining = async () => {
    const { targetLanguage, wordPackage, exerciseType } = this.state
    if (targetLanguage.getVersion() === -1) return alert("You haven't selected a language package.")
    const [language, title] = [targetLanguage.getLanguage(), targetLanguage.getTitle()]
    try {
      await this.database.getWordsForDemoPractice(wordPackage, language, title)
    } catch {
      return alert("You don't have the image and audio files for your chosen course on your device.")
    }
    this.props.navigation.navigate('DemoTraining', { wordPackage, language, title, exerciseType })
  }

  private chooseLanguage = async (code: string) => {
    await setCurrentLocale(code)
    this.forceUpdate()
  }

  render() {
    const { colorPrimary } = this.store
    const { targetLanguages, targetLanguage, allLocales, exerciseType, wordPackage } = this.state
    const codes = localeCodes(allLocales)
    const hasCourses = targetLanguages.length > 0
    const course = targetLanguage.getVersion() > -1 ? nameOf(targetLanguage) : 'No package selected'
    const exercises = DEMO_EXERCISES.map(({ name }) => t(name))
    return (
      <View style={styles.screen}>
        <Header title={t('BUTTON_TITLE__DEMO')} onBack={this.back} colorPrimary={colorPrimary} />
        <View style={styles.panel}>
          <Choice
            onBack={this.back}
            title={t('TITLE__TARGET_LANGUAGE')}
            value={hasCourses ? course : 'No package available'}
            options={hasCourses ? targetLanguages.map(nameOf) : ['No package available.']}
            onChoose={(index) => hasCourses && this.setState({ targetLanguage: targetLanguages[index] })}
          />
          <Choice
            onBack={this.back}
            title={t('TITLE__NATIVE_LANGUAGE')}
            value={allLocales[getCurrentLocale()]?.label ?? ''}
            options={codes.map((code) => allLocales[code]?.label ?? '')}
            onChoose={(index) => this.chooseLanguage(codes[index])}
          />
          <Choice
            onBack={this.back}
            title={t('TITLE__EXERCISE_TYPE')}
            value={exercises[exerciseType]}
            options={exercises}
            onChoose={(index) => this.setState({ exerciseType: index })}
          />
          <Choice
            onBack={this.back}
            title={t('TITLE__WORD_PACKAGE_NUMBER')}
            value={`${wordPackage}`}
            options={PACKAGES}
            onChoose={(index) => this.setState({ wordPackage: index + 1 })}
          />
        </View>
        <SafeAreaContainer type="training">
          <ButtonPrimary text={t('BUTTON__START')} buttonPressed={this.startTraining} />
        </SafeAreaContainer>
      </View>
    )
  }
}

const { COLORS, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  panel: { flex: 1, justifyContent: 'space-evenly', paddingHorizontal: PADDING_MEDIUM },
})
