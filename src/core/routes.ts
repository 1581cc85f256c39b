import type { NavigationProp, NavigatorScreenParams, Route } from '@react-navigation/native'
import type { ComponentType } from 'react'
import { AppConfig } from './AppConfig'

/** What is special about a route. */
interface ShownScreen {
  screen: string
  /** It uses the whole screen: the tab bar is away while it is the tab's focused route. */
  hidesTabBar?: true
  /** Drawers keep their screens; this one is made anew for each visit. */
  startsAfresh?: true
  /** Only its own buttons and the back key lead away from it, no swipe. */
  hasOwnWayBack?: true
  /** It takes the place of the screen before it without a movement. */
  comesAtOnce?: true
}

const inner = <const Name extends string>(navigator: Name) => ({ navigator })

// A function, since the settings in turn name routes.
const startOfEdition = (): 'StartQV' | 'OnboardingFeldor' =>
  AppConfig.FORK === AppConfig.FORKS.QUORVO ? 'StartQV' : 'OnboardingFeldor'

/**
 * Every navigator with its routes, the first route of each being the one that it opens with. Screens reach each other
 * by these names, so they are the app's vocabulary.
 */
export const routeTable = {
  RootNavigatorFunc: {
    StartStack: inner(startOfEdition()),
    MainAppStack: inner('MainApp'),
    ChooseSponsor: 'ChooseSponsor',
    ChooseCompany: 'ChooseCompany',
  },
  StartQV: {
    AppStart: 'AppStart',
    Onboarding: 'Onboarding',
    TrainingDescription: { screen: 'TrainingDescription', hasOwnWayBack: true },
    Login: 'Login',
    Demo: 'Demo',
    DemoTraining: 'DemoTraining',
    PasswordReset: 'PasswordReset',
    OnboardingWebview: 'WebviewContainer',
    OnboardingNavigateableVideoPopup: 'NavigateableVideoPopup',
  },
  OnboardingFeldor: {
    Onboarding: 'OnboardingBusiness',
    Login: 'Login',
    PasswordReset: 'PasswordReset',
    Demo: 'Demo',
    DemoTraining: 'DemoTraining',
    OnboardingWebview: 'WebviewContainer',
    OnboardingFeldorNavigateablePopupCenter: 'NavigateablePopupCenter',
  },
  MainApp: {
    MainApp: inner('PopupStackFunc'),
    Webview: 'WebviewContainer',
  },
  PopupStackFunc: {
    InnerPopup: inner('InnerPopup'),
    MatchInvitePopup: { screen: 'MatchInvitePopup', hasOwnWayBack: true },
    ContentReportPopup: 'ContentReportPopup',
    BadgesInformation: 'BadgesInformation',
    NavigateablePopupCenter: 'NavigateablePopupCenter',
    SettingsPopupBottom: 'SettingsPopupBottom',
    NavigateablePopupBottom: 'NavigateablePopupBottom',
    NavigateableSurveyPopup: 'NavigateableSurveyPopup',
    FriendRequestReceivedPopup: 'FriendRequestReceivedPopup',
    FriendRequestAcceptedPopup: 'FriendRequestAcceptedPopup',
    TickerMessagePopup: 'TickerMessagePopup',
    MilestonePopup: 'MilestonePopup',
    NavigateableVideoPopup: 'NavigateableVideoPopup',
  },
  InnerPopup: {
    AppTabs: inner('AppTabs'),
    MatchCenter: 'MatchCenter',
    MatchCenterAddCourse: 'LanguagePicker',
    MatchCenterFriendsList: 'FriendsList',
    MatchCenterUserProfile: 'UserDetails',
    ChooseCompanyOverlay: 'ChooseCompany',
    CourseListPopup: 'CourseList',
    SettingsSelectionList: 'SelectionList',
    ReminderSettings: 'ReminderSettings',
    PushInviteSettings: 'PushInviteSettings',
    Registration: 'Registration',
  },
  AppTabs: {
    CourseOverviewStack: inner('CourseOverviewStackFunc'),
    DictionaryStack: 'DictionaryAndGlossary',
    DuzuDuverStack: inner('DrawerDuzuDuver'),
    TickerStack: 'Ticker',
    MeStack: inner('Me'),
  },
  CourseOverviewStackFunc: {
    CourseOverview: inner('Drawer'),
    SubtopicGlossary: 'SubtopicGlossary',
    SubtopicDetailsPersonalCourse: 'SubtopicDetails',
    TrainingSessionManager: { screen: 'TrainingSessionManager', hidesTabBar: true },
    IntroTraining: { screen: 'IntroTraining', hidesTabBar: true, hasOwnWayBack: true },
    Training: { screen: 'Training', hidesTabBar: true, hasOwnWayBack: true, comesAtOnce: true },
    TrainingSuccess: { screen: 'TrainingSuccess', hidesTabBar: true, hasOwnWayBack: true },
    TrainingResult: { screen: 'TrainingResult', hidesTabBar: true, hasOwnWayBack: true },
    OutroTraining: { screen: 'OutroTraining', hidesTabBar: true, hasOwnWayBack: true },
    BadgesInformation: { screen: 'BadgesInformation', hidesTabBar: true },
    MilestoneScreen: { screen: 'MilestoneScreen', hidesTabBar: true, hasOwnWayBack: true },
    AddCourse: { screen: 'LanguagePicker', hidesTabBar: true },
    VideoView: { screen: 'VideoView', hidesTabBar: true, comesAtOnce: true },
    ArticleComponent: { screen: 'ArticleComponent', hidesTabBar: true },
    ExerciseComponent: { screen: 'ExerciseComponent', hidesTabBar: true },
    ExerciseResult: { screen: 'ExerciseResult', hidesTabBar: true, hasOwnWayBack: true },
  },
  Drawer: {
    CourseListDrawer: 'CourseOverview',
  },
  DrawerDuzuDuver: {
    DuzuDuverOverview: { screen: 'DuzuDuverOverview', startsAfresh: true },
    AddCourseDuzuDuver: { screen: 'LanguagePicker', startsAfresh: true },
    MatchFriendsList: { screen: 'FriendsList', hidesTabBar: true },
    MatchFriendsUserProfile: 'UserDetails',
    ChallengeOverview: 'MonthlyChallengeOverview',
    ChallengeLeagueStandings: 'ChallengeLeagueStandings',
    ChallengeLeagueGames: 'ChallengeLeagueGames',
    ChallengeLeagueHallOfFame: { screen: 'ChallengeLeagueHallOfFame', startsAfresh: true },
    MatchV2: { screen: 'AsyncRaceMatch', hidesTabBar: true, startsAfresh: true, hasOwnWayBack: true },
    MatchPushInviteSettings: 'PushInviteSettings',
    OpponentsProfile: 'UserDetails',
    NavigateablePopupCenterMatch: 'NavigateablePopupCenter',
    NavigateablePopupBottomMatch: { screen: 'NavigateablePopupBottom', hidesTabBar: true },
    SettingsPopupBottomMatch: { screen: 'SettingsPopupBottom', startsAfresh: true },
  },
  Me: {
    Profile: 'Profile',
    MeSettings: 'MeSettings',
    MePlayerProfile: { screen: 'MePlayerProfile', hidesTabBar: true },
    CourseList: { screen: 'CourseList', hidesTabBar: true },
    ChangeAvatar: 'ChangeAvatar',
    MeImprint: { screen: 'MeImprint', hidesTabBar: true },
    MeSupport: { screen: 'MeSupport', hidesTabBar: true },
    MeTerms: { screen: 'MeTerms', hidesTabBar: true },
    QuorvoLeague: 'QuorvoLeague',
    FriendsList: { screen: 'FriendsList', hidesTabBar: true },
    FriendsUserProfile: 'UserDetails',
    ProfileBadgesInformation: { screen: 'BadgesInformation', hidesTabBar: true },
  },
  /** No navigator of the app leads there; a test page does. */
  SponsoredChallenges: {
    ChallengesTab: 'ChallengesTab',
    ChangeChallenge: 'ChangeChallenge',
    ChallengeSignUp: 'ChallengeSignUp',
    ChallengesFAQs: 'ChallengesFAQs',
    ChallengeAllPosts: 'ChallengeAllPosts',
    ChallengeMatches: 'ChallengeMatches',
    ChallengeVideoView: 'VideoView',
    ChallengeQuiz: 'ChallengeQuiz',
    ChallengeExerciseComponent: 'ExerciseComponent',
    ChallengeExerciseResult: { screen: 'ExerciseResult', hasOwnWayBack: true },
  },
} as const satisfies Record<string, Record<string, string | ShownScreen | { navigator: string }>>

