import { useSelector } from 'react-redux'
import type { ChallengeRecord } from '#/core/records/challenges'
import type { AppState } from '#/core/state/stateContainer'
import { localized } from '#/texts/localized'

export const useChallenges = () => useSelector((state: AppState) => state.challengeV2)

export const nameOf = (challenge: ChallengeRecord | undefined) => localized(challenge?.data?.name)
