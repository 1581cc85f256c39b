import { useUserSettings } from '#/core/useUserSettings'
import { ButtonPrimary } from './ButtonPrimary'

interface Props {
  text: string
  buttonPressed: () => void
}

/** Starts a training or a match, and shows when it will be silent. */
export function ButtonTraining({ text, buttonPressed }: Props) {
  const silent = useUserSettings().getSilentMode()
  return <ButtonPrimary text={text} buttonPressed={buttonPressed} icon={silent ? 'volume-off' : undefined} />
}
