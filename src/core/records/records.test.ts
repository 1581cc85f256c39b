import * as device from '#/platform/device'
import { setCurrentLocale } from '#/texts/texts'
import { CourseModel } from './CourseModel'
import { EventModel } from './EventModel'
import { LeagueModel } from './LeagueModel'
import { MatchInviteModel } from './MatchInviteModel'
import { MatchModel } from './MatchModel'
import { MatchUserModel } from './MatchUserModel'
import { type MilestoneDocument, MilestoneModel } from './MilestoneModel'
import { SettingsModel } from './SettingsModel'
import { SkillsModel } from './SkillsModel'
import { SponsorModel } from './SponsorModel'
import { SupportModel } from './SupportModel'
import { type CatalogueDocument, TargetLanguageModel } from './TargetLanguageModel'
import { TopicModel } from './TopicModel'
import { UserClubModel } from './UserClubModel'
import { UserLanguageModel } from './UserLanguageModel'
import { UserModel } from './UserModel'
import { WordModel } from './WordModel'

test('UserModel fills in missing values, makes independent copies and creates a placeholder', () => {
  const user = UserModel.createFromObject({ ID: 5, FirebaseId: null, EmojiName: '', Stickers: 0, Password: 'secret' })
  expect(UserModel.serialize(user)).toMatchObject({
    ID: 5,
    FirebaseId: '',
    EmojiName: 'smiley',
    Stickers: 3,
    Online: 0,
    QuorvoLeaguePoints: -1,
    IsDeepLinkSponsor: false,
    MilestonesReached: [],
  })
  expect(user.getLocale()).toBeUndefined()
  expect(user.getIntroduction('constructor')).toBe(false)

  const copy = UserModel.getByValue(user)
  copy.setIntroduction('feed', true)
  expect([copy.getIntroduction('feed'), user.getIntroduction('feed'), copy.getPassword()]).toEqual([
    true,
    false,
    'secret',
  ])
  expect(Object.keys(UserModel.serialize(new UserModel()))).not.toContain('MilestonesReached')

  jest.spyOn(device, 'getLocaleTag').mockReturnValue('pt-BR')
  const dummy = UserModel.createDummyUser()
  expect([dummy.getId(), dummy.getLocale(), dummy.getProvider(), dummy.getQuorvoLeaguePoints()]).toEqual([
    0,
    'pt',
    'Anonymous',
    0,
  ])
})

describe('word', () => {
  const row = {
    ID: '1',
    Package: '2',
    Level: '1',
    Word: 'boat',
    Transesar: 'barco (AR)',
    Transes: 'barco',
    Phrasees: 'El barco',
    Distractors: ' bus, boat,bus ,, car,',
  }

  test.each([
    ['es', 'barco'],
    ['er', 'barco (AR)'],
    ['br', ''],
  ])('rows of many languages give the translation into %s', (language, translation) => {
    expect(WordModel.createFromObject(row, language).getTranslation()).toBe(translation)
  })

  test('is the same after serialize and createFromObject', () => {
    const word = WordModel.createFromObject({ ...row, Phase: 5 }, 'es')
    const stored = WordModel.serialize(word, 'ex')
    expect(stored).toMatchObject({ ID: 1, Package: 2, Level: 1, Phase: 5, Transesmx: 'barco', Phraseesmx: 'El barco' })
    expect(WordModel.createFromObject(stored, 'ex')).toEqual(word)
  })

  test('an empty translation never replaces one, and the definition stands in for a missing one', () => {
    const word = WordModel.createFromObject({ ...row, Definition: 'It floats' }, 'br')
    expect([word.getPhase(), word.getTranslationOrDefinition()]).toEqual([1, 'It floats'])
    word._setTranslation('barco')
    word._setTranslation('')
    expect(word.getTranslationOrDefinition()).toBe('barco')
  })

  test('distractors come once each, trimmed and without the word, from a text or a list', () => {
    const word = WordModel.createFromObject(row, 'es')
    expect(word.getDistractorArray()).toEqual(['bus', '', 'car'])
    word._setDistractors(['bus', 'boat', 'bus'])
    expect(word.getDistractorArray()).toEqual(['bus'])
    expect(new WordModel().getDistractorArray()).toEqual([])
  })
})

