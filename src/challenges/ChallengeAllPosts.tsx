import { useState } from 'react'
import { FlatList, StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { StyleConstants } from '#/ui/StyleConstants'
import { ChallengePost } from './ChallengePost'
import { releasedPosts } from './standings'
import { useChallenges } from './useChallenges'

const PAGE = 10

/** All news of the active challenge that are out, the newest first. */
export function ChallengeAllPosts({ navigation, route }: ScreenProps<'ChallengeAllPosts'>) {
  const { onPostLinkPressed } = route.params
  const colorPrimary = useStore((store) => store.colorPrimary)
  const { activeChallenge } = useChallenges()
  // New posts wait for the next visit.
  const [posts] = useState(() => releasedPosts(activeChallenge))
  return (
    <View style={styles.screen}>
      <Header title={t('ALL_POSTS')} backgroundColor={colorPrimary} onBack={() => goBackFrom({ navigation, route })} />
      <FlatList
        data={posts}
        initialNumToRender={PAGE}
        keyExtractor={({ id }) => id}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.list}
        renderItem={({ item }) => <ChallengePost post={item} onPostLinkPressed={onPostLinkPressed} />}
      />
    </View>
  )
}

const { COLORS, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  list: { alignItems: 'center', gap: 2 * PADDING_MEDIUM, paddingVertical: PADDING_MEDIUM },
})
