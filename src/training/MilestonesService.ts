import { AppConfig } from '#/core/AppConfig'
import type { MilestonesService as Contract } from '#/core/ApplicationServices'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import { isCurrentUser } from '#/core/isCurrentUser'
import { EventModel } from '#/core/records/EventModel'
import { calculations, MilestoneModel } from '#/core/records/MilestoneModel'
import type { ReachedMilestone, UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { uniteGoals } from '#/storage/sync/merge'

interface Course {
  language: string
  title: string
}

const amountOf = (milestone: MilestoneModel) => Number(milestone.getMilestoneTarget()?.amount)
const ownCourse = (milestone: MilestoneModel): Course | undefined => {
  const [language, title] = [milestone.getCourseLanguage(), milestone.getCourseTitle()]
  return language && title ? { language, title } : undefined
}

/** What the learner has reached, by the type of milestone. `course` is the one that is being checked. */
const figures: Record<
  string,
  (service: MilestonesService, course: Course, milestone: MilestoneModel) => Promise<number>
> = {
  PointsCourse: (service, { language, title }) => service.getPointsCourse(language, title),
  async VocabularyPhase(service, { language, title }, milestone) {
    const words = await service.database.getProgress(service.store.user.getId(), language, title)
    return words.filter((word) => word.getPhase() >= Number(milestone.getMilestoneTarget().phase)).length
  },
  async OpenedPackages(service, { language, title }) {
    const words = await service.database.getProgress(service.store.user.getId(), language, title)
    return Math.max(0, ...words.map((word) => word.getWordPackage()))
  },
  DuzuDuveresPlayedTotal: async (service) => (await service.getStatistics()).getMatchesPlayed(),
  DuzuDuveresPointsTotal: async (service) => (await service.getStatistics()).getMatchesScore(),
  PointsTotal: (service) => service.getPointsTotal(),
  MinutesPlayed: async (service) => (await service.getStatistics()).getTimePlayed() / 60,
}

/** Actions without a popup: their milestones count as shown at once. */
const needNoShowing = ['Ticker', 'BehaviourChangeTilePress']

/** Ids come as numbers and as texts, as in `uniteGoals`. */
const isOf = (milestone: MilestoneModel) => (goal: Pick<ReachedMilestone, 'id'>) =>
  String(goal.id) === String(milestone.getMilestoneId())

const placeholder = (name: string) => `\${${name}}`

/** Goals that a sponsor or a course sets: which of them the learner has reached, and what is shown of them. */
export class MilestonesService implements Contract {
  readonly database: LocalDatabaseService
  /** The next learner gets a service of their own. */
  private readonly user: UserModel

  constructor(readonly store: ApplicationStore) {
    this.database = new LocalDatabaseService(store.logger)
    this.user = store.user
  }

  getStatistics() {
    return this.database.getStatistics(this.store.user.getId())
  }

  async getPointsCourse(language: string, title: string): Promise<number> {
    return (await this.database.getSkills(this.store.user.getId(), language, title)).getGainedPoints()
  }

  async getPointsTotal(): Promise<number> {
    return (await this.getStatistics()).getScore()
  }

  async checkAndSetReachedMilestones(language: string, title: string): Promise<void> {
    const course = { language, title }
    let reached = this.getReached()
    for (const milestone of await this.database.getMilestones()) {
      if (!isCurrentUser(this.store, this.user)) return
      if (milestone.getHideMe() || !this.courseOrSponsorMatches(language, title, milestone)) continue
      if (this.hasReachedMilestoneAlready(milestone)) continue
      try {
        const figure = await figures[milestone.getMilestoneType()]?.(this, course, milestone)
        if (figure !== undefined && figure >= amountOf(milestone))
          reached = await this.addToMilestonesReached(reached, milestone)
      } catch (error) {
        // The next check retries this one. Save the others, or their messages would be written twice.
        this.store.logger.logWarning(error)
      }
    }
    // Each save requests a sync, and a start checks all courses.
    if (reached.length > this.getReached().length)
      await this.saveReached(reached, ERROR_IDS.MILESTONES_REACHED_NOT_SAVED)
  }

  private getReached(): ReachedMilestone[] {
    return this.store.user.getMilestonesReached() ?? []
  }

  hasReachedMilestoneAlready(milestone: MilestoneModel): boolean {
    return this.getReached().some(isOf(milestone))
  }

  courseOrSponsorMatches(language: string, title: string, milestone: MilestoneModel): boolean {
    const course = ownCourse(milestone)
    if (course) return course.language === language && course.title === title
    return Number(milestone.getSponsorId()) === this.store.sponsor?.getSponsorID()
  }

  async addToMilestonesReached(
    reached: readonly ReachedMilestone[],
    milestone: MilestoneModel,
  ): Promise<ReachedMilestone[]> {
    const [id, action] = [milestone.getMilestoneId(), milestone.getAction()]
    if (action === 'Ticker') {
      if (!this.textIsFormatable(milestone.getLocaledDataText(), milestone)) {
        this.store.logger.logError(
          new Error(EVENT_NAMES.MILESTONE_CANT_SHOW_TICKER_MSG_KEY_UNKNOWN),
          EVENT_NAMES.MILESTONE_CANT_SHOW_TICKER_MSG_KEY_UNKNOWN,
        )
        return [...reached]
      }
      await this.writeEvent(milestone)
    }
    return [...reached, { id, executed: needNoShowing.includes(action) }]
  }

  /** Stores reached milestones, together with what another window, or another device, has stored meanwhile. */
  private saveReached(reached: ReachedMilestone[], failureId: string): Promise<void> {
    const { store } = this
    const unite = (user: UserModel) =>
      user.setMilestonesReached(uniteGoals(user.getMilestonesReached(), reached) as ReachedMilestone[])
    return store.changeUser(this.user.getId(), unite).catch((error) => store.logger.logWarning(error, failureId))
  }

  /** A group has one message in the feed, with its latest milestone. */
  async writeEvent(milestone: MilestoneModel): Promise<void> {
    const { user, logger } = this.store
    const [milestoneId, groupId] = [milestone.getMilestoneId(), milestone.getGroupId()]
    const course = ownCourse(milestone)
    const options = [
      MilestoneModel.serialize(milestone),
      {
        PointsCourse: course ? await this.getPointsCourse(course.language, course.title) : 0,
        PointsTotal: await this.getPointsTotal(),
      },
    ] as ReturnType<EventModel['getEventOptions']>
    const known = groupId ? await this.database.getMilestoneEventByGroupId(user, groupId) : null
    if (known) {
      known.setEventOptions(options)
      await this.database.updateEvent(user, known, true)
      const text = milestone.getDefaultDataText()
      return logger.logEvent(EVENT_NAMES.MILESTONE_TICKER_MSG_UPDATED, { milestoneId, text, groupId })
    }
    const event = EventModel.createFromObject({
      FirebaseId: '',
      PairKey: '',
      Timestamp: Date.now(),
      Synchronized: false,
      EventId: EventModel.EVENT_IDS.MILESTONE_REACHED,
      EventValues: [],
      EventOptions: options,
      InsideTriggerValues: [],
      OutsideTriggerValues: [{ id: EventModel.TRIGGER_IDS.MILESTONE }],
    })
    await this.database.addEvent(user, event)
    logger.logEvent(EVENT_NAMES.MILESTONE_TICKER_MSG_WRITTEN, { milestoneId, text: milestone.getDataText(), groupId })
  }

  /** Of several that were reached at once, the highest counts; the others are passed over. */
  async getReachedMilestoneByAction(action: string): Promise<MilestoneModel | undefined> {
    const defined = await this.database.getMilestones(action)
    const waiting = this.getReached()
      .filter(({ executed }) => !executed)
      .flatMap((goal) => defined.filter((milestone) => isOf(milestone)(goal)))
      .sort((one, other) => amountOf(one) - amountOf(other))
    const highest = waiting.pop()
    for (const milestone of waiting) await this.setMilestoneExecuted(milestone)
    return highest
  }

  async setMilestoneExecuted(milestone: MilestoneModel): Promise<void> {
    const reached = [...this.getReached()]
    const index = reached.findIndex(isOf(milestone))
    if (index < 0 || reached[index].executed) return
    reached[index] = { id: milestone.getMilestoneId(), executed: true }
    await this.saveReached(reached, ERROR_IDS.MILESTONE_EXECUTED_NOT_SAVED)
  }

  getMilestoneTitle(milestone: MilestoneModel): Promise<string> {
    return this.format(milestone.getLocaledDataTitle(), milestone)
  }

  getMilestoneText(milestone: MilestoneModel): Promise<string> {
    return this.format(milestone.getLocaledDataText(), milestone)
  }

  private async format(text: string, milestone: MilestoneModel): Promise<string> {
    return this.textIsFormatable(text, milestone) ? this.formatText(milestone, text) : AppConfig.MILESTONE_UNFORMATABLE
  }

  /** Whether all placeholders of a text are known. */
  textIsFormatable(text: string, milestone: MilestoneModel): boolean {
    const known = [
      ...(milestone.getDataCalc() ?? []).map(({ key }) => key),
      ...Object.keys(milestone.getMilestoneTarget() ?? {}),
      ...['amountReachedCourse', 'amountReachedTotal'],
    ].map(placeholder)
    return (text.match(/\$\{[^}]+\}/g) ?? []).every((found) => known.includes(found))
  }

  async formatText(milestone: MilestoneModel, text: string): Promise<string> {
    const course = ownCourse(milestone)
    const points = course ? await this.getPointsCourse(course.language, course.title) : 0
    const total = await this.getPointsTotal()
    const target = milestone.getMilestoneTarget() ?? {}
    const type = milestone.getMilestoneType()
    const current = type === 'PointsCourse' ? points : type === 'PointsTotal' ? total : 0
    const operand = (value: string | number) =>
      value === 'targetamount' ? Number(target.amount) : value === 'currentamount' ? current : Number(value)

    const values: [name: string, value: unknown][] = [
      ...Object.entries(target),
      ['amountReachedCourse', points],
      ['amountReachedTotal', total],
      ...(milestone.getDataCalc() ?? []).map(({ key, type: kind, valone, valtwo }): [string, unknown] => [
        key,
        calculations[kind]?.(operand(valone), operand(valtwo)) ?? 0,
      ]),
    ]
    return values.reduce((filled, [name, value]) => filled.replaceAll(placeholder(name), () => `${value}`), text)
  }
}
