let open = () => {}

/** Work that nobody sees waits until the first screen stands, or a learner needs it. */
export const firstScreen = new Promise<void>((resolve) => {
  open = resolve
})

export const endFirstScreen = (): void => open()
