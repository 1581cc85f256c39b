/** What a window keeps for itself when it is reloaded. */
export interface WindowValues {
  learner: {
    /** On this device. */
    id: number
    /** In the cloud; empty without one. */
    account: string
  }
  /** The one that is open. */
  course: { language: string; title: string }
}

/** A phone has one window, for which the device's own notes do. */
export const readWindowValue = <Key extends keyof WindowValues>(_key: Key): WindowValues[Key] | undefined => undefined

export const storeWindowValue = <Key extends keyof WindowValues>(_key: Key, _value?: WindowValues[Key]): void => {}
