import { type ReactNode, useEffect, useState } from 'react'
import { Image, ScrollView, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { EVENT_NAMES } from '#/core/eventNames'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { localized } from '#/texts/localized'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { Header } from '#/ui/layout/Header'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { Animation } from '#/ui/pictures/Animation'
import { useDownloadedPicture } from '#/ui/pictures/useDownloadedPicture'
import { ProgressCircle } from '#/ui/progress/ProgressCircle'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { useBackKey } from '#/ui/useBackKey'
import { BadgeImages } from './badges/badgeRanks'
import { activateReminder } from './reminderOffer'
import { type OutroParameters, STAGE, type Stage, stagesOf, stepAfter } from './session/outroStages'
import { SubtopicContent } from './topics/contents'
import type { CourseSubtopic } from './topics/subtopic'

const decoration = () => import('../../assets/animations/decoration.json')
const promotion = () => import('../../assets/animations/promotion.json')

/** Celebrates what a round has brought: a league, a badge, a subtopic. It may offer reminders first. */
export function OutroTraining({ navigation, route: { params: outro } }: ScreenProps<'OutroTraining'>) {
  const store = useStore()
  const { logger } = store
  const [opening, setOpening] = useState({ timestamp: outro.timestamp, stage: stagesOf(outro)[0] })
  // The same screen is opened again after the next round.
  if (opening.timestamp !== outro.timestamp) setOpening({ timestamp: outro.timestamp, stage: stagesOf(outro)[0] })
  const { stage } = opening
  const next = stepAfter(outro, stage)
  const isLast = next === 'end'

  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each opening
  useEffect(() => {
    if (outro.showTrainingReminder) logger.logEvent(EVENT_NAMES.TRAINING_REMINDER_PROMPT_SHOWN)
  }, [outro.timestamp])

  const goOn = () => {
    if (next === 'result') outro.goToResultScreen()
    else if (next === 'end') outro.continueSession()
    else setOpening({ timestamp: outro.timestamp, stage: next })
  }

  useBackKey(() => {
    if (outro.returnToMultimediaSubtopic && isLast) outro.returnToMultimediaSubtopic()
    else outro.endSession()
  })

  const answerReminder = (choice: 'activated' | 'not activated') => () => {
    logger.logEvent(EVENT_NAMES.TRAINING_REMINDER_TAPPED, { choice })
    if (choice === 'activated') void activateReminder(store, navigation, goOn)
    else goOn()
  }

  return (
    <View style={styles.screen}>
      {isLast && outro.returnToMultimediaSubtopic ? (
        <Header title=" " onBack={outro.returnToMultimediaSubtopic} />
      ) : (
        <View style={styles.strip} />
      )}
      <View style={styles.area}>
        <ScrollView contentContainerStyle={styles.content}>
          <StageContent stage={stage} outro={outro} />
        </ScrollView>
        {stage !== STAGE.TRAINING_REMINDER && (
          <Animation source={decoration} loop style={[StyleSheet.absoluteFill, styles.decoration]} />
        )}
      </View>
      <SafeAreaContainer>
        {stage === STAGE.TRAINING_REMINDER ? (
          <>
            <ButtonPrimary text={t('PUSH_NOTIFICATION_POPUP_ACTIVATE')} buttonPressed={answerReminder('activated')} />
            <PlaceholderVertical height={8} />
            <ButtonSecondary
              wraps
              text={t('PUSH_NOTIFICATION_POPUP_DONT_ACTIVATE')}
              buttonPressed={answerReminder('not activated')}
            />
          </>
        ) : isLast ? (
          <>
            <ButtonPrimary text={t('ALERT_TRAINING__QUESTIONING_CONTINUE')} buttonPressed={outro.continueSession} />
            <PlaceholderVertical height={8} />
            <ButtonSecondary wraps text={t('BUTTON__FINISH_TRAINING')} buttonPressed={outro.endSession} />
          </>
        ) : (
          <ButtonPrimary text={t('GLOBAL_BUTTON__CONTINUE')} buttonPressed={goOn} />
        )}
      </SafeAreaContainer>
    </View>
  )
}

function StageContent({ stage, outro }: { stage: Stage; outro: OutroParameters }): ReactNode {
  const { notificationTraining, notificationTrainingAnimation, leaguePromotion } = AppConfig.MASCOT_MAP
  if (stage === STAGE.TRAINING_REMINDER)
    return (
      <>
        <Heading center text={t('PUSH_NOTIFICATION_POPUP_TITLE')} />
        {notificationTrainingAnimation ? (
          <Animation source={notificationTrainingAnimation} loop style={styles.picture} />
        ) : (
          notificationTraining && <Image source={notificationTraining} resizeMode="contain" style={styles.picture} />
        )}
        <RegularText center text={t('PUSH_NOTIFICATION_POPUP_TEXT')} />
      </>
    )
  if (stage === STAGE.LEAGUE_PROMOTION)
    return (
      <>
        <Heading center text={`${t('LEAGUE_PROMOTION__TITLE')} - ${outro.leagueToPromote}`} />
        {AppConfig.FORK === AppConfig.FORKS.QUORVO ? (
          <Animation source={promotion} style={styles.promotion} />
        ) : (
          <Image source={leaguePromotion} resizeMode="contain" style={styles.picture} />
        )}
        <RegularText center text={t('LEAGUE_PROMOTION__SUBTITLE_2')} style={styles.grey} />
        <RegularText center text={t('LEAGUE_PROMOTION__SUBTITLE_3')} style={styles.grey} />
      </>
    )
  if (stage === STAGE.BADGE_UNLOCKED)
    return (
      <>
        <Heading center text={t('TITLE__NEW_SUCCESS')} />
        <View style={[styles.picture, styles.badge]}>
          <Image source={BadgeImages[outro.badgeRank]} resizeMode="contain" style={{ width: '80%', height: '80%' }} />
        </View>
        <RegularText center text={t('INFO__NEW_BADGE_UNLOCKED')} />
      </>
    )
  stage satisfies typeof STAGE.SUBTOPIC_UNLOCKED
  return (
    <>
      <Heading center text={t('TITLE__SUBTOPIC_UNLOCKED')} />
      <View style={styles.band}>{outro.subtopic && <SubtopicRow subtopic={outro.subtopic} />}</View>
      <RegularText center text={t('INFO__NEW_SUBTOPIC_UNLOCKED')} />
    </>
  )
}

function SubtopicRow({ subtopic }: { subtopic: CourseSubtopic }) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  const picture = useDownloadedPicture(subtopic.imagePath, 'error_downloading_subtopic_image')
  if (picture === undefined) return null
  const fill = Math.round(((subtopic.progress || 0) / (subtopic.maxProgress || 1)) * 100)
  return (
    <>
      <ProgressCircle
        size={70}
        lineWidth={8}
        fill={fill}
        color={colorPrimary}
        imagePath={picture || undefined}
        text={picture ? undefined : `${fill}%`}
        fontSize={StyleConstants.FONT_SIZES_REDESIGN.HEADLINE_SMALL}
      />
      <View style={styles.names}>
        <HeadingSmall text={localized(subtopic.name)} />
        <View style={styles.detail}>
          <SubtopicContent subtopic={subtopic} />
        </View>
      </View>
    </>
  )
}

