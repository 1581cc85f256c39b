import { type RefObject, useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { canLogIn } from '#/accounts/canLogIn'
import { DeletionNote } from '#/accounts/DeletionNote'
import { bestEffort } from '#/core/bestEffort'
import { ERROR_IDS } from '#/core/errorIds'
import { navigate } from '#/core/navigationRef'
import type { UserModel } from '#/core/records/UserModel'
import { useStore } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import { DeletingAccount } from '#/profile/settings/DeletingAccount'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { setCurrentLocale, t } from '#/texts/texts'
import { Button } from '#/ui/buttons/Button'
import { TrikotComponent } from '#/ui/people/TrikotComponent'
import { Icon } from '#/ui/pictures/Icon'
import { showFailure } from '#/ui/popups/showFailure'
import { StyleConstants } from '#/ui/StyleConstants'
import { NATURAL_ALIGN } from '#/ui/texts/FixedText'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { useOnce } from '#/ui/useOnce'

const TEXTS_PATIENCE_MS = 3000

interface Props {
  user: UserModel
  colorPrimary: string
  /** Shared by all who can be chosen: the first tap counts. */
  isChosen: RefObject<boolean>
  start: (user: UserModel) => void
  reloadUsers?: () => void
}

/** One of the people who learn on this device: a tap goes on with them. */
export function UserButton({ user, colorPrimary, isChosen, start, reloadUsers }: Props) {
  const store = useStore()
  const { logger } = store
  const [isDeleting, setDeleting] = useState(false)
  const database = new LocalDatabaseService(logger)

  const activate = async () => {
    if (isChosen.current) return
    isChosen.current = true
    try {
      if (await finishDeletion()) {
        isChosen.current = false
        return
      }
      const activated = await database.activateUser(user)
      await bestEffort(logger, () => setCurrentLocale(activated.getLocale()), TEXTS_PATIENCE_MS)
      start(activated)
    } catch (error) {
      logger.logWarning(error, ERROR_IDS.USERBUTTON_START_WITH_USER_01)
      // Another window may have deleted this learner.
      const users = await database.getUsers().catch(() => [user])
      const isThere = users.some((other) => other.getId() === user.getId())
      showFailure(isThere ? undefined : 'ALERT__ERROR_USER_NOT_FOUND_TITLE', error)
      isChosen.current = false
      reloadUsers?.()
    }
  }

  const remove = async () => {
    try {
      if (await finishDeletion()) return
      const { forgetUser } = await import('#/accounts/forgetUser')
      await forgetUser(user, logger)
      reloadUsers?.()
    } catch (error) {
      logger.logWarning(error, ERROR_IDS.USERBUTTON_START_WITH_USER_03)
    }
  }

  /** Deletes the account, too. An anonymous one would be lost without the device. */
  const removeForGood = async () => {
    const showBusy = (isBusy: boolean) => {
      setDeleting(isBusy)
      if (!isBusy) reloadUsers?.()
    }
    showBusy(true)
    try {
      const { deleteAccount } = await import('#/profile/settings/deleteAccount')
      await deleteAccount(store, { navigate }, showBusy, user)
    } catch (error) {
      logger.logWarning(error, ERROR_IDS.USERBUTTON_START_WITH_USER_03)
      showFailure(undefined, error)
      showBusy(false)
    }
  }

  /** Finishes a deletion that has broken off. Returns whether there was one. */
  const finishDeletion = async () => {
    const isOpen = await DeletionNote.exists(user)
    if (isOpen) await removeForGood()
    return isOpen
  }
  useOnce(() => void finishDeletion().catch((error) => logger.logWarning(error)))

  const askToRemove = () => {
    const [title, message, onPress] = canLogIn(user)
      ? [t('ALERT__DELETE_USER_TITLE'), t('ALERT__DELETE_USER_MESSAGE'), remove]
      : [t('WARNING_ACCOUNT_DELETION__TITLE'), t('WARNING_ACCOUNT_DELETION__TEXT'), removeForGood]
    alert(title, message, [
      { text: t('GLOBAL__CANCEL'), style: 'cancel' },
      { text: t('GLOBAL__DELETE'), onPress, style: 'destructive' },
    ])
  }

  return (
    <View style={styles.row}>
      <Button onPress={activate} containerStyle={styles.frame} style={styles.face}>
        <View style={styles.avatarArea}>
          <View style={[styles.ring, { borderColor: colorPrimary }]}>
            <TrikotComponent
              character={user.getCharacter()}
              size="Large"
              userSponsorId={0}
              resizeMode="contain"
              gender={user.getGender()}
              style={styles.avatar}
            />
          </View>
        </View>
        <HeadingSmall text={user.getName()} numberOfLines={2} style={styles.name} />
      </Button>
      <Pressable
        role="button"
        aria-label={`${t('GLOBAL__DELETE')} ${user.getName()}`}
        onPress={askToRemove}
        style={({ pressed }) => [styles.bin, pressed && { opacity: 0.4 }]}
      >
        <Icon name="bin" size={24} color={COLORS.GRAY_300} />
      </Pressable>
      {isDeleting && <DeletingAccount />}
    </View>
  )
}

const { COLORS, BORDER_RADIUS_LARGE, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  row: { alignSelf: 'stretch', marginBottom: PADDING_SMALL },
  frame: {
    height: 100,
    overflow: 'hidden',
    backgroundColor: COLORS.WHITE,
    borderRadius: BORDER_RADIUS_LARGE,
    borderWidth: 1,
    borderBottomWidth: 2,
    borderColor: COLORS.LIGHT_GREY_2,
  },
  face: { justifyContent: 'flex-start' },
  avatarArea: { width: 100, height: 100, alignItems: 'center', justifyContent: 'center' },
  ring: { width: 60, height: 60, borderRadius: 30, borderWidth: 1, overflow: 'hidden', backgroundColor: COLORS.WHITE },
  avatar: { width: 58, height: 58 },
  /** Beside the avatar, also when the app is read in another direction. */
  name: { flex: 1, marginEnd: 48, textAlign: NATURAL_ALIGN },
  bin: {
    position: 'absolute',
    bottom: 0,
    end: 0,
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
  },
})
