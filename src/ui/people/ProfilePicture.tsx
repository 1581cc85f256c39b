import { useState } from 'react'
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native'
import type { IsWanted } from '#/backend/waitForDownloadSlot'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import { useStore } from '#/core/useStore'
import { Ionicon, type IoniconName } from '../pictures/Ionicon'
import { iconLabel } from '../pictures/iconLabel'
import { StyleConstants } from '../StyleConstants'
import { useLoaded } from '../useLoaded'
import { useReconnection } from '../useReconnection'
import type { Character } from './AvatarHelper'
import { errorPicture, LoadingAvatar } from './LoadingAvatar'
import { ProfilePictureHelper } from './ProfilePictureHelper'

interface Props {
  firebaseUserId: string
  /** Read aloud in place of the picture. */
  name?: string
  /** Shown when the user has no photo. */
  character: Character
  /** The diameter. */
  size: number
  /** A button on the rim. */
  icon?: IoniconName
  iconColor?: string
  onIconPressed?: () => void
  pictureLoading?: boolean
  /** Looks for a newer photo whenever the parent renders: not for rows of a list. */
  doReloadOnChange?: boolean
}

interface Picture {
  source: ImageSourcePropType
  /** Jerseys are shown whole, photos fill the circle. */
  isJersey: boolean
  /** Shown since the user's own picture couldn't be loaded. */
  isSubstitute?: boolean
}

const { getAvatarPath, getFriendAvatarPath, getFriendProfilePicture, getStoredPhoto } = ProfilePictureHelper

const photo = (uri: string): Picture => ({ source: { uri }, isJersey: false })
const jersey = (uri: string): Picture => ({ source: { uri }, isJersey: true })

/** Shows the photo that the device has, or else the jersey, until the cloud has told whether there is a newer photo. */
async function showPicture(
  store: ApplicationStore,
  userId: string,
  character: Character,
  isWanted: IsWanted,
  show: (picture: Picture) => void,
) {
  const log = (error: unknown) => store.logger.logWarning(error, ERROR_IDS.LOAD_AVATAR_ERROR)
  const findJersey = async (): Promise<Picture> => {
    try {
      const find = userId === store.user.getFirebaseId() ? getAvatarPath : getFriendAvatarPath
      return jersey(await find(character, store, isWanted))
    } catch (error) {
      log(error)
      const uri = await getAvatarPath(AppConfig.DEFAULT_AVATAR, store).catch(() => '')
      return { ...(uri ? jersey(uri) : { source: errorPicture, isJersey: true }), isSubstitute: true }
    }
  }
  const search = getFriendProfilePicture(userId, store, isWanted).catch(log)
  const stored = await getStoredPhoto(userId).catch(log)
  show(stored ? photo(stored) : await findJersey())
  const newest = await search
  if (newest) show(photo(newest))
  // The user has removed the photo. After a failure, it stays.
  else if (stored && newest === '') show(await findJersey())
}

/** A user in a circle: the photo they have uploaded, or else their jersey. */
export function ProfilePicture(props: Props) {
  const { firebaseUserId, character, name, size, icon, iconColor = '#000', onIconPressed, pictureLoading } = props
  const store = useStore()
  const [picture, setPicture] = useState<Picture>()
  const { retry } = useLoaded(
    (isWanted) => showPicture(store, firebaseUserId, character, isWanted, (found) => isWanted() && setPicture(found)),
    [firebaseUserId, character, props.doReloadOnChange && props],
  )
  useReconnection(!!picture?.isSubstitute, retry)
  const circle = { width: size, height: size, borderRadius: size / 2, overflow: 'hidden' } as const
  if (!picture || pictureLoading) return <LoadingAvatar style={circle} />
  const button = 0.3 * size
  return (
    <View style={{ width: size, height: size }}>
      <Image alt={name} source={picture.source} resizeMode={picture.isJersey ? 'contain' : 'cover'} style={circle} />
      {icon && (
        <Pressable
          role="button"
          aria-label={iconLabel(icon)}
          disabled={!onIconPressed}
          hitSlop={Math.max(0, (44 - button) / 2)}
          onPress={onIconPressed}
          style={[styles.button, { width: button, height: button, borderRadius: button / 2 }]}
        >
          <Ionicon name={icon} style={{ color: iconColor, fontSize: Math.floor(0.25 * size) }} />
        </Pressable>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    end: 0,
    bottom: 0,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: StyleConstants.COLORS.WHITE,
  },
})
