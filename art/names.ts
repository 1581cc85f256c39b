// The names by which the app and the cloud ask for pictures, animations and sounds, below assets/. They are fixed:
// other devices, older versions and data in the cloud know them.

const png = (folder: string, names: string) => names.split(/\s+/).map((name) => `img/${folder}${name}.png`)

const numbered = (name: string, count: number) =>
  Array.from({ length: count }, (_, i) => `img/bonus/sticker/${name}/${name}${i + 1}.png`)

export const NAMES: readonly string[] = [
  // Rufo by the part he plays
  ...png('', 'rufo_trophy Rufo_Calendar rufoglasses rufo_default_audio_thumbnail'),
  ...png('onboarding/', 'award ruforecommendations rufostars rufo_writing login'),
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

  // Matches, leagues and badges
  ...png('challengeLeague/', 'duzuduveroverview challengeOverview bestGames hallOfFame'),
  ...png('challengeLeague/', 'goldtrophy silvertrophy bronzetrophy'),
  ...png('badges/', 'goldmedal silvermedal bronzemedal'),
  ...png('badges/new/badge', '1 2 3 4 5 6 7 8 9 10 11 12'),
  ...png('', 'category_stars RankingPoints'),

  // People
  ...png('', 'trikot-m-1 avatar_male1 default-feldor avatar-w avatar-m'),

  // Languages and countries
  ...png('flags/flag_', 'ar1_full bg_full br_full cz_full de_full en_full arg_full es_full mx_full ir_full in_full'),
  ...png('flags/flag_', 'hr_full hu_full am_full ja_full lt_full pt_full ro_full ru_full rw_full sk_full sl_full'),
  ...png('flags/flag_', 'sr_full sw_full tr_full pk_full zh_full fr_full2 it_full2'),
  ...png('flags/', 'greece norway polska ko-636540484361728515 sq-636784020753958871 ca-636836606365687666'),
  ...png('flags/', 'bs-636836604661399893 zt-636981802355509540 ps-637236751990237580 jj-637483757799990440'),
  ...png('flags/', 'id-637580714360999090 th-637580714734393480 vi-637580715279627670'),
  'img/flags/nl-636618998616146106.jpeg',
  'img/flags/uk-636618999969037821.jpeg',
  ...png('challengeCountries/', 'austria belgium croatia czechrepublic denmark england finland france germany hungary'),
  ...png('challengeCountries/', 'italy northmacedonia poland portugal russia scotland slovakia spain sweden'),
  ...png('challengeCountries/', 'switzerland turkey wales'),
  'img/challengeCountries/netherlands.jpeg',
  'img/challengeCountries/ukraine.jpeg',

  // Logos and backgrounds
  ...png('', 'logo-quorvo logo-feldor qv_t8_logo'),
  ...png('dictionary/', 'with-content-from-KBP'),
  'img/tour/demo1.jpg',

  // Hints, and what stands for something missing
  'img/example_dict.jpg',
  'img/dictionary/expl-dict-4.jpg',
  ...png('', 'no-connection hand swipe_dark cloud-bg cloud_ok'),

  'sounds/right_answer_4_correct_1.mp3',
  'sounds/right_answer_4_correct_2.mp3',
  'sounds/wrong_answer2.mp3',
  'sounds/bonus.mp3',
]
