import { ProgressBar as Bar } from '#/ui/progress/ProgressBar'

/** How much of a phase is over, as a thin line along the top of the play area. */
export const ProgressBar = ({ fill, color }: { fill: number; color: string }) => (
  <Bar isThin fill={fill} color={color} backgroundColor="transparent" />
)
