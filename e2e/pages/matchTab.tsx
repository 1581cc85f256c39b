// The whole app, to measure how its match tab opens. With #empty, an empty screen stands in its place.
import { Text } from 'react-native'
import { matchHubScreens } from '#/matchhub/screens'
import '../../index'

// Its code is there before the tap, and so is what the empty screen's surroundings share with it.
void matchHubScreens.DuzuDuverOverview?.()
// The app takes parameters out of its address, and a reload would lose them.
if (location.hash === '#empty') matchHubScreens.DuzuDuverOverview = async () => () => <Text>An empty screen</Text>
