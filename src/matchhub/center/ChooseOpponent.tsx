import { useNavigation } from '@react-navigation/native'
import { canLogIn } from '#/accounts/canLogIn'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { useStore } from '#/core/useStore'
import { requireConnection, requireEnoughWords } from '#/match/matchConditions'
import { alert } from '#/platform/alerts'
import { useTapLock } from '#/social/friends/useTapLock'
import { t } from '#/texts/texts'
import { OpponentTiles } from './OpponentTiles'

interface Props {
  course: UserLanguageModel
  /** How much of the height below the header each of the two ways takes. */
  share: number
  search: (course: UserLanguageModel) => Promise<void>
  back: () => void
}

/** Offers a friend or a random opponent. Both need an account. */
export function ChooseOpponent({ course, share, search, back }: Props) {
  const store = useStore()
  const colorPrimary = useStore((current) => current.colorPrimary)
  const navigation = useNavigation()
  const onTap = useTapLock()
  const hasAccount = !!store.user.getFirebaseId()

  const askToRegister = () =>
    alert(
      t('ALERT_MATCHCENTER__NOT_REGISTERED_ONLY_BOT_TITLE'),
      t('ALERT_MATCHCENTER__NOT_REGISTERED_ONLY_BOT_MESSAGE'),
      [
        {
          text: t('ALERT_BUTTON__REGISTER_NOW'),
          onPress: () => navigation.navigate('Registration'),
          isPreferred: true,
        },
        { text: t('ALERT_BUTTON__REGISTER_LATER') },
      ],
    )
  function showFriendsList() {
    if (canLogIn(store.user)) navigation.navigate('MatchCenterFriendsList', { userLanguage: course })
    else askToRegister()
  }
  async function findOpponent() {
    if (!(await requireEnoughWords(store, course))) return
    if (!hasAccount) return askToRegister()
    if (await requireConnection(store, back)) await search(course)
  }

  return (
    <OpponentTiles
      colorPrimary={colorPrimary}
      share={share}
      isLocked={!hasAccount}
      onFriend={() => onTap(showFriendsList)}
      onRandom={() => onTap(() => void findOpponent().catch((error) => store.logger.logWarning(error)))}
    />
  )
}
