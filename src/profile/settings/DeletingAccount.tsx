import { t } from '#/texts/texts'
import { Modal } from '#/ui/layout/Modal'
import { Loading } from '#/ui/progress/Loading'

/** Over everything, the tabs too: a deletion can't be left. */
export const DeletingAccount = () => (
  <Modal onRequestClose={() => {}}>
    <Loading loadingText={t('MESSAGE__DELETING_ACCOUNT')} />
  </Modal>
)
