interface Recognition {
  lang: string
  onresult: (event: { results: { transcript: string }[][] }) => void
  onend: () => void
  start(): void
  abort(): void
}

const { SpeechRecognition, webkitSpeechRecognition } = globalThis as {
  SpeechRecognition?: new () => Recognition
  webkitSpeechRecognition?: new () => Recognition
}
const Recognizer = SpeechRecognition ?? webkitSpeechRecognition

let running: Recognition | undefined

export const isAvailable = (): boolean => Recognizer !== undefined

export async function recognize(localeTag?: string): Promise<string> {
  if (!Recognizer) throw new Error('This browser doesn’t recognise speech')
  const recognition = new Recognizer()
  if (localeTag) recognition.lang = localeTag
  running = recognition
  return new Promise((resolve) => {
    let heard = ''
    recognition.onresult = ({ results }) => {
      heard = results[0][0].transcript
    }
    recognition.onend = () => resolve(heard)
    recognition.start()
  })
}

export const cancel = (): void => running?.abort()
