import { act, fireEvent, render, screen } from '@testing-library/react-native'
import type { DictionarySense } from '../dictionaryRequests'
import { ExtensionStore } from './ExtensionStore'
import { FirebaseStorageService } from './FirebaseStorageService'
import { groupSenses } from './groupSenses'
import { VerbaroDictionary } from './VerbaroDictionary'

jest.mock('#/platform/credentials')
jest.mock('#/platform/sharedStore')
jest.mock('./VerbaroSenseDetails', () => {
  const { Text } = require('react-native')
  const VerbaroSenseDetails = ({ item, back }: { item: { id: string }; back: () => void }) => (
    <Text onPress={back}>{`sense ${item.id}`}</Text>
  )
  return { VerbaroSenseDetails }
})

const sense = { id: '1', dictionary: 'Essential', translations: { ENGLISH: ['dog'] } }

/** The service answers when the test says so; undefined is a failure. */
const answers = new Map<string, (response?: unknown) => void>()
const asked: string[] = []
beforeEach(() => {
  jest.useFakeTimers()
  asked.length = 0
  global.fetch = jest.fn((_, { body }) => {
    const { inputText, word } = JSON.parse(body)
    const text = inputText ?? `senses of ${word}`
    asked.push(text)
    return new Promise((resolve, reject) =>
      answers.set(text, (response) =>
        response ? resolve({ ok: true, json: async () => ({ status: 200, response }) }) : reject(new Error('offline')),
      ),
    )
  }) as never
})
afterEach(() => jest.useRealTimers())

const answer = (text: string, response?: unknown) => act(async () => answers.get(text)?.(response))
const hits = (...words: string[]) => words.map((word) => ({ word, language: 'GERMAN', poses: [] }))

async function open(text: string) {
  const store = new ExtensionStore()
  store.setSearchString(text)
  await render(<VerbaroDictionary store={store} close={() => {}} />)
  await act(() => jest.advanceTimersByTimeAsync(0))
}

test('a single hit with a single meaning opens by itself, but not again after going back', async () => {
  await open('Hund')
  await answer('Hund', hits('Hund'))
  await answer('senses of Hund', { senses: [sense], wikipediaUrl: '' })
  await fireEvent.press(screen.getByText('sense 1'))
  await answer('senses of Hund', { senses: [sense], wikipediaUrl: '' })
  expect(screen.queryByText('sense 1')).toBeNull()
  expect(screen.getByText('dog')).toBeTruthy()
  await fireEvent.press(screen.getByLabelText('Back'))
  expect(screen.getByDisplayValue('Hund')).toBeTruthy()
  expect(asked).toEqual(['Hund', 'senses of Hund', 'senses of Hund'])
})

test('a single hit doesn’t open while languages are being chosen, but after the next search', async () => {
  await open('Hund')
  await fireEvent.press(screen.getByLabelText('Add languages'))
  await answer('Hund', hits('Hund'))
  await fireEvent.press(screen.getByLabelText('Back'))
  await act(() => jest.advanceTimersByTimeAsync(300))
  await answer('Hund', hits('Hund'))
  expect(asked).toEqual(['Hund', 'Hund', 'senses of Hund'])
})

test('a failed search shows its error only while its text is in the field', async () => {
  await open('Hund')
  const field = screen.getByDisplayValue('Hund')
  await fireEvent.changeText(field, 'Hunde')
  await answer('Hund')
  expect(screen.queryByText(/internet connection/)).toBeNull()
  await act(() => jest.advanceTimersByTimeAsync(300))
  await answer('Hunde')
  // A single failure passes.
  await act(() => jest.advanceTimersByTimeAsync(500))
  await answer('Hunde')
  expect(screen.getByText(/internet connection/)).toBeTruthy()
  await fireEvent.changeText(field, 'Hund')
  expect(screen.queryByText(/internet connection/)).toBeNull()
  await act(() => jest.advanceTimersByTimeAsync(300))
  await answer('Hund', hits('Hund', 'Hundert'))
  expect(screen.getByText(/Hundert/)).toBeTruthy()
})

test('a word whose meanings can’t be loaded shows a connection error', async () => {
  await open('Hund')
  await answer('Hund', hits('Hund'))
  await answer('senses of Hund')
  await act(() => jest.advanceTimersByTimeAsync(500))
  await answer('senses of Hund')
  expect(screen.getByText(/internet connection/)).toBeTruthy()
})

test('the extension lists senses without a part of speech first, then verbs', () => {
  const make = (...pos: string[]) => ({ ...sense, pos }) as DictionarySense
  const groups = groupSenses([make('noun'), make(), make('adjective'), make('verb'), make('noun'), make('')], ['en'])
  expect(groups.map(({ title, data }) => [title, data.length])).toEqual([
    ['', 2],
    ['verb', 1],
    ['noun', 2],
    ['adjective', 1],
  ])
})

test('downloadFile requests one address at a time, and remembers those that it got', async () => {
  const { downloader } = new ExtensionStore()
  const ask = jest.spyOn(FirebaseStorageService.prototype, 'downloadFile')
  let finish = (_address: string) => {}
  ask.mockImplementationOnce(() => new Promise((resolve) => (finish = resolve)))
  const first = downloader.downloadFile('a')
  const waiting = expect(downloader.downloadFile('b')).rejects.toBe('Too many parallel downloads for too long')
  await jest.advanceTimersByTimeAsync(6000)
  await waiting
  finish('address')
  expect(await first).toBe('address')
  expect(await downloader.downloadFile('a')).toBe('address')
  ask.mockRejectedValueOnce(new Error('offline'))
  await expect(downloader.downloadFile('b')).rejects.toThrow('offline')
  ask.mockResolvedValueOnce('found')
  expect(await downloader.downloadFile('b')).toBe('found')
  expect(ask).toHaveBeenCalledTimes(3)
})
