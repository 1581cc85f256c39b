import { AppConfig } from '#/core/AppConfig'

/** What a route shows: a screen by its name in `screens.ts`, or another navigator of this table. */
export type Target = string | { navigator: NavigatorName }

const inner = <Name extends string>(navigator: Name) => ({ navigator })

const startOfEdition = AppConfig.FORK === AppConfig.FORKS.QUORVO ? 'StartQV' : 'OnboardingFeldor'

/**
 * Every navigator with its routes, the first route of each being the one that it opens with. Screens reach each other
 * by these names, so they are the app's vocabulary.
 */
export const routeTable = {
  RootNavigatorFunc: {
    StartStack: inner(startOfEdition),
    MainAppStack: inner('MainApp'),
    ChooseSponsor: 'ChooseSponsor',
    ChooseCompany: 'ChooseCompany',
  },
  StartQV: {
    AppStart: 'AppStart',
    Onboarding: 'Onboarding',
    TrainingDescription: 'TrainingDescription',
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
    MatchInvitePopup: 'MatchInvitePopup',
    ContentReportPopup: 'ContentReportPopup',
    BadgesInformation: 'BadgesInformation',
    NavigateablePopupCenter: 'NavigateablePopupCenter',
    SettingsPopupBottom: 'SettingsPopupBottom',
    NavigateablePopupBottom: 'NavigateablePopupBottom',
    NavigateableSurveyPopup: 'NavigateableSurveyPopup',
    FriendRequestReceivedPopup: 'FriendRequestReceivedPopup',
    FriendRequestAcceptedPopup: 'FriendRequestAcceptedPopup',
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
    TrainingSessionManager: 'TrainingSessionManager',
    IntroTraining: 'IntroTraining',
    Training: 'Training',
    TrainingSuccess: 'TrainingSuccess',
    TrainingResult: 'TrainingResult',
    OutroTraining: 'OutroTraining',
    BadgesInformation: 'BadgesInformation',
    MilestoneScreen: 'MilestoneScreen',
    AddCourse: 'LanguagePicker',
    VideoView: 'VideoView',
    ArticleComponent: 'ArticleComponent',
    ExerciseComponent: 'ExerciseComponent',
    ExerciseResult: 'ExerciseResult',
  },
  Drawer: {
    CourseListDrawer: 'CourseOverview',
  },
  DrawerDuzuDuver: {
    DuzuDuverOverview: 'DuzuDuverOverview',
    AddCourseDuzuDuver: 'LanguagePicker',
    MatchFriendsList: 'FriendsList',
    MatchFriendsUserProfile: 'UserDetails',
    ChallengeOverview: 'MonthlyChallengeOverview',
    ChallengeLeagueStandings: 'ChallengeLeagueStandings',
    ChallengeLeagueGames: 'ChallengeLeagueGames',
    ChallengeLeagueHallOfFame: 'ChallengeLeagueHallOfFame',
    MatchV2: 'AsyncRaceMatch',
    MatchPushInviteSettings: 'PushInviteSettings',
    OpponentsProfile: 'UserDetails',
    NavigateablePopupCenterMatch: 'NavigateablePopupCenter',
    NavigateablePopupBottomMatch: 'NavigateablePopupBottom',
    SettingsPopupBottomMatch: 'SettingsPopupBottom',
  },
  Me: {
    Profile: 'Profile',
    MeSettings: 'MeSettings',
    MePlayerProfile: 'MePlayerProfile',
    CourseList: 'CourseList',
    ChangeAvatar: 'ChangeAvatar',
    MeImprint: 'MeImprint',
    MeSupport: 'MeSupport',
    MeTerms: 'MeTerms',
    QuorvoLeague: 'QuorvoLeague',
    FriendsList: 'FriendsList',
    FriendsUserProfile: 'UserDetails',
    ProfileBadgesInformation: 'BadgesInformation',
  },
} satisfies Record<string, Record<string, string | { navigator: string }>>

export type NavigatorName = keyof typeof routeTable

export const routesOf = (navigator: NavigatorName) => Object.entries(routeTable[navigator]) as [string, Target][]

/** Routes of the live-match drawer that start afresh each time, so that they are drawn only while they have focus. */
export const routesDrawnOnlyInFocus = ['DuzuDuverOverview', 'MatchV2', 'SettingsPopupBottomMatch']

/** Routes that use the whole screen: the tab bar is hidden while one of them is the tab's focused route. */
export const routesWithoutTabBar = [
  ...['TrainingSessionManager', 'IntroTraining', 'Training', 'TrainingSuccess', 'TrainingResult', 'OutroTraining'],
  ...['BadgesInformation', 'MilestoneScreen', 'AddCourse', 'VideoView', 'ArticleComponent', 'ExerciseComponent'],
  ...['ExerciseResult', 'MatchFriendsList', 'MatchV2', 'NavigateablePopupBottomMatch', 'MePlayerProfile', 'CourseList'],
  ...['MeImprint', 'MeSupport', 'MeTerms', 'FriendsList', 'ProfileBadgesInformation'],
]

/** The route names that lead from `from` down to `route`, itself included; undefined when it isn't below. */
export function pathTo(route: string, from: NavigatorName = 'RootNavigatorFunc'): string[] | undefined {
  for (const [name, target] of routesOf(from)) {
    if (name === route) return [name]
    const rest = typeof target === 'string' ? undefined : pathTo(route, target.navigator)
    if (rest) return [name, ...rest]
  }
}
