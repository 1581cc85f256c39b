import { useNavigation } from '@react-navigation/native'
import { StyleSheet } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { useStore } from '#/core/useStore'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { groupSenses } from '../senses'
import { VerbaroService } from '../VerbaroService'
import { SectionHeader } from './SectionHeader'
import { SenseListElement } from './SenseListElement'
import { type VerbaroDetailsProps, WordDetails } from './WordDetails'

/** A word with all its meanings and a link to its article. */
export function VerbaroDetails(props: VerbaroDetailsProps) {
  const { contentLink = '' } = props.wordItem
  const { logger } = useStore()
  const colorPrimary = useStore((store) => store.colorPrimary)
  const userId = useStore((store) => store.user.getFirebaseId())
  const navigation = useNavigation()
  const article = !!contentLink && !AppConfig.HIDE_WIKIPEDIA_LINK && (
    <Touchable role="link" onPress={() => navigation.navigate('Webview', { href: contentLink })} style={styles.link}>
      <Icon name="wikipedia" size={22} color={StyleConstants.COLORS.DARK_GREY_2} />
      <FixedText style={styles.linkText}>{ENCYCLOPAEDIA}</FixedText>
    </Touchable>
  )
  return (
    <WordDetails
      {...props}
      service={new VerbaroService(logger)}
      groupSenses={groupSenses}
      onAnswer={() => props.wikipediaLinkChanged(contentLink)}
      below={article}
      colorPrimary={colorPrimary}
      userId={userId}
      SectionHeader={SectionHeader}
      SenseListElement={SenseListElement}
    />
  )
}

const ENCYCLOPAEDIA = 'Wikipedia'
const { COLORS, FONT_FAMILIES, FONT_SIZES } = StyleConstants

const styles = StyleSheet.create({
  link: { minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  linkText: { fontFamily: FONT_FAMILIES.NORMAL, fontSize: FONT_SIZES.XSMALL, color: COLORS.DARK_GREY_2 },
})
