import { type Localized, localized } from '#/texts/localized'
import { defineFields, field } from '../record'
import { isRecord } from '../untrusted'

export interface MilestoneTrigger {
  type: 'duzuduver' | 'training' | 'url' | 'urlWithUserInfo' | 'sequence' | 'ticker'
  text: Localized
  value?: string
}

export interface MilestoneCalculation {
  key: string
  type: 'add' | 'sub' | 'mul' | 'div'
  valone: string | number
  valtwo: string | number
}

/** A milestone as the cloud describes it. */
export interface MilestoneDocument {
  milestoneId: number | string
  groupId?: number
  course?: { language: string; title: string }
  sponsorId?: number | string
  milestone: { type: string; target: Record<string, string | number> }
  action: string
  data: {
    title: Localized
    text: Localized
    image: string
    trigger: MilestoneTrigger[]
    calc: MilestoneCalculation[]
    /** Storage paths by resolution, as in a video lesson. */
    videoPath: Readonly<Record<string, string>> | ''
  }
  hideMe?: boolean
}

/** A milestone has no defaults: missing fields stay unset. */
const unset = <Value>() => undefined as Value

/** The cloud leaves holes in a list for removed items, and returns a map by position when there are many. */
const withoutHoles = <Item>(stored: Item[]): Item[] => stored && Object.values(stored).filter(isRecord)

const Fields = defineFields(
  '',
  field('milestoneId', 'MilestoneId', unset<number | string>),
  field('groupId', 'GroupId', unset<number>),
  field('courseLanguage', 'CourseLanguage', unset<string>),
  field('courseTitle', 'CourseTitle', unset<string>),
  field('sponsorId', 'SponsorId', unset<number | string>),
  field('milestoneType', 'MilestoneType', unset<string>),
  field('milestoneTarget', 'MilestoneTarget', unset<Record<string, string | number>>),
  field('action', 'Action', unset<string>),
  field('dataTitle', 'DataTitle', unset<Localized>),
  field('dataText', 'DataText', unset<Localized>),
  field('dataImage', 'DataImage', unset<string>),
  { ...field('dataTrigger', 'DataTrigger', unset<MilestoneTrigger[]>), parse: withoutHoles<MilestoneTrigger> },
  { ...field('dataCalc', 'DataCalc', unset<MilestoneCalculation[]>), parse: withoutHoles<MilestoneCalculation> },
  field('videoPath', 'VideoPath', unset<MilestoneDocument['data']['videoPath']>),
  field('hideMe', 'HideMe', unset<boolean>),
)

export const calculations: Record<string, (one: number, other: number) => number> = {
  add: (one, other) => one + other,
  sub: (one, other) => one - other,
  mul: (one, other) => one * other,
  div: (one, other) => one / other,
}

/** A goal that users reach, and what the app shows them then. */
export class MilestoneModel extends Fields {
  getLocaledDataTitle() {
    return localized(this.getDataTitle())
  }

  getLocaledDataText() {
    return localized(this.getDataText())
  }

  getDefaultDataText() {
    return localized(this.getDataText(), 'default')
  }

  static _createStub(milestoneId: number | string) {
    return MilestoneModel._createFromRow({ MilestoneId: milestoneId })
  }

  static _createFromParams(...values: Parameters<typeof Fields.createFromParams>) {
    return MilestoneModel.createFromParams(...values)
  }

  static createFromObject({ milestoneId, course, milestone, action, data, ...others }: MilestoneDocument) {
    const row: ReturnType<typeof Fields._createRow> = {
      MilestoneId: milestoneId,
      GroupId: others.groupId || 0,
      CourseLanguage: course?.language ?? '',
      CourseTitle: course?.title ?? '',
      SponsorId: others.sponsorId || 0,
      MilestoneType: milestone.type,
      MilestoneTarget: milestone.target,
      Action: action,
      DataTitle: data.title,
      DataText: data.text,
      DataImage: data.image,
      DataTrigger: data.trigger,
      DataCalc: data.calc,
      VideoPath: data.videoPath,
      HideMe: others.hideMe || false,
    }
    return MilestoneModel._createFromRow(row)
  }

  static createFromObjectMultiple(documents?: readonly MilestoneDocument[] | null) {
    return Array.isArray(documents) ? documents.map(MilestoneModel.createFromObject) : []
  }

  static createFromDbObject(row: object) {
    return MilestoneModel._createFromRow(row)
  }

  static createFromDbObjectMultiple(rows: readonly object[]) {
    return rows.map(MilestoneModel.createFromDbObject)
  }

  static serialize(milestone: MilestoneModel) {
    return MilestoneModel._createRow(milestone)
  }

  static serializeMultiple(milestones: readonly MilestoneModel[]) {
    return milestones.map(MilestoneModel.serialize)
  }
}
