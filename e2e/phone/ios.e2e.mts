import assert from 'node:assert/strict'
import { test } from '../browserTest'
import { play, testPhone } from './testPhone'

testPhone('ios', [
  // Only Android has them.
  ...['AccessibilityInfo', 'IntentAndroid', 'NativeModulesProxy', 'NativeUnimoduleProxy', 'SoundManager'],
  ...[
    'ExpoDevice.designName',
    'ExpoDevice.productName',
    'ExpoDevice.osBuildFingerprint',
    'ExpoDevice.platformApiLevel',
    'ExponentImagePicker.getPendingResultAsync',
  ],
  // They belong to packages that aren't installed, or to none any more.
  ...['EXDevLauncher', 'ExpoGo', 'ExpoUpdates', 'FrameRateLogger', 'PlatformConstants.forceTouchAvailable'],
  // Looked for by those who listen, and not needed.
  ...['ExpoNotificationsEmitter.removeListeners', 'ExpoNotificationsHandlerModule.removeListeners'],
])

test('a swipe can’t leave the onboarding once a name is asked for, and a restart continues at the last step', () =>
  play('ios', async (phone) => {
    const swipe = () => phone.screen.swipeBack('Onboarding')
    await phone.screen.press("I'm new here")
    await phone.screen.see('Your native language')
    assert.ok(swipe())
    await phone.screen.press("I'm new here")
    await phone.screen.press('Continue', () => phone.screen.sees('Name'))
    assert.ok(!swipe())
    await phone.screen.write('Name', 'Kora')
    await phone.screen.press('Continue')
    await phone.screen.see('Choose a course...')
    assert.ok(!swipe())

    phone.restart()
    await phone.screen.press('Choose a course...')
    await phone.screen.press('German')
    await phone.screen.press('German 1 - Beginner', () => phone.screen.sees('Download'))
    await phone.screen.press('Download')
    await phone.screen.see('Hi Kora!')
    assert.ok(!phone.screen.swipeBack('TrainingDescription'))
  }))
