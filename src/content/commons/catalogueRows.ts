import { type CatalogueDocument, TargetLanguageModel } from '#/core/records/TargetLanguageModel'

/** Whether a course can be offered: one with a version between 0 and 1 is still being made. */
const isReady = ({ language, title, available, version }: CatalogueDocument) =>
  Boolean(language && title && Array.isArray(available) && (!version || version >= 1))

/** The rows of the device's catalogue for what the cloud, or the seed, holds of it. */
export const catalogueRows = (documents: readonly CatalogueDocument[]) =>
  TargetLanguageModel.createObjectFromServerObjectMultiple(documents.filter(isReady))
