import { type ReactNode, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import type { ChallengeData, ChallengeRecord } from '#/core/records/challenges'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import type { IconName } from '#/ui/pictures/icons'
import { ProgressRing } from '#/ui/progress/ProgressRing'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { FixedText } from '#/ui/texts/FixedText'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { SmallText } from '#/ui/texts/SmallText'
import { CountryFlag } from './CountryFlag'
import { bestDivisions, betterThan, rankDivisions } from './standings'
import type { Standing } from './useChallengePage'
import { formatDuration, useCountdown } from './useCountdown'

const inPoints = (points: number) => `${points} ${t('GLOBAL__POINTS')}`

export function SectionTitle({ title, action, onAction }: { title: string; action: string; onAction(): void }) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  return (
    <View style={styles.sectionTitle}>
      <HeadingSmall text={title} style={styles.grows} />
      <Touchable onPress={onAction} hitSlop={12}>
        <RegularText text={action} style={{ color: colorPrimary }} />
      </Touchable>
    </View>
  )
}

function Fact({ icon, flag, children }: { icon?: IconName; flag?: string; children: ReactNode }) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  return (
    <View style={styles.fact}>
      {icon && <Icon name={icon} size={28} color={colorPrimary} style={styles.factIcon} />}
      {!!flag && <CountryFlag country={flag} size={28} />}
      <View style={styles.grows}>{children}</View>
    </View>
  )
}

/** The time that is left, the division's place, and what the learner has added to it. */
export function Overview({ challenge, standing }: { challenge: ChallengeRecord; standing: Standing }) {
  const { data, divisions } = challenge
  const { userCountry, countryUserCount, userPoints } = standing
  const countdown = useCountdown(data?.startTime, data?.endTime)
  const division = data?.viewOptions?.showDivisions
    ? rankDivisions(challenge).find(({ key }) => key === userCountry)
    : undefined
  const hasFlag = division && !!divisions?.list?.[userCountry]?.imagePath
  const opponents = Math.max(0, (data?.userCount ?? 0) - countryUserCount)
  return (
    <View style={styles.card}>
      {countdown ? (
        <Fact icon="progress-clock">
          <BoldText text={formatDuration(countdown.toStart ?? countdown.toEnd ?? 0)} />
          <SmallText text={t(countdown.toStart ? 'TO_START' : 'UNTIL_CHALLENGE_ENDS')} />
        </Fact>
      ) : (
        <Fact>
          <BoldText text={t('CHALLENGE_COMPLETED')} />
        </Fact>
      )}
      <Fact flag={hasFlag ? userCountry : ''}>
        <BoldText text={`${division?.place ?? 0}. ${t('PLACE_LOWER_CASE')} / ${inPoints(division?.points ?? 0)}`} />
      </Fact>
      <Fact icon="chart-line">
        <SmallText text={t('CHALLENGE_OWN_CONTRIBUTION')} />
        <BoldText text={inPoints(userPoints)} />
      </Fact>
      <Fact icon="account-multiple">
        <SmallText text={t('TEAMMATES__OPPONENTS')} />
        <BoldText
          text={`${countryUserCount} / ${opponents.toLocaleString(TranslationsHelper.getLocaleForMessageFormat())}`}
        />
      </Fact>
    </View>
  )
}

/** How many of the others the learner has left behind. */
export function Details({ data, standing }: { data: ChallengeData; standing: Standing }) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  const name = useStore((store) => store.user.getName())
  const share = betterThan(standing.currentRank, data.userCount ?? 0)
  const percentage = Math.round(share)
  const percent = `${percentage}%`
  const place = `${standing.currentRank}. ${name}`
  return (
    <View style={[styles.card, styles.details]}>
      <View style={styles.ring}>
        <ProgressRing
          size={RING}
          lineWidth={Math.round(3 * vw)}
          trackWidth={Math.round(3 * vw)}
          fill={Math.floor(share)}
          color={colorPrimary}
          trackColor={COLORS.LIGHT_GREY_2}
        />
        <FixedText style={styles.percent}>{percent}</FixedText>
      </View>
      <View style={styles.grows}>
        <RegularText text={t('BETTER_THAN_PERCENTAGE_OF_OPPONENTS', { percentage })} style={styles.narrow} />
        <SmallText text={t('TITLE_CLUB__YOUR_RANKING')} style={styles.rankTitle} />
        <BoldText text={place} style={styles.narrow} />
      </View>
    </View>
  )
}

