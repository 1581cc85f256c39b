import { useState } from 'react'
import { FlatList, ScrollView, StyleSheet, View } from 'react-native'
import type { SponsorModel } from '#/core/records/SponsorModel'
import type { ScreenProps } from '#/core/routes'
import { startAgain } from '#/core/startAgain'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { TrikotComponent } from '#/ui/people/TrikotComponent'
import { showFailure } from '#/ui/popups/showFailure'
import { Loading } from '#/ui/progress/Loading'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'
import { useLoaded } from '#/ui/useLoaded'
import { chooseSponsor, loadSponsorChoice } from './sponsorChoice'

/** For users whose sponsor no longer exists: the sponsors that they can choose instead. */
export function ChooseSponsor({ navigation }: ScreenProps<'ChooseSponsor'>) {
  const store = useStore()
  const offer = useLoaded(() => loadSponsorChoice(store), [store])
  const sponsors = offer.failure ? [] : offer.value
  const [isChoosing, setChoosing] = useState(false)

  async function choose(sponsor: SponsorModel) {
    setChoosing(true)
    try {
      await chooseSponsor(store, sponsor)
      startAgain(store, navigation)
    } catch (error) {
      store.logger.logWarning(error)
      showFailure(undefined, error)
    }
    setChoosing(false)
  }

  if (!sponsors) return <Loading loadingText={t('LOADING__SPONSORS')} />
  return (
    <View style={styles.screen}>
      <Heading center text={t('MESSAGE_SPONSORS__CHOOSE_SPONSOR')} style={styles.title} />
      <FlatList
        horizontal
        data={sponsors}
        keyExtractor={(sponsor) => `${sponsor.getSponsorID()}`}
        showsHorizontalScrollIndicator={false}
        snapToInterval={SLIDE + PADDING_MEDIUM}
        decelerationRate="fast"
        contentContainerStyle={styles.slides}
        renderItem={({ item }) => <Slide sponsor={item} disabled={isChoosing} onChoose={() => void choose(item)} />}
      />
    </View>
  )
}

interface SlideProps {
  sponsor: SponsorModel
  disabled: boolean
  onChoose: () => void
}

function Slide({ sponsor, disabled, onChoose }: SlideProps) {
  const ownSponsorId = useStore((store) => store.sponsor.getSponsorID())
  const { m, w } = sponsor.getTrikots()
  return (
    <View style={styles.slide}>
      <ScrollView contentContainerStyle={styles.description}>
        <Heading center text={sponsor.getName() ?? ''} />
        <View style={styles.jerseys}>
          {[m[0], w[0]].map(
            (jersey) =>
              jersey && (
                <TrikotComponent
                  key={jersey.key}
                  character={jersey.key}
                  size="Medium"
                  userSponsorId={Math.max(0, ownSponsorId)}
                  style={styles.jersey}
                />
              ),
          )}
        </View>
        <RegularText center text={sponsor.getDescText() ?? ''} />
      </ScrollView>
      <ButtonPrimary
        wraps
        text={t('BUTTON_SPONSORS__CHOOSE_AND_START')}
        buttonPressed={onChoose}
        disabled={disabled}
        colorPrimary={sponsor.getPrimaryColor() || StyleConstants.COLORS.GRAY_700}
      />
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, PADDING_LARGE, PADDING_MEDIUM, WINDOW_WIDTH } = StyleConstants
/** The next one can be seen beside it. */
const SLIDE = WINDOW_WIDTH - 3 * PADDING_LARGE

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    paddingTop: ScreenMetrics.statusBarHeight + PADDING_LARGE,
    paddingBottom: ScreenMetrics.paddingBottomHeight + PADDING_LARGE,
    backgroundColor: COLORS.LIGHT_GREY_1,
  },
  title: { marginHorizontal: PADDING_LARGE, marginBottom: PADDING_MEDIUM },
  slides: { flexGrow: 1, justifyContent: 'center', gap: PADDING_MEDIUM, paddingHorizontal: PADDING_LARGE },
  slide: {
    width: SLIDE,
    padding: PADDING_MEDIUM,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.WHITE,
  },
  description: { flexGrow: 1, justifyContent: 'center', gap: PADDING_MEDIUM, paddingBottom: PADDING_MEDIUM },
  jerseys: { flexDirection: 'row', justifyContent: 'center', gap: PADDING_MEDIUM },
  jersey: { width: 100, height: 100 },
})
