import { randomBelow } from '#/basics/random'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { EVENT_NAMES } from '#/core/eventNames'
import type { Navigation } from '#/core/navigationRef'
import type { ChallengePostRecord, PostAction } from '#/core/records/challenges'
import { SkillsModel } from '#/core/records/SkillsModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { openBotMatch } from '#/match/openBotMatch'
import { createBotFromParams } from '#/match/opponents'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { VideoHelper } from '#/training/VideoHelper'

/** What a post's button needs of the challenge page. */
export interface PostContext {
  store: ApplicationStore
  navigation: Navigation
  challengeId: string
  /** The active course, in which matches are played. */
  userLanguage?: UserLanguageModel
  onEndOfVideo(seconds: number, videoId: number): void
  addChallengePoints(points: number): Promise<void>
  setNewRank(): void
}

type Open = (post: ChallengePostRecord, context: PostContext) => void | Promise<void>

/** Films and matches belong to a course. */
function courseOf({ userLanguage }: PostContext): UserLanguageModel {
  if (!userLanguage) throw new Error('There is no active course')
  return userLanguage
}

const actions: Record<PostAction, { isComplete(post: ChallengePostRecord): boolean; open: Open }> = {
  link: {
    isComplete: ({ buttonLink }) => !!buttonLink,
    open: ({ buttonLink = '' }, { navigation }) => navigation.navigate('Webview', { href: buttonLink }),
  },

  video: {
    isComplete: ({ videoPaths, subtitlesPath }) => !!videoPaths && !!subtitlesPath,
    async open({ headline = '', createdAt, videoPaths = {}, subtitlesPath = {} }, context) {
      const language = courseOf(context)
      const wanted = await new AsyncStorageService().getUserSetDefaultVideoResolution(context.store.user.getId())
      const { videoResolution, videoURIs } = VideoHelper.setCorrectVideoURLs(videoPaths, wanted, 'hls_')
      context.navigation.navigate('ChallengeVideoView', {
        title: headline,
        videoId: createdAt,
        resolution: videoResolution,
        URIs: videoURIs,
        thumbnailURI: '',
        subtitlesURI: subtitlesPath,
        onBack: context.onEndOfVideo,
        language,
        timeSinceLastScreen: performance.now(),
      })
    },
  },

  match: {
    isComplete: ({ duzuDuverData }) => !!duzuDuverData,
    async open({ duzuDuverData }, context) {
      if (!duzuDuverData) return
      const { store, setNewRank } = context
      const { botName, botCharacter, botScore } = duzuDuverData
      const skills = SkillsModel.createFromParams(botScore, botScore)
      const bot = createBotFromParams(botName, botCharacter, botScore, randomBelow(100), skills)
      const played = { language: 'English', title: 'Football' }
      await openBotMatch(store, courseOf(context), bot, played, 'ChallengesTab', setNewRank)
    },
  },

  quiz: {
    isComplete: ({ exercise }) => !!exercise,
    async open({ exercise, id }, { store, navigation, challengeId, userLanguage, addChallengePoints }) {
      if (!exercise) return
      await store.contentLoader.loadChallengeQuizData(challengeId, id)
      const languageTitle = challengeId + id
      const quiz = { course: userLanguage, exercise, id, languageTitle }
      navigation.navigate('ChallengeQuiz', { ...quiz, addScore: addChallengePoints })
    },
  },
}

/** Opens what a button of a post leads to. Returns undefined if the post lacks what that needs: then nothing opens. */
export function openPost(post: ChallengePostRecord, firstButton: boolean, context: PostContext) {
  const [ctaType, buttonText] = firstButton
    ? [post.buttonType, post.buttonText]
    : [post.secondButtonType, post.secondButtonText]
  context.store.logger.logEvent(EVENT_NAMES.CHALLENGE_POSTING_BUTTON_CLICKED, { buttonText, ctaType })
  // Organisers may know types that this version doesn't.
  const action = ctaType && Object.hasOwn(actions, ctaType) ? actions[ctaType] : undefined
  if (action?.isComplete(post)) return Promise.resolve(action.open(post, context))
}
