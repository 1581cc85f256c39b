import type { WordModel } from '#/core/records/WordModel'
import type { ProgressRow } from '#/storage/schema'
import { silentLogger } from './testing/testCloud'
import { type App, type Fault, testDevices } from './testing/testDevices'

jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))
jest.mock('#/platform/credentials')
jest.mock('#/platform/notifications', () => ({ getPushToken: async () => null }))

const cloud = testDevices()
const logger = silentLogger()

/** `SEEDS=500-600` plays other stories than the usual ones. */
const [first, last] = (process.env.SEEDS ?? '1-12').split('-').map(Number)
const STEPS = 20
const TITLES = ['B1', 'Travel', 'Work']

// The cloud's library tells of every refused write.
beforeAll(() => void jest.spyOn(console, 'warn').mockImplementation(() => {}))

/** The same numbers for the same seed. */
function makeRandom(seed: number) {
  let state = seed * 7919
  const random = () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  const below = (limit: number) => Math.floor(random() * limit)
  return { below, pick: <Item>(items: readonly Item[]) => items[below(items.length)] }
}

/** What was changed, and which changes whoever made it had heard of: those are overruled. */
class Changes {
  private readonly all: { place: string; value: unknown; known: ReadonlySet<number> }[] = []

  add(place: string, value: unknown, heard: Set<number>) {
    this.all.push({ place, value, known: new Set(heard) })
    heard.add(this.all.length - 1)
  }

  hasHeard(place: string, heard: ReadonlySet<number>): boolean {
    return this.all.some((change, index) => change.place === place && heard.has(index))
  }

  /** The values that may stand in the end, by place, when the cloud has `heard` of these changes. */
  left(heard: ReadonlySet<number> = new Set(this.all.keys())): Map<string, unknown[]> {
    const left = new Map<string, unknown[]>()
    const all = this.all.map((change, index) => ({ ...change, index })).filter(({ index }) => heard.has(index))
    for (const { place, value, index } of all)
      if (!all.some((other) => other.place === place && other.known.has(index)))
        left.set(place, [...(left.get(place) ?? []), value])
    return left
  }
}

const courseName = (title: string) => `course ${title}`
const word = (id: number) => ({ getId: () => id, getWordPackage: () => 1 }) as WordModel

