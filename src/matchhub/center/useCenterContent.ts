import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffect, useRef, useState } from 'react'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { showFailure } from '#/ui/popups/showFailure'
import { type CenterContent, loadCenter } from './loadCenter'
import type { MatchCenterParameters } from './stages'

interface Ways {
  navigation: ScreenProps['navigation']
  /** Out of the match centre. */
  leave: () => void
}

/**
 * The content of the match centre, and the chosen course. It is loaded on each visit, also on return from the friends
 * or the registration. No invitation pops up meanwhile.
 */
export function useCenterContent(parameters: MatchCenterParameters, ways: Ways) {
  const store = useStore()
  const [content, setContent] = useState<CenterContent>()
  const [course, setCourse] = useState<UserLanguageModel>()
  const latest = useRef(ways)
  latest.current = ways

  useFocusEffect(
    useCallback(() => {
      const { language, title } = parameters
      const isWanted = (own: UserLanguageModel) => own.getLanguage() === language && own.getTitle() === title
      let isCurrent = true
      store.setInMatchCenter(true)
      setContent(undefined)
      loadCenter(store, parameters)
        .then((loaded) => {
          if (!isCurrent) return
          if (loaded.courses.length === 0) return latest.current.navigation.navigate('AddCourse')
          setCourse(loaded.courses.find(isWanted) ?? loaded.courses[0])
          setContent(loaded)
        })
        .catch((error) => {
          store.logger.logWarning(error)
          if (!isCurrent) return
          latest.current.leave()
          showFailure(undefined, error)
        })
      return () => {
        isCurrent = false
      }
    }, [store, parameters]),
  )
  useEffect(() => () => store.setInMatchCenter(false), [store])

  return { content, course, setCourse }
}
