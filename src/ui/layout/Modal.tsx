import { type ModalProps, Modal as SystemModal } from 'react-native'
import { AppArea } from '../windowMetrics'

/** It lies over the whole window. What it shows has the app's size and place. */
export const Modal = ({ children, ...props }: ModalProps) => (
  <SystemModal {...props}>
    <AppArea>{children}</AppArea>
  </SystemModal>
)
