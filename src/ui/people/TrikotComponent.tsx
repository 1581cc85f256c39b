import { Image, type ImageStyle, type StyleProp, View } from 'react-native'
import type { Downloader } from '#/backend/Downloader'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import type { Logger } from '#/core/Logger'
import { addressOf, exists } from '#/platform/files'
import { PromiseComponent } from '../PromiseComponent'
import { AvatarHelper, type Character } from './AvatarHelper'
import { errorPicture, LoadingAvatar } from './LoadingAvatar'
import { TRIKOT_FOLDER } from './ProfilePictureHelper'

interface Props {
  character: Character
  size: 'Large' | 'Medium' | 'Small'
  logger: Logger
  downloader: Downloader
  /** The sponsor of the user who looks. */
  userSponsorId: number
  style?: StyleProp<ImageStyle>
  resizeMode?: 'contain' | 'cover'
  /** Chooses the picture that shows while the jersey loads. */
  gender?: string
}

interface State {
  mode: 'INVISIBLE' | 'LOADING' | 'LOADED' | 'ERROR'
  filename: string
}

/** A user's jersey. It loads once: give it a `key` to show another character. */
export class TrikotComponent extends PromiseComponent<Props, State> {
  state: State = { mode: 'INVISIBLE', filename: '' }
  private isShown = false

  componentDidMount() {
    this.isShown = true
    void this.load()
  }

  componentWillUnmount() {
    this.isShown = false
  }

  private async load(retries = 0): Promise<void> {
    const { character, size, downloader, userSponsorId } = this.props
    if (character === undefined || character === null) return this.fail(new Error(`No such trikot found: ${character}`))

    const filename = await AvatarHelper.getTrikotFile(character, userSponsorId)
    if (!(await exists(`${TRIKOT_FOLDER}${size}/${filename}`))) {
      this.setState({ mode: 'LOADING' })
      try {
        await downloader.downloadTrikot(TRIKOT_FOLDER, filename, size)
      } catch (error) {
        if (retries === AppConfig.MAX_RETRIES) return this.fail(error)
        await TimeoutHelper.timeout(AppConfig.PAUSE_BEFORE_RETRY)
        return this.isShown ? this.load(retries + 1) : undefined
      }
    }
    this.setState({ mode: 'LOADED', filename })
  }

  private fail(error: unknown) {
    this.props.logger.logWarning(error, ERROR_IDS.LOAD_AVATAR_ERROR)
    this.setState({ mode: 'ERROR' })
  }

  render() {
    const { size, style, resizeMode = 'contain', gender } = this.props
    const { mode, filename } = this.state
    const fit = resizeMode === 'contain' ? 'contain' : 'cover'
    if (mode === 'INVISIBLE') return <View />
    if (mode === 'LOADING') return <LoadingAvatar gender={gender} resizeMode={fit} style={style} />
    const source = mode === 'ERROR' ? errorPicture : { uri: addressOf(`${TRIKOT_FOLDER}${size}/${filename}`) }
    return <Image source={source} resizeMode={fit} style={style} />
  }
}
