import { makeRow, speakWords } from './courseFiles.mts'
import { COURSES } from './courses.mts'
import { describeFilm } from './films.mts'
import { readGroup, type Texts } from './lib/groups.mts'
import { store } from './lib/output.mts'
import { draw, png } from './lib/pictures.mts'
import { TODAY } from './people.mts'

const DAY = 86_400_000

const CHALLENGE_ID = 'sampleWordCup'
const QUIZ = 'quiz'

const picture = (name: string) => `data:image/png;base64,${Buffer.from(png(draw(name), 240)).toString('base64')}`

const division = (name: Texts, points: number, userCount: number) => ({ name, imagePath: 'flag', points, userCount })

/** By their ids; none of them can sign in. */
const PARTICIPANTS = {
  cupPlayerLena: { name: 'Lena', points: 310 },
  cupPlayerMilan: { name: 'Milan', points: 280 },
  cupPlayerNora: { name: 'Nora', points: 190 },
  cupPlayerOskar: { name: 'Oskar', points: 120 },
  cupPlayerPaula: { name: 'Paula', points: 60 },
  cupPlayerQuentin: { name: 'Quentin', points: 15 },
}

const question = (ask: string, answer: string, ...distractors: string[]) => ({
  type: 'MC_QUESTION_CHOOSE_ANSWER',
  question: { default: ask },
  answer: { default: answer },
  distractors: distractors.map((text) => ({ default: text })),
})

const { path: filmPaths, subtitlesPath } = describeFilm('en')

/** One post for each thing that a button can open. */
const POSTS = {
  welcome: {
    releaseDate: TODAY - 4 * DAY,
    createdAt: TODAY - 4 * DAY,
    headline: 'The cup has begun!',
    description: 'Three teams, one month, many words. Read how it works.',
    image: picture('trophy'),
    buttonType: 'link',
    buttonText: 'Read more',
    buttonLink: 'https://quorvo.example/cup',
  },
  film: {
    releaseDate: TODAY - 3 * DAY,
    createdAt: TODAY - 3 * DAY,
    headline: 'A family on film',
    description: 'Every second that you watch is a point for your team.',
    buttonType: 'video',
    buttonText: 'Watch the film',
    videoPaths: Object.fromEntries(Object.entries(filmPaths).filter(([kind]) => kind.startsWith('hls_'))),
    subtitlesPath: { default: subtitlesPath.en, de: subtitlesPath.de },
  },
  match: {
    releaseDate: TODAY - 2 * DAY,
    createdAt: TODAY - 2 * DAY,
    headline: 'Play against Zelda',
    description: 'She is quick, but she makes mistakes. A victory counts twice.',
    buttonType: 'match',
    buttonText: 'Start the match',
    duzuDuverData: { botName: 'Zelda', botCharacter: '114-w-1', botScore: 800 },
  },
  [QUIZ]: {
    releaseDate: TODAY - DAY,
    createdAt: TODAY - DAY,
    headline: 'How well do you know animals?',
    description: 'Every right answer is a point.',
    buttonType: 'quiz',
    buttonText: 'Start the quiz',
    exercise: {
      title: { default: 'Animals' },
      content: [
        question('Which animal barks?', 'the dog', 'the cat', 'the fish', 'the duck'),
        question('Which animal lives in the water?', 'the fish', 'the hen', 'the horse', 'the rabbit'),
        question('Which animal gives us milk?', 'the cow', 'the duck', 'the mouse', 'the dog'),
        // The answers to choose from are the words of the quiz.
        ...['1', '2', '3', '4'].map((word) => ({ type: 'MC_AUDIO_CHOOSE_WORD', word })),
      ],
    },
  },
}

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)
const points = Object.values(PARTICIPANTS).map((participant) => participant.points)

/** Sponsored challenges as their organisers write them. Their times are moved with those of the sample people. */
export const CHALLENGES = {
  [CHALLENGE_ID]: {
    data: {
      name: { default: 'The word cup', de: 'Der Wörter-Cup' },
      description: {
        default: 'Learn for your country: every point counts for your team.',
        de: 'Lerne für dein Land: Jeder Punkt zählt für dein Team.',
      },
      presentationImage: picture('trophy'),
      logo: picture('chestnut'),
      startTime: TODAY - 5 * DAY,
      endTime: TODAY + 25 * DAY,
      userCount: points.length,
      totalPoints: sum(points),
      topScore: Math.max(...points),
      tos: { default: 'Everybody may take part. The winners are announced in the app.' },
      tosLink: { target: 'https://quorvo.example/cup/terms', text: 'Terms of the cup' },
      links: {
        title: 'More about the cup',
        links: [{ text: 'Our partners', target: 'https://quorvo.example/partners' }],
      },
      viewOptions: {
        showDivisions: true,
        showTopRankings: true,
        showDetails: true,
        showPosts: true,
        showLinks: true,
        divisionName: 'Teams',
        primaryColor: '#d9773a',
        light: true,
      },
    },
    divisions: {
      infoText: { default: 'Which team do you play for?', de: 'Für welches Team spielst du?' },
      list: {
        austria: division({ default: 'Austria', de: 'Österreich' }, 430, 2),
        germany: division({ default: 'Germany', de: 'Deutschland' }, 470, 3),
        switzerland: division({ default: 'Switzerland', de: 'Schweiz' }, 75, 1),
      },
    },
    participants: PARTICIPANTS,
    posts: POSTS,
    registration: [
      {
        type: 'select',
        parameter: 'level',
        question: { default: 'How much do you know already?' },
        infoText: { default: 'How much do you know already?' },
        itemList: ['A little', 'Quite a lot', 'Everything'].map((name) => ({ name: { default: name }, value: name })),
      },
      {
        type: 'email',
        parameter: 'mail',
        question: { default: 'Your email address' },
        placeholder: 'name@example.com',
        optional: true,
      },
      { type: 'text', parameter: 'motto', question: { default: 'Your motto' }, required: true },
      {
        type: 'faqs',
        headline: { default: 'Questions and answers' },
        infoArray: [
          { heading: { default: 'What do I win?' }, text: { default: 'New words, and a trophy for the best team.' } },
          {
            heading: { default: 'How do I earn points?' },
            text: { default: 'With the films, quizzes and matches in the posts.' },
          },
        ],
      },
    ],
  },
}

/** The words of the quiz, stored like a course whose language is the challenge. */
export async function makeQuizWords(): Promise<Record<string, object>> {
  const course = COURSES.find(({ code, monoLingual }) => code === 'en' && !monoLingual)
  if (!course) throw new Error('There is no English course')
  const group = readGroup('pets')
  const place = { Package: 1, Topic: 'Animals', Subtopic: group.title.en }
  const entries = group.words.slice(0, 6).map((word, index) => ({ word, row: makeRow(course, word, index + 1, place) }))
  const folder = `Challenges/${CHALLENGE_ID}/${QUIZ}`
  for (const { word, row } of entries) store(`${folder}/${row.Picture}`, png(draw(word.picture), 480))
  const sounds = await speakWords(course, entries)
  for (const [name, sound] of Object.entries(sounds)) store(`${folder}/${name}`, sound)
  return {
    [CHALLENGE_ID]: { [QUIZ]: { Versions: { current: { Number: 1 } }, current: entries.map(({ row }) => row) } },
  }
}
