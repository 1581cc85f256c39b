import { useEffect, useState } from 'react'
import { Loading } from './Loading'

interface Props {
  text: string
  /** Most waits are over before anybody could read about them, and the view's animation would only make them longer. */
  patience: number
}

export function Waiting({ text, patience }: Props) {
  const [isLong, setIsLong] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setIsLong(true), patience)
    return () => clearTimeout(timer)
  }, [patience])
  return isLong && <Loading loadingText={text} />
}
