import assert from 'node:assert/strict'
import { GameConstants } from '../src/core/GameConstants'
import { serveApp } from './app'
import { test } from './browserTest'
import { matchesOf, play, press, sideOf } from './matches'

const app = serveApp()
const { makeLearner, makeMatch, open, sidesOf, totalOf, isPast, checkResult } = matchesOf(app)
const { MS_TIME_TO_END_FIRST_HALF, MS_TIME_TO_END_HALF_TIME, MS_TIME_TO_END_MATCH } = GameConstants

test('a match goes on after a reload in the first half, and both players get a result if one leaves in the second', async () => {
  const [olga, paul] = [await makeLearner('Olga'), await makeLearner('Paul')]
  const before = { [olga.uid]: totalOf(olga.uid), [paul.uid]: totalOf(paul.uid) }
  const [one, other] = await Promise.all([open(olga), open(paul)])
  makeMatch('closed', sideOf(olga.uid, 'Olga'))
  await other.goto('/?matchID=closed&eventPairKey=pair-closed')
  await press(one, "Yes, let's go!")
  for (const page of [one, other]) await press(page, 'Ready')
  const played = play(one, 4000)
  await play(other, 1000, () => isPast('closed', 10_000))
  await other.evaluate(
    () =>
      new Promise((resolve) => {
        const open = indexedDB.open('app-storage')
        open.onsuccess = () => {
          const change = open.result.transaction('entries', 'readwrite')
          change.objectStore('entries').put('true', 'showTermsAndConditionsPopup')
          change.oncomplete = resolve
        }
      }),
  )
  await other.reload()
  await press(other, 'Yes, I agree')
  await other.getByRole('timer').waitFor()
  await app.passTime(MS_TIME_TO_END_FIRST_HALF)
  await play(other, 1000, () => isPast('closed', MS_TIME_TO_END_HALF_TIME + 10_000))
  await other.goto('about:blank')
  await app.passTime(MS_TIME_TO_END_FIRST_HALF)
  await one.getByText('Waiting for your opponent').waitFor()
  // A player who has played to the end keeps the points.
  await press(one, 'Close')
  await one.getByText('Are you sure you want to leave the match?', { exact: true }).waitFor()
  await press(one, 'Keep playing')
  await other.goto('/')
  await played
  await checkResult('closed', before)
})

test('a match against a bot that was left in the first half is settled at a later start', async () => {
  const rosa = await makeLearner('Rosa')
  const before = totalOf(rosa.uid)
  const page = await open(rosa)
  const match = makeMatch('bot', sideOf(rosa.uid, 'Rosa'), sideOf('0', 'Mina', { userScore: 2500 }))
  const invite = { match, matchId: 'bot', inviteTime: app.now(), inviterUserType: 'guestUser' }
  app.database().write(`duzuDuverInvites/${rosa.uid}/nowReady/pair-bot`, invite)
  await press(page, "Yes, let's go!")
  await press(page, 'Ready')
  await play(page, 500, () => sidesOf('bot')[0].score > 0)
  await page.goBack()
  await press(page, 'Yes, give up')
  // By then, the cloud has been told what the bot would still have scored.
  await page.getByRole('tablist').waitFor()
  await app.passTime(MS_TIME_TO_END_MATCH)
  await page.reload()
  await checkResult('bot', { [rosa.uid]: before })
  assert.ok(totalOf(rosa.uid) > before)
})
