import { useState } from 'react'
import { Image, type ImageStyle, type StyleProp, View } from 'react-native'
import { retry } from '#/basics/retry'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { useStore } from '#/core/useStore'
import { addressOf, exists } from '#/platform/files'
import { useLoaded } from '../useLoaded'
import { AvatarHelper, type Character } from './AvatarHelper'
import { errorPicture, LoadingAvatar } from './LoadingAvatar'
import { TRIKOT_FOLDER } from './ProfilePictureHelper'

interface Props {
  character: Character
  size: 'Large' | 'Medium' | 'Small'
  /** The sponsor of the user who looks. */
  userSponsorId: number
  style?: StyleProp<ImageStyle>
  resizeMode?: 'contain' | 'cover'
  /** Chooses the picture that shows while the jersey loads. */
  gender?: string
}

/** A user's jersey. */
export function TrikotComponent({ character, size, userSponsorId, style, resizeMode = 'contain', gender }: Props) {
  const { downloader } = useStore()
  const [isOnItsWay, setIsOnItsWay] = useState(false)

  async function load(isWanted: () => boolean) {
    if (character === undefined || character === null) throw new Error(`No such trikot found: ${character}`)
    const filename = await AvatarHelper.getTrikotFile(character, userSponsorId)
    const file = `${TRIKOT_FOLDER}${size}/${filename}`
    const fetchFile = async () => {
      if (!isWanted() || (await exists(file))) return
      setIsOnItsWay(true)
      await downloader.downloadTrikot(TRIKOT_FOLDER, filename, size)
    }
    await retry(fetchFile, { tries: AppConfig.MAX_RETRIES + 1, pause: AppConfig.PAUSE_BEFORE_RETRY })
    return { uri: addressOf(file) }
  }
  const { value, failure } = useLoaded(load, [character, size, userSponsorId], ERROR_IDS.LOAD_AVATAR_ERROR)

  const source = failure ? errorPicture : value
  if (source) return <Image source={source} resizeMode={resizeMode} style={style} />
  return isOnItsWay ? <LoadingAvatar gender={gender} resizeMode={resizeMode} style={style} /> : <View style={style} />
}
