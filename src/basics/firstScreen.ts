let open = () => {}

/** Holds back background work until the first screen stands, or a learner needs that work. */
export const firstScreenShown = new Promise<void>((resolve) => {
  open = resolve
})

export const endFirstScreen = (): void => open()
