import type { ReactNode } from 'react'
import { Image, Platform, StyleSheet, View } from 'react-native'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Emojis } from '../views/EmojiView'
import { Sticker } from '../views/Sticker'

interface Props {
  player: MatchUserModel
  /** A popup shows the stickers: nothing else may stand there then. */
  isHidden: boolean
  /** For the learner, who can send something as long as nothing is sent. */
  emojiPressed?: () => void
}

/** What a player has sent after the match, over the corner of the avatar. */
export function Reaction(props: Props) {
  const content = contentOf(props)
  return content && <View style={styles.corner}>{content}</View>
}

function contentOf({ player, isHidden, emojiPressed }: Props): ReactNode {
  const stickerNumber = player.getSticker() ?? 0
  if (stickerNumber > 0) return <Sticker stickerNumber={stickerNumber} size={80} animated />
  if (isHidden) return null
  const emojiName = player.getEmojiName()
  if (emojiName) return <Emojis emojiName={emojiName} style={styles.emoji} animated />
  return (
    emojiPressed && (
      <Touchable
        aria-label={t('BUTTON_SEND_EMOJI')}
        onPress={emojiPressed}
        style={({ pressed }) => pressed && styles.pressed}
      >
        <Image source={require('../../../assets/img/sticker/Group_34.png')} style={styles.add} />
      </Touchable>
    )
  )
}

const styles = StyleSheet.create({
  corner: { position: 'absolute', bottom: -12, end: -24 },
  emoji: { fontSize: Platform.OS === 'ios' ? 48 : 40 },
  add: { width: 60, height: 62 },
  pressed: { opacity: 0.7 },
})
