import type { ComponentType } from 'react'
import { EXERCISES, type HostProps, lessonExercise } from '#/exercises/exercises'
import { Introduction } from '#/exercises/introduction/Introduction'
import { IntroductionCard } from '#/exercises/introduction/IntroductionCard'
import { Solved } from './Solved'

/** What the test page plays: every exercise by its number, and some things by a name. */
export const entries: Record<string, ComponentType<HostProps> | undefined> = {
  ...EXERCISES,
  newIntroduction: lessonExercise('NEW_INTRODUCTION'),
  wordList: (props) => (
    <Introduction
      {...props}
      user={undefined}
      navigation={undefined}
      swipeInAutomatically
      onXClose={() => location.reload()}
    />
  ),
  empty: (props) => (
    <IntroductionCard {...props} hasMedia={false}>
      {null}
    </IntroductionCard>
  ),
  solved: Solved,
  solvedMonolingual: (props) => <Solved {...props} monolingual />,
}
