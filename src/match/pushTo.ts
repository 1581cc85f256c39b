import type { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { loadTable, type TextKey, type TextValues, t } from '#/texts/texts'

/** Sends a push to all devices of another player, in that player's language. */
export async function pushTo(
  cloud: FirebaseDatabaseService,
  playerId: string,
  title: TextKey,
  text: TextKey,
  values: TextValues,
): Promise<void> {
  const { tokens, locale } = await cloud.getNotificationTokens(playerId)
  if (!tokens?.length) return
  const language = locale ?? 'default'
  await loadTable(language)
  for (const token of tokens)
    void cloud.sendNotificationNoEvent(t(title, {}, language), t(text, values, language), token)
}
