import { lazy, Suspense } from 'react'
import { t } from '#/texts/texts'
import { Loading } from '#/ui/progress/Loading'
import type { MatchTestProps } from './MatchTestComponent'

/** The exercises of a match are large: load them before offering the test, so that it begins at once. */
export const loadPlacementTest = () => import('./MatchTestComponent')

const MatchTest = lazy(async () => ({ default: (await loadPlacementTest()).MatchTestComponent }))

export function PlacementTest(props: MatchTestProps) {
  return (
    <Suspense fallback={<Loading loadingText={t('DESCRIPTION_MATCH_TEST__CREATING_TEST')} />}>
      <MatchTest {...props} />
    </Suspense>
  )
}