describe('sponsor', () => {
  const record = {
    SponsorID: '12',
    Name: { default: 'Acme', de: 'Acme DE', fr: '' },
    PrivacyLink: { text: { default: 'Privacy', de: 'Datenschutz' }, urls: { default: ['https://a.example'] } },
    Ordering: { CZ: 1 },
    Frequency: { at: 20, de: 0 },
    SpecialComponents: [
      { actionKey: 'zdvGlossary', name: 'GLOSSARY' },
      { actionKey: 'toString', name: 'NONE' },
    ],
  }

  test.each([
    ['de-AT', 'cz', 'AT', 'Acme DE', 1, 20],
    ['fr', 'sk', 'DE', 'Acme', Number.MAX_VALUE, 1],
    ['en', undefined, null, 'Acme', Number.MAX_VALUE, 1],
  ])(
    'texts go by locale %s, order by country %s, weight by the device in %s',
    (locale, country, device_, ...expected) => {
      jest.spyOn(device, 'getCountry').mockReturnValue(device_)
      const sponsor = SponsorModel.createFromObject(record, locale, country)
      expect([sponsor.getName(), sponsor.getOrdering(), sponsor.getFrequency()]).toEqual(expected)
    },
  )

  test('gets defaults for everything that its record lacks', () => {
    const sponsor = SponsorModel.createFromObject({}, 'en')
    expect([sponsor.isActive(), sponsor.hasDictionary(), sponsor.hasGlossary(), sponsor.hasNewChallenge()]).toEqual([
      false,
      true,
      false,
      false,
    ])
    expect([sponsor.getCountries(), sponsor.getName(), sponsor.getTrikots()]).toEqual([null, '', { m: [], w: [] }])
    expect(sponsor.getExpirationDate() > Date.now()).toBe(false)
    expect(SponsorModel.createDummySponsor().hasDictionary()).toBe(false)
  })

  test('the map of sponsors has their SponsorID as key, and its privacy notes change with the language', () => {
    const records = { 12: record, 13: null }
    const sponsors = SponsorModel.createFromObjectMultipleMap({ other: record, gone: null }, 'en')
    expect(Object.keys(sponsors)).toEqual(['12'])
    expect(sponsors[12].getAvailableGlossaries()).toEqual([record.SpecialComponents[0]])

    expect(SponsorModel.updatePrivacyTermsMap(sponsors, records, 'de')).toBe(sponsors)
    expect(sponsors[12].getPrivacyLink()).toEqual({ text: 'Datenschutz', urls: ['https://a.example'] })
  })
})

describe('catalogue entry', () => {
  const course = { language: 'Deutsch', title: 'Beginner', available: ['en'], lastModified: 1 }

  test.each<[CatalogueDocument['videoURI'], string]>([
    [undefined, ''],
    ['https://v.example/1', ''],
    [{ '480p': 'https://v.example/480', default: 'https://v.example/0' }, 'https://v.example/480'],
    [{ '720p': 'https://v.example/720', default: 'https://v.example/0' }, 'https://v.example/0'],
    [{ '720p': 'https://v.example/720' }, ''],
  ])('the video %j is stored as "%s"', (videoURI, stored) => {
    expect(TargetLanguageModel.createObjectFromServerObject({ ...course, videoURI }).videoURI).toBe(stored)
  })

  test('a document becomes a row with all keys and no others, which reads back the same', () => {
    const document = { ...course, ordering: 0, exercises: 9, feldor: 1, description: { default: 'Hello', fr: '' } }
    const row = TargetLanguageModel.createObjectFromServerObject(document as unknown as CatalogueDocument)
    expect(row).toMatchObject({ ordering: 1000, feldor: true, version: 0, termsConditions: { default: '' } })
    expect(row).not.toHaveProperty('exercises')
    expect(Object.keys(row)).toHaveLength(25)

    const entry = TargetLanguageModel.createFromObject({ ...row, manualWordsSelection: true })
    expect([entry.isFeldor(), entry.getManualWordsSelection(), entry.getMonoLingual()]).toEqual([true, true, false])
    expect([entry.getDescription('fr'), entry.getDescription(), entry.getPrivacyPolicy('de')]).toEqual([
      'Hello',
      'Hello',
      '',
    ])
  })

  test('a missing publisher logo is not downloaded', async () => {
    const downloader = { downloadFileIfAvailable: jest.fn(async () => undefined) }
    const entry = TargetLanguageModel.createFromObject({ ...course, image: 'Images/a.png' })
    expect(await entry.getLocalPublisherLogoPath(downloader)).toBe('')
    expect(downloader.downloadFileIfAvailable).not.toHaveBeenCalled()
    expect(await entry.getLocalImagePath(downloader)).toContain('targetLanguagesNew/Images/a.png')
    expect(downloader.downloadFileIfAvailable).toHaveBeenCalledWith('Images/a.png')
  })
})

