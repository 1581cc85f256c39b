/**
 * How long the home takes to show the topics of a large course: 10,000 words, 5,000 of them met by the learner.
 *
 *     node --import tsx src/home/home.bench.ts
 *
 * The app's modules are loaded over a double of the device: import nothing of the app here but types.
 */
import type { SubtopicRow, TopicRow } from '#/storage/catalogue'
import { compare, forgetMemory, prepareCourse } from '#/storage/storage.bench'
import type * as Locks from '#/training/topics/locks'
import type * as NextWords from '#/training/topics/nextWords'

const TOPICS = 40
const SUBTOPICS_OF_TOPIC = 10

/** Each topic and subtopic opens with the one before it. */
function makeTopics(languageTitle: string, words: readonly { ID: number }[]) {
  const name = { default: 'Name' }
  const after = (field: string, id: string | undefined) =>
    id && { preRequisites: { requiredProgress: { [field]: id, requiredProgress: 0.5 } } }
  const topics = Array.from({ length: TOPICS }, (_, index) => ({
    ...{ id: `t${index}`, languageTitle, name, ordering: index, items: words.length / TOPICS },
    ...after('topicId', index > 0 ? `t${index - 1}` : undefined),
  }))
  const size = words.length / TOPICS / SUBTOPICS_OF_TOPIC
  const subtopics = Array.from({ length: TOPICS * SUBTOPICS_OF_TOPIC }, (_, index) => ({
    ...{ id: `s${index}`, topicId: `t${Math.floor(index / SUBTOPICS_OF_TOPIC)}`, languageTitle, name, ordering: index },
    words: words.slice(index * size, (index + 1) * size).map(({ ID }) => String(ID)),
    ...after('subtopicId', index % SUBTOPICS_OF_TOPIC > 0 ? `s${index - 1}` : undefined),
  }))
  return { topics: topics as unknown as TopicRow[], subtopics: subtopics as unknown as SubtopicRow[] }
}

export async function benchHome(): Promise<{ name: string; ratio: number; aim: number }[]> {
  const { service, device, more, words, userId, course } = await prepareCourse(() => ({
    locks: require('#/training/topics/locks') as typeof Locks,
    nextWords: require('#/training/topics/nextWords') as typeof NextWords,
  }))
  const key = course.join('')
  const { topics, subtopics } = makeTopics(key, words)
  await service.updateTopics(topics)
  await service.updateSubtopics(subtopics)
  const database = JSON.parse(device.entries.get(key) ?? '')
  forgetMemory(device)

  /** As `TopicsOverviewComponent` does it. */
  async function load() {
    const found = await service.addTopicProgress(userId, key, await service.getTopics(key))
    more.locks.markLocks(found, 'lockedReasonTopic')
    await service.getRepetitionCount(userId, ...course)
    const first = found[0].id
    const list = await more.locks.loadSubtopics(service, userId, key, first)
    const { wordsForTraining } = await more.nextWords.getNextWordsForTraining(
      ...([list, userId, key, service.logger, true, first] as const),
    )
    if (wordsForTraining.length === 0) throw new Error('There are words left to learn')
  }
  return [
    {
      name: 'the list of topics with locks, due and next words, to the text of the course',
      ratio: await compare(load, () => JSON.stringify(database)),
      aim: 0.5,
    },
  ]
}

if (require.main === module) benchHome().then(console.table)
