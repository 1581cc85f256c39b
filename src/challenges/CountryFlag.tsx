import { Image, StyleSheet, View } from 'react-native'
import { StyleConstants } from '#/ui/StyleConstants'
import { ChallengeCountryFlags } from './countryFlags'

/** A round flag; an unknown country leaves its place empty. */
export function CountryFlag({ country, size = 40 }: { country: string; size?: number }) {
  const round = { width: size, height: size, borderRadius: size / 2 }
  return (
    <View style={[styles.place, round]}>
      <Image source={ChallengeCountryFlags[country]} resizeMode="cover" style={round} />
    </View>
  )
}

const styles = StyleSheet.create({
  place: { overflow: 'hidden', backgroundColor: StyleConstants.COLORS.LIGHT_GREY_2 },
})
