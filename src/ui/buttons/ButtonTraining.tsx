import { useSelector } from 'react-redux'
import type { SettingsModel } from '#/core/records/SettingsModel'
import { ButtonPrimary } from './ButtonPrimary'

interface Props {
  text: string
  buttonPressed: () => void
}

/** Starts a training or a match, and shows when it will be silent. */
export function ButtonTraining({ text, buttonPressed }: Props) {
  const silent = useSelector((state: { user: { userSettings: SettingsModel } }) =>
    state.user.userSettings.getSilentMode(),
  )
  return <ButtonPrimary text={text} buttonPressed={buttonPressed} icon={silent ? 'volume-off' : undefined} />
}
