import type { Fields } from '../local-cloud/documentValues'
import shipped from '../src/content/seeds/SeedTargetLanguages.json'
import { FALLBACK_SPONSOR, FIRST_COMPANY } from '../src/core/sponsorIds'
import { isDraft } from './Course'
import { type Collection, keyOf } from './documentChanges'

export const isNotOffered = (course?: Fields) =>
  (course?.available as string[] | undefined)?.length === 0 || isDraft(course?.version)

/** Whether other courses are offered than the app brings along: newcomers see those until the cloud's have come. */
export function differFromShipped(courses: Collection): boolean {
  const offered = Object.keys(courses).filter((key) => !isNotOffered(courses[key]))
  const areSame = offered.length === shipped.length && shipped.every((course) => offered.includes(keyOf(course)))
  return offered.length > 0 && !areSame
}

export const hasEnded = (sponsor?: Fields) => {
  const end = Number(sponsor?.ExpirationDate)
  return !sponsor || (end > 0 && end < Date.now())
}

/** People come to a company by its link. Sponsor 0 is for those who would have none otherwise. */
function sponsorsOfNewcomers(sponsors: Collection): [id: string, sponsor: Fields][] {
  const present = Object.entries(sponsors).filter(([, sponsor]) => !hasEnded(sponsor))
  const others = present.filter(([id, { Active }]) => Number(id) >= FALLBACK_SPONSOR || (Number(id) > 0 && Active))
  const hasOther = others.some(([id]) => Number(id) < FIRST_COMPANY)
  return hasOther ? others : [...present.filter(([id]) => id === '0'), ...others]
}

/** Without a list of its own, a sponsor offers what is open to everybody in its edition. */
function offerOf([id, { CoursesV2 }]: [id: string, sponsor: Fields], courses: Collection): string[] {
  const listed = Object.values((CoursesV2 ?? {}) as Record<string, { Language: string; Title: string }>)
  const keys = listed.map(({ Language, Title }) => keyOf({ language: Language, title: Title }))
  const edition = Number(id) < FIRST_COMPANY ? 'community' : 'feldor'
  return Object.keys(courses).filter((key) => (keys.length > 0 ? keys.includes(key) : courses[key][edition]))
}

/** Courses that no newcomer finds, and sponsors whose newcomers find none. */
export function findUnoffered(all: Collection | undefined, sponsors: Collection | undefined) {
  const courses = Object.fromEntries(Object.entries(all ?? {}).filter(([, course]) => !isNotOffered(course)))
  const offers = sponsorsOfNewcomers(sponsors ?? {}).map((entry): [id: string, offer: string[]] => [
    entry[0],
    offerOf(entry, courses),
  ])
  const offered = new Set(offers.flatMap(([, offer]) => offer))
  return {
    // Devices keep the sponsors that they know while the cloud has none.
    courses: sponsors ? Object.keys(courses).filter((key) => !offered.has(key)) : [],
    sponsors: offers.flatMap(([id, offer]) => (offer.length === 0 ? id : [])),
  }
}
