import type { ApplicationStore } from '#/core/ApplicationStore'
import type { RegistrationModel } from '#/core/records/RegistrationModel'
import type { SponsorModel, SponsorRecord, TrikotFiles } from '#/core/records/SponsorModel'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'
import type { ScreenProps } from '#/core/routes'
import type { Locale } from '#/core/seeds/SeedLocales'
import type { LanguageTestModel } from '#/placement/LanguageTestModel'
import type { TextKey } from '#/texts/texts'

export const STAGE = {
  USER_SELECTION: 0.5,
  LOGIN: 1,
  ACCEPT_TERMS: 2,
  PROFILE: 3,
  TARGET_LANGUAGE: 4,
  CHOOSE_COURSE: 5,
  CONTENT_LOADING: 6,
  SHORT_LANGUAGE_TEST_INFO: 8,
  SHORT_LANGUAGE_TEST: 9,
  PROFILE_NEW: 11,
} as const
export type Stage = (typeof STAGE)[keyof typeof STAGE]

interface DisplayLanguage extends Locale {
  langCode: string
}

export interface State {
  stage: Stage
  /** The way back; the last one is the most recent. */
  lastStage: readonly Stage[]
  /** The learners of this device who can be chosen. */
  users: UserModel[]

  loginMail: string
  loginPassword: string

  sponsors: Record<number, SponsorModel>
  /** The same as stored, with the texts of every language. */
  sponsorRecords: Record<string, SponsorRecord>
  sponsorTrikots: Record<string, TrikotFiles>
  /** The chosen community. */
  sponsorID: number | null
  /** An account that the community has prepared. */
  registration: RegistrationModel | null

  userName: string
  selectedGender: 'w' | 'm'
  chosenTrikot: number
  /** The learner of this onboarding, once the account exists. */
  user: UserModel | null
  /** A step runs that must not begin twice. */
  goOnDisabled: boolean

  availableCourses: TargetLanguageModel[]
  availableDisplayLanguages: DisplayLanguage[]
  selectedDisplayLanguage: number
  availableLanguages: string[]
  selectedTargetLanguage: string
  /** The placement test that the learner may take. */
  languageTest?: LanguageTestModel
  /** The last stage loads them. If empty, it follows the loading that a sign-in has started. */
  courses: UserLanguageModel[]

  /** Shown in place of the stage during a wait. */
  loadingText: TextKey | null
  /** Leads back to the login page while a login is at work. */
  cancelLogin: (() => void) | null
}

/** What a return from the main app starts with. */
export const freshStart = {
  stage: STAGE.LOGIN,
  lastStage: [],
  loginPassword: '',
  sponsorID: null,
  registration: null,
  userName: '',
  selectedGender: 'w',
  chosenTrikot: 0,
  user: null,
  goOnDisabled: false,
  courses: [],
  cancelLogin: null,
} satisfies Partial<State>

export const initialState: State = {
  ...freshStart,
  users: [],
  loginMail: '',
  sponsors: {},
  sponsorRecords: {},
  sponsorTrikots: {},
  availableCourses: [],
  availableDisplayLanguages: [],
  selectedDisplayLanguage: 0,
  availableLanguages: [],
  selectedTargetLanguage: '',
  loadingText: 'MESSAGE_ONBOARDING__INITIALIZING',
}

/** What the steps work with. They read the state as it is now, not as it was when they began. */
export interface Flow {
  readonly store: ApplicationStore
  readonly navigation: ScreenProps['navigation']
  readonly state: State
  change(changes: Partial<State>): void
}

/** Goes to a stage from which "back" leads to the current one. */
export function advance({ state, change }: Flow, stage: Stage, changes: Partial<State> = {}): void {
  change({ ...changes, stage, lastStage: [...state.lastStage, state.stage] })
}

/** False when there is nowhere to go back to. */
export function back({ store, state, change }: Flow): boolean {
  const stage = state.lastStage.at(-1)
  // A running step would still go on to its next stage.
  const isLeadingOn = state.goOnDisabled || state.loadingText !== null || state.stage === STAGE.CONTENT_LOADING
  if (stage === undefined || isLeadingOn) return false
  const lastStage = state.lastStage.slice(0, -1)
  const leavesCommunity = stage === STAGE.LOGIN || lastStage.length === 0
  if (leavesCommunity) store.setPrimaryColorToDefault()
  change({ stage, lastStage, ...(leavesCommunity && { registration: null, sponsorID: null, user: null }) })
  return true
}

/** The jerseys that a community gives its people, by the codes that a profile keeps. */
export const jerseysOf = ({ sponsorTrikots }: State, sponsorId: number, gender: 'w' | 'm'): string[] =>
  (sponsorTrikots[sponsorId]?.[gender] ?? []).map((_, index) => `${sponsorId}-${gender}-${index}`)

/** Falls back to the first jersey: the other gender's list may be shorter, and a new community's may not be loaded yet. */
export function chosenJersey(state: State, sponsorId: number, gender: 'w' | 'm'): string {
  const jerseys = jerseysOf(state, sponsorId, gender)
  return jerseys[state.chosenTrikot] ?? jerseys[0] ?? `${sponsorId}-${gender}-0`
}