const { COLORS, HORIZONTAL_PADDING, HORIZONTAL_PADDING_BORDER, PADDING_LARGE, PADDING_SMALL } = StyleConstants
const { vw, vh } = ScreenMetrics.SafeArea
/** Low screens leave less room between heading and buttons. */
const SIDE = Math.min(60 * vw, 32 * vh)

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  strip: { height: ScreenMetrics.statusBarHeight, backgroundColor: COLORS.WHITE },
  area: { flex: 1 },
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: HORIZONTAL_PADDING_BORDER },
  decoration: { opacity: 0.9 },
  picture: { width: SIDE, height: SIDE, marginVertical: PADDING_LARGE },
  promotion: { width: 100 * vw - 2 * HORIZONTAL_PADDING_BORDER, height: SIDE, marginVertical: PADDING_SMALL },
  badge: { alignItems: 'center', justifyContent: 'center', backgroundColor: COLORS.WHITE, borderRadius: 16 },
  grey: { color: COLORS.DARK_GREY_2 },
  band: {
    width: 100 * vw,
    minHeight: 102,
    flexDirection: 'row',
    alignItems: 'center',
    marginVertical: PADDING_LARGE,
    padding: HORIZONTAL_PADDING,
    backgroundColor: COLORS.WHITE,
  },
  names: { flex: 1, marginStart: HORIZONTAL_PADDING },
  detail: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 4 },
})
