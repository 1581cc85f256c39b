import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import { PromiseComponent } from '../PromiseComponent'
import { Ionicon, type IoniconName } from '../pictures/Ionicon'
import { iconLabel } from '../pictures/iconLabel'
import { StyleConstants } from '../StyleConstants'
import type { Character } from './AvatarHelper'
import { errorPicture, LoadingAvatar } from './LoadingAvatar'
import { ProfilePictureHelper } from './ProfilePictureHelper'

interface Props {
  firebaseUserId: string
  /** Read aloud in place of the picture. */
  name?: string
  store: ApplicationStore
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

interface State {
  picture?: ImageSourcePropType
  /** Jerseys are shown whole, photos fill the circle. */
  usingAvatar: boolean
}

/** A user in a circle: the photo they have uploaded, or else their jersey. */
export class ProfilePicture extends PromiseComponent<Props, State> {
  state: State = { usingAvatar: false }
  private newestLoad?: object

  componentDidMount() {
    void this.loadImage()
  }

  componentDidUpdate(previous: Props) {
    if (this.props.doReloadOnChange && previous !== this.props) void this.loadImage()
  }

  private async loadImage() {
    const load = {}
    this.newestLoad = load
    const state = await this.findPicture()
    if (load === this.newestLoad) this.setState(state)
  }

  private async findPicture(): Promise<State> {
    const { firebaseUserId, store, character } = this.props
    const { getAvatarPath, getFriendAvatarPath, getFriendProfilePicture } = ProfilePictureHelper
    const log = (error: unknown) => store.logger.logWarning(error, ERROR_IDS.LOAD_AVATAR_ERROR)
    const jersey = (uri: string): State => ({ picture: { uri }, usingAvatar: true })
    const photo = await getFriendProfilePicture(firebaseUserId, store).catch(log)
    if (photo) return { picture: { uri: photo }, usingAvatar: false }
    try {
      const isOwn = firebaseUserId === store.user.getFirebaseId()
      return jersey(await (isOwn ? getAvatarPath : getFriendAvatarPath)(character, store))
    } catch (error) {
      log(error)
      return getAvatarPath(AppConfig.DEFAULT_AVATAR, store).then(jersey, () => ({
        picture: errorPicture,
        usingAvatar: true,
      }))
    }
  }

  render() {
    const { name, size, icon, iconColor = '#000', onIconPressed, pictureLoading } = this.props
    const { picture, usingAvatar } = this.state
    const circle = { width: size, height: size, borderRadius: size / 2, overflow: 'hidden' } as const
    if (!picture || pictureLoading) return <LoadingAvatar style={circle} />
    const button = 0.3 * size
    return (
      <View style={{ width: size, height: size }}>
        <Image alt={name} source={picture} resizeMode={usingAvatar ? 'contain' : 'cover'} style={circle} />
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