test('leagues can be serialized with their courses, without ids, or without courses', () => {
  const league = LeagueModel.createFromObject({ ID: 3, LeagueId: 'l', Score: 9, Courses: [{ ID: 8, Title: 'A' }] })
  league.addCourse(CourseModel.createFromParams(9, 'l', 'English', 'B', 2))
  expect(LeagueModel.serialize(league)).toMatchObject({ ID: 3, Courses: [{ ID: 8, Title: 'A' }, { ID: 9 }] })

  const [withoutId] = LeagueModel.serializeWithoutIdMultiple([league])
  expect(withoutId).not.toHaveProperty('ID')
  expect(withoutId.Courses[0]).toStrictEqual({ Title: 'A' })
  expect(LeagueModel.serializeWithoutCourses(league)).toStrictEqual({ ID: 3, LeagueId: 'l', Score: 9 })
  expect(LeagueModel.createFromObject({}).getCourses()).toEqual([])
})

test('clubs can be read from rows or the cloud’s map, and serialized as either', () => {
  const clubs = UserClubModel.createFromObjectMultiple({
    a: { Name: 'A', InCL: 5, challengeKey: 'x' },
    gone: null,
  })
  expect(UserClubModel.serializeMultiple(clubs)).toEqual([{ ClubId: 'a', Name: 'A', InCL: 5, Score: 0 }])
  expect(UserClubModel.createFromObjectMultiple(null)).toEqual([])

  const rows = [{ ClubId: 'a', Name: 'Old', Score: 1 }, null, { ClubId: 'a', Name: 'New', Score: 2 }]
  const map = UserClubModel.serializeMultipleForFirebase(UserClubModel.createFromObjectArray(rows))
  expect(map).toEqual({ a: { Name: 'New', Score: 2 } })
})

test('getCleanedTitle removes a course’s owner, total points are at least 1, and settings always have the ID 1', () => {
  const titles = ['__owner__Personal', 'Beginner', 'a____b', 'x__y__z'].map((Title) =>
    UserLanguageModel.createFromObject({ Title }).getCleanedTitle(),
  )
  expect(titles).toEqual(['Personal', 'Beginner', 'ab', 'xz'])

  const skills = SkillsModel.createFromParams(7, 0)
  expect([skills.getTotalPoints(), SkillsModel.serialize(skills)]).toEqual([1, { gainedPoints: 7, totalPoints: 1 }])

  const settings = SettingsModel.createFromObject({ ID: 7, Vibration: true })
  expect(SettingsModel.serialize(settings)).toMatchObject({ ID: 1, Vibration: true })
  expect(SettingsModel.createDefaultSettings().getBackgroundAudio()).toBe(true)
})

test('getProgresses counts the started and the learned words of a topic', () => {
  const topic = TopicModel.createFromParams('Travel', 0, 0)
  for (const phase of [1, 2, 10, 11]) {
    const word = new WordModel()
    word.setPhase(phase)
    topic.addWord(word)
  }
  expect(topic.getProgresses()).toEqual({ progress1: 3, progress2: 1 })
})

test('MilestoneModel reads the cloud’s documents and the device’s rows, and returns texts in the interface language', async () => {
  const document: MilestoneDocument = {
    milestoneId: 4,
    milestone: { type: 'PointsTotal', target: { amount: 10 } },
    action: 'Ticker',
    data: {
      title: { default: 'Ten' },
      text: { default: 'Ten!', de: 'Zehn!' },
      image: '',
      trigger: [],
      calc: [],
      videoPath: '',
    },
  }
  const [milestone] = MilestoneModel.createFromObjectMultiple([document])
  const row = MilestoneModel.serialize(milestone)
  expect(row).toMatchObject({ MilestoneId: 4, GroupId: 0, CourseLanguage: '', SponsorId: 0, HideMe: false })
  expect(MilestoneModel.createFromDbObject(row)).toEqual(milestone)

  await setCurrentLocale('de')
  expect([milestone.getLocaledDataText(), milestone.getLocaledDataTitle()]).toEqual(['Zehn!', 'Ten'])

  const button = { type: 'duzuduver', text: { default: 'Play' } }
  for (const DataTrigger of [[null, button], { 2: button }])
    expect(MilestoneModel.createFromDbObject({ ...row, DataTrigger }).getDataTrigger()).toEqual([button])

  expect(MilestoneModel.createFromObjectMultiple({} as never)).toEqual([])
  expect(() => MilestoneModel.createFromObjectMultiple([document, { milestoneId: 5 } as never])).toThrow()
  expect(MilestoneModel.serialize(MilestoneModel._createStub(-1))).toStrictEqual({ MilestoneId: -1 })
})

