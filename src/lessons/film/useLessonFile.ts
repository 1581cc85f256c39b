import { useEffect, useRef, useState } from 'react'
import { useStore } from '#/core/useStore'
import { isConnected } from '#/platform/connectivity'
import type { TextKey } from '#/texts/texts'
import { reasonOf } from '#/ui/popups/showFailure'
import { useReconnection } from '#/ui/useReconnection'

/** The text that tells why something couldn't be loaded. */
const failureText = async (error?: unknown): Promise<TextKey> =>
  reasonOf(error, (await isConnected()) ? undefined : 'ALERT__NO_CONNECTION_MESSAGE')

interface Loading<File> {
  load: () => Promise<File>
  /** What the log calls a failure. */
  warningId: string
  started?: () => void
  finished?: () => void
}

/**
 * Loads a lesson's file from this path. `failure` is the text that tells why that failed; another try begins by `retry`, or
 * as soon as a lost connection is back.
 */
export function useLessonFile<File>(path: string | undefined, loading: Loading<File>) {
  const { logger } = useStore()
  const [file, setFile] = useState<File>()
  const [failure, setFailure] = useState<TextKey>()
  const [attempt, setAttempt] = useState(0)
  const latest = useRef({ loading, file })
  latest.current = { loading, file }

  // biome-ignore lint/correctness/useExhaustiveDependencies: another path or attempt loads again
  useEffect(() => {
    let isWanted = true
    const { load, warningId, started } = latest.current.loading
    setFile(undefined)
    setFailure(undefined)
    started?.()
    load().then(
      (loaded) => {
        if (!isWanted) return
        setFile(loaded)
        latest.current.loading.finished?.()
      },
      async (error) => {
        logger.logWarning(error, warningId)
        const text = await failureText(error)
        if (isWanted) setFailure(text)
      },
    )
    return () => {
      isWanted = false
    }
  }, [path, attempt, logger])

  const retry = () => setAttempt((number) => number + 1)
  useReconnection(!!failure, retry)

  /** Call it when the loaded file can't be played. */
  async function fail() {
    const text = await failureText()
    // Another try may have begun meanwhile.
    if (latest.current.file === file) setFailure(text)
  }
  return { file, failure, retry, fail }
}
