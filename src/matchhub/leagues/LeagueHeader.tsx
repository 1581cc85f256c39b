import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { type TextKey, t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { goBackFrom } from '#/ui/popups/popupRoute'

/** The head of all screens about leagues: a title, the way back and the sponsor. */
export function LeagueHeader({ title, ...screen }: ScreenProps & { title: TextKey }) {
  const { sponsor } = useStore()
  const colorPrimary = useStore((store) => store.colorPrimary)
  return (
    <Header title={t(title)} onBack={() => goBackFrom(screen)} sponsorRight={sponsor} colorPrimary={colorPrimary} />
  )
}
