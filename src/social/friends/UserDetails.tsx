import { type ReactNode, useState } from 'react'
import { ActivityIndicator, FlatList, ScrollView, StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { inviteToMatch } from '#/match/inviteToMatch'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import type { LabelledButtonProps } from '#/ui/buttons/LabelledButton'
import { AD_SPACES } from '#/ui/courses/adSpaces'
import { Header } from '#/ui/layout/Header'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { Loading } from '#/ui/progress/Loading'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'
import { useOpening } from '#/ui/useOpening'
import { usePress } from '#/ui/usePress'
import { TickerEvent } from '../feed/TickerEvent'
import { FriendInformation } from './FriendInformation'
import { FriendMenu } from './FriendMenu'
import { useFriendship } from './useFriendship'
import { useCommonEvents, usePublicInfo } from './useProfile'

/** A user's profile. Where it stays mounted, each opening begins anew. */
export function UserDetails(props: ScreenProps<'UserDetails'>) {
  return <Profile key={useOpening(props.route.params)} {...props} />
}

function Profile(props: ScreenProps<'UserDetails'>) {
  const { navigation, route } = props
  const { user, challengeFriend } = route.params
  const store = useStore()
  const { sponsor } = store
  const colorPrimary = useStore((current) => current.colorPrimary)
  const streaks = useStore((current) => current.streaks)
  const [showMenuPopup, setShowMenuPopup] = useState(false)
  const { loading, shown } = usePublicInfo(user)
  const { isFriend, isInvited, askForFriendship, askToUnfriend } = useFriendship(props)
  const { firebaseId, name = '', character } = user
  const [challenge, isInviting] = usePress(() =>
    challengeFriend ? challengeFriend(firebaseId, name, character) : inviteToMatch(store, firebaseId, name),
  )
  const isOwn = firebaseId === store.user.getFirebaseId()

  const head = (
    <FriendInformation
      {...shown}
      friendId={firebaseId}
      streaks={route.name === 'OpponentsProfile' && !isFriend ? undefined : streaks}
    />
  )
  const invitation = { text: t('BUTTON__CHALLENGE'), colorPrimary, buttonPressed: challenge, disabled: isInviting }
  const content = () => {
    if (loading) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
    if (isOwn) return <ScrollView>{head}</ScrollView>
    if (!isFriend) return <OfferFriendship {...{ head, invitation, name, isInvited, askForFriendship }} />
    return (
      <CommonResults friendId={firebaseId}>
        {head}
        <View style={styles.buttons}>
          <View style={{ flex: 5 }}>
            <ButtonPrimary wraps {...invitation} />
          </View>
          <View style={{ flex: 1, minWidth: 56 }}>
            <ButtonSecondary
              text="..."
              label={t('POPUP_TITLE_REMOVE_FRIEND')}
              buttonPressed={() => setShowMenuPopup(true)}
            />
          </View>
        </View>
        <View style={styles.heading}>
          <Heading center text={t('TITLE__COMMON_ACTIVITIES')} />
        </View>
      </CommonResults>
    )
  }
  return (
    <View style={styles.screen}>
      <Header
        title={t(isFriend ? 'TITLE__FRIEND_PROFILE' : 'TITLE__PLAYER')}
        onBack={() => goBackFrom({ navigation, route })}
        colorPrimary={colorPrimary}
        sponsorRight={sponsor}
        adSpace={AD_SPACES.USER_DETAILS}
      />
      {content()}
      {showMenuPopup && <FriendMenu onUnfriend={askToUnfriend} onClose={() => setShowMenuPopup(false)} />}
    </View>
  )
}

interface OfferProps extends Pick<ReturnType<typeof useFriendship>, 'isInvited' | 'askForFriendship'> {
  head: ReactNode
  /** To a match. */
  invitation: Pick<LabelledButtonProps, 'text' | 'colorPrimary' | 'buttonPressed' | 'disabled'>
  name: string
}

/** The profile of a user who isn't a friend yet. */
function OfferFriendship({ head, invitation, name, isInvited, askForFriendship }: OfferProps) {
  const request = {
    icon: 'person-add',
    colorPrimary: invitation.colorPrimary,
    buttonPressed: askForFriendship,
  } as const
  return (
    <ScrollView contentContainerStyle={styles.content}>
      {head}
      <View style={styles.buttons}>
        <View style={{ flex: 1 }}>
          <ButtonSecondary wraps {...invitation} />
        </View>
        <View style={{ width: 56 }}>
          <ButtonSecondary {...request} label={t('BUTTON_FRIENDS_LIST__ADD_FRIEND')} disabled={isInvited} />
        </View>
      </View>
      <View style={styles.panel}>
        <RegularText
          center
          style={styles.offer}
          text={
            isInvited
              ? t('TEXT__USER_ALREADY_INVITED', { friendName: name })
              : t('TEXT__NOT_FRIENDS_YET', { friend: name })
          }
        />
        <ButtonPrimary
          wraps
          {...request}
          text={t(isInvited ? 'BUTTON__RESEND_INVITATION' : 'BUTTON__ACCEPT_FRIEND_REQUEST')}
        />
      </View>
    </ScrollView>
  )
}

/** The matches that the two have played, below the head of the profile. */
function CommonResults({ friendId, children }: { friendId: string; children: ReactNode }) {
  const { events, hasMore, loadMore } = useCommonEvents(friendId)
  const isConnected = useStore((store) => store.isConnected)
  return (
    <FlatList
      data={events}
      keyExtractor={({ key }) => key}
      renderItem={({ item }) => <TickerEvent event={item.event} />}
      contentContainerStyle={styles.content}
      ListHeaderComponent={<View>{children}</View>}
      onEndReached={loadMore}
      ListFooterComponent={hasMore && isConnected ? <ActivityIndicator color={COLORS.DARK_GREY_2} /> : null}
      ListEmptyComponent={
        events || !isConnected ? (
          <View style={styles.empty}>
            <RegularText
              center
              text={t(events ? 'INFORMATION_USER_DETAILS__NO_COMMON_ACTIVITIES' : 'MESSAGE__NO_CONNECTION')}
            />
          </View>
        ) : (
          <ActivityIndicator color={COLORS.DARK_GREY_2} />
        )
      }
    />
  )
}

const { COLORS, HORIZONTAL_PADDING, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { flexGrow: 1, paddingBottom: PADDING_LARGE + ScreenMetrics.paddingBottomHeight },
  buttons: { flexDirection: 'row', gap: PADDING_SMALL, paddingHorizontal: HORIZONTAL_PADDING },
  heading: { alignItems: 'center' },
  panel: {
    gap: PADDING_MEDIUM,
    marginTop: PADDING_MEDIUM,
    padding: HORIZONTAL_PADDING,
    backgroundColor: COLORS.WHITE,
  },
  offer: { alignSelf: 'center' },
  empty: { alignItems: 'center', padding: HORIZONTAL_PADDING, backgroundColor: COLORS.LIGHT_GREY_2 },
})