interface RowProps {
  place: number
  name: string
  points: number
  isOwn?: boolean
  hasTrophy?: boolean
}

function Row({ place, name, points, isOwn, hasTrophy }: RowProps) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  const color = isOwn ? colorPrimary : COLORS.GRAY_700
  const label = `${place}. ${name}`
  return (
    <View style={styles.row}>
      <FixedText numberOfLines={1} style={[styles.rowText, { color }]}>
        {label}
      </FixedText>
      {hasTrophy && <Icon name="trophy" size={16} color={color} />}
      <View style={styles.grows} />
      <RegularText text={inPoints(points)} style={{ color }} />
    </View>
  )
}

const GAP = '...'
const gap = <RegularText text={GAP} />

export function DivisionTable({ challenge, own }: { challenge: ChallengeRecord; own: string }) {
  const [showAllDivisionEntries, setShowAll] = useState(false)
  const divisions = rankDivisions(challenge)
  const shown = showAllDivisionEntries ? divisions : bestDivisions(divisions, own)
  const last = divisions.length > shown.length ? divisions.at(-1) : undefined
  const rowOf = ({ key, ...division }: (typeof divisions)[number]) => (
    <Row key={key} {...division} isOwn={key === own} />
  )
  return (
    <View>
      <SectionTitle
        title={challenge.data?.viewOptions?.divisionName ?? ''}
        action={t(showAllDivisionEntries ? 'VIEW_BEST' : 'VIEW_ALL')}
        onAction={() => setShowAll(!showAllDivisionEntries)}
      />
      <View style={styles.card}>
        {shown.map(rowOf)}
        {last && gap}
        {last && <Row {...last} isOwn={last.key === own} />}
      </View>
    </View>
  )
}

/** The best participants, the learner among them or in place of the last of these, and the last of all. */
export function Ranking({ data, standing }: { data: ChallengeData; standing: Standing }) {
  const { topFiveList, challengeLoser, currentRank, userPoints } = standing
  const user = useStore((store) => store.user)
  const { userCount = 0 } = data
  const isBest = topFiveList.some(({ id }) => id === user.getFirebaseId())
  const others = isBest || topFiveList.length < 5 ? topFiveList : topFiveList.slice(0, -1)
  return (
    <View>
      <HeadingSmall text={t('CHALLENGE_OVERVIEW_RANKINGS')} />
      <View style={styles.card}>
        {others.map(({ id, name, points }, index) => (
          <Row
            key={id}
            place={index + 1}
            name={name}
            points={points}
            isOwn={id === user.getFirebaseId()}
            hasTrophy={index < 3}
          />
        ))}
        {!isBest && <Row place={currentRank} name={user.getName()} points={userPoints} isOwn />}
        {challengeLoser && currentRank < userCount && (
          <>
            {gap}
            <Row place={userCount} name={challengeLoser.name} points={challengeLoser.points} />
          </>
        )}
      </View>
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_MEDIUM, PADDING_SMALL } =
  StyleConstants
const { vw, vh } = ScreenMetrics.SafeArea
const RING = Math.round(((vh > 1.5 * vw ? 40 : 32) - 6) * vw)

const styles = StyleSheet.create({
  grows: { flex: 1 },
  sectionTitle: { flexDirection: 'row', alignItems: 'center', gap: PADDING_SMALL },
  card: {
    gap: PADDING_SMALL,
    padding: PADDING_MEDIUM,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.WHITE,
  },
  fact: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: PADDING_MEDIUM,
    minHeight: 44,
    paddingBottom: PADDING_SMALL,
    borderBottomWidth: 1,
    borderStyle: 'dashed',
    borderColor: COLORS.GRAY_200,
  },
  factIcon: { width: 28, textAlign: 'center' },
  details: { flexDirection: 'row', alignItems: 'center', gap: PADDING_MEDIUM },
  ring: { alignItems: 'center', justifyContent: 'center' },
  percent: {
    position: 'absolute',
    fontFamily: FONT_FAMILIES_REDESIGN.HEADLINE_LARGE,
    fontSize: FONT_SIZES_REDESIGN.HEADLINE_LARGE,
  },
  narrow: { maxWidth: '100%' },
  rankTitle: { marginTop: PADDING_SMALL },
  row: { flexDirection: 'row', alignItems: 'center', gap: PADDING_SMALL, minHeight: 32 },
  rowText: { flexShrink: 1, fontFamily: FONT_FAMILIES_REDESIGN.TEXT_IMPORTANT },
})
