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
}
