import { defineRecord, field } from '../record'
import { CourseModel } from './CourseModel'

/** A league of the user. Only one that is limited to some courses holds courses. */
export class LeagueModel extends defineRecord(
  field('id', 'ID', 1),
  field('leagueId', 'LeagueId', ''),
  field('shortIdentifier', 'ShortIdentifier', ''),
  field('name', 'Name', ''),
  field('icon', 'Icon', 1),
  field('isCreator', 'IsCreator', false),
  field('hasCourseRestrictions', 'HasCourseRestrictions', false),
  field('canEveryoneInvite', 'CanEveryoneInvite', false),
  field('score', 'Score', 1),
  {
    ...field('courses', 'Courses', () => [] as CourseModel[]),
    parse: (rows?: object[]) => CourseModel.createFromObjectMultiple(rows ?? []),
    format: (courses: CourseModel[]): object[] => CourseModel.serializeMultiple(courses),
  },
) {
  addCourse(course: CourseModel) {
    this.getCourses().push(course)
  }

  static serializeWithoutId(league: LeagueModel) {
    const { ID, ...row } = LeagueModel.serialize(league)
    return { ...row, Courses: CourseModel.serializeWithoutIdMultiple(league.getCourses()) }
  }

  /** The league's own row; its courses have a table of their own. */
  static serializeWithoutCourses(league: LeagueModel) {
    const { Courses, ...row } = LeagueModel.serialize(league)
    return row
  }
}
