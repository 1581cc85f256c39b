/** What a window keeps for itself when it is loaded anew. */
export interface Own {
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
export const readWindowValue = <Key extends keyof Own>(_key: Key): Own[Key] | undefined => undefined

export const storeWindowValue = <Key extends keyof Own>(_key: Key, _value?: Own[Key]): void => {}
