import { ScreenMetrics } from '../ScreenMetrics'

const width = 100 * ScreenMetrics.AllArea.vw

/** The width of the drawer with the courses. A tap beside it closes it; a small phone has less room to spare for that. */
export const COURSE_LIST_WIDTH = Math.min(360, width - (width < 360 ? 24 : 56))
