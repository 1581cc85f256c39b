/** @jest-environment node */
import { pcm } from './synthesiser'

test.each([
  ['en', 'T-shirt', 'tee shirt'],
  ['de', 'Mein Hund heißt Max.', 'Mein Hund heißt Max!'],
])('(%s) "%s" is spoken as "%s"', async (voice, text, likeness) => {
  const [one, other] = await Promise.all([text, likeness].map((each) => pcm(voice, each, 135)))
  expect(Buffer.from(one.buffer).equals(Buffer.from(other.buffer))).toBe(true)
})

test('a short word that the voice almost whispers is raised', async () => {
  expect(Math.max(...(await pcm('de', 'heiß', 135)))).toBeGreaterThan(0.3)
})
