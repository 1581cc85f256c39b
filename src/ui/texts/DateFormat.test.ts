import { t } from '#/texts/texts'
import { DateFormat } from './DateFormat'

const now = new Date(2024, 2, 7, 9, 5).getTime()
const minute = 60_000
beforeEach(() => jest.useFakeTimers({ now }))

test.each<[number, 'MINUTES' | 'HOURS' | 'DAYS', number]>([
  [1.5, 'MINUTES', 2],
  [59.5, 'HOURS', 1],
  [60, 'HOURS', 1],
  [61, 'HOURS', 2],
  [1440, 'DAYS', 1],
  [25 * 60, 'DAYS', 2],
  [-10, 'MINUTES', 0],
])('%d minutes count in %s as %i', (minutes, unit, time) => {
  expect(DateFormat.howLongAgo(now - minutes * minute)).toBe(t(`GLOBAL__X_${unit}_AGO`, { time }))
})

test('DateFormat formats dates, months and durations', () => {
  expect(DateFormat.formatTime(now, 'us')).toBe('03/07/2024 09:05')
  expect(DateFormat.formatTime(new Date(now))).toBe('07.03.2024 09:05')
  expect(DateFormat.getChallengeLeagueMonthIdentifier(now)).toBe('2024_03')
  expect([125, 59, 3725].map(DateFormat.formatSecondsToMinutes)).toEqual(['2:05', '0:59', '62:05'])
})
