import { getItem, setItem } from '#/platform/keyValueStore'
import { fetchFlags } from '#/platform/remoteFlags'
import { AppConfig } from './AppConfig'

const RUNNING_TESTS = {
  ShowMilestonesAfterTraining: false,
  ShowMicrophoneFirstTraining: true,
  ShowNewIntroduction: false,
  ShowTurnOffExercises: false,
  ShowNewCourseStructure: false,
  OnboardingWayTest: 'languageTestRufo',
  ShowMotivationScreen: true,
}
type Flag = keyof typeof RUNNING_TESTS
type FlagValue = boolean | string

const isFlag = (name: string): name is Flag => Object.hasOwn(RUNNING_TESTS, name)

const LAST_ANSWER = 'remoteFlags'

const readFlags = (answer: unknown): Record<string, unknown> =>
  typeof answer === 'object' && answer !== null ? { ...answer } : {}

const switches = [false, true]

/** Flags that let some users try variants of the app. The cloud's values replace the defaults. */
export class RemoteConfigService {
  readonly RUNNING_TESTS: Readonly<Record<Flag, FlagValue>> = RUNNING_TESTS
  readonly OPTIONS: Readonly<Record<Flag, readonly FlagValue[]>> = {
    ShowMilestonesAfterTraining: switches,
    ShowMicrophoneFirstTraining: switches,
    ShowNewIntroduction: switches,
    ShowTurnOffExercises: switches,
    ShowNewCourseStructure: switches,
    OnboardingWayTest: ['languageTest', 'languageTestRufo'],
    ShowMotivationScreen: switches,
  }
  private remote: Record<string, unknown> = {}

  private fetchedAt = 0

  constructor() {
    void this.renew()
  }

  /** Asks for the flags, unless they have come in the last hours. */
  async renew(): Promise<void> {
    // The clock may have been set back since.
    if (Math.abs(Date.now() - this.fetchedAt) < AppConfig.CONTENT_FRESH_FOR) return
    this.fetchedAt = Date.now()
    try {
      await this.load()
    } catch (error) {
      this.fetchedAt = 0
      console.warn('The remote flags could not be read', error)
    }
  }

  /** The last answer counts until the next one comes, so that variants don't change while offline. */
  private async load() {
    const fetched = fetchFlags()
    // A failure is handled below.
    fetched.catch(() => {})
    this.remote = readFlags(JSON.parse((await getItem(LAST_ANSWER)) ?? '{}'))
    this.remote = readFlags(await fetched)
    await setItem(LAST_ANSWER, JSON.stringify(this.remote))
  }

  /** Rules from the cloud may name flags that this version doesn't know: they are empty. */
  async getTestValue(name: Flag | (string & {})): Promise<FlagValue> {
    if (AppConfig.SHOW_CONFIG_AB) {
      const override = JSON.parse((await getItem(`TestValue${name}`)) ?? 'null')
      if (override) return override
    }
    if (!isFlag(name)) return ''
    // The cloud may send true as "true".
    const remote = `${this.remote[name]}`
    return this.OPTIONS[name].find((option) => `${option}` === remote) ?? this.RUNNING_TESTS[name]
  }
}
