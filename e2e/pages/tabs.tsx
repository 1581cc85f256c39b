// The whole app, to measure how a tab opens. The hash names a screen that gives way to an empty one.
import { Text } from 'react-native'
import type { Screens } from '#/core/routes'
import { matchHubScreens } from '#/matchhub/screens'
import { profileScreens } from '#/profile/screens'
import '../../index'

// The app takes parameters out of its address, and a reload would lose them.
const replaced = location.hash.slice(1)
for (const screens of [matchHubScreens, profileScreens] as Screens[])
  for (const name of ['DuzuDuverOverview', 'Profile'] as const) {
    // Its code is there before the tap, and so is what the empty screen's surroundings share with it.
    void screens[name]?.()
    if (screens[name] && name === replaced) screens[name] = async () => () => <Text>An empty screen</Text>
  }
