import { useEffect, useState } from 'react'
import type { GlossaryKey } from '#/core/glossaryKeys'
import { useStore } from '#/core/useStore'
import { getCurrentLocale, t, tDynamic } from '#/texts/texts'
import { SegmentedControl } from '#/ui/buttons/SegmentedControl'
import { FlexContainer } from '#/ui/layout/FlexContainer'
import { Header } from '#/ui/layout/Header'
import { BusinessGlossary } from './glossary/BusinessGlossary'
import { GlossaryRegistry } from './glossary/GlossaryRegistry'
import { DictionarySearchHeader } from './search/DictionarySearchHeader'
import { VerbaroDictionary } from './search/VerbaroDictionary'

type Stage = 'DICTIONARY' | 'DICTIONARY_DETAILS' | 'GLOSSARY'

/** The dictionary's tab. It starts again for another learner, sponsor or interface language. */
export function DictionaryAndGlossary() {
  const userId = useStore((store) => store.user.getId())
  const sponsorId = useStore((store) => store.sponsor.getSponsorID())
  return <Tab key={`${userId} ${sponsorId} ${getCurrentLocale()}`} />
}

function Tab() {
  const store = useStore()
  const colorPrimary = useStore((current) => current.colorPrimary)
  const { sponsor } = store
  const [availableGlossaries] = useState(() => sponsor.getAvailableGlossaries())
  const [stage, setStage] = useState<Stage>(sponsor.hasDictionary() ? 'DICTIONARY' : 'GLOSSARY')
  const [{ filter, initiateSearch }, setSearch] = useState({ filter: '', initiateSearch: false })
  const [activeGlossary, setActiveGlossary] = useState(0)
  const [movedText, setMovedText] = useState<string>()

  const setFilterString = (text: string, isSearched = false) => setSearch({ filter: text, initiateSearch: isSearched })

  /** The text moves to the other content, which searches it as a new one. */
  function changeTab(next: Stage) {
    setMovedText(filter)
    setFilterString('')
    setStage(next)
  }
  useEffect(() => {
    if (movedText === undefined) return
    setMovedText(undefined)
    setSearch({ filter: movedText, initiateSearch: true })
  }, [movedText])

  function switchGlossary(index: number) {
    setActiveGlossary(index)
    setSearch((search) => ({ ...search, filter: '' }))
  }

  const title = () => {
    if (stage === 'DICTIONARY') return t('BUTTON_TITLE__DICTIONARY')
    if (availableGlossaries?.length === 1) return tDynamic(availableGlossaries[0].name)
    return availableGlossaries?.map(({ actionKey }) => t(GlossaryRegistry[actionKey as GlossaryKey].name))
  }

  const isWordShown = stage === 'DICTIONARY_DETAILS'
  const glossary = availableGlossaries?.[activeGlossary]
  return (
    <FlexContainer>
      {!isWordShown && (
        <Header
          title={title()}
          titleDropdownOnSelect={switchGlossary}
          titleDropdownDefaultIndex={activeGlossary}
          sponsorRight={sponsor}
          colorPrimary={colorPrimary}
        />
      )}
      {!isWordShown && sponsor.hasDictionary() && availableGlossaries && (
        <SegmentedControl
          buttons={[
            { text: t('BUTTON_TITLE__DICTIONARY'), onPress: () => changeTab('DICTIONARY') },
            { text: t('MORE_BUTTON_TITLE__GLOSSARY'), onPress: () => changeTab('GLOSSARY') },
          ]}
        />
      )}
      {!isWordShown && (
        <DictionarySearchHeader
          filter={filter}
          textChanged={(text) => setFilterString(text, true)}
          colorPrimary={colorPrimary}
        />
      )}
      {stage !== 'GLOSSARY' ? (
        <VerbaroDictionary
          filter={filter}
          initiateSearch={initiateSearch}
          setFilterString={setFilterString}
          enableDictDetailsView={(isEnabled) => setStage(isEnabled ? 'DICTIONARY_DETAILS' : 'DICTIONARY')}
        />
      ) : (
        glossary && <BusinessGlossary glossary={glossary} filter={filter} />
      )}
    </FlexContainer>
  )
}
