import { useState } from 'react'
import { Image, StyleSheet, View } from 'react-native'
import { useStore } from '#/core/useStore'
import { latestStickerCover, stickerFriendsOf, stickerSteps } from '#/match/screen/stickerSets'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t, tPlural } from '#/texts/texts'
import { PopupInfo } from '#/ui/popups/PopupInfo'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { ReplaceTextHelper } from '#/ui/texts/ReplaceTextHelper'
import { useLoaded } from '#/ui/useLoaded'

/** How many sets of stickers so many friends have brought, and how many friends the next one takes. */
function stickerProgress(friendsCount = 0) {
  const next = stickerSteps.find((step) => step > friendsCount)
  return { sets: stickerSteps.filter((step) => step <= friendsCount).length, missing: next ? next - friendsCount : 0 }
}

/** What the next friends will bring. */
export function StickerReward({ friendsCount = 0 }: { friendsCount?: number }) {
  const { sets, missing } = stickerProgress(friendsCount)
  const cover = sets > 0 ? latestStickerCover(friendsCount) : require('../../../assets/img/sticker/Group_34.png')
  return (
    <View style={styles.section}>
      {missing > 0 && <Image source={cover} resizeMode="contain" style={styles.picture} />}
      <View style={styles.texts}>
        <HeadingSmall
          text={t(sets > 0 ? 'TITLE_FRIENDS_LIST__STICKERS_UNLOCKED' : 'TITLE_FRIENDS_LIST__INVITE_YOUR_FRIENDS')}
        />
        {missing === 0 ? (
          <>
            <BoldText text={t('TITLE_FRIENDS_LIST__CONGRATULATIONS')} />
            <RegularText text={t('DESCRIPTION_FRIENDS_LIST__YOU_HAVE_UNLOCKED_ALL')} />
          </>
        ) : (
          <RegularText
            text={
              sets > 0
                ? tPlural('DESCRIPTION_FRIENDS_LIST__UNLOCK_BY_INVITING_X_FRIENDS', missing)
                : t('DESCRIPTION_FRIENDS_LIST__INVITE_THREE_FRIENDS')
            }
          />
        )}
      </View>
    </View>
  )
}

/** Announces each set of stickers once. */
export function StickerPopup({ friendsCount, openMatches }: { friendsCount?: number; openMatches: () => void }) {
  const id = useStore((store) => store.user.getFirebaseId())
  const [isClosed, setIsClosed] = useState(false)
  const threshold = friendsCount === undefined ? 0 : stickerFriendsOf(friendsCount)
  const { value: isNew } = useLoaded(
    async () => threshold > 0 && new AsyncStorageService().getShowStickerPopUp(id, threshold),
    [threshold, id],
  )

  if (!isNew || isClosed) return null
  const { sets, missing } = stickerProgress(friendsCount)
  const close = () => setIsClosed(true)
  return (
    <PopupInfo
      header={t('POPUP_FRIENDSLIST__HEADER')}
      preText={
        missing > 0
          ? t('POPUP_FRIENDSLIST__TITLE_UNLOCKED_SETS', { number: sets })
          : t('POPUP_FRIENDSLIST__TITLE_UNLOCKED_ALL_SETS')
      }
      picturePath={latestStickerCover(friendsCount ?? 0)}
      pictureSize="small"
      resize="contain"
      infoTextComponent={
        missing > 0
          ? ReplaceTextHelper.setBoldPart(t('POPUP_FRIENDSLIST__MESSAGE_CAN_USE_STICKERS', { count: missing }), true)
          : ReplaceTextHelper.setBoldPart(t('POPUP_FRIENDSLIST__MESSAGE_SHOW_STICKERS'), true)
      }
      cancelable
      closePopUp={close}
      xClose={close}
      primaryButtonText="DuzuDuver"
      primaryButtonAction={() => {
        openMatches()
        close()
      }}
    />
  )
}

const { COLORS, HORIZONTAL_PADDING, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  section: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: PADDING_MEDIUM,
    padding: HORIZONTAL_PADDING,
    backgroundColor: COLORS.WHITE,
  },
  picture: { width: 58, height: 60 },
  texts: { flex: 1 },
})
