import { useEffect, useState } from 'react'
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native'
import { SendinBlueService } from '#/backend/SendinBlueService'
import { capitalised } from '#/basics/capitalised'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { isPersonalCourse } from '#/core/courseTitle'
import { EVENT_NAMES } from '#/core/eventNames'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { ScreenProps } from '#/core/routes'
import { loadUserCourses } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { NotificationService } from '#/notifications/NotificationService'
import { ReminderService } from '#/notifications/ReminderService'
import { canNotifyWhenClosed } from '#/platform/notifications'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale, t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Header } from '#/ui/layout/Header'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { TrikotComponent } from '#/ui/people/TrikotComponent'
import { Animation } from '#/ui/pictures/Animation'
import { Loading } from '#/ui/progress/Loading'
import { Progress } from '#/ui/progress/Progress'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { FixedText } from '#/ui/texts/FixedText'
import { Heading } from '#/ui/texts/Heading'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { useBackKey } from '#/ui/useBackKey'
import { useOnce } from '#/ui/useOnce'
import { type BadgeRankResult, BadgesService, pointsInRank } from './badges/BadgesService'
import { BadgeImages, renderRankName } from './badges/badgeRanks'
import { offerRegistration } from './offerRegistration'
import { activateReminder, MOST_OFFERS } from './reminderOffer'

const DAY = 86_400_000
const fireworks = () => import('../../assets/animations/fireworks.json')

interface Figures {
  rank: BadgeRankResult
  /** Words that will be due tomorrow. */
  repetitionCount: number
}

const noRank: BadgeRankResult = {
  currRank: 1,
  rankingValues: [1, 0],
  gainedPoints: 0,
  totalPoints: 1,
  badgeUnlocked: false,
}

async function loadFigures({ user, logger }: ApplicationStore, course: UserLanguageModel) {
  const place = [user.getId(), course.getLanguage(), course.getTitle()] as const
  const log = (error: unknown) => logger.logWarning(error)
  const rank = await new BadgesService(logger).computeBadgeRank(...place).catch(log)
  const due = await new LocalDatabaseService(logger).getNumberOfDueWords(...place, Date.now() + DAY).catch(log)
  // Words that the user has switched off aren't asked.
  const asked = (due || []).filter(({ Deactivated }) => !Deactivated)
  return { rank: rank || noRank, repetitionCount: asked.length }
}

/** Tells analytics and the mail list of the session, and marks what happens only once. */
async function reportSession(store: ApplicationStore, course: UserLanguageModel, correctAnswers: number) {
  const { user, logger } = store
  const [id, firebaseId] = [user.getId(), user.getFirebaseId()]
  const [language, title] = [course.getLanguage(), course.getTitle()]
  const database = new LocalDatabaseService(logger)
  const log = (error: unknown) => logger.logWarning(error)

  const statistics = await database.getStatistics(id)
  const known = await database.getProgress(id, language, title)
  const total = await database.getNumberAllWords(id, language, title).catch(log)
  if (known.length === total && !isPersonalCourse(title))
    logger.logEvent('all_words_activated', { course: `${language} ${title}` })
  if (user.getAcceptedOptInInfo() && AppConfig.ENABLE_SENDINBLUE)
    void new SendinBlueService(store).updateLastTrainingPlayed()
  await logger.logTrainingEvent(EVENT_NAMES.TRAINING_SESSION_COMPLETED, {
    COURSE: `${language}_${title}`,
    mother_tongue: getCurrentLocale(),
    usersTotalPoints: statistics.getScore(),
    learned_vocabulary: correctAnswers,
  })

  const entries = new AsyncStorageService()
  entries.notFirstTraining(
    () =>
      entries.notSecondTraining(
        () => {},
        () => void entries.setNotSecondTraining(true).catch(log),
      ),
    () => void entries.setNotFirstTraining(true).catch(log),
  )
  if (!firebaseId) return
  await entries.setPreventReview(firebaseId, false)
}

/** "German - Beginner" for "German 1 - Beginner". */
export const withoutLevel = (name: string) => name.replace(/ [1-9](?= - )/, '').trim()

