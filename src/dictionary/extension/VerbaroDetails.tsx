import { type VerbaroDetailsProps, WordDetails } from '../word/WordDetails'
import type { ExtensionStore } from './ExtensionStore'
import { groupSenses } from './groupSenses'
import { SectionHeader } from './SectionHeader'
import { SenseListElement } from './SenseListElement'
import { VerbaroService } from './VerbaroService'

/** A word with all its meanings. If it has only one, that one opens by itself, once. */
export function VerbaroDetails({ store, ...props }: VerbaroDetailsProps & { store: ExtensionStore }) {
  return (
    <WordDetails
      {...props}
      service={new VerbaroService(store.logger)}
      groupSenses={groupSenses}
      onAnswer={({ senses = [], wikipediaUrl }) => {
        props.wikipediaLinkChanged(wikipediaUrl || '')
        if (senses.length !== 1 || store.shortClickUsed) return
        props.senseClicked(senses[0])
        store.setShortClickUsed()
      }}
      colorPrimary={store.colorPrimary}
      userId={store.user.getFirebaseId()}
      SectionHeader={SectionHeader}
      SenseListElement={SenseListElement}
    />
  )
}
