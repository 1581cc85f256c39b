import type { Localized } from '#/texts/localized'
import type { SubtopicExercise } from './lessons'

export interface SelectorItem {
  name: Localized
  /** In a list of divisions, it is also the key of the flag. */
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
  /** Shows beside the question that the answer is optional. */
  optional?: boolean
  /** The sign-up needs an answer. */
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

/** What a user's record tells of a challenge that the user takes part in. */
export interface UserChallenge {
  startTime: number
  endTime: number
  /** The division. */
  country: string
  score: number
  matches?: Record<string, { id: string }>
}

/** By their ids. */
export type Challenges = Record<string, ChallengeRecord>
export type UserChallenges = Record<string, UserChallenge>
