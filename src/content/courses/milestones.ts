import { runExclusive } from '#/basics/runExclusive'
import { type MilestoneDocument, MilestoneModel } from '#/core/records/MilestoneModel'
import type { ContentLoader } from '../ContentLoader'

/** The goals that the user's sponsor and courses set. */
export const milestones = {
  /** Several screens call it: one call begins when the one before has ended, as both would store the same. */
  loadMilestones(this: ContentLoader, sponsorId: number | string): Promise<void> {
    return runExclusive('loadMilestones', () => this._loadMilestones(sponsorId))
  },

  async _loadMilestones(this: ContentLoader, sponsorId: number | string): Promise<void> {
    const { asyncStorageService: values, firebaseDatabaseService: cloud, localDatabaseService: local } = this
    const remoteVersion = (await cloud.getMilestonesSyncVersion()) ?? 0
    const version = await values.getMilestonesVersion()
    const areOutdated = version !== 0 && version < remoteVersion

    const lists: MilestoneDocument[][] = []
    if (areOutdated || (await local.getMilestones(null, null, null, sponsorId)).length === 0)
      lists.push(await cloud.getMilestonesBySponsor(sponsorId))
    for (const course of await local.getUserLanguages(this.user)) {
      const [language, title] = [course.getLanguage(), course.getTitle()]
      if (areOutdated || (await local.getMilestones(null, language, title)).length === 0)
        lists.push(await cloud.getMilestonesByCourse(language, title))
    }

    // A course's list may hold milestones that aren't its own. They come with each call: keep them once.
    const nameOf = (goal: MilestoneModel) =>
      [goal.getMilestoneId(), goal.getCourseLanguage(), goal.getCourseTitle(), goal.getSponsorId()].join('/')
    const known = new Set(areOutdated ? [] : (await local.getMilestones()).map(nameOf))
    const rows = lists.flat().flatMap((document) => {
      try {
        const goal = MilestoneModel.createFromObject(document)
        if (known.has(nameOf(goal))) return []
        known.add(nameOf(goal))
        return MilestoneModel.serialize(goal)
      } catch (error) {
        this.logger.logWarning(error)
        return []
      }
    })
    // The old ones stay until the new ones are there.
    if (areOutdated) await local.deleteMilestones()
    await local.saveMilestones(rows)
    await values.setMilestonesVersion(remoteVersion)
  },
}