type Table = typeof routeTable
export type NavigatorName = keyof Table

/** What a route shows: a screen by its name in a `screens.ts`, or another navigator of this table. */
export type Target = ShownName | (ShownScreen & { screen: ShownName }) | { navigator: NavigatorName }

export const routesOf = (navigator: NavigatorName) => Object.entries(routeTable[navigator]) as [RouteName, Target][]

const routesWithOwnWayBack = (Object.keys(routeTable) as NavigatorName[])
  .flatMap(routesOf)
  .filter(([, target]) => typeof target === 'object' && 'hasOwnWayBack' in target)
  .map(([name]): string => name)

export const hasOwnWayBack = (route = ''): boolean => routesWithOwnWayBack.includes(route)

/** The route names that lead from `from` down to `route`, itself included; undefined when it isn't below. */
export function pathTo(route: string, from: NavigatorName = 'RootNavigatorFunc'): RouteName[] | undefined {
  for (const [name, target] of routesOf(from)) {
    if (name === route) return [name]
    const rest = typeof target === 'object' && 'navigator' in target ? pathTo(route, target.navigator) : undefined
    if (rest) return [name, ...rest]
  }
}

/**
 * What each screen is given when it is opened. A folder declares its own here, in its `screens.ts`:
 *
 *     declare module '#/core/routes' {
 *       interface ScreenParameters {
 *         Login: { loginMail?: string } | undefined
 *       }
 *     }
 *
 * `undefined` means that the screen may be opened without any.
 */
