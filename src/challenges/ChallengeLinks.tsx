import { StyleSheet, View } from 'react-native'
import type { ChallengeLinkList } from '#/core/records/challenges'
import { openLink } from '#/platform/links'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'

interface Props {
  content: ChallengeLinkList
  color?: string
}

/** Pages outside the app, in one frame. */
export function ChallengeLinks({ content: { title, links = [] }, color = StyleConstants.COLORS.GRAY_700 }: Props) {
  return (
    <View>
      <FixedText style={styles.title}>{title}</FixedText>
      <View style={[styles.frame, { borderColor: color }]}>
        {links.map(({ text, target }, index) => (
          <Touchable
            key={target}
            role="link"
            onPress={() => void openLink(target)}
            style={[styles.row, index > 0 && { borderTopWidth: 1, borderColor: color }]}
          >
            <FixedText style={[styles.text, { color }]}>{text}</FixedText>
            <Icon name="angle-right" size={16} color={color} />
          </Touchable>
        ))}
      </View>
    </View>
  )
}

const { FONT_FAMILIES_REDESIGN, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  title: { marginBottom: PADDING_SMALL, fontFamily: FONT_FAMILIES_REDESIGN.BOLD, fontSize: 22 },
  frame: { overflow: 'hidden', borderWidth: 1, borderRadius: 8 },
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 50, paddingHorizontal: PADDING_MEDIUM },
  text: { flex: 1, fontFamily: FONT_FAMILIES_REDESIGN.BOLD, fontSize: 16 },
})
