import { useEffect, useState } from 'react'
import { Loading } from './Loading'

interface Props {
  text: string
  /** In ms, before the view shows. Most waits are shorter, and its animation would only prolong them. */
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
