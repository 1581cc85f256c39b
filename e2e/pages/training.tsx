// A training in a course of any size, half of which the learner has met: training.html?words=10000
import { NavigationContainer } from '@react-navigation/native'
import { createStackNavigator } from '@react-navigation/stack'
import { useEffect, useState } from 'react'
import { AppRegistry } from 'react-native'
import { Provider } from 'react-redux'
import { stackRouter } from '#/app/navigation/routers'
import type { Screen } from '#/app/navigation/routeScreens'
import { store } from '#/app/store'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { UserModel } from '#/core/records/UserModel'
import { StoreContext } from '#/core/useStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { table as en } from '#/texts/further/en'
import { installTables } from '#/texts/texts'
import { trainingScreens } from '#/training/screens'
import { AppFrame } from '#/ui/layout/AppFrame'

void installTables(async () => en)

const size = Number(new URLSearchParams(location.search).get('words') ?? 100)
const USER = 1
const COURSE = ['English', `Course of ${size}`] as const
const KEY = COURSE.join('')
const WORDS_OF_SUBTOPIC = 25

const numbers = (count: number) => Array.from({ length: count }, (_, index) => index + 1)
const subtopicOf = (id: number) => Math.ceil(id / WORDS_OF_SUBTOPIC)

async function storeCourse() {
  const service = new LocalDatabaseService(store.logger)
  const words = numbers(size).map((ID) => {
    const Word = `word ${ID}`
    return { ID, Word, Package: Math.ceil(ID / 10), Topic: 'A', Subtopic: `${subtopicOf(ID)}`, Transen: `the ${Word}` }
  })
  const met = numbers(size / 2).map((WordID) => ({
    ...{ WordID, Phase: 2 + (WordID % 10), Package: Math.ceil(WordID / 10), Deactivated: false },
    DueDate: Date.now() + 86_400_000,
  }))
  const subtopics = numbers(subtopicOf(size)).map((ordering) => ({
    ...{
      id: `${ordering}`,
      topicId: 'A',
      languageTitle: KEY,
      ordering,
      lastModified: 1,
      name: { default: `${ordering}` },
    },
    words: words.filter(({ ID }) => subtopicOf(ID) === ordering).map(({ ID }) => `${ID}`),
  }))
  const user = UserModel.createFromObject({ ID: USER, FirebaseId: '', Mail: '', Locale: 'en' })
  await service.updateWords(...COURSE, words)
  await service.updateTargetLanguages([{ language: COURSE[0], title: COURSE[1], items: size } as never])
  await service.updateTopics([{ id: 'A', languageTitle: KEY, ordering: 1, lastModified: 1, name: { default: 'A' } }])
  await service.updateSubtopics(subtopics)
  await service.addUserLanguage(user, ...COURSE)
  const { databaseConnector } = service
  await databaseConnector.createTable(`DBUser${USER}${KEY}`, 'UserProgress', [])
  await databaseConnector.insertMultiple(`DBUser${USER}${KEY}`, 'UserProgress', met)
  for (const table of ['Statistics', 'LeaguesCourses']) await databaseConnector.createTable(`DBUser${USER}`, table, [])
  await databaseConnector.insertIfNotExists(`DBUser${USER}`, 'Statistics', { Score: 5000, TrainingsScore: 5000 })

  await store.setUser(user)
  const userLanguage = UserLanguageModel.createFromObject({ Language: COURSE[0], Title: COURSE[1] })
  const activeUserCourse = { userLanguage, targetLanguage: await service.getTargetLanguage(...COURSE) }
  store.stateContainer.dispatch({ type: 'SET_USER_COURSES_ASYNC', userCourses: [userLanguage] })
  store.stateContainer.dispatch({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse })
}

const Stack = createStackNavigator()

function TrainingPage() {
  const [screens, setScreens] = useState<[name: string, component: Screen][]>()
  useEffect(() => {
    async function load() {
      await storeCourse()
      setScreens(
        (await Promise.all(
          Object.entries(trainingScreens).map(async ([name, get]) => [name, await get()] as const),
        )) as never,
      )
    }
    void load()
  }, [])
  if (!screens) return null
  return (
    <StoreContext value={store}>
      <Provider store={store.stateContainer}>
        <AppFrame>
          <NavigationContainer>
            <Stack.Navigator
              initialRouteName="TrainingSessionManager"
              UNSTABLE_router={stackRouter}
              screenOptions={{ headerShown: false, cardStyle: { flex: 1 } }}
            >
              {screens.map(([name, component]) => (
                <Stack.Screen key={name} name={name} component={component} />
              ))}
            </Stack.Navigator>
          </NavigationContainer>
        </AppFrame>
      </Provider>
    </StoreContext>
  )
}

AppRegistry.registerComponent('page', () => TrainingPage)
AppRegistry.runApplication('page', { rootTag: document.getElementById('root') })
