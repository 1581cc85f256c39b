// The names by which the app and the cloud ask for pictures, below assets/. They are fixed:
// other devices and data in the cloud know them.

const png = (folder: string, names: string) => names.split(/\s+/).map((name) => `img/${folder}${name}.png`)

const numbered = (name: string, count: number) =>
  Array.from({ length: count }, (_, i) => `img/bonus/sticker/${name}/${name}${i + 1}.png`)

export const NAMES: readonly string[] = [
  // Rufo by the part he plays
  ...png('', 'rufo_trophy Rufo_Calendar rufoglasses rufo_default_audio_thumbnail'),
  ...png('onboarding/', 'award ruforecommendations rufostars rufo_writing'),
  ...png('sticker/', 'rufo_bell_trophy Rufo_question Group_34'),
  ...png('matchSuccess/', 'matchwon matchdraw matchloose'),
  ...png('me/', 'rufo-photo'),
  ...png('popups/', 'RufoTermsConditions email__rufo'),
  ...png('trainingSuccess/', 'Rufo_chart Rufo_repetition rufo_watching rufo_ghettoblaster Rufo_article'),

  // Stickers
  ...png('bonus/sticker/', 'addsticker'),
  ...numbered('rufo', 22),
  ...numbered('devil', 18),
  ...numbered('fox', 17),
  ...numbered('igel', 14),
  ...numbered('rino', 18),
  ...numbered('pap', 10),
  ...numbered('panda', 17),
  ...numbered('cat', 18),
  ...png('sticker/stickerCovers/', 'rino8 cat14 devil14 panda9'),

  // Matches and leagues
  ...png('challengeLeague/', 'duzuduveroverview challengeOverview bestGames hallOfFame'),
  ...png('', 'category_stars RankingPoints'),
  ...png('challengeLeague/', 'goldtrophy silvertrophy bronzetrophy'),
  ...png('badges/', 'goldmedal silvermedal bronzemedal'),
  ...Array.from({ length: 12 }, (_, i) => `img/badges/new/badge${i + 1}.png`),

  // Editions and partners
  ...['quorvo', 't8feldor'].flatMap((edition) =>
    ['icon', 'icon-foreground', 'splash'].map((name) => `editions/${edition}/${name}.png`),
  ),
  ...png('', 'logo-quorvo logo-feldor logo-publisher qv_t8_logo'),
  ...png('onboarding/', 'login start-logo'),
  ...png('dictionary/', 'with-content-from-KBP'),

  // Flags; those of FlagImages are checked by their use
  ...png('flags/', 'flag_ar_full flag_ko_full'),
  ...png(
    'challengeCountries/',
    `austria belgium croatia czechrepublic denmark england finland france germany hungary italy northmacedonia poland
    portugal russia scotland slovakia spain sweden switzerland turkey wales`,
  ),
  'img/challengeCountries/netherlands.jpeg',
  'img/challengeCountries/ukraine.jpeg',

  // People
  ...png('', 'avatar_male1 default-feldor avatar-w avatar-m'),

  // Animations that no screen shows yet
  ...['promotion', 'decoration', 'invitation', 'busy', 'test', 'fireworks', 'cloudDownload'].map(
    (name) => `animations/${name}.json`,
  ),

  // Hints, and what stands for something missing
  'img/tour/demo1.jpg',
  'img/example_dict.jpg',
  'img/dictionary/expl-dict-4.jpg',
  ...png('', 'no-connection hand swipe_dark cloud-bg cloud_ok'),
]
