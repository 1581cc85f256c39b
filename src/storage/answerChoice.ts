import { AppConfig } from '#/core/AppConfig'
import { isPersonalCourse } from '#/core/courseTitle'
import { DataFunctions } from '#/core/DataFunctions'
import { ErrorModel } from '#/core/ErrorModel'
import { ExerciseFunctions, meaningsOfWord, toWordMeanings } from '#/core/ExerciseFunctions'
import { WordModel } from '#/core/records/WordModel'
import { getCurrentLocale } from '#/texts/texts'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { COLUMNS, courseDatabase, progressDatabase, type WordRow } from './schema'

const { TABLE_NAME_HINTS, TABLE_NAME_WORDS } = AppConfig

/** Stands in the place of a translation when a word teaches a sound and has no meaning. */
const NO_MEANING = '-'

type Rows = readonly Readonly<WordRow>[]

/**
 * Words that exist only as answers, numbered from 100 on. None has the asked word's id: exercises judge by the id alone.
 */
export function makeAnswerWords(texts: readonly string[], asked: WordModel): WordModel[] {
  const others = { Phrase: '', PhraseWord: '', Topic: '', Link: '', Soundfile: '', SoundfileSentence: '', Picture: '' }
  let id = 99
  return texts.map((Word) => {
    id += id + 1 === asked.getId() ? 2 : 1
    return WordModel.createFromObject({ ID: id, Word, Package: -1, Level: -1, Phase: 0, ...others }, '')
  })
}

/** The options that an exercise offers for a word, and the words of a match. */
export const answerChoice = {
  /**
   * The word among wrong answers: its own distractors, else known words of its package, else known words that are spelt
   * alike, and so on. The word alone when there are too few.
   */
  async getAnswersForTraining(
    this: LocalDatabaseService,
    language: string,
    title: string,
    word: WordModel,
    count: number,
    userId?: number,
  ): Promise<WordModel[]> {
    const course = courseDatabase(language, title)
    await this.getTranslationsForWords(course, getCurrentLocale(), [word])
    const own = word.getDistractorArray().filter(Boolean)
    if (own.length >= 3)
      return DataFunctions.shuffle([word, ...makeAnswerWords(DataFunctions.shuffle(own).slice(0, 3), word)])

    const translations = await this._getTranslations(course, getCurrentLocale())
    const hasMeaning = word.getTranslation() !== NO_MEANING
    const asked = meaningsOfWord(word)
    const meaningsOf = ({ ID, Word, Picture }: Readonly<WordRow>) =>
      toWordMeanings(Word, translations[ID]?.Word ?? '', Picture)
    const isOffered = (row: Readonly<WordRow>) =>
      row.ID === word.getId() ||
      ((!hasMeaning || translations[row.ID]?.Word !== NO_MEANING) &&
        !ExerciseFunctions.canBeConfused(asked, meaningsOf(row)))
    const spelledAlike = (rows: Rows) => this.filterDistractorsByLevenshtein(1, 3, 15, 10, word, rows, isOffered)

    const words = await this.databaseConnector.lookAtTable<WordRow>(course, TABLE_NAME_WORDS)
    const progresses = userId === undefined ? [] : await this.getProgress(userId, language, title)
    const phases = new Map(progresses.map((progress) => [Number(progress.getWordId()), progress.getPhase()]))
    const isKnown = ({ ID }: Readonly<WordRow>) => (phases.get(ID) ?? 1) > 1

    const ofPackage = isPersonalCourse(title)
      ? []
      : words.filter((row) => Number(row.Package) === Number(word.getWordPackage()) && isOffered(row))

    let candidates: Rows = ofPackage.filter(isKnown)
    let others = ofPackage.filter((row) => !isKnown(row))
    if (candidates.length < count && userId !== undefined) {
      candidates = spelledAlike(words.filter(({ ID }) => phases.has(ID)))
      others = ofPackage
    }
    if (candidates.length < count && word.getPhase() < 2) candidates = [...candidates, ...others]
    if (candidates.length < count) candidates = spelledAlike(words)

    const drawn = new Map(DataFunctions.shuffle([...candidates]).map((row) => [row.ID, row]))
    drawn.delete(word.getId())
    if (candidates.length < count || drawn.size < count - 1) return [word]
    const options: Readonly<WordRow>[] = []
    for (const row of drawn.values()) {
      if (options.length === count - 1) break
      if (!options.some((option) => ExerciseFunctions.canBeConfused(meaningsOf(option), meaningsOf(row))))
        options.push(row)
    }
    if (options.length < count - 1) return [word]
    const distractors = await this._createWords(course, options)
    return DataFunctions.shuffle([word, ...distractors])
  },

  /**
   * The words whose edit distance from the given one lies between the bounds, which widen until more than `wanted`
   * words are found or the limit is reached. Only those that are offered count.
   */
  filterDistractorsByLevenshtein<Word extends Readonly<WordRow>>(
    this: LocalDatabaseService,
    lower: number,
    upper: number,
    limit: number,
    wanted: number,
    word: WordModel,
    rows: readonly Word[],
    isOffered: (row: Word) => boolean = () => true,
  ): Word[] {
    const distances = rows.map((row) => ExerciseFunctions.getLeveshteinDistance(word.getWord(), row.Word))
    for (let bound = upper; ; bound = Math.min(bound + 3, limit)) {
      const found = rows.filter((row, index) => lower < distances[index] && distances[index] < bound && isOffered(row))
      if (found.length > wanted || bound >= limit) return found
    }
  },

  /** The further the learner is in the course, the more of its words a match can ask. */
  async getWordsForMatch(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
  ): Promise<WordModel[]> {
    const course = courseDatabase(language, title)
    const progress = await this.getProgress(userId, language, title)
    const count = Math.ceil(progress.length / 100) * 100 + 50
    const rows = await this.databaseConnector.lookAtTable<WordRow>(course, TABLE_NAME_WORDS)
    // In the order of their ids, which may begin anywhere.
    return this._createWords(course, rows.slice(0, count))
  },

  async getWordsForDemoPractice(
    this: LocalDatabaseService,
    packageNumber: number,
    language: string,
    title: string,
  ): Promise<WordModel[]> {
    const course = courseDatabase(language, title)
    const query = { Package: packageNumber }
    const rows = await this.databaseConnector.lookAtTable<WordRow>(course, TABLE_NAME_WORDS, query)
    if (rows.length === 0) throw ErrorModel.createFromParams(2500, 'No such package or no words in this package')
    return this._createWords(course, rows)
  },

  /** Remembers that a kind of exercise was explained to the learner of a course. */
  setHintStatus(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
    type: string,
  ): Promise<void> {
    return this.databaseConnector.changeDatabase(progressDatabase(userId, courseDatabase(language, title)), (store) => {
      store.createTable(TABLE_NAME_HINTS, COLUMNS.HINTS)
      store.insertOrUpdate(TABLE_NAME_HINTS, { Type: type }, { Type: type })
    })
  },

  async getHintStatus(this: LocalDatabaseService, userId: number, language: string, title: string): Promise<string[]> {
    const hints = await this.databaseConnector.lookAtTable<{ Type: string }>(
      progressDatabase(userId, courseDatabase(language, title)),
      TABLE_NAME_HINTS,
    )
    return hints.map(({ Type }) => Type)
  },
}
