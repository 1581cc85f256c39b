import type { ImageSourcePropType } from 'react-native'

/** By the key of a division. */
export const ChallengeCountryFlags: Readonly<Record<string, ImageSourcePropType | undefined>> = {
  austria: require('../../assets/img/challengeCountries/austria.png'),
  belgium: require('../../assets/img/challengeCountries/belgium.png'),
  croatia: require('../../assets/img/challengeCountries/croatia.png'),
  czechrepublic: require('../../assets/img/challengeCountries/czechrepublic.png'),
  denmark: require('../../assets/img/challengeCountries/denmark.png'),
  england: require('../../assets/img/challengeCountries/england.png'),
  finland: require('../../assets/img/challengeCountries/finland.png'),
  france: require('../../assets/img/challengeCountries/france.png'),
  germany: require('../../assets/img/challengeCountries/germany.png'),
  hungary: require('../../assets/img/challengeCountries/hungary.png'),
  italy: require('../../assets/img/challengeCountries/italy.png'),
  netherlands: require('../../assets/img/challengeCountries/netherlands.jpeg'),
  northmacedonia: require('../../assets/img/challengeCountries/northmacedonia.png'),
  poland: require('../../assets/img/challengeCountries/poland.png'),
  portugal: require('../../assets/img/challengeCountries/portugal.png'),
  russia: require('../../assets/img/challengeCountries/russia.png'),
  scotland: require('../../assets/img/challengeCountries/scotland.png'),
  slovakia: require('../../assets/img/challengeCountries/slovakia.png'),
  spain: require('../../assets/img/challengeCountries/spain.png'),
  sweden: require('../../assets/img/challengeCountries/sweden.png'),
  switzerland: require('../../assets/img/challengeCountries/switzerland.png'),
  turkey: require('../../assets/img/challengeCountries/turkey.png'),
  ukraine: require('../../assets/img/challengeCountries/ukraine.jpeg'),
  wales: require('../../assets/img/challengeCountries/wales.png'),
}
