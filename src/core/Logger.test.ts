import * as analytics from '#/platform/analytics'
import * as crashReports from '#/platform/crashReports'
import { setItem } from '#/platform/keyValueStore'
import { AppConfig } from './AppConfig'
import { Logger } from './Logger'
import { SponsorModel } from './records/SponsorModel'

jest.mock('#/platform/analytics')
jest.mock('#/platform/crashReports')

const { getUsageAnalytics, countEvent } = jest.mocked(analytics)
const { leaveBreadcrumb, reportError } = jest.mocked(crashReports)
const service = { init: jest.fn(), logEvent: jest.fn(), setUserProperties: jest.fn(), getDeviceId: jest.fn() }
const timers = () => new Promise((resolve) => setTimeout(resolve))
const eventNames = () => service.logEvent.mock.calls.map(([name]) => name)

beforeEach(() => {
  jest.clearAllMocks()
  jest.replaceProperty(AppConfig, 'AMPLITUDE_KEY', 'key')
  getUsageAnalytics.mockReturnValue(service)
})

test.each<[number | undefined, string[]]>([
  [undefined, []],
  [1, ['info', 'warning', 'error']],
  [2, ['warning', 'error']],
  [3, ['error']],
  [4, []],
])('with the log level %s, the logger reports %j', async (level, reported) => {
  const logger = new Logger()
  if (level !== undefined) await logger.saveLogLevel(level)
  // A level counts from the next start.
  logger.logError('too early')
  await logger.loadActiveLogLevel()

  logger.logInfo('info', 'INFO_ID')
  logger.logWarning('warning', 'A_VERY_LONG_ID_OF_A_FAILURE_01')
  logger.logError('error')
  await timers()

  expect(reportError.mock.calls.flat()).toEqual(reported)
  expect(leaveBreadcrumb.mock.calls.map(([name]) => name).includes('A_VERY_LONG_ID_OF_A_FAILU')).toBe(
    reported.includes('warning'),
  )
})

test('logEvent adds the sponsor, and shortens an event’s name as each service needs it', async () => {
  const logger = new Logger()
  logger.setSponsor(SponsorModel.createFromObject({ SponsorID: 7, Name: { default: 'Sponsor' } }, 'en', 'DE'))
  logger.logEvent('v4_onboarding_select_course_by_test_completed', { SPONSOR_NAME: '' })
  expect(service.logEvent).not.toHaveBeenCalled()
  await timers()

  const parameters = { SPONSOR_ID: 7, SPONSOR_NAME: '' }
  expect(service.logEvent).toHaveBeenCalledWith('v4_onboarding_select_course_by_test_completed', parameters)
  expect(leaveBreadcrumb).toHaveBeenCalledWith('v4_onboarding_select_cour', parameters)
  expect(countEvent).toHaveBeenCalledWith('v4onboardingselectcoursebytest')
})

test('without usage analytics, events are still counted', async () => {
  getUsageAnalytics.mockReturnValue(undefined)
  const logger = new Logger()
  logger.setSponsor(new SponsorModel())
  logger.logEvent('opened')
  await timers()
  expect(logger.sponsor).toBeNull()
  expect(service.logEvent).not.toHaveBeenCalled()
  expect(countEvent).toHaveBeenCalledWith('opened')
})

test('events of the first two trainings and of the first match are marked as such', async () => {
  const logger = new Logger()
  const training = async () => {
    service.logEvent.mockClear()
    await logger.logTrainingEvent('done')
    await logger.logDuzuDuverEvent('default', 'won')
    await timers()
    return eventNames()
  }
  expect(await training()).toEqual(['first_done', 'done', 'first_won', 'won'])
  await setItem('report.notFirstTraining', 'true')
  await setItem('report.notFirstDuzuDuver_default', 'true')
  expect(await training()).toEqual(['second_done', 'done', 'won'])
  await setItem('report.notSecondTraining', 'true')
  expect(await training()).toEqual(['done', 'won'])
})
