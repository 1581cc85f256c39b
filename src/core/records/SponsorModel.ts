import { getCountry } from '#/platform/device'
import type { Localized } from '#/texts/localized'
import { GLOSSARY_KEYS, type GlossaryKey } from '../glossaryKeys'
import { defineFields, field, filled } from '../record'

export interface SponsorChallenge {
  Key: string
  Name: string
  Rules: string
}
export interface SponsorLink {
  text: string
  url: string
}
export interface SponsorReminder {
  fireInDays: number
  title: string
  content: string
}
export interface SpecialComponent {
  actionKey: string
  name: string
}
export interface PrivacyLink {
  text: string
  urls: string[]
}
export interface Trikot {
  key: string
  path: string
}
export interface Trikots {
  m: Trikot[]
  w: Trikot[]
}

/** The picture files of a sponsor's jerseys, as the cloud and the device keep them. */
export interface TrikotFiles {
  m: string[]
  w: string[]
}

/** A sponsor as the cloud describes it, with the texts of every language. */
export interface SponsorRecord {
  Active?: boolean
  Availables?: string[]
  AvailableDictionaries?: string[]
  Category?: number | string
  Challenge?: SponsorChallenge
  Color?: string
  Countries?: string[]
  CoursesV2?: { Language: string; Title: string }[]
  DescText?: Localized
  ExpirationDate?: number | string
  ImgPath?: string
  ImgPathRanking?: string
  ImgPathMore?: string
  ImgPathLoading?: string
  ImgPathTicker?: string
  LanguageTests?: string[]
  Links?: SponsorLink[]
  Name?: Localized
  PrimaryColor?: string
  PrivacyLink?: { text?: Localized; urls?: Localized<string[]> }
  SpecialComponents?: SpecialComponent[]
  SponsorID?: number | string
  Version?: number | string
  LinkingToT8Classic?: string
  BlockingSponsors?: boolean
  Dict?: string
  Ordering?: Readonly<Record<string, number | undefined>>
  Reminder?: { fireInDays: number; title?: Localized; content?: Localized }[]
  Frequency?: Readonly<Record<string, number | undefined>>
  RecommendedCourses?: string[]
  HasNewChallenge?: boolean
}

const LAST = Number.MAX_VALUE

const noTrikots = (): Trikots => ({ m: [], w: [] })

function valueIn<Value extends string | string[]>(texts: Localized<Value> | undefined, language: string) {
  const own = texts?.[language]
  return own?.length ? own : texts?.default
}

function privacyLinkOf({ PrivacyLink }: SponsorRecord, locale: string): PrivacyLink {
  const language = locale.slice(0, 2)
  return {
    text: valueIn(PrivacyLink?.text, language) ?? '',
    urls: valueIn(PrivacyLink?.urls, language) ?? [],
  }
}

const none = <Value>() => null as Value[] | null

const Fields = defineFields(
  '',
  { ...field('active', 'Active', false), getter: 'is' },
  field('availables', 'Availables', none<string>),
  field('availableDictionaries', 'AvailableDictionaries', () => [] as string[]),
  field('category', 'Category', Number.NaN),
  field('challenge', 'Challenge', undefined as SponsorChallenge | undefined),
  field('color', 'Color', undefined as string | undefined),
  field('countries', 'Countries', none<string>),
  field('courses', 'CoursesV2', none<{ Language: string; Title: string }>),
  field('descText', 'DescText', '' as string | undefined),
  field('expirationDate', 'ExpirationDate', Number.NaN),
  field('imgPath', 'ImgPath', undefined as string | undefined),
  field('imgPathRanking', 'ImgPathRanking', undefined as string | undefined),
  field('imgPathMore', 'ImgPathMore', undefined as string | undefined),
  field('imgPathLoading', 'ImgPathLoading', undefined as string | undefined),
  field('imgPathTicker', 'ImgPathTicker', undefined as string | undefined),
  field('languageTests', 'LanguageTests', none<string>),
  field('links', 'Links', none<SponsorLink>),
  field('name', 'Name', '' as string | undefined),
  field('primaryColor', 'PrimaryColor', undefined as string | undefined),
  { ...field('privacyLink', 'PrivacyLink', (): PrivacyLink => ({ text: '', urls: [] })), setter: '_set' },
  field('specialComponents', 'SpecialComponents', none<SpecialComponent>),
  field('sponsorID', 'SponsorID', Number.NaN),
  { ...field('trikots', 'Trikots', noTrikots), setter: 'set' },
  field('version', 'Version', Number.NaN),
  field('linkingToT8Classic', 'LinkingToT8Classic', ''),
  { ...field('blockingSponsors', 'BlockingSponsors', false), getter: 'is' },
  field('dict', 'Dict', 'active'),
  filled('ordering', 'Ordering', LAST),
  field('reminder', 'Reminder', () => [] as SponsorReminder[]),
  field('frequency', 'Frequency', 1),
  filled('recommendedCourses', 'RecommendedCourses', () => [] as string[]),
  { ...filled('newChallenge', 'HasNewChallenge', false), getter: 'has' },
)

