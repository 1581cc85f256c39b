import type { News } from './content/News'
import type { Change, Database } from './database/Database'
import { getAt, type Tree, toJson } from './database/Tree'

const TICKER_MESSAGE = 19
const HOUR = 3_600_000

/** The user's community; nothing for an account that has chosen none yet. */
function communityOf(root: Tree, uid: string): string | undefined {
  const chosen = Object.values(Object(toJson(getAt(root, ['users', uid, 'sponsor']))) as { SponsorID?: number }[])
  return chosen.at(-1)?.SponsorID?.toString()
}

/** Returns the news as events for the user's inbox, the first one an hour old, and each further one a day older. */
function makeInbox(uid: string, news: News[], locale: string, now: number) {
  return news.map(({ id, text, image }, index) => {
    const timestamp = now - (1 + 24 * index) * HOUR
    const event = {
      EventId: TICKER_MESSAGE,
      Timestamp: timestamp,
      EventValues: [text[locale] ?? text.default],
      EventOptions: [{ DataImage: `/${image}` }],
      // Users who come back to a community have its news once.
      PairKey: id,
    }
    return [`foreignEvents/${uid}/${id}`, { timestamp, event }] as [string, unknown]
  })
}

/** Sends the latest news of a community to each user who joins it, as its owner does in a real project. */
export function sendCommunityNews(database: Database, news: Record<string, News[]>): void {
  database.onWrite = (before: Tree, changes: readonly Change[]) => {
    const users = new Set(changes.flatMap(({ path: [part, uid] }) => (part === 'users' && uid ? [uid] : [])))
    const root = database.read()
    for (const uid of users) {
      const community = communityOf(root, uid)
      if (!community || !news[community] || community === communityOf(before, uid)) continue
      const locale = String(getAt(root, ['users', uid, 'user', 'Locale']))
      database.commit(database.propose(makeInbox(uid, news[community], locale, database.now())))
    }
  }
}
