import type { ImageSourcePropType } from 'react-native'
import { tDynamic } from '#/texts/texts'

/** Rank 1 is at position 1. A shorter course uses the first ones. */
export const BadgeRankNames = [
  ...['', 'NEW', 'ENTHUSIASTIC', 'SKILLFUL', 'EXPERIENCED', 'ADVANCED', 'SPECIALIZED'],
  ...['EXCELLENT', 'BRILLIANT', 'VIRTUOSO', 'FAMOUS', 'MASTERLY', 'WORLD CLASS'],
]

export const renderRankName = (rank: number): string => tDynamic(`BADGE__${BadgeRankNames[rank]}`)

export const BadgeImages: Readonly<Record<number, ImageSourcePropType>> = {
  1: require('../../../assets/img/badges/new/badge1.png'),
  2: require('../../../assets/img/badges/new/badge2.png'),
  3: require('../../../assets/img/badges/new/badge3.png'),
  4: require('../../../assets/img/badges/new/badge4.png'),
  5: require('../../../assets/img/badges/new/badge5.png'),
  6: require('../../../assets/img/badges/new/badge6.png'),
  7: require('../../../assets/img/badges/new/badge7.png'),
  8: require('../../../assets/img/badges/new/badge8.png'),
  9: require('../../../assets/img/badges/new/badge9.png'),
  10: require('../../../assets/img/badges/new/badge10.png'),
  11: require('../../../assets/img/badges/new/badge11.png'),
  12: require('../../../assets/img/badges/new/badge12.png'),
}
