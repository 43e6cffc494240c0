import type { NewFormField } from '@/lib/forms/questionKinds'
import { type FormItemPosition, type FormStructure, locateFormItem } from '@/lib/forms/structure'
import type { NewGroupInfo } from './itemEdits'
import { sectionAfter } from './sectionEdits'

export type DraggedKind = 'question' | 'group' | 'section'

/** What is dragged: new questions from the palette, or something of the form. */
export type BuilderDragData = { drag: DraggedKind; label: string } & (
  | { source: 'palette'; items: NewFormField[]; asGroup?: NewGroupInfo }
  | { source: 'form'; id: string }
)

/** What lies under the pointer. An item is a question or a group. */
export type BuilderDropTarget =
  { kind: 'item'; itemId: string } | { kind: 'section'; sectionId: string } | { kind: 'step'; stepIndex: number }

/** Where a release would put what is dragged, and where the line is drawn that says so. */
export type BuilderDrop = { lineOn: string; side: 'before' | 'after' | 'inside' } & (
  | { type: 'place'; placement: FormItemPosition }
  | { type: 'step'; stepIndex: number }
  | { type: 'section'; beforeSectionId: string | null; stepId: string | undefined }
)

export type DropIndicator = Pick<BuilderDrop, 'side'> & { key: string }

export function dropTargetKey(target: BuilderDropTarget): string {
  if (target.kind === 'item') return `item:${target.itemId}`
  return target.kind === 'section' ? `section:${target.sectionId}` : `step:${target.stepIndex}`
}

export function dropTargetOfKey(key: string): BuilderDropTarget | undefined {
  const [kind, id] = [key.slice(0, key.indexOf(':')), key.slice(key.indexOf(':') + 1)]
  if (kind === 'item') return { kind, itemId: id }
  if (kind === 'section') return { kind, sectionId: id }
  if (kind === 'step') return { kind, stepIndex: Number(id) }
}

/**
 * The target that counts among those under the pointer, the innermost first. Nothing over the dragged thing's own place:
 * who changes their mind puts it back there.
 */
export function pickDropTarget(
  structure: FormStructure,
  dragged: BuilderDragData,
  targets: BuilderDropTarget[],
): BuilderDropTarget | undefined {
  const ownId = dragged.source === 'form' ? dragged.id : undefined
  const isOwn = (target: BuilderDropTarget) =>
    (target.kind === 'item' && target.itemId === ownId) || (target.kind === 'section' && target.sectionId === ownId)
  if (targets.some(isOwn)) return undefined
  return targets.find((target) => {
    if (target.kind !== 'item') return true
    if (dragged.drag === 'section') return false
    return dragged.drag === 'question' || locateFormItem(structure, target.itemId)?.kind !== 'group'
  })
}

/** Where something dropped on the upper or lower half of a target goes; nothing when it would stay or has no place. */
export function resolveDropPlacement(
  structure: FormStructure,
  drag: DraggedKind,
  target: BuilderDropTarget,
  half: 'top' | 'bottom',
  draggedId?: string,
): BuilderDrop | undefined {
  const lineOn = dropTargetKey(target)
  const side = half === 'top' ? 'before' : 'after'

  if (target.kind === 'step') {
    const { stepIndex } = target
    if (drag !== 'section') return { type: 'step', stepIndex, lineOn, side: 'inside' }
    const step = structure.steps[stepIndex]
    return step && { type: 'section', beforeSectionId: null, stepId: step.id, lineOn, side: 'inside' }
  }
  if (drag === 'section') {
    const sectionId = target.kind === 'section' ? target.sectionId : sectionOfItem(structure, target.itemId)
    return sectionId && sectionId !== draggedId ? besideSection(structure, sectionId, half, draggedId) : undefined
  }
  if (target.kind === 'section') {
    const { sectionId } = target
    const section = structure.sections.find((one) => one.id === sectionId)
    const index = section?.itemIds.length ?? 0
    return section && { type: 'place', placement: { kind: 'section', sectionId, index }, lineOn, side: 'inside' }
  }

  const place = locateFormItem(structure, target.itemId)
  if (!place || target.itemId === draggedId) return undefined
  const beside = (position: FormItemPosition, key = lineOn): BuilderDrop => ({
    type: 'place',
    placement: half === 'top' ? position : { ...position, index: position.index + 1 },
    lineOn: key,
    side,
  })
  if (drag === 'group' && place.kind === 'group') {
    const group = locateFormItem(structure, place.groupId)
    return group?.kind === 'section' ? beside(group, `item:${place.groupId}`) : undefined
  }
  const group = structure.groups.find((one) => one.id === target.itemId)
  if (drag === 'question' && group && half === 'bottom') {
    if (group.fieldIds.length === 1 && group.fieldIds[0] === draggedId) return undefined
    const placement: FormItemPosition = { kind: 'group', groupId: group.id, index: group.fieldIds.length }
    return { type: 'place', placement, lineOn, side: 'inside' }
  }
  return beside(place)
}

function besideSection(
  structure: FormStructure,
  sectionId: string,
  half: 'top' | 'bottom',
  draggedId?: string,
): BuilderDrop | undefined {
  const lineOn = `section:${sectionId}`
  const { before, stepId } = sectionAfter(structure, sectionId)
  if (half === 'top') return { type: 'section', beforeSectionId: sectionId, stepId, lineOn, side: 'before' }
  if (before && before === draggedId) return undefined
  return { type: 'section', beforeSectionId: before, stepId, lineOn, side: 'after' }
}

/** The section that an item stands in, directly or in its group. */
export function sectionOfItem(structure: FormStructure, itemId: string): string | undefined {
  const place = locateFormItem(structure, itemId)
  const holder = place?.kind === 'group' ? locateFormItem(structure, place.groupId) : place
  return holder?.kind === 'section' ? holder.sectionId : undefined
}

/** The place right below an item, in its group or section. */
export function placementAfter(structure: FormStructure, itemId: string): FormItemPosition | undefined {
  const place = locateFormItem(structure, itemId)
  return place && { ...place, index: place.index + 1 }
}
