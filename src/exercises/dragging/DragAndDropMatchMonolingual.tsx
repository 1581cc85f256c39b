import { DragAndDropMatch, type MatchProps } from './DragAndDropMatch'

export const DragAndDropMatchMonolingual = (exercise: MatchProps) => <DragAndDropMatch {...exercise} monolingual />
