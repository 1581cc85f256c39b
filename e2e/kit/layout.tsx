import { useState } from 'react'
import { View } from 'react-native'
import { t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { color, type Group, noop } from './samples'

function Headers() {
  const [chosen, setChosen] = useState(1)
  const [translated, setTranslated] = useState(true)
  const titles = ['Company words', 'Words of the trade', 'An unusually long name for a glossary']
  return (
    <View style={{ gap: 8, backgroundColor: '#eff2f3' }}>
      <Header title={titles} titleDropdownDefaultIndex={chosen} titleDropdownOnSelect={setChosen} settings={noop} />
      <Header title={t('TITLE__PLAYER_PROFILE')} onBack={noop} onClose={noop} />
      <Header title="A title that is far too long to fit" onBack={noop} />
      <Header title="Challenge" backgroundColor="#2b6cb0" onBack={noop} />
      <Header stars={42} onCloseLeft={noop} buttonRight="md-add" buttonRightPressed={noop} colorPrimary={color} />
      <Header
        title="Colours"
        onBack={noop}
        flagSwitch={['flag_en_full.png', 'flag_de_full.png']}
        flagSwitchShowsTranslation={translated}
        flagSwitchClicked={() => setTranslated(!translated)}
      />
      <Header progress={0.4} colorPrimary={color} onBack={noop} />
      <Header progress={0.4} colorPrimary={color} />
      <Header userLanguageTitle="English for beginners" userLanguageImage="flag_en_full.png" headerPressed={noop} />
      <Header drawerTitle={t('TITLE__COURSE_LIST')} onClose={noop} />
      <Header />
    </View>
  )
}

export const layout = {
  headers: () => <Headers />,
} satisfies Group
