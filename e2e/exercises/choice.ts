import type { Entries } from './Entry'

export const choice: Entries = {
  1: {
    load: async () => (await import('#/exercises/choice/MultipleChoiceWordChooseImage')).MultipleChoiceWordChooseImage,
  },
  introduction: {
    load: async () => (await import('#/exercises/choice/MultipleChoiceWordChooseImage')).MultipleChoiceWordChooseImage,
    props: { isIntroduction: true },
  },
  2: {
    load: async () => (await import('#/exercises/choice/MultipleChoiceImageChooseWord')).MultipleChoiceImageChooseWord,
  },
  3: {
    load: async () =>
      (await import('#/exercises/choice/MultipleChoiceAudioChooseImage')).MultipleChoiceAudioChooseImage,
  },
  4: {
    load: async () =>
      (await import('#/exercises/choice/MultipleChoiceImageChooseSound')).MultipleChoiceImageChooseSound,
  },
  5: {
    load: async () => (await import('#/exercises/choice/MultipleChoiceAudioChooseWord')).MultipleChoiceAudioChooseWord,
  },
  13: {
    load: async () =>
      (await import('#/exercises/choice/MultipleChoiceTranslationChooseWord')).MultipleChoiceTranslationChooseWord,
  },
  14: {
    load: async () =>
      (await import('#/exercises/choice/MultipleChoiceWordChooseTranslation')).MultipleChoiceWordChooseTranslation,
  },
  16: {
    load: async () => (await import('#/exercises/choice/MonoLingualMCAudioChooseImage')).MonoLingualMCAudioChooseImage,
  },
  18: {
    load: async () => (await import('#/exercises/choice/MonoLingualMCWordChooseImage')).MonoLingualMCWordChooseImage,
  },
  19: {
    load: async () => (await import('#/exercises/choice/MonoLingualMCImageChooseWord')).MonoLingualMCImageChooseWord,
  },
  7: { load: async () => (await import('#/exercises/choice/TranslationAudio')).TranslationAudio },
  8: { load: async () => (await import('#/exercises/choice/TranslationImageAudio')).TranslationImageAudio },
  9: { load: async () => (await import('#/exercises/choice/TranslationImage')).TranslationImage },
  10: { load: async () => (await import('#/exercises/choice/TranslationSentence')).TranslationSentence },
  15: { load: async () => (await import('#/exercises/choice/WriteWord')).WriteWord },
  21: {
    load: async () =>
      (await import('#/exercises/choice/WriteWordMonolingualWordAndImage')).WriteWordMonolingualWordAndImage,
  },
  22: {
    load: async () =>
      (await import('#/exercises/choice/WriteWordMonolingualAudioAndImage')).WriteWordMonolingualAudioAndImage,
  },
  23: {
    load: async () =>
      (await import('#/exercises/choice/WriteWordSentenceMonolingualAudioImage'))
        .WriteWordSentenceMonolingualAudioImage,
  },
}
