import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { useEffect as mockEffect } from 'react'
import type { FilmHandle, FilmProps } from '#/ui/film/filmProps'
import { MediaPlayer } from './MediaPlayer'
import { useMedia } from './useMedia'

type Film = FilmProps & { ref: { current: FilmHandle } }
let mockFilm: Film | undefined
jest.mock('#/core/useUserSettings')
jest.mock('#/core/useStore', () => {
  const store = { logger: { logError() {}, logWarning() {} } }
  return { useStore: () => store }
})
jest.mock('./signMedia', () => ({ signMedia: async () => ({ uri: 'film.mp4' }) }))
jest.mock('#/ui/film/Film', () => ({
  Film(props: Film) {
    mockFilm = props
    mockEffect(
      () => () => {
        mockFilm = undefined
      },
      [],
    )
    return null
  },
}))

function Lesson() {
  return <MediaPlayer player={useMedia('film.mp4', 'playing').player} />
}

test('a film that breaks off twice at the same place goes on from there when play is pressed', async () => {
  const seek = jest.fn()
  const load = async () => {
    await act(async () => {})
    const film = mockFilm as Film
    film.ref.current = { seek }
    await act(async () => film.onLoad(60))
  }
  const breakOff = () => act(async () => mockFilm?.onError('The connection was lost'))
  render(<Lesson />)
  await load()
  await act(async () => mockFilm?.onProgress(20))
  await breakOff()
  await load()
  await breakOff()
  expect(mockFilm).toBeUndefined()

  fireEvent.press(screen.getByRole('button', { name: 'Play' }))
  await load()
  expect(seek).toHaveBeenLastCalledWith(20)
  expect(mockFilm?.paused).toBe(false)
})