export interface ScreenParameters {
  /** The side of the drawers, which no route shows. */
  CourseListDrawer: undefined
}

type NamesOf<Navigator> = Navigator extends unknown ? keyof Navigator : never
type Navigators = Table[NavigatorName]
export type RouteName = NamesOf<Navigators>

/** What a route shows, in whichever navigator it stands. */
type TargetOf<Name, Navigator = Navigators> = Navigator extends { [Key in Name & string]: infer Shown } ? Shown : never
type ScreenOf<Shown> = Shown extends string ? Shown : Shown extends { screen: infer Screen } ? Screen : never
type ParametersOf<Shown> = Shown extends { navigator: infer Inner }
  ? ParametersInside<Inner> | undefined
  : ScreenOf<Shown> extends keyof ScreenParameters
    ? ScreenParameters[ScreenOf<Shown>]
    : never
type ParametersInside<Inner> = Inner extends NavigatorName
  ? NavigatorScreenParams<{ [Name in keyof Table[Inner]]: ParametersOf<Table[Inner][Name]> }>
  : never

/** Every route with what it can be given. */
export type RouteParameters = { [Name in RouteName]: ParametersOf<TargetOf<Name>> }
declare global {
  namespace ReactNavigation {
    // From here on React Navigation checks `navigate`, `useNavigation()` and the container's reference.
    interface RootParamList extends RouteParameters {}
  }
}

export type ScreenName = keyof ScreenParameters

/** What a navigator gives to the screen of this name. */
export interface ScreenProps<Name extends ScreenName | undefined = undefined> {
  navigation: NavigationProp<RouteParameters>
  route: Route<string, Name extends ScreenName ? ScreenParameters[Name] : object | undefined>
}

/** Every screen that the app shows: the joined `screens.ts` of the folders has to have them all. */
export type ShownName = { [Name in RouteName]: ScreenOf<TargetOf<Name>> }[RouteName] | 'CourseListDrawer'

/** The navigators that the routes of this one show. */
export type InnerOf<Name extends NavigatorName> = Extract<
  Table[Name][keyof Table[Name]],
  { navigator: string }
>['navigator']

/** A folder's screens, each loaded when it is first shown. Only names that a route shows are taken. */
export type Screens = { [Name in ScreenName & ShownName]?: () => Promise<ComponentType<ScreenProps<Name>>> }
