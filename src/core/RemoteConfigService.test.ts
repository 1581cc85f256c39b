import { setItem } from '#/platform/keyValueStore'
import { fetchFlags } from '#/platform/remoteFlags'
import { AppConfig } from './AppConfig'
import { RemoteConfigService } from './RemoteConfigService'

jest.mock('#/platform/remoteFlags')

test('a flag’s remote value replaces its default, and in a test build, a stored value except false replaces both', async () => {
  let answer: (flags: Record<string, unknown>) => void = () => {}
  jest.mocked(fetchFlags).mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const service = new RemoteConfigService()
  expect(await service.getTestValue('ShowMicrophoneFirstTraining')).toBe(true)

  answer({ ShowMicrophoneFirstTraining: 'false', ShowNewIntroduction: true, ShowMotivationScreen: 'perhaps' })
  await new Promise(setImmediate)
  expect(await service.getTestValue('ShowMicrophoneFirstTraining')).toBe(false)
  expect(await service.getTestValue('ShowNewIntroduction')).toBe(true)
  expect(await service.getTestValue('ShowMotivationScreen')).toBe(true)

  await setItem('TestValueShowMicrophoneFirstTraining', 'true')
  await setItem('TestValueShowNewIntroduction', 'false')
  expect(await service.getTestValue('ShowMicrophoneFirstTraining')).toBe(false)
  jest.replaceProperty(AppConfig, 'SHOW_CONFIG_AB', true)
  expect(await service.getTestValue('ShowMicrophoneFirstTraining')).toBe(true)
  expect(await service.getTestValue('ShowNewIntroduction')).toBe(true)
})
