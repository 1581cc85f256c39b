import { useSelector } from 'react-redux'
import type { UserChallenge } from '#/backend/areas/challenges'
import type { SubtopicExercise } from '#/core/records/lessons'
import type { AppState } from '#/core/state/stateContainer'
import { type Localized, localized } from '#/texts/localized'

export interface SelectorItem {
  name: Localized
  /** Of a division, also the key of its flag. */
  value: string
  /** When set, the item has a flag. */
  imagePath?: string
}

export interface RegistrationEntry {
  type: 'select' | 'phone' | 'email' | 'text' | 'textarea' | 'faqs'
  /** Names the answer. */
  parameter?: string
  question?: Localized
  placeholder?: string
  /** Says so beside the question. */
  optional?: boolean
  /** Nobody signs up without an answer. */
  required?: boolean
  itemList?: SelectorItem[]
  infoText?: Localized
  infoArray?: { heading: Localized; text: Localized }[]
  headline?: Localized
}

export interface ChallengeDivision {
  name: Localized
  imagePath?: string
  points?: number
  userCount?: number
}

export interface ChallengeLinkList {
  title?: string
  links?: { text: string; target: string }[]
}

/** Times are those of the device's clock, in ms. */
export interface ChallengeData {
  name: Localized
  description: Localized
  presentationImage?: string
  logo?: string
  startTime: number
  endTime: number
  userCount?: number
  tos?: Localized
  tosLink?: { target: string; text: string }
  links?: ChallengeLinkList
  viewOptions?: {
    showDivisions?: boolean
    showTopRankings?: boolean
    showDetails?: boolean
    showPosts?: boolean
    showLinks?: boolean
    divisionName?: string
    primaryColor?: string
    light?: boolean
  }
}

export type PostAction = 'link' | 'video' | 'match' | 'quiz'

export interface ChallengePostRecord {
  id: string
  releaseDate: number
  /** Also the id of its video. */
  createdAt: number
  headline?: string
  description?: string
  image?: string
  buttonType?: PostAction
  buttonText?: string
  secondButtonType?: PostAction
  secondButtonText?: string
  buttonLink?: string
  videoPaths?: Record<string, string>
  subtitlesPath?: Record<string, string>
  duzuDuverData?: { botName: string; botCharacter: string; botScore: number }
  exercise?: SubtopicExercise
}

/** A sponsor's competition as the cloud keeps it. */
export interface ChallengeRecord {
  data?: ChallengeData
  divisions?: { infoText?: Localized; list?: Record<string, ChallengeDivision> }
  posts?: Record<string, Omit<ChallengePostRecord, 'id'>>
  registration?: RegistrationEntry[]
}

interface Challenges {
  userChallenges: Record<string, UserChallenge>
  allChallenges: Record<string, ChallengeRecord>
  activeChallengeId: string
  activeChallenge: ChallengeRecord
  loading: boolean
}

export const challengesOf = (state: AppState) => state.challengeV2 as unknown as Challenges

export const useChallenges = () => useSelector(challengesOf)

export const nameOf = (challenge: ChallengeRecord | undefined) => localized(challenge?.data?.name)
