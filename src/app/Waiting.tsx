import { useEffect, useState } from 'react'
import { Loading } from '#/ui/Loading'

const PATIENCE_MS = 300

/** Most waits of the start are over before anybody could read about them. */
export function Waiting({ text }: { text: string }) {
  const [isLong, setIsLong] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setIsLong(true), PATIENCE_MS)
    return () => clearTimeout(timer)
  }, [])
  return isLong && <Loading loadingText={text} />
}
