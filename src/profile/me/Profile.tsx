import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import { EVENT_NAMES } from '#/core/eventNames'
import { isSameCourse } from '#/core/isSameCourse'
import type { ScreenProps } from '#/core/routes'
import { loadUserStatistics } from '#/core/state/actions'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { useCourseCards } from '#/home/useCourseCards'
import { FriendInformation } from '#/social/friends/FriendInformation'
import { t } from '#/texts/texts'
import { BadgeInfoComponent } from '#/training/badges/BadgeInfoComponent'
import { pointsInRank } from '#/training/badges/BadgesService'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { CourseInformationDetailed } from '#/ui/courses/CourseInformationDetailed'
import { Header } from '#/ui/layout/Header'
import { TrikotComponent } from '#/ui/people/TrikotComponent'
import { StyleConstants } from '#/ui/StyleConstants'
import { useShown } from '#/ui/useShown'
import { usePictureChange } from '../avatar/usePictureChange'
import { Block } from './Block'
import { ProfileFriends } from './ProfileFriends'
import { useBadgeRank } from './useBadgeRank'

/** What the user has achieved, and how others see them. */
export function Profile({ navigation }: ScreenProps<'Profile'>) {
  const store = useStore()
  const { sponsor, logger } = store
  const colorPrimary = useStore((current) => current.colorPrimary)
  const streaks = useStore((current) => current.streaks)
  const firebaseId = useStore((current) => current.user.getFirebaseId())
  const name = useStore((current) => current.user.getName())
  const character = useStore((current) => current.user.getCharacter())
  const statistics = useSelector((state: AppState) => state.user.userStatistics)
  const { activeUserCourse, userCourses } = useSelector((state: AppState) => state.userCourses)
  const { cardOf } = useCourseCards()
  const rank = useBadgeRank(activeUserCourse?.targetLanguage)
  const { showPictureOptions, pictureLayer, isPictureChanging } = usePictureChange(navigation)
  const [avatarLoading, setAvatarLoading] = useState(false)

  useShown(() => void store.stateContainer.dispatch(loadUserStatistics(store.user)))

  const course =
    activeUserCourse &&
    (userCourses.find((other) => isSameCourse(other, activeUserCourse.userLanguage)) ?? userCourses[0])
  const level = rank && pointsInRank(rank)

  function showBadges() {
    if (!rank) return
    const { rankingValues, gainedPoints, totalPoints, currRank } = rank
    logger.logEvent(EVENT_NAMES.BADGE_EXPLANATION_SCREEN_OPENED, { opened_from: 'profile' })
    navigation.navigate('ProfileBadgesInformation', { rankingValues, gainedPoints, totalPoints, currRank })
  }
  function changeAvatar() {
    setAvatarLoading(true)
    navigation.navigate('ChangeAvatar', { setAvatarLoading: () => setAvatarLoading(false) })
  }

  return (
    <View style={styles.screen}>
      <Header
        title={t('TITLE__PLAYER_PROFILE')}
        settings={() => navigation.navigate('MeSettings')}
        sponsorRight={sponsor}
      />
      <ScrollView contentContainerStyle={styles.content}>
        <Block>
          <FriendInformation
            friendId={firebaseId}
            name={name}
            character={character}
            score={statistics.getScore()}
            starCount={statistics.getTrainingsScore()}
            playingTime={statistics.getTimePlayed()}
            streaks={streaks}
            pictureLoading={isPictureChanging}
            onClickLeague={() => navigation.navigate('QuorvoLeague')}
            onClickIconInProfilePicture={showPictureOptions}
          />
        </Block>
        {activeUserCourse && (
          <Block title={t('TITLE__BADGES_RANKS')}>
            <View style={styles.badge}>
              {rank && level && (
                <BadgeInfoComponent
                  currRank={rank.currRank}
                  gainedPointsLevel={level.points}
                  levelLength={level.length}
                  colorPrimary={colorPrimary}
                />
              )}
            </View>
            <View style={styles.padded}>
              <ButtonSecondary wraps text={t('BUTTON__SHOW_ALL_BADGES')} buttonPressed={showBadges} />
            </View>
          </Block>
        )}
        {course && (
          <Block title={t('TITLE__CURRENT_COURSE')}>
            <View style={styles.padded}>
              <CourseInformationDetailed {...cardOf(course)} color={colorPrimary} />
              <ButtonSecondary
                wraps
                text={t('BUTTON__SHOW_ALL_COURSES')}
                buttonPressed={() => navigation.navigate('CourseList')}
              />
            </View>
          </Block>
        )}
        <ProfileFriends navigation={navigation} />
        <Block title={t('TITLE__MY_AVATAR')}>
          <View style={styles.padded}>
            <View style={styles.avatar}>
              {!avatarLoading && (
                <TrikotComponent
                  key={character}
                  character={character}
                  size="Large"
                  userSponsorId={sponsor.getSponsorID()}
                  style={styles.jersey}
                />
              )}
            </View>
            <ButtonSecondary wraps text={t('BUTTON__CHANGE_AVATAR')} buttonPressed={changeAvatar} />
          </View>
        </Block>
      </ScrollView>
      {pictureLayer}
    </View>
  )
}

const { COLORS, HORIZONTAL_PADDING, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_2 },
  content: { gap: PADDING_MEDIUM, paddingBottom: PADDING_MEDIUM },
  // As high as the badge, which comes a moment later.
  badge: { height: 104 },
  padded: { gap: PADDING_MEDIUM, paddingHorizontal: HORIZONTAL_PADDING },
  avatar: { height: 100, alignItems: 'center' },
  jersey: { width: 100, height: 100 },
})
