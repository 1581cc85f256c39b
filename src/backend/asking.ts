import { PromiseHelper } from '#/basics/PromiseHelper'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel } from '#/core/ErrorModel'
import type { UserModel } from '#/core/records/UserModel'
import { connection, whileConnected } from './database'

/** In ms: how long there may be no connection, as a line that breaks may be back at once, and no answer. */
const USUAL = { gap: 3000, answer: 15_000 }
/** A learner's whole record is long, and may be asked for before there is a first connection. */
export const FOR_RECORDS = { gap: 15_000, answer: 60_000 }
/** So long a further try finds that the one before has got through after all. */
const MEMORY_MS = 60_000

interface Question {
  answer: Promise<unknown>
  forget: () => unknown
  /** Who asked and hasn't been told yet. */
  waiting: number
  /** When it got through. */
  end?: number
}

const underWay = new Map<string, Question>()

function begin(key: string, send: (goOn: () => void) => Promise<unknown>): Question {
  const goOn = () => {
    if (question.waiting === 0) throw new Error('Nobody waits for it any more')
  }
  const question: Question = {
    answer: Promise.resolve().then(() => send(goOn)),
    forget: () => underWay.get(key) === question && underWay.delete(key),
    waiting: 0,
  }
  question.answer.then(() => {
    question.end = Date.now()
  }, question.forget)
  underWay.set(key, question)
  return question
}

/** For work that a learner waits for: it also fails over a line that is open but dead, which nothing else notices. */
export async function inTime<Value>(work: Promise<Value>, { gap, answer } = USUAL): Promise<Value> {
  try {
    return await PromiseHelper.rejectAfterTimeout(whileConnected(work, gap), answer)
  } catch (error) {
    throw error ?? ErrorModel.createFromErrorJson(ErrorConstants.FIREBASE.NO_CONNECTION)
  }
}

/**
 * For what reaches somebody else: an invitation, a request, an answer. The cloud's library keeps a write that it can't
 * send and sends it when there is a connection again, so what was given up and told to have failed would arrive all the
 * same. Therefore nothing is sent without a connection; `send` calls `goOn` between two writes, which stops it when it
 * was given up; and whoever asks for the same again meanwhile gets the answer to the write that is still under way.
 */
export async function ask<Value>(user: UserModel, what: string, send: (goOn: () => void) => Promise<Value>) {
  await connection()
  const key = `${user.getFirebaseId()} ${what}`
  const former = underWay.get(key)
  const question = former && Date.now() < (former.end ?? Infinity) + MEMORY_MS ? former : begin(key, send)
  question.waiting++
  try {
    const answer = await inTime(question.answer as Promise<Value>)
    question.forget()
    return answer
  } finally {
    question.waiting--
  }
}
