import assert from 'node:assert/strict'
import { isDeepStrictEqual } from 'node:util'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { test } from './browserTest'
import { german, openLearner, openPictures, pictures, playRound, progressOn, startRound, statisticsOf } from './rounds'
import { button, until } from './steps'

const app = serveApp({ tellsGoals: true })
const [anna] = sampleAccounts()

test('two devices end with the same progress, even if one of them was offline', async () => {
  const sessionsBefore = statisticsOf(app, anna).SessionsCount
  const [one, other] = await Promise.all([openLearner(app, anna), openLearner(app, anna)])
  const learn = async () => {
    await startRound(one)
    const { wait: usualWait } = await playRound(one, german)
    await one.context().setOffline(true)
    await button(one, 'Continue training').click()
    await button(one, "Let's go").click()
    const { wait } = await playRound(one, german)
    assert.ok(wait < usualWait + 4000, `Without a connection the result took ${wait} ms, else ${usualWait} ms`)
    return progressOn(one, 'DeutschBeginner')
  }
  const repeat = async () => {
    await openPictures(other)
    await startRound(other)
    await playRound(other, pictures)
    await button(other, 'Finish training').click()
    await other.getByText('Wow!').waitFor()
    return progressOn(other, 'EnglishPictures')
  }
  const [learnt, repeated] = await Promise.all([learn(), repeat()])

  await one.context().setOffline(false)
  await button(one, 'Finish training').click()
  await one.getByText('Wow!').waitFor()
  // A reload would break off the uploads, and the other device would hear of them at a later start.
  const sent = (course: string) => {
    const rows = app.database().read(`users/${anna.uid}/wordsProgress/${course}`) as Record<string, number>[]
    return Object.values(rows)
      .map(({ WordID, Phase, DueDate }) => [WordID, Phase, DueDate])
      .sort(([first], [second]) => first - second)
  }
  await until(() => isDeepStrictEqual(sent('Deutsch/Beginner'), learnt))
  await until(() => isDeepStrictEqual(sent('English/Pictures'), repeated))
  await until(() => statisticsOf(app, anna).SessionsCount > sessionsBefore + 1)
  // Each upload ends with a mark, by which the other device knows of it.
  const markOf = () => app.database().read(`users/${anna.uid}/lastUpload`)
  for (let mark: unknown; mark !== markOf(); await one.waitForTimeout(3000)) mark = markOf()
  for (const page of [one, other]) {
    const knowsAll = async () => {
      const words = [await progressOn(page, 'DeutschBeginner'), await progressOn(page, 'EnglishPictures')]
      return isDeepStrictEqual(words, [learnt, repeated])
    }
    await page.reload()
    // A start that has to wait too long for the cloud goes on without it.
    await until(knowsAll, 30_000).catch(() => page.reload())
    await until(knowsAll)
  }
})

test('data that the browser deletes while the app is open is restored from the cloud', async () => {
  const page = await openLearner(app, anna)
  const read = (branch: string) => app.database().read(`users/${anna.uid}/${branch}`)
  const branches = ['statistics', 'userLanguages', 'userLanguagesTopics', 'sponsor', 'sessions']
  const before = branches.map(read)
  const other = await page.context().newPage()
  await other.goto('/')
  await button(other, 'Repeat words').waitFor({ timeout: 60_000 })
  const devtools = await page.context().newCDPSession(page)
  const restarted = Promise.all([page, other].map((each) => each.waitForEvent('load')))
  await devtools.send('Storage.clearDataForOrigin', { origin: new URL(page.url()).origin, storageTypes: 'all' })
  await restarted
  await button(other, 'Repeat words').waitFor({ timeout: 60_000 })
  await startRound(page)
  assert.deepEqual(branches.map(read), before)
})
