import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { StyleConstants } from '#/ui/StyleConstants'
import { LoginForm, type LoginSteps } from './LoginForm'

/** Enough for the pictures beneath to come, and for a press that ends the typing to find its button. */
const TAKE_OVER_MS = 300

interface Props {
  /** The steps of the real login page, once it is drawn beneath this one and can take over. */
  steps?: LoginSteps
  end: () => void
}

/** The login page while the app loads. It goes when the user pauses, and hands over what was typed and pressed. */
export function FirstLogin({ steps, end }: Props) {
  const [entries, setEntries] = useState({ loginMail: '', loginPassword: '' })
  const [isTyping, setTyping] = useState(false)
  const [pressed, setPressed] = useState<'login' | 'resetPassword'>()

  useEffect(() => steps?.change(entries), [steps, entries])
  useEffect(() => {
    if (!steps || (isTyping && !pressed)) return
    const takeOver = () => {
      // The login still needs the form that was typed in.
      if (pressed) steps[pressed]()
      end()
    }
    const timer = setTimeout(takeOver, pressed ? 0 : TAKE_OVER_MS)
    return () => clearTimeout(timer)
  }, [steps, isTyping, pressed, end])

  const press = (button: 'login' | 'resetPassword') => () => {
    if (!steps) return setPressed(button)
    steps[button]()
    end()
  }
  return (
    <View style={styles.screen}>
      <LoginForm
        entries={entries}
        steps={{
          change: (changes) => setEntries((last) => ({ ...last, ...changes })),
          login: press('login'),
          resetPassword: press('resetPassword'),
        }}
        onTyping={setTyping}
      />
    </View>
  )
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1 } })
