import type { LibraryExercise } from '@/lib/exercises/records'
import type { ExerciseRow } from './records'

/** The data types that drags of the workout builder carry, one each. */
export const ROW_DRAG_TYPE = 'application/workout-exercise'
export const GROUP_DRAG_TYPE = 'application/workout-group'
export const LIBRARY_DRAG_TYPE = 'application/json'
export const TEMPLATE_DRAG_TYPE = 'application/section-template'

export interface ExerciseRowDragPayload {
  /** Id of the row itself, not of its exercise in the library. */
  exerciseId: string
  sectionId: string
  groupId: string
  exercise: ExerciseRow
}

export interface GroupDragPayload {
  groupId: string
  sectionId: string
}

type Transfer = Pick<DataTransfer, 'types' | 'getData'>

export const carriesRow = (transfer: Transfer) => transfer.types.includes(ROW_DRAG_TYPE)
export const carriesGroup = (transfer: Transfer) => transfer.types.includes(GROUP_DRAG_TYPE)
export const carriesTemplate = (transfer: Transfer) => transfer.types.includes(TEMPLATE_DRAG_TYPE)
export const carriesLibraryExercise = (transfer: Transfer) =>
  transfer.types.includes(LIBRARY_DRAG_TYPE) && !carriesRow(transfer)

function read(transfer: Transfer, type: string): Record<string, unknown> | null {
  try {
    const value: unknown = JSON.parse(transfer.getData(type))
    return typeof value === 'object' && value !== null ? (value as Record<string, unknown>) : null
  } catch {
    return null
  }
}

const isText = (value: unknown) => typeof value === 'string' && value !== ''

export function readRowDrag(transfer: Transfer): ExerciseRowDragPayload | null {
  const payload = read(transfer, ROW_DRAG_TYPE)
  return isText(payload?.exerciseId) ? (payload as unknown as ExerciseRowDragPayload) : null
}

export function readGroupDrag(transfer: Transfer): GroupDragPayload | null {
  const payload = read(transfer, GROUP_DRAG_TYPE)
  return isText(payload?.groupId) ? (payload as unknown as GroupDragPayload) : null
}

export function readLibraryDrag(transfer: Transfer): LibraryExercise | null {
  if (!carriesLibraryExercise(transfer)) return null
  const payload = read(transfer, LIBRARY_DRAG_TYPE)
  return isText(payload?.id) && isText(payload?.name) ? (payload as unknown as LibraryExercise) : null
}

/** The dragged section template; its own type lives with the template library. */
export function readTemplateDrag<T extends { id: string }>(transfer: Transfer): T | null {
  const payload = read(transfer, TEMPLATE_DRAG_TYPE)
  return isText(payload?.id) ? (payload as unknown as T) : null
}

export type DraggedRow = Omit<ExerciseRowDragPayload, 'exercise'>

// A drop target sees only the types of a drag until the drop, so what is being dragged is remembered here meanwhile.
let draggedRow: DraggedRow | null = null
let draggedGroup: string | null = null

export const setDraggedExerciseRow = (row: DraggedRow | null) => {
  draggedRow = row
}
export const getDraggedExerciseRow = () => draggedRow
export const setDraggedGroupId = (groupId: string | null) => {
  draggedGroup = groupId
}
export const getDraggedGroupId = () => draggedGroup
