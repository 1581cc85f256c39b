import { addressOf } from '#/platform/files'
import { type Localized, localized } from '#/texts/localized'
import { AppConfig } from '../AppConfig'
import { defineFields, field, optional } from '../record'

/** A course as the catalogue's local table holds it. */
export interface CatalogueRow {
  available: string[]
  feldor: boolean
  category: string
  community: boolean
  copyright: string | Localized
  description: Localized
  image: string
  items: number
  language: string
  lastModified: number
  manualWordsSelection: boolean
  ordering: number
  privacyPolicy: Localized
  publisherLogo: string
  size: string
  subtopicImages: boolean
  subtopics: boolean
  termsConditions: Localized
  title: string
  topicImages: boolean
  topics: boolean
  version: number
  videoFullscreen: boolean
  videoURI: string
  monoLingual: boolean
}

/** A course as the cloud describes it, with the addresses of its video by resolution. */
export type CatalogueDocument = Partial<Omit<CatalogueRow, 'videoURI'>> & {
  videoURI?: Readonly<Record<string, string>> | string | null
}

interface PictureDownloader {
  downloadFileIfAvailable(path: string): Promise<unknown>
}

const noText = (): Localized => ({ default: '' })
const flag = <Name extends string>(name: Name) => field(name, name, false)
const text = <Name extends string>(name: Name) => field(name, name, '')

const Fields = defineFields(
  '',
  field('available', 'available', () => [] as string[]),
  { ...flag('feldor'), getter: 'is' },
  text('category'),
  { ...flag('community'), getter: 'is' },
  field('copyright', 'copyright', '' as string | Localized),
  { ...field('description', 'description', noText), getter: '_get' },
  text('image'),
  field('items', 'items', 0),
  text('language'),
  field('lastModified', 'lastModified', 0),
  field('ordering', 'ordering', 1000),
  { ...field('privacyPolicy', 'privacyPolicy', noText), getter: '_get' },
  text('publisherLogo'),
  text('size'),
  flag('subtopicImages'),
  flag('subtopics'),
  { ...field('termsConditions', 'termsConditions', noText), getter: '_get' },
  text('title'),
  flag('topicImages'),
  flag('topics'),
  field('version', 'version', 0),
  flag('videoFullscreen'),
  text('videoURI'),
  optional('manualWordsSelection', 'manualWordsSelection', false),
  optional('monoLingual', 'monoLingual', false),
)

function normalized(course: Partial<Omit<CatalogueRow, 'videoURI'>>, videoURI: string | undefined): CatalogueRow {
  return {
    available: course.available as string[],
    feldor: Boolean(course.feldor),
    category: course.category || '',
    community: Boolean(course.community),
    copyright: course.copyright || '',
    description: course.description || noText(),
    image: course.image || '',
    items: course.items || 0,
    language: course.language as string,
    lastModified: course.lastModified as number,
    manualWordsSelection: Boolean(course.manualWordsSelection),
    ordering: course.ordering || 1000,
    privacyPolicy: course.privacyPolicy || noText(),
    publisherLogo: course.publisherLogo || '',
    size: course.size || '',
    subtopicImages: Boolean(course.subtopicImages),
    subtopics: Boolean(course.subtopics),
    termsConditions: course.termsConditions || noText(),
    title: course.title as string,
    topicImages: Boolean(course.topicImages),
    topics: Boolean(course.topics),
    version: course.version || 0,
    videoFullscreen: Boolean(course.videoFullscreen),
    videoURI: videoURI || '',
    monoLingual: Boolean(course.monoLingual),
  }
}

async function localPath(picture: string, downloader: PictureDownloader) {
  await downloader.downloadFileIfAvailable(picture)
  return addressOf(`targetLanguagesNew/${picture}`)
}

/** A course of the catalogue that all users share. */
export class TargetLanguageModel extends Fields {
  /** Whether new users can take the course. Withdrawn ones stay for their present users. */
  isOffered() {
    return !!this.getAvailable()?.length
  }

  getDescription(code = 'default') {
    return localized(this._getDescription(), code)
  }

  getPrivacyPolicy(code = 'default') {
    return localized(this._getPrivacyPolicy(), code)
  }

  getTermsConditions(code = 'default') {
    return localized(this._getTermsConditions(), code)
  }

  /** Where the picture lies on this device, also when it couldn't be fetched. */
  getLocalImagePath(downloader: PictureDownloader) {
    return localPath(this.getImage(), downloader)
  }

  async getLocalPublisherLogoPath(downloader: PictureDownloader) {
    const logo = this.getPublisherLogo()
    return logo ? localPath(logo, downloader) : ''
  }

  static _createFromParams(...values: Parameters<typeof Fields.createFromParams>) {
    return TargetLanguageModel.createFromParams(...values)
  }

  static createFromObject(row: Partial<CatalogueRow>) {
    return TargetLanguageModel._createFromRow(normalized(row, row.videoURI))
  }

  static createFromObjectMultiple(rows: readonly Partial<CatalogueRow>[]) {
    return rows.map(TargetLanguageModel.createFromObject)
  }

  /** The row for a document of the cloud. It keeps one address of the video and nothing that a row doesn't name. */
  static createObjectFromServerObject(document: CatalogueDocument) {
    const videos = typeof document.videoURI === 'object' ? document.videoURI : undefined
    return normalized(document, videos?.[AppConfig.DEFAULT_VIDEO_RESOLUTION] || videos?.default)
  }

  static createObjectFromServerObjectMultiple(documents: readonly CatalogueDocument[]) {
    return documents.map(TargetLanguageModel.createObjectFromServerObject)
  }

  static createFromServerObject(document: CatalogueDocument) {
    return TargetLanguageModel.createFromObject(TargetLanguageModel.createObjectFromServerObject(document))
  }

  static createFromServerObjectMultiple(documents: readonly CatalogueDocument[]) {
    return documents.map(TargetLanguageModel.createFromServerObject)
  }
}
