import { useRef, useState } from 'react'

export const SLOTS = ['primary', 'secondary', 'tertiary', 'fourth'] as const
export type Slot = (typeof SLOTS)[number]
export type ButtonKind = 'flat' | 'secondary' | 'primary'

/** Gets what was typed into the popup's feedback field. */
type Callback = (typedText: string) => unknown

type ForSlots<Slots extends Slot, Suffix extends string, Value> = { [S in Slots as `${S}${Suffix}`]?: Value }

/** A slot's button shows when its text is given. */
export type PopupButtonProps = ForSlots<Slot, 'ButtonText', string> &
  ForSlots<Exclude<Slot, 'primary'>, 'ButtonStyle', ButtonKind> &
  /** Awaited; the popup stays when it fails. */
  ForSlots<Slot, 'ButtonBeforeClose', Callback> &
  /** Runs as the popup starts to leave, not after it. */
  ForSlots<Slot, 'ButtonAfterClose', Callback> & {
    blockBackNavigationPrimary?: boolean
    blockBackNavigationSecondary?: boolean
    /** How many buttons, counted from the first, take the primary colour. */
    primaryColoredButton?: number
  }

interface Popup {
  props: PopupButtonProps
  typedText: string
  /** The slots whose callbacks close the popup themselves. */
  staysOpen: Partial<Record<Slot, boolean>>
  isLeaving: () => boolean
  close: () => void
}

/** A press that takes longer disables the buttons. */
const BUSY_AFTER_MS = 200

/** What a press of each button does. A press while another one is still being handled is ignored. */
export function usePopupButtons({ props, typedText, staysOpen, isLeaving, close }: Popup) {
  const busy = useRef(false)
  const [isBusy, setIsBusy] = useState(false)
  const text = useRef(typedText)
  text.current = typedText

  const press = async (slot: Slot) => {
    if (busy.current || isLeaving()) return
    busy.current = true
    const timer = setTimeout(() => setIsBusy(true), BUSY_AFTER_MS)
    try {
      await props[`${slot}ButtonBeforeClose`]?.(text.current)
      setTimeout(() => props[`${slot}ButtonAfterClose`]?.(text.current))
      if (!staysOpen[slot]) close()
    } catch (error) {
      console.warn(`The ${slot} button of a popup failed.`, error)
    } finally {
      clearTimeout(timer)
      busy.current = false
      setIsBusy(false)
    }
  }
  return { press, isBusy }
}
