import { Image, StyleSheet, View } from 'react-native'
import type { ChallengeRecord } from '#/core/records/challenges'
import type { ScreenProps } from '#/core/routes'
import { localized } from '#/texts/localized'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { nameOf, useChallenges } from './useChallenges'

interface CardProps {
  challenge: ChallengeRecord
  onPress(): void
}

function ChallengeCard({ challenge, onPress }: CardProps) {
  const { presentationImage, description, userCount: number = 0 } = challenge.data ?? {}
  return (
    <Touchable onPress={onPress} style={({ pressed }) => [styles.card, pressed && { opacity: 0.9 }]}>
      {!!presentationImage && <Image source={{ uri: presentationImage }} resizeMode="contain" style={styles.picture} />}
      <View style={styles.texts}>
        <BoldText text={nameOf(challenge)} />
        <RegularText text={localized(description)} style={styles.text} />
        <View style={styles.team}>
          <Icon name="account-multiple" size={20} color={COLORS.GRAY_500} />
          <RegularText text={t('FEATURED_CHALLENGES_TEAMCOUNT', { number })} style={styles.text} />
        </View>
        <BoldText text={t('FEATURED_CHALLENGES_CTA')} style={styles.call} />
      </View>
    </Touchable>
  )
}

/** Every challenge with the way to its sign-up, and the promise of more. */
export function ChallengeCards({ navigation }: Pick<ScreenProps, 'navigation'>) {
  const { allChallenges } = useChallenges()
  const challenges = Object.entries(allChallenges).filter(([, { data }]) => data)
  return (
    <>
      {challenges.length > 0 && (
        <View>
          <HeadingSmall text={t('FEATURED_CHALLENGES_HEADLINE')} />
          <RegularText text={t('FEATURED_CHALLENGES_SUBLINE')} />
        </View>
      )}
      {challenges.map(([challengeId, challenge]) => (
        <ChallengeCard
          key={challengeId}
          challenge={challenge}
          onPress={() => navigation.navigate('ChallengeSignUp', { challengeId })}
        />
      ))}
      <View>
        <HeadingSmall text={t('FEATURED_CHALLENGES_OWN_CHALLENGE')} />
        <RegularText text={t('FEATURED_CHALLENGES_OWN_TEXT')} />
      </View>
    </>
  )
}

const { COLORS, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  card: { overflow: 'hidden', borderRadius: 8, backgroundColor: COLORS.LIGHT_GREY_2 },
  picture: { alignSelf: 'stretch', height: 50 * ScreenMetrics.AllArea.vw },
  texts: { gap: PADDING_SMALL, padding: PADDING_MEDIUM },
  text: { maxWidth: '100%', flexShrink: 1 },
  team: { flexDirection: 'row', alignItems: 'center', gap: PADDING_SMALL },
  call: { alignSelf: 'flex-end' },
})
