// Every animation in the app's own player, as large as the app shows it: animations.html, or animations.html?success
import { AppRegistry, ScrollView, Text, View } from 'react-native'
import { AppFrame } from '#/ui/layout/AppFrame'
import { Animation, type AnimationSource } from '#/ui/pictures/Animation'

/**
 * Each entry's name serves as the filter value, the label above the picture and the React key, so
 * names have to be unique. The second item is a function, so building this list imports no JSON;
 * an `import()` starts when its function is called. The fifth item is optional and falls back to
 * '#fff' where the list is mapped; 'invitation' sets a dark, partly transparent ground instead.
 */
const animations: [name: string, load: AnimationSource, width: number, height: number, ground?: string][] = [
  ['loading', () => import('../../assets/animations/loading.json'), 150, 100],
  ['searchingOpponent', () => import('../../assets/animations/searchingOpponent.json'), 120, 120],
  ['notificationTraining', () => import('../../assets/animations/notificationTraining.json'), 120, 120],
  ['invitation', () => import('../../assets/animations/invitation.json'), 117, 117, '#000000e6'],
  ['success', () => import('../../assets/animations/success.json'), 300, 300],
  ['loaded', () => import('../../assets/animations/loaded.json'), 358, 150],
  ['busy', () => import('../../assets/animations/busy.json'), 374, 187],
  ['test', () => import('../../assets/animations/test.json'), 200, 200],
  ['promotion', () => import('../../assets/animations/promotion.json'), 342, 270],
  ['welcome', () => import('../../assets/animations/welcome.json'), 390, 390],
  ['fireworks', () => import('../../assets/animations/fireworks.json'), 300, 300],
  ['cloudDownload', () => import('../../assets/animations/cloudDownload.json'), 104, 104],
  ['decoration', () => import('../../assets/animations/decoration.json'), 390, 700],
]

/**
 * Drops the leading '?', so `?success` gives 'success'. Without a query nothing is filtered out.
 * The whole rest of the query is compared with the name, so a further parameter behind it would
 * match no entry.
 */
const wanted = location.search.slice(1)

AppRegistry.registerComponent('page', () => () => (
  <AppFrame>
    <ScrollView contentContainerStyle={{ flexDirection: 'row', flexWrap: 'wrap' }}>
      {animations
        .filter(([name]) => !wanted || name === wanted)
        .map(([name, source, width, height, backgroundColor = '#fff']) => (
          <View key={name} style={{ padding: 4 }}>
            <Text>{name}</Text>
            <Animation source={source} loop style={{ width, height, backgroundColor }} />
          </View>
        ))}
    </ScrollView>
  </AppFrame>
))
// `runApplication` finds the page by the key 'page', so `registerComponent` has to come first.
AppRegistry.runApplication('page', { rootTag: document.getElementById('root') })
