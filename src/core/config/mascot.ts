import type { ImageSourcePropType } from 'react-native'

type Picture = ImageSourcePropType
/** Loads a vector animation. They are large, and no start shows all of them. */
type Animation = () => Promise<{ default: object }>

const lost: Picture = require('../../../assets/img/bonus/sticker/rufo/rufo11.png')
const picture = (source: Picture) => source
const animation = (load: Animation) => load
const none = undefined as Picture | undefined

/** Pictures of the mascot by role. Where a picture is missing, its animation shows instead. */
export const MASCOT_MAP = {
  matchWonTicker: picture(require('../../../assets/img/onboarding/award.png')),
  matchLostTicker: lost,
  matchDrawTicker: picture(require('../../../assets/img/bonus/sticker/rufo/rufo1.png')),
  unfriend: lost,
  searchingOpponentAnimation: animation(() => import('../../../assets/animations/searchingOpponent.json')),
  searchingOpponentImage: none,
  trophy: picture(require('../../../assets/img/rufo_trophy.png')),
  notificationBell: picture(require('../../../assets/img/sticker/rufo_bell_trophy.png')),
  notificationTraining: none,
  notificationTrainingAnimation: animation(() => import('../../../assets/animations/notificationTraining.json')),
  matchWon: picture(require('../../../assets/img/matchSuccess/matchwon.png')),
  matchDraw: picture(require('../../../assets/img/matchSuccess/matchdraw.png')),
  matchLost: picture(require('../../../assets/img/matchSuccess/matchloose.png')),
  camera: picture(require('../../../assets/img/me/rufo-photo.png')),
  noWordsDue: picture(require('../../../assets/img/Rufo_Calendar.png')),
  loadingAnimation: animation(() => import('../../../assets/animations/loading.json')),
  termsConditions: picture(require('../../../assets/img/popups/RufoTermsConditions.png')),
  duzuDuverOverview: picture(require('../../../assets/img/challengeLeague/duzuduveroverview.png')),
  monthlyChallengeOverview: picture(require('../../../assets/img/challengeLeague/challengeOverview.png')),
  businessOnboarding: picture(require('../../../assets/img/onboarding/ruforecommendations.png')),
  leaguePromotion: picture(require('../../../assets/img/onboarding/rufostars.png')),
  introNewWords: picture(require('../../../assets/img/trainingSuccess/Rufo_chart.png')),
  introWordRepetition: picture(require('../../../assets/img/trainingSuccess/Rufo_repetition.png')),
  resultVideoScreen: picture(require('../../../assets/img/trainingSuccess/rufo_watching.png')),
  resultAudioScreen: picture(require('../../../assets/img/trainingSuccess/rufo_ghettoblaster.png')),
  resultArticleScreen: picture(require('../../../assets/img/trainingSuccess/Rufo_article.png')),
  locked: picture(require('../../../assets/img/sticker/Rufo_question.png')),
  mail: picture(require('../../../assets/img/popups/email__rufo.png')),
  audioThumbnail: picture(require('../../../assets/img/rufo_default_audio_thumbnail.png')),
}
