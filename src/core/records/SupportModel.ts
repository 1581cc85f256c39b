import { defineFields, field } from '../record'

const Fields = defineFields(
  'set',
  field('userId', 'UserId', ''),
  field('supportId', 'SupportId', ''),
  field('email', 'Email', ''),
  field('message', 'Message', ''),
  field('versionNumber', 'VersionNumber', 1),
  field('sponsorVersion', 'SponsorVersion', 1),
  field('courseCatalogueVersion', 'CourseCatalogueVersion', 1),
  field('locale', 'Locale', ''),
)

/** A message to the app's support, with the versions that its sender has. */
export class SupportModel extends Fields {
  static createFromObject(row: object) {
    return SupportModel._createFromRow(row)
  }

  static createFromObjectMultiple(rows: readonly object[]) {
    return rows.map(SupportModel.createFromObject)
  }

  static serialize(request: SupportModel) {
    return SupportModel._createRow(request)
  }

  /** As the cloud keeps it, under the support id. */
  static serializeWithoutSupportId(request: SupportModel) {
    const { SupportId, ...row } = SupportModel.serialize(request)
    return row
  }

  static serializeMultiple(requests: readonly SupportModel[]) {
    return requests.map(SupportModel.serialize)
  }

  static serializeWithoutIdMultiple(requests: readonly SupportModel[]) {
    return requests.map(SupportModel.serializeWithoutSupportId)
  }
}