/** A sponsor or company community, with the texts of one interface language. */
export class SponsorModel extends Fields {
  hasDictionary() {
    return this.getDict() !== 'inactive'
  }

  getAvailableGlossaries() {
    const glossaries = this.getSpecialComponents()?.filter(({ actionKey }) =>
      GLOSSARY_KEYS.includes(actionKey as GlossaryKey),
    )
    return glossaries?.length ? glossaries : null
  }

  hasGlossary() {
    return this.getAvailableGlossaries() !== null
  }

  /** `country` orders the sponsors; their frequency goes by the country of the device. */
  static createFromObject(record: SponsorRecord, locale: string, country?: string) {
    const language = locale.slice(0, 2)
    const { Ordering, Frequency } = record
    return SponsorModel.createFromParams(
      record.Active ?? false,
      record.Availables ?? null,
      record.AvailableDictionaries ?? [],
      Number(record.Category ?? Number.NaN),
      record.Challenge,
      record.Color,
      record.Countries ?? null,
      record.CoursesV2 ?? null,
      record.DescText ? valueIn(record.DescText, language) : '',
      Number(record.ExpirationDate ?? Number.NaN),
      record.ImgPath,
      record.ImgPathRanking,
      record.ImgPathMore,
      record.ImgPathLoading,
      record.ImgPathTicker,
      record.LanguageTests ?? null,
      record.Links ?? null,
      record.Name ? valueIn(record.Name, language) : '',
      record.PrimaryColor,
      privacyLinkOf(record, locale),
      record.SpecialComponents ?? null,
      Number(record.SponsorID ?? Number.NaN),
      noTrikots(),
      Number(record.Version ?? Number.NaN),
      record.LinkingToT8Classic ?? '',
      record.BlockingSponsors ?? false,
      record.Dict ?? 'active',
      (country && (Ordering?.[country.toUpperCase()] || Ordering?.default)) || LAST,
      (record.Reminder ?? []).map(({ fireInDays, title, content }) => ({
        fireInDays,
        title: valueIn(title, language) ?? '',
        content: valueIn(content, language) ?? '',
      })),
      Frequency?.[(getCountry() ?? '').toLowerCase()] || Frequency?.default || 1,
      record.RecommendedCourses ?? [],
      record.HasNewChallenge ?? false,
    )
  }

  static createFromObjectMultipleMap(
    records: Readonly<Record<string, SponsorRecord | null | undefined>>,
    locale: string,
    country?: string,
  ) {
    const sponsors: Record<number, SponsorModel> = {}
    for (const record of Object.values(records)) {
      if (record) sponsors[Number(record.SponsorID)] = SponsorModel.createFromObject(record, locale, country)
    }
    return sponsors
  }

  /** Gives the sponsors their privacy notes in another language. */
  static updatePrivacyTermsMap<Sponsors extends Readonly<Record<string, SponsorModel>>>(
    sponsors: Sponsors,
    records: Readonly<Record<string, SponsorRecord | null | undefined>>,
    locale: string,
  ) {
    for (const [id, sponsor] of Object.entries(sponsors)) {
      const record = records[id]
      if (record) sponsor._setPrivacyLink(privacyLinkOf(record, locale))
    }
    return sponsors
  }

  /** Stands for the sponsor until one is chosen. */
  static createDummySponsor() {
    return SponsorModel.createFromParams(
      true,
      null,
      [],
      404,
      undefined,
      '#ffffff',
      [],
      [],
      '',
      0,
      '',
      '',
      '',
      '',
      '',
      [],
      [],
      'Dummy Sponsor',
      '#64d950',
      { text: '', urls: [] },
      null,
      -1,
      noTrikots(),
      0,
      '',
      false,
      'inactive',
      LAST,
      [],
      1,
      [],
      false,
    )
  }

  /** What the cloud keeps of the sponsor that a user chose. */
  static serializeForFirebaseUser(sponsor: SponsorModel) {
    return { SponsorID: sponsor.getSponsorID() }
  }
}