async function play(seed: number) {
  const { below, pick } = makeRandom(seed)
  /** Of a long list, only the changed words go up. */
  const firstWords = seed % 2 === 0 ? 0 : 25 + below(41)
  const mostWords = 2 * firstWords || 4
  const removed = new Set<string>()
  const changes = new Changes()
  let heardByCloud = new Set<number>()
  /** Of the cloud's database, with what it had heard of. The first one is older than the learner. */
  const copies = [{ database: cloud.read('') as { users?: Record<string, unknown> }, heard: new Set<number>() }]
  let isSetBack = false
  /** What devices took from the cloud all at once: when it loses the latest of it, nobody can tell what that was. */
  const begunAnew: Record<string, unknown>[] = []
  const earned = { points: 0, rounds: 0, matches: 0 }
  let names = 0
  const log: string[] = []

  class Learner {
    readonly device = cloud.newDevice()
    heard = new Set<number>()
    app!: App
    id = 0

    constructor(readonly name: string) {}

    get user() {
      return this.app.local.getUser(this.id)
    }

    async serviceOf() {
      return new this.app.FirebaseDatabaseService(await this.user, logger)
    }

    /** Afterwards, the learner and the cloud have both heard of what either had heard of before. */
    async syncIn(app: App) {
      const heard = [...this.heard, ...heardByCloud]
      const addTo = (all: Set<number>) => {
        for (const change of heard) all.add(change)
      }
      await this.device.run(async () => {
        const user = await app.local.getUser(this.id)
        // The learner has heard also when the upload that follows fails.
        await new app.FirebaseDatabaseService(user, logger).syncUser(user, () => addTo(this.heard))
      }, app)
      addTo(this.heard)
      addTo(heardByCloud)
    }

    logInTo(app: App) {
      return this.device.run(
        async () =>
          new app.FirebaseDatabaseService(await app.local.getUser(this.id), logger).getUserComplete(account.id),
        app,
      )
    }

    /** Some time later, the learner gets points and a name. */
    async learnIn({ local }: App, heard = this.heard) {
      const [pause, points] = [below(12), 1 + below(9)]
      const id = firstWords && 1 + below(mostWords)
      for (let passed = 0; passed < pause; passed++) await new Promise((resolve) => setTimeout(resolve, 1))
      const round = { language: 'English', title: 'B1', points, seconds: 60, hasStartedNewWords: true }
      const name = `name ${names++}`
      await local.finishRound(await local.getUser(this.id), round)
      await local.changeUser(this.id, (user) => user.setName(name))
      if (id) await this.answerIn(local, id, heard)
      earned.points += points
      earned.rounds += 1
      changes.add('Name', name, heard)
      for (const change of heard) this.heard.add(change)
    }

    async knows(id: number) {
      return (await this.app.local.getProgress(this.id, 'English', 'B1')).some((row) => row.getWordId() === id)
    }

    /** A removed word isn't there any more, unless the device hasn't heard of it. */
    async answerIn(local: App['local'], id: number, heard = this.heard) {
      if (removed.has(`word ${id}`) && !(await this.knows(id))) return
      await local.setWordProgress(this.id, 'English', 'B1', word(id), true, false)
      changes.add(`word ${id}`, true, heard)
    }

    /** Runs work that the app may end in, after so many more calls to its storage. Tells whether it was done. */
    async dare(work: () => Promise<unknown>, calls?: number): Promise<boolean> {
      const died = calls === undefined ? undefined : this.app.device.dieAfter(calls).then(() => false)
      const lost = this.device.lost().then(() => false)
      const done = this.device.run(work).then(() => true)
      const isDone = await Promise.race([done, lost, ...(died ? [died] : [])])
      if (isDone) void this.app.device.dieAfter(Number.POSITIVE_INFINITY)
      else this.app = await this.device.start()
      return isDone
    }

    /** Whoever isn't told of a change because of a sudden end makes it again, also when it was stored. */
    async change(work: () => Promise<unknown>) {
      const isDone = await this.dare(work, below(4) === 0 ? below(8) : undefined)
      if (isDone && below(8) > 0) return
      if (isDone) this.app = await this.device.start()
      await this.dare(work)
    }

    /** What only grows, whatever happens elsewhere. */
    async gains(): Promise<Record<string, number>> {
      const { local } = this.app
      const statistics = await local.getStatistics(this.id)
      const words = await local.getProgress(this.id, 'English', 'B1')
      return {
        points: statistics.getScore(),
        rounds: statistics.getSessionsCount(),
        matches: statistics.getMatchesPlayed(),
        ...Object.fromEntries(words.map((row) => [`word ${row.getWordId()}`, row.getPhase()])),
        ...Object.fromEntries(await local.getLessonResults(this.id)),
      }
    }

    async sync(calls?: number) {
      const before = await this.gains()
      await this.dare(() => this.syncIn(this.app), calls).catch(() => {})
      const after = await this.gains()
      for (const [name, value] of Object.entries(before))
        if (!(after[name] >= value) && !removed.has(name))
          throw new Error(`${this.name} had ${name}: ${value}, and now ${after[name]}`)
    }
  }
  const [one, other] = [new Learner('one'), new Learner('other')]

  const stateOf = async (learner: Learner) => {
    const { local } = learner.app
    const user = await learner.user
    const statistics = await local.getStatistics(learner.id)
    const settings = await local.getSettings(learner.id)
    const courses = await local.getUserLanguages(user)
    const words = await local.getProgress(learner.id, 'English', 'B1')
    const days = await local.getSessions(learner.id, 'English', 'B1')
    return {
      earned: {
        points: statistics.getScore(),
        rounds: statistics.getSessionsCount(),
        matches: statistics.getMatchesPlayed(),
      },
      club: (await local.getUserClubs(learner.id)).map((club) => club.getScore()),
      daysOfOthers: await Promise.all(
        courses.slice(1).map(async (course) => {
          const days = await local.getSessions(learner.id, 'English', course.getTitle())
          return days.reduce((sum, day) => sum + day.getSessionCount(), 0)
        }),
      ),
      sessions: courses.find((course) => course.getTitle() === 'B1')?.getSessionCount(),
      days: days.map((day) => [day.getDate(), day.getSessionCount()]).sort(),
      lessons: [...(await local.getLessonResults(learner.id))].sort(),
      goals: user
        .getMilestonesReached()
        .map(({ id, executed }) => `${id} ${executed}`)
        .sort(),
      words: words.map((row) => [row.getWordId(), row.getPhase(), row.getDueDate(), row.getDeactivated()]).sort(),
      changed: {
        Name: user.getName(),
        Character: user.getCharacter(),
        Locale: user.getLocale(),
        Vibration: settings.getVibration(),
        SilentMode: settings.getSilentMode(),
        ...Object.fromEntries(
          TITLES.map((title) => [courseName(title), courses.some((course) => course.getTitle() === title)]),
        ),
        ...Object.fromEntries(words.map((row) => [`word ${row.getWordId()} off`, row.getDeactivated()])),
        ...Object.fromEntries(
          [...removed].map((name) => [name, words.some((row) => name === `word ${row.getWordId()}`)]),
        ),
      } as Record<string, unknown>,
    }
  }

  const actions: Record<string, (learner: Learner) => Promise<unknown>> = {
    async round(learner) {
      const { local } = learner.app
      const score = async () => (await learner.app.local.getStatistics(learner.id)).getScore()
      const before = await score()
      const points = 1 + below(9)
      const user = await learner.user
      const round = { language: 'English', title: 'B1', points, seconds: 60, hasStartedNewWords: below(2) === 0 }
      await learner.dare(() => local.finishRound(user, round), below(4) === 0 ? below(4) : undefined)
      const gained = (await score()) - before
      if (gained !== 0 && gained !== points) throw new Error(`A round of ${points} points brought ${gained}`)
      earned.points += gained
      earned.rounds += gained ? 1 : 0
    },
    async match(learner) {
      const [id, points] = [`match${earned.matches}`, 1 + below(20)]
      await learner.change(async () => learner.app.local.finishMatch(await learner.user, id, points, 120))
      earned.matches += 1
      earned.points += points
    },
    /** Its result and its points are there, or neither. */
    async lesson(learner) {
      const { id, name } = learner
      const lesson = `${name} ${below(2)}`
      const stand = async () => {
        const { local } = learner.app
        return [(await local.getStatistics(id)).getScore(), (await local.getLessonResults(id)).get(lesson) ?? 0]
      }
      const [score, best] = await stand()
      const [user, result] = [await learner.user, 1 + below(9)]
      const finish = () => learner.app.local.finishLesson(user, lesson, result)
      await learner.dare(finish, below(2) === 0 ? below(4) : undefined)
      const [newScore, newBest] = await stand()
      if (newScore - score !== newBest - best)
        throw new Error(`The result went up by ${newBest - best}, the points by ${newScore - score}`)
      earned.points += newScore - score
    },
    async rename(learner) {
      const [field, name] = [pick(['Name', 'Character', 'Locale'] as const), `name ${names++}`]
      await learner.change(() => learner.app.local.changeUser(learner.id, (user) => user[`set${field}`](name)))
      changes.add(field, name, learner.heard)
    },
    async set(learner) {
      const [name, value] = [pick(['Vibration', 'SilentMode']), below(2) === 0]
      await learner.change(() => learner.app.local.setSetting(learner.id, name, value))
      changes.add(name, value, learner.heard)
    },
    async addCourse(learner) {
      const title = pick(TITLES.slice(1))
      await learner.change(async () => learner.app.local.addUserLanguage(await learner.user, 'English', title))
      changes.add(courseName(title), true, learner.heard)
    },
    async removeCourse(learner) {
      const title = pick(TITLES.slice(1))
      await learner.change(() => learner.app.local.deleteUserLanguage(learner.id, 'English', title))
      changes.add(courseName(title), false, learner.heard)
    },
    async answer(learner) {
      const id = 1 + below(mostWords)
      await learner.change(() => learner.answerIn(learner.app.local, id))
    },
    async switchWord(learner) {
      const [id, isOff] = [1 + below(mostWords), below(2) === 0]
      if (!(await learner.knows(id))) return
      await learner.change(() =>
        learner.app.local.setDeactivatedForWords(learner.id, 'EnglishB1', [word(id)], isOff, false),
      )
      changes.add(`word ${id} off`, isOff, learner.heard)
    },
    async removeWord(learner) {
      const id = 1 + below(mostWords)
      if (!(await learner.knows(id))) return
      removed.add(`word ${id}`)
      await learner.change(() => learner.app.local.forgetRemovedWords(learner.id, 'EnglishB1', [id], []))
      changes.add(`word ${id}`, false, learner.heard)
    },
    async goal(learner) {
      const id = `goal ${below(2)}`
      const goals = (await learner.user).getMilestonesReached()
      const known = goals.find((goal) => goal.id === id)
      if (known?.executed) return
      // Shown to whoever hasn't heard that another device has shown it.
      await learner.change(() =>
        learner.app.local.changeUser(learner.id, (user) =>
          user.setMilestonesReached([
            ...user.getMilestonesReached().filter((goal) => goal.id !== id),
            { id, executed: Boolean(known) },
          ]),
        ),
      )
      if (!known) return
      if (changes.hasHeard(`${id} shown`, learner.heard)) throw new Error(`${id} was shown twice`)
      changes.add(`${id} shown`, true, learner.heard)
    },
    /** A company chooses for its people. Its servers write no upload number. */
    async company() {
      const title = pick(TITLES.slice(1))
      const place = `users/${account.id}`
      const courses = Object.values((cloud.read(`${place}/userLanguages`) ?? []) as { Title: string }[])
      if (courses.length === 0) return
      const others = courses.filter((course) => course.Title !== title)
      const isAdded = below(2) === 0
      const course = { Language: 'English', Title: title, SessionCount: 0, NewSetsCount: 0 }
      cloud.write(`${place}/userLanguages`, isAdded ? [...others, course] : others)
      cloud.write(`${place}/user/UpdateBusinessUserLanguages`, true)
      changes.add(courseName(title), isAdded, heardByCloud)
    },
    async copyCloud() {
      copies.push({ database: cloud.read('') as object, heard: new Set(heardByCloud) })
    },
    /** The cloud's owner puts a copy back: all of it, or what the learner had. */
    async setCloudBack() {
      const { database, heard } = pick(copies)
      if (below(2) === 0) cloud.write('', database)
      else cloud.write(`users/${account.id}`, database.users?.[account.id] ?? null)
      heardByCloud = new Set(heard)
      isSetBack = true
    },
    sync: (learner) => learner.sync(),
    /** The learner goes on while the cloud answers. */
    async learnInSync(learner) {
      const synced = learner.syncIn(learner.app)
      await learner.learnIn(learner.app)
      await synced
    },
    /** The learner uses two windows of a browser at once, and may sign in anew in one of them. */
    async twoWindows(learner) {
      const windows = [learner.app, await learner.device.openWindow()]
      await learner.learnIn(learner.app)
      const heard = new Set(learner.heard)
      const use = async (window: App) => {
        const synced =
          below(4) === 0 && cloud.read(`users/${account.id}/user`) ? learner.logInTo(window) : learner.syncIn(window)
        // Neither window has heard of the other's change.
        await learner.learnIn(window, new Set(heard))
        await synced
        await learner.syncIn(window)
      }
      await Promise.all(windows.map(use))
      void windows[1].device.dieAfter(0)
    },
    /** A backup is put back on the phone, or moved to another one; the former one may stay in use. */
    async putBack(learner) {
      const target = pick([one, other])
      if (target !== learner) await target.sync()
      const hasUnsent = below(2) === 0
      if (hasUnsent) await learner.learnIn(learner.app)
      else await learner.sync()
      const [backup, heard] = [new Map(learner.app.device.entries), new Set(learner.heard)]
      if (hasUnsent) await learner.sync()
      if (below(2) === 0) {
        await learner.learnIn(learner.app)
        await learner.sync()
      }
      target.app = await target.device.start(backup)
      Object.assign(target, { id: learner.id, heard })
      await target.sync()
    },
    /** The browser throws everything away while the app is open, which may hear of it only later. */
    async loseAll(learner) {
      await learner.sync()
      const user = await learner.user
      learner.app.device.loseAll(below(2) === 0)
      const elsewhere = learner === one ? other : one
      await actions.match(elsewhere)
      await elsewhere.sync()
      await learner.syncIn(learner.app).catch(() => {})
      learner.app = await learner.device.start()
      learner.id = (await learner.app.local.createNewUser(user)).getId()
      await learner.sync()
      begunAnew.push((await stateOf(learner)).changed)
    },
    endInSync: (learner) => learner.sync(below(60)),
    async badConnection(learner) {
      learner.device.fail(pick<Fault>(['refuse', 'lose', 'lose the answer', 'send twice']))
      await learner.sync()
      learner.device.fail()
    },
    both: () => Promise.all([one.sync(), other.sync()]),
    async restart(learner) {
      learner.app = await learner.device.start()
    },
  }

  one.app = await one.device.start()
  // Onboarding may end before the cloud has the user.
  const isSaved = below(3) > 0
  const account = await one.device.run(async () => {
    const { UserModel, FirebaseDatabaseService, local } = one.app
    const user = new UserModel()
    const mail = `seed${seed}-${Date.now()}@example.com`
    user.setMail(mail)
    user.setPassword('secret')
    user.setFirebaseId((await new FirebaseDatabaseService(user, logger).registerWithMail(mail, 'secret')).uid)
    const created = await local.createNewUser(user)
    one.id = created.getId()
    await local.createUserTablesWithoutUserLanguage(created)
    await local.addUserLanguage(created, 'English', 'B1')
    for (let id = 1; id <= firstWords; id++) await one.answerIn(local, id)
    if (isSaved) await (await one.serviceOf()).saveUserInitial(created)
    return { mail, id: user.getFirebaseId() }
  })
  if (!isSaved) await actions.twoWindows(one)
  const earnedBeforeClub = earned.points
  cloud.write(`users/${account.id}/clubs`, { c1: { Name: 'Club', Score: 0 } })
  other.app = await other.device.start()
  await other.device.run(async () => {
    const { UserModel, FirebaseDatabaseService } = other.app
    const user = new UserModel()
    user.setMail(account.mail)
    user.setPassword('secret')
    const service = new FirebaseDatabaseService(user, logger)
    await service.signInWithMail(account.mail, 'secret')
    other.id = (await service.getUserComplete(account.id)).getId()
  })

  await one.sync()
  // Some stories need more than one step of a kind. Only words of one's own can be removed, and here, some always stay.
  const { removeWord, ...others } = actions
  const choices = [...Object.keys(others), 'goal', 'goal', 'addCourse', 'addCourse', 'sync']
  if (firstWords) choices.push('answer', 'answer', 'answer', 'answer', 'removeWord', 'removeWord', 'sync', 'sync')
  for (let step = 0; step < STEPS; step++) {
    const [learner, action] = [pick([one, other]), pick(choices)]
    log.push(`${learner.name}: ${action}`)
    try {
      await actions[action](learner)
    } catch (error) {
      throw new Error(`${(error as Error).stack}\n${log.join('\n')}`)
    }
  }

  try {
    for (const learner of [one, other, one]) await learner.sync()
    const [state, same] = [await stateOf(one), await stateOf(other)]
    expect(state).toEqual(same)
    // Where the cloud was set back, the higher total of the two may count. No device has lost any, as `sync` has seen.
    const isAll = isSetBack ? 'toBeLessThanOrEqual' : 'toBe'
    for (const name of ['points', 'rounds', 'matches'] as const) expect(state.earned[name])[isAll](earned[name])
    // Nobody but the owner brings back a member of a club.
    if (state.club.length > 0 || !isSetBack) expect(state.club[0])[isAll](earned.points - earnedBeforeClub)
    expect(state.sessions)[isAll](earned.rounds)
    // The days that a course begins with are no trainings. A company adds it without them.
    expect(state.daysOfOthers.filter((days) => days !== 0 && days !== 11)).toEqual([])
    expect(state.days.reduce((sum, [, count]) => sum + count, 0))[isAll](11 + earned.rounds)
    for (const [place, values] of changes.left(isSetBack ? heardByCloud : undefined)) {
      // What was removed since a copy was made comes back with it.
      if (isSetBack && /^(course|word \d+$)/.test(place)) values.push(true)
      // Where the cloud has lost a course's words, nobody can tell whether one that is on was ever switched.
      if (isSetBack && place.endsWith('off')) values.push(false)
      if (isSetBack) values.push(...begunAnew.map((changed) => changed[place]))
      if (place.startsWith('goal')) expect(state.goals).toContain(place.replace('shown', 'true'))
      if (place in state.changed)
        expect({ [place]: values }).toEqual({ [place]: expect.arrayContaining([state.changed[place]]) })
    }
    expect(cloud.read(`users/${account.id}/statistics`)).toMatchObject({
      Score: state.earned.points,
      SessionsCount: state.earned.rounds,
    })
    expect(cloud.read(`users/${account.id}/user`)).toMatchObject({ Name: state.changed.Name })
    const words = Object.values((cloud.read(`users/${account.id}/wordsProgress/English/B1`) ?? {}) as ProgressRow[])
    expect(words.map((row) => [row.WordID, row.Phase, row.DueDate, row.Deactivated]).sort()).toEqual(state.words)
    expect(cloud.read(`publicInformation/${account.id}`)).toMatchObject({
      score: state.earned.points,
      name: state.changed.Name,
    })
  } catch (error) {
    throw new Error(`${(error as Error).message}\n${log.join('\n')}`)
  }
}

it.each(Array.from({ length: last - first + 1 }, (_, index) => first + index))(
  'two devices and the cloud agree in the end: story %i',
  async (seed) => {
    await play(seed)
  },
)
