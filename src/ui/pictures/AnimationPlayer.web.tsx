import { type DotLottieWorker, DotLottieWorkerReact, setWasmUrl } from '@lottiefiles/dotlottie-react'
import { useEffect, useState } from 'react'

interface Props {
  source: object
  loop: boolean
  onFinish?: () => void
}

// Whole, since the worker has no address of its own to complete it with.
setWasmUrl(new URL('/dotlottie-player.wasm', window.location.href).href)

export function AnimationPlayer({ source, loop, onFinish }: Props) {
  const [player, setPlayer] = useState<DotLottieWorker | null>(null)

  useEffect(() => {
    if (!player || !onFinish) return
    player.addEventListener('complete', onFinish)
    return () => player.removeEventListener('complete', onFinish)
  }, [player, onFinish])

  return (
    <DotLottieWorkerReact
      autoplay
      loop={loop}
      data={source as Record<string, unknown>}
      dotLottieRefCallback={setPlayer}
    />
  )
}
