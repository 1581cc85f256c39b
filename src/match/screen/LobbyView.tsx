import { Image, ScrollView, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { ButtonTraining } from '#/ui/buttons/ButtonTraining'
import { AD_SPACES } from '#/ui/courses/adSpaces'
import { Header } from '#/ui/layout/Header'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { fitWords, sized } from '#/ui/texts/fitWords'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'
import { FRAME_WIDTH, MatchAvatarContainer } from '../boards/MatchAvatarContainer'
import type { MatchView } from './LiveMatch'

/** The header of the lobby and of the loading views. */
export function MatchHeader({ onClose }: { onClose: () => void }) {
  const { sponsor } = useStore()
  return (
    <Header
      title={t('BUTTON_EVENT__GO_TO_DUZUDUVER')}
      sponsorLeft={sponsor}
      adSpace={AD_SPACES.MATCH}
      onClose={onClose}
    />
  )
}

interface Props {
  match: MatchView['match']
  /** The learner is ready, and waits for the other player. */
  isWaiting: boolean
  navigation: ScreenProps['navigation']
  userReady: () => void
  leave: () => void
}

/** Where the players meet until both are ready. */
export function LobbyView({ match, isWaiting, navigation, userReady, leave }: Props) {
  const versus = t('DESCRIPTION_MATCH__VERSUS_SHORTCUT_UPPER')
  return (
    <View style={styles.screen}>
      <MatchHeader onClose={leave} />
      <ScrollView contentContainerStyle={styles.content}>
        <View style={styles.texts}>
          <Heading center text={t('DUZUDUVER__WHO_WILL_WIN')} />
          <RegularText
            center
            text={t(
              isWaiting
                ? 'LOADING_MATCH__WAITING_FOR_OPPONENT'
                : 'SUBTITLE_LIVE_MATCH__GET_THE_TROPHY_OR_YOU_MAKE_RUFO_SAD',
            )}
          />
        </View>
        <Image source={AppConfig.MASCOT_MAP.trophy} resizeMode="contain" style={styles.trophy} />
        <View style={styles.players}>
          <Player side={match.getHomeUser()} />
          <BoldText text={versus} style={[styles.versus, sized(fitWords(versus, VERSUS_SIZE, VERSUS_WIDTH))]} />
          <Player side={match.getGuestUser()} />
        </View>
      </ScrollView>
      <SafeAreaContainer type="training">
        <View style={styles.buttons}>
          <View style={styles.settings}>
            <ButtonSecondary
              text="..."
              label={t('TITLE_SETTINGS')}
              fontSize={24}
              buttonPressed={() => navigation.navigate('SettingsPopupBottom', { isDuzuDuver: true })}
            />
          </View>
          <View style={styles.ready}>
            {/* Further presses are ignored: each may renew the connection, on a slow network perhaps during the match. */}
            <ButtonTraining text={t('BUTTON__READY')} buttonPressed={() => !isWaiting && userReady()} />
          </View>
        </View>
      </SafeAreaContainer>
    </View>
  )
}

/** A place stays empty until a player joins. */
function Player({ side }: { side: MatchUserModel }) {
  const { colorPrimary } = useStore()
  return (
    <View style={styles.player}>
      {!!side.getUserId() && (
        <MatchAvatarContainer
          matchUser={side}
          colorPrimary={colorPrimary}
          showBorder={side.isReady()}
          showReadyIcon={side.isReady()}
          showUserName
        />
      )}
    </View>
  )
}

const { COLORS, FONT_SIZES_REDESIGN, PADDING_MEDIUM, PADDING_SMALL, WINDOW_WIDTH } = StyleConstants
const VERSUS_SIZE = FONT_SIZES_REDESIGN.TEXT_IMPORTANT
/** Between the frames of both players. */
const VERSUS_WIDTH = WINDOW_WIDTH - 2 * (FRAME_WIDTH + PADDING_SMALL)
const { vh } = ScreenMetrics.SafeAreaWithHeader

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { flexGrow: 1, justifyContent: 'space-evenly', paddingVertical: PADDING_SMALL },
  texts: { alignItems: 'center', paddingHorizontal: PADDING_MEDIUM },
  trophy: { alignSelf: 'center', width: '60%', height: 20 * vh },
  // Avatars stand side by side, however long the names below them are.
  players: { flexDirection: 'row', alignItems: 'flex-start' },
  player: { flex: 1, alignItems: 'center' },
  versus: { alignSelf: 'center' },
  buttons: { alignSelf: 'stretch', flexDirection: 'row', gap: PADDING_SMALL },
  settings: { flex: 1 },
  ready: { flex: 4 },
})
