import brand from '#/basics/brand.json'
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

type SponsorRow = ReturnType<typeof Fields._createRow>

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
    const row: SponsorRow = {
      Active: record.Active ?? false,
      Availables: record.Availables ?? null,
      AvailableDictionaries: record.AvailableDictionaries ?? [],
      Category: Number(record.Category ?? Number.NaN),
      Challenge: record.Challenge,
      Color: record.Color,
      Countries: record.Countries ?? null,
      CoursesV2: record.CoursesV2 ?? null,
      DescText: record.DescText ? valueIn(record.DescText, language) : '',
      ExpirationDate: Number(record.ExpirationDate ?? Number.NaN),
      ImgPath: record.ImgPath,
      ImgPathRanking: record.ImgPathRanking,
      ImgPathMore: record.ImgPathMore,
      ImgPathLoading: record.ImgPathLoading,
      ImgPathTicker: record.ImgPathTicker,
      LanguageTests: record.LanguageTests ?? null,
      Links: record.Links ?? null,
      Name: record.Name ? valueIn(record.Name, language) : '',
      PrimaryColor: record.PrimaryColor,
      PrivacyLink: privacyLinkOf(record, locale),
      SpecialComponents: record.SpecialComponents ?? null,
      SponsorID: Number(record.SponsorID ?? Number.NaN),
      Trikots: noTrikots(),
      Version: Number(record.Version ?? Number.NaN),
      LinkingToT8Classic: record.LinkingToT8Classic ?? '',
      BlockingSponsors: record.BlockingSponsors ?? false,
      Dict: record.Dict ?? 'active',
      Ordering: (country && (Ordering?.[country.toUpperCase()] || Ordering?.default)) || LAST,
      Reminder: (record.Reminder ?? []).map(({ fireInDays, title, content }) => ({
        fireInDays,
        title: valueIn(title, language) ?? '',
        content: valueIn(content, language) ?? '',
      })),
      Frequency: Frequency?.[(getCountry() ?? '').toLowerCase()] || Frequency?.default || 1,
      RecommendedCourses: record.RecommendedCourses ?? [],
      HasNewChallenge: record.HasNewChallenge ?? false,
    }
    return SponsorModel._createFromRow(row)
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

  /** Sets the sponsors' privacy links for another language. */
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
    const row: SponsorRow = {
      Active: true,
      Availables: null,
      AvailableDictionaries: [],
      Category: 404,
      Challenge: undefined,
      Color: '#ffffff',
      Countries: [],
      CoursesV2: [],
      DescText: '',
      ExpirationDate: 0,
      ImgPath: '',
      ImgPathRanking: '',
      ImgPathMore: '',
      ImgPathLoading: '',
      ImgPathTicker: '',
      LanguageTests: [],
      Links: [],
      Name: 'Dummy Sponsor',
      PrimaryColor: brand.quorvo.color,
      PrivacyLink: { text: '', urls: [] },
      SpecialComponents: null,
      SponsorID: -1,
      Trikots: noTrikots(),
      Version: 0,
      LinkingToT8Classic: '',
      BlockingSponsors: false,
      Dict: 'inactive',
      Ordering: LAST,
      Reminder: [],
      Frequency: 1,
      RecommendedCourses: [],
      HasNewChallenge: false,
    }
    return SponsorModel._createFromRow(row)
  }

  /** What the cloud keeps of the sponsor that a user chose. */
  static serializeForFirebaseUser(sponsor: SponsorModel) {
    return { SponsorID: sponsor.getSponsorID() }
  }
}
