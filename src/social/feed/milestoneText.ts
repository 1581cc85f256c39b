import type { EventModel } from '#/core/records/EventModel'
import { calculations, type MilestoneCalculation } from '#/core/records/MilestoneModel'
import { localized } from '#/texts/localized'

export interface Milestone {
  DataText?: string | Record<string, string>
  MilestoneTarget?: Record<string, string | number>
  MilestoneType?: string
  DataCalc?: MilestoneCalculation[]
}
interface Points {
  PointsCourse?: number
  PointsTotal?: number
}

/** The milestone's text with its values, each in the first place that names it. */
export function milestoneText(event: EventModel): string {
  const [milestone, points] = event.getEventOptions() as readonly (Milestone & Points)[]
  const { DataText, MilestoneTarget, MilestoneType, DataCalc } = milestone
  let text = localized(DataText)
  const fill = (name: string, value: unknown) => {
    text = text.replace(`\${${name}}`, () => String(value))
  }
  for (const [name, value] of Object.entries(MilestoneTarget ?? {})) fill(name, value)
  if (!points) return text

  const { PointsCourse, PointsTotal } = points
  if (PointsCourse !== undefined) fill('amountReachedCourse', PointsCourse)
  if (PointsTotal !== undefined) fill('amountReachedTotal', PointsTotal)
  const reached: Record<string, number | undefined> = { PointsCourse, PointsTotal }
  const amounts: Record<string, unknown> = {
    targetamount: MilestoneTarget?.amount,
    currentamount: reached[MilestoneType ?? ''] ?? 0,
  }
  const amountOf = (operand: string | number) => Number(amounts[operand] ?? operand) || 0
  for (const { key, type, valone, valtwo } of Array.isArray(DataCalc) ? DataCalc : [])
    fill(key, calculations[type]?.(amountOf(valone), amountOf(valtwo)) ?? 0)
  return text
}