const nameOf = ({ coursesTranslations }: ApplicationStore, course: UserLanguageModel) =>
  withoutLevel(
    TranslationsHelper.translateCourseDisplayName(course.getLanguage(), course.getCleanedTitle(), coursesTranslations),
  )

/** The end of a session: what it has brought, and where the learner stands. */
export function TrainingSuccess({ navigation, route }: ScreenProps<'TrainingSuccess'>) {
  const store = useStore()
  const colorPrimary = useStore((current) => current.colorPrimary)
  const { course, correctAnswers, rankingPoints, showTrainingReminder, backToStartScreen } = route.params
  const [figures, setFigures] = useState<Figures>()

  useBackKey(backToStartScreen)

  useOnce(() => {
    const log = (error: unknown) => store.logger.logWarning(error)

    /** A step that fails holds up none of the others. */
    async function open() {
      setFigures(await loadFigures(store, course))
      store.stateContainer.dispatch(loadUserCourses(store.user))
      void new NotificationService(store).scheduleNotifications('afterTraining')
      await reportSession(store, course, correctAnswers).catch(log)
      if (showTrainingReminder && canNotifyWhenClosed) await offerReminder()
      if (navigation.isFocused()) await offerRegistration(store.user, navigation)
    }

    async function offerReminder() {
      const [entries, id] = [new AsyncStorageService(), store.user.getId()]
      const offers = await entries.getReminderSuccessScreenPopupsShown(id)
      if (offers >= MOST_OFFERS || (await new ReminderService().isReminderActive(id))) return
      if (!navigation.isFocused()) return
      entries.setReminderSuccessScreenPopupsShown(id, offers + 1).catch(log)
      const { notificationTraining, notificationTrainingAnimation } = AppConfig.MASCOT_MAP
      navigation.navigate('NavigateablePopupBottom', {
        primaryColoredButton: 2,
        cancelable: false,
        header: t('PUSH_NOTIFICATION_POPUP_TITLE'),
        infoText: t('PUSH_NOTIFICATION_POPUP_TEXT'),
        picturePath: notificationTraining,
        popupAnimationPath: notificationTraining ? undefined : notificationTrainingAnimation,
        primaryButtonText: t('PUSH_NOTIFICATION_POPUP_ACTIVATE'),
        primaryButtonAfterClose: () => void activateReminder(store, navigation),
        secondaryButtonText: t('PUSH_NOTIFICATION_POPUP_DONT_ACTIVATE'),
        secondaryButtonStyle: 'flat',
      })
    }

    open().catch(log)
  })

  if (!figures) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
  const { rank, repetitionCount } = figures
  const { points, length } = pointsInRank(rank)

  const showBadges = () => {
    store.logger.logEvent(EVENT_NAMES.BADGE_EXPLANATION_SCREEN_OPENED, { opened_from: 'training_success_screen' })
    const { rankingValues, gainedPoints, totalPoints, currRank } = rank
    navigation.navigate('BadgesInformation', { rankingValues, gainedPoints, totalPoints, currRank })
  }

  return (
    <View style={styles.screen}>
      <Header title=" " sponsorRight={store.sponsor} />
      <View style={styles.title}>
        <Heading center text={t('SUCCESS_WOW')} />
      </View>
      <View style={styles.badgeBlock}>
        <Fireworks />
        <Pressable role="button" aria-label={renderRankName(rank.currRank)} onPress={showBadges}>
          <Image source={BadgeImages[rank.currRank]} resizeMode="contain" style={styles.badge} />
        </Pressable>
        <View style={styles.course}>
          <BoldText text={nameOf(store, course)} />
          <RegularText text={`${points} / ${length} ${t('GLOBAL__LEARNING_PROGRESS')}`} />
          <View style={styles.bar}>
            <Progress
              width={BAR_WIDTH}
              height={16}
              max={length || points || 1}
              progress1={points}
              progress2={points}
              colorPrimary={colorPrimary}
              backgroundColor={COLORS.LIGHT_GREY_2}
              roundEdge
              animated
            />
            <Image source={star} resizeMode="contain" style={styles.barStar} />
          </View>
        </View>
      </View>
      <View style={styles.pointsBlock}>
        <View style={styles.gains}>
          <Gain title={capitalised(t('GLOBAL__LEARNING_PROGRESS'))} picture={star} count={correctAnswers} />
          {rankingPoints > 0 && (
            <Gain
              title={t('TITLE__RANKING_POINTS')}
              picture={require('../../assets/img/RankingPoints.png')}
              count={rankingPoints}
            />
          )}
        </View>
        <TrikotComponent
          character={store.user.getCharacter()}
          size="Large"
          resizeMode="contain"
          userSponsorId={store.sponsor.getSponsorID()}
          style={styles.jersey}
        />
      </View>
      <RegularText center text={t('INFO__REPETITIONS_TOMORROW', { repetitionCount })} style={styles.grey} />
      <SafeAreaContainer>
        <ButtonPrimary text={t('BUTTON__FINISH_TRAINING')} buttonPressed={backToStartScreen} />
      </SafeAreaContainer>
    </View>
  )
}

