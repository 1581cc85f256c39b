import { hasPermission } from '#/platform/notifications'

/** Some systems refuse to plan what they don't allow. It is planned once they do: the choice is stored. */
export async function planIfAllowed(plan: () => Promise<void>): Promise<void> {
  try {
    await plan()
  } catch (error) {
    if (await hasPermission()) throw error
  }
}
