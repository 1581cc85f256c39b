import { StyleSheet, View } from 'react-native'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { StyleConstants } from '#/ui/StyleConstants'

interface Props {
  text: string
  buttonPressed(): void
  eyePressed(): void
}

/** A button beside the eye, which shows the solution. */
export function AnswerButtons({ text, buttonPressed, eyePressed }: Props) {
  return (
    <View style={styles.row}>
      <View style={{ flex: 1 }}>
        <ButtonSecondary icon="eye" buttonPressed={eyePressed} />
      </View>
      <View style={{ flex: 4 }}>
        <ButtonPrimary text={text} buttonPressed={buttonPressed} />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { alignSelf: 'stretch', flexDirection: 'row', gap: StyleConstants.PADDING_SMALL },
})
