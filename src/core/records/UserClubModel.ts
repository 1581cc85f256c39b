import { defineFields, field } from '../record'

const Fields = defineFields('set', field('clubId', 'ClubId', ''), field('name', 'Name', ''), field('inCL', 'InCL', 0), {
  ...field('score', 'Score', 0),
  show: (score: number) => score ?? 0,
})

/** A club of the user. `inCL` is when the user joined the club's monthly challenge league, or 0. */
export class UserClubModel extends Fields {
  static createFromObject(row: object) {
    return UserClubModel._createFromRow(row)
  }

  static createFromObjectArray(rows: readonly (object | null | undefined)[]) {
    return rows.filter((row) => row != null).map((row) => UserClubModel.createFromObject(row))
  }

  /** From the cloud's map of clubs by id. */
  static createFromObjectMultiple(clubs?: Readonly<Record<string, object | null>> | null) {
    return UserClubModel.createFromObjectArray(
      Object.entries(clubs ?? {}).map(([ClubId, club]) => club && { ...club, ClubId }),
    )
  }

  static serialize(club: UserClubModel) {
    return UserClubModel._createRow(club)
  }

  static serializeMultiple(clubs: readonly UserClubModel[]) {
    return clubs.map(UserClubModel.serialize)
  }

  static serializeMultipleForFirebase(clubs: readonly UserClubModel[]) {
    return Object.fromEntries(
      clubs.map((club) => {
        const { ClubId, ...row } = UserClubModel.serialize(club)
        return [ClubId, row]
      }),
    )
  }
}