interface GainProps {
  title: string
  picture: ImageSourcePropType
  count: number
}

function Gain({ title, picture, count }: GainProps) {
  const gained = `+${count}`
  return (
    <>
      <HeadingSmall text={title} style={IS_LOW && styles.lowHeading} />
      <View style={styles.gained}>
        <Image source={picture} resizeMode="contain" style={styles.pointsPicture} />
        <FixedText style={styles.points}>{gained}</FixedText>
      </View>
    </>
  )
}

/** Three, one after the other. */
function Fireworks() {
  const [count, setCount] = useState(1)
  useEffect(() => {
    const timers = [500, 1200].map((delay, index) => setTimeout(setCount, delay, index + 2))
    return () => timers.forEach(clearTimeout)
  }, [])
  return (
    <View style={[StyleSheet.absoluteFill, styles.fireworks]}>
      {[styles.left, styles.right, styles.middle].slice(0, count).map((place, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: each has its place
        <Animation key={index} source={fireworks} loop style={place} />
      ))}
    </View>
  )
}

const star = require('../../assets/img/category_stars.png')
const { COLORS, FONT_FAMILIES, FONT_SIZES_REDESIGN, HORIZONTAL_PADDING, PADDING_SMALL } = StyleConstants
const { vw, vh } = ScreenMetrics.SafeArea
const IS_LOW = vh < 7
const BAR_WIDTH = 70 * vw - 2 * HORIZONTAL_PADDING
const firework = (side: number) => ({ position: 'absolute', width: side, height: side }) as const

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  title: { flex: 2, alignItems: 'center', justifyContent: 'center' },
  badgeBlock: {
    flex: 5,
    flexDirection: 'row',
    alignItems: 'center',
    gap: PADDING_SMALL,
    paddingHorizontal: HORIZONTAL_PADDING,
    backgroundColor: COLORS.WHITE,
  },
  fireworks: { pointerEvents: 'none' },
  left: { ...firework(60 * vw), top: 0, start: 0 },
  right: { ...firework(60 * vw), top: 0, end: 0 },
  middle: { ...firework(75 * vw), top: 5 * vh, start: 12.5 * vw },
  badge: { width: 25 * vw, height: 12 * vh },
  // Sparks fade where they pass behind the texts.
  course: { flex: 1, gap: 4, backgroundColor: 'rgba(255, 255, 255, 0.8)' },
  bar: { justifyContent: 'center', height: 30 },
  barStar: { position: 'absolute', start: BAR_WIDTH - 18, width: 30, height: 30 },
  pointsBlock: {
    flex: 6.5,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: HORIZONTAL_PADDING,
  },
  // On small phones, sparks reach it, too.
  gains: { flex: 1, backgroundColor: `${COLORS.LIGHT_GREY_1}cc` },
  // Two headings of two lines have to fit.
  lowHeading: { fontSize: FONT_SIZES_REDESIGN.TEXT, lineHeight: 18, marginVertical: 2 },
  gained: { flexDirection: 'row', alignItems: 'center', marginVertical: IS_LOW ? 2 : PADDING_SMALL },
  pointsPicture: { width: 40, height: 40, marginEnd: PADDING_SMALL },
  points: { fontFamily: FONT_FAMILIES.TITLE, fontSize: 26, color: COLORS.GRAY_700 },
  jersey: { width: 38 * vw, height: '80%' },
  grey: { alignSelf: 'center', color: COLORS.DARK_GREY_2 },
})