test('EventModel repairs damaged events, names their buttons, and makes independent copies', () => {
  const event = EventModel.createFromObject({
    FirebaseId: 'key',
    EventId: 9,
    EventOptions: { mode: '16' },
    InsideTriggerValues: [{ id: 17 }],
    OutsideTriggerValues: [{ id: 10, value: { userName: 'Bo' } }],
    Synchronized: true,
  })
  expect([event.getEventName(), event.getInsideTriggerNames(), event.getEventOptions()]).toEqual([
    'LIVE_MATCH',
    ['JOIN_CHALLENGE_LEAGUE'],
    [],
  ])
  const fromCloud = EventModel.createFromObject(EventModel.serializeForFirebase(event))
  expect([fromCloud.getFirebaseId(), fromCloud.getSynchronized()]).toEqual([undefined, false])

  const damaged = EventModel.createFromObject({
    EventValues: ['Bo', null, { a: 1 }, 7],
    EventOptions: [null, { inviteDate: 1 }],
    OutsideTriggerValues: [null, { id: 10 }],
    Timestamp: 'now',
  })
  expect([damaged.getEventValues(), damaged.getEventOptions()[0], damaged.getTimestamp()]).toEqual([
    ['Bo', '', '', 7],
    {},
    0,
  ])
  expect(damaged.getOutsideTriggerNames()).toEqual([undefined, 'REMATCH'])

  const copy = EventModel.copyByValue(event)
  copy.getOutsideTriggerValues().pop()
  expect([event.getOutsideTriggerValues().length, copy.getOutsideTriggerNames()]).toEqual([1, []])
})

test('MatchModel and MatchInviteModel fill in missing and damaged fields', () => {
  const match = MatchModel.createFromObject({ gameState: 1.5, homeUser: { userID: 'u', userName: 'Bo', score: 2 } })
  expect([match.getGameState(), match.getVersion(), match.getGuestUser().getUserName()]).toEqual([1.5, 1, ''])
  expect([match.getUserByType('homeUser').addScore(), match.getHomeUser().getSkills().getTotalPoints()]).toEqual([3, 1])
  expect(() => match.getUserByType('x' as never)).toThrow(
    expect.objectContaining({ code: -1, message: 'Invalid player type provided to getUserByType in MatchModel' }),
  )

  const guest = { userName: 7, score: 'many', skills: 'none', notificationTokens: { 0: 'a', 2: 5 } }
  const side = MatchModel.createFromObject({ guestUser: guest, serverStartTime: 'soon' }).getGuestUser()
  expect([side.getUserName(), side.getScore(), side.getErrors()]).toEqual(['7', 0, 0])
  expect([side.getSkills().getTotalPoints(), side.getNotificationTokens()]).toEqual([1, ['a']])

  const invitation = MatchInviteModel.createFromObject({ matchId: 'm', postponed: 'yes' })
  expect([invitation.getMatch().getHomeUser().getUserId(), invitation.hasBeenPostponed()]).toEqual(['', false])
  invitation.postponeInvitation()
  expect(MatchInviteModel.serialize(invitation)).toMatchObject({ matchId: 'm', postponed: true, rematch: false })
})

test('names of other users are cut to one short line, without damaging letters of any script', () => {
  const nameOf = (userName: string) => MatchUserModel.createFromObject({ userName }).getUserName()
  const names = [
    'Bartholomäus-Alexander',
    'Nguyễn'.normalize('NFD'),
    'น้ำผึ้ง',
    'क्षितीँ',
    'שָּׁלוֹם',
    'محمَّد',
    'ရွှံ့',
    'می\u200cنا',
  ]
  for (const name of [...names, '👩🏽‍🚀👨‍👩‍👧‍👦🏴󠁧󠁢󠁥󠁮󠁧󠁿']) expect(nameOf(name)).toBe(name)
  expect(nameOf(`\u202eZoe\n\u2028${'\u0301'.repeat(190)}x`)).toBe(`Zoe${'\u0301'.repeat(4)}x`)
  expect(nameOf('Your account ends today. Send us your password')).toHaveLength(30)
})

test('serializeWithoutIdMultiple leaves out the SupportId of a support request', () => {
  const request = SupportModel.createFromParams('u', 's', 'a@example.org', 'Help', 4, 5, 6, 'en')
  expect(SupportModel.createFromObject(SupportModel.serialize(request))).toEqual(request)
  expect(SupportModel.serializeWithoutIdMultiple([request])[0]).not.toHaveProperty('SupportId')
})
