import { ScreenMetrics } from '../ScreenMetrics'

const width = 100 * ScreenMetrics.AllArea.vw

/** In the side of a drawer. The strip of the screen beside it closes it; a small phone has little to spare for that. */
export const COURSE_LIST_WIDTH = Math.min(360, width - (width < 360 ? 24 : 56))
