import { DotLottieWorker } from '@lottiefiles/dotlottie-web'
import { useEffect, useRef } from 'react'

interface Props {
  source: object
  loop: boolean
}

// An absolute address, since the worker can't resolve a relative one.
DotLottieWorker.setWasmUrl(new URL('/dotlottie-player.wasm', window.location.href).href)

export function AnimationPlayer({ source, loop }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null)

  useEffect(() => {
    const data = source as Record<string, unknown>
    let player: DotLottieWorker
    try {
      player = new DotLottieWorker({ autoplay: true, loop, data, canvas: canvas.current as HTMLCanvasElement })
    } catch (error) {
      // Some browsers refuse the worker: the screen does without its decoration.
      return console.warn('An animation could not be shown.', error)
    }
    let isGone = false
    // A player can't be destroyed before it is ready.
    player.addEventListener('ready', () => void (isGone && player.destroy()))
    return () => {
      isGone = true
      void player.destroy()
    }
  }, [source, loop])

  return <canvas ref={canvas} style={{ display: 'block', width: '100%', height: '100%' }} />
}
