/*
 * Puts up the bottom sheets with the actions for one question, group, section or step on the
 * phone. Each sheet gets an id from its dialog state, looks the item up in the builder on each
 * render and shows nothing when it is gone. Its rows close the sheet first and then hand over to
 * the canvas's actions, the builder's edits or a callback.
 */
import { ArrowDown, ArrowUp, ChevronsDownUp, ChevronsUpDown, Copy, Pencil, Plus, Trash2, Ungroup } from 'lucide-react'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import type { FormStructureEditor } from '@/hooks/forms/builder/useFormStructureEditor'
import type { DialogState } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { placementAfter } from '@/lib/forms/builder/dropPlacement'
import { moveFormItem } from '@/lib/forms/builder/itemEdits'
import { isLayoutBlock } from '@/lib/forms/questionKinds'
import { formSectionOrder } from '@/lib/forms/structure'
import { questionSelector, scrollToBlock } from '../itemFocus'
import { itemKindLabel } from '../settings/settingsTitle'
import { belowHint, countSectionItems, endOfSection, type PhoneActions, sectionHint } from './PhoneCards'

interface SheetProps {
  /** Open or not, and for which item. */
  sheet: DialogState<string>
  builder: FormStructureEditor
  actions: PhoneActions
}

/** Closes the sheet and then acts, so that the sheet never covers what happens. */
const closing = (sheet: DialogState<string>, act: () => void) => () => {
  // The order matters for rows whose action opens another sheet or scrolls the canvas: this sheet
  // has been told to close by then.
  sheet.close()
  act()
}

/**
 * Serves questions and groups alike, as `moveFormItem` and `onNudge` take either id. Both sheets
 * render it only after they have found the item, so the fallback id is not reached.
 */
function MoveRows({ sheet, builder, actions }: SheetProps) {
  const id = sheet.subject ?? ''
  // Tries the move and throws the result away. Only identity is compared, so `moveFormItem` has to
  // hand back the very same structure object when nothing can move; an equal copy would leave the
  // rows enabled at the ends.
  const canMove = (delta: 1 | -1) => moveFormItem(builder.structure, id, delta) !== builder.structure
  return (
    <>
      <SheetRow
        icon={<ArrowUp />}
        label="Move up"
        disabled={!canMove(-1)}
        onClick={closing(sheet, () => actions.onNudge(id, -1))}
      />
      <SheetRow
        icon={<ArrowDown />}
        label="Move down"
        disabled={!canMove(1)}
        onClick={closing(sheet, () => actions.onNudge(id, 1))}
      />
    </>
  )
}

export function QuestionSheet(props: SheetProps) {
  const { sheet, builder, actions } = props
  const field = builder.fields.find((one) => one.id === sheet.subject)
  // Covers a dialog without a subject as well as a question that was deleted while the dialog
  // still names it.
  if (!field) return null
  return (
    <BottomSheet
      {...sheet.props}
      data-testid="mobile-form-question-sheet"
      title={field.label || (isLayoutBlock(field) ? 'Text block' : 'Untitled question')}
      subtitle={itemKindLabel(field)}
    >
      <SheetRow
        icon={<Pencil />}
        tone="primary"
        label="Edit"
        sublabel="The question, its answers and options"
        onClick={closing(sheet, () => actions.onEditField(field.id))}
      />
      <SheetRow
        icon={<Plus />}
        label="Add a question below"
        onClick={closing(sheet, () =>
          actions.onOpenPalette(belowHint(field), placementAfter(builder.structure, field.id)),
        )}
      />
      <MoveRows {...props} />
      <SheetRow
        icon={<Copy />}
        label="Duplicate"
        onClick={closing(sheet, () => {
          // The new row may lie off the screen, so its id is used to find it. Without a copy there
          // is nothing to scroll to.
          const copy = actions.edits.duplicateField(field.id)
          if (copy) scrollToBlock(questionSelector(copy.id))
        })}
      />
      <SheetRow
        icon={<Trash2 />}
        destructive
        label="Delete question"
        onClick={closing(sheet, () => actions.onDeleteField(field.id))}
      />
    </BottomSheet>
  )
}

export function GroupSheet(props: SheetProps) {
  const { sheet, builder, actions } = props
  const group = builder.groups.find((one) => one.id === sheet.subject)
  if (!group) return null
  // `index: fieldIds.length` puts a new question last: in a group of three it gets index 3, after
  // 0, 1 and 2.
  const { id, categoryName, fieldIds } = group
  return (
    <BottomSheet
      {...sheet.props}
      data-testid="mobile-form-group-sheet"
      title={categoryName}
      subtitle={pluralize(fieldIds.length, 'question')}
    >
      <SheetRow
        icon={<Plus />}
        tone="primary"
        label="Add a question to the group"
        onClick={closing(sheet, () =>
          actions.onOpenPalette(`Goes into “${categoryName}”`, { kind: 'group', groupId: id, index: fieldIds.length }),
        )}
      />
      <MoveRows {...props} />
      <SheetRow
        icon={<Ungroup />}
        label="Ungroup"
        sublabel="The questions stay, without the group"
        onClick={closing(sheet, () => actions.edits.ungroup(id))}
      />
      <SheetRow
        icon={<Trash2 />}
        destructive
        label="Delete group"
        onClick={closing(sheet, () => actions.onDeleteGroup(id))}
      />
    </BottomSheet>
  )
}

/**
 * The canvas owns the collapsed state, because its cards need it as well. The sheet only shows it
 * and asks for the toggle.
 */
interface SectionSheetProps extends SheetProps {
  isCollapsed: boolean
  onToggleCollapsed: (sectionId: string) => void
}

export function SectionSheet({ sheet, builder, actions, isCollapsed, onToggleCollapsed }: SectionSheetProps) {
  const section = builder.sections.find((one) => one.id === sheet.subject)
  if (!section) return null
  const { id, title } = section
  // The first and the last id of this order switch off a move row each, so a lone section can move
  // neither way.
  const order = formSectionOrder(builder.structure)
  // The count looks inside groups and so needs them by id: two single questions and a group of
  // three make 5.
  const count = countSectionItems(section, new Map(builder.groups.map((group) => [group.id, group])))
  return (
    <BottomSheet
      {...sheet.props}
      data-testid="mobile-form-section-sheet"
      title={title || 'Section without a heading'}
      subtitle={pluralize(count, 'question')}
    >
      <SheetRow
        icon={<Pencil />}
        tone="primary"
        label="Edit title and description"
        onClick={closing(sheet, () => actions.onEditSection(id))}
      />
      <SheetRow
        icon={<Plus />}
        label="Add a question"
        sublabel="At the end of this section"
        onClick={closing(sheet, () => actions.onOpenPalette(sectionHint(section), endOfSection(section)))}
      />
      <SheetRow
        icon={<ArrowUp />}
        label="Move up"
        disabled={order[0] === id}
        onClick={closing(sheet, () => actions.onNudgeSection(id, -1))}
      />
      <SheetRow
        icon={<ArrowDown />}
        label="Move down"
        disabled={order.at(-1) === id}
        onClick={closing(sheet, () => actions.onNudgeSection(id, 1))}
      />
      <SheetRow
        icon={isCollapsed ? <ChevronsUpDown /> : <ChevronsDownUp />}
        label={isCollapsed ? 'Expand' : 'Collapse'}
        onClick={closing(sheet, () => onToggleCollapsed(id))}
      />
      <SheetRow
        icon={<Trash2 />}
        destructive
        label="Delete section"
        onClick={closing(sheet, () => actions.onDeleteSection(section))}
      />
    </BottomSheet>
  )
}

/**
 * Uses the builder's own edits and takes no `actions`. Renaming is left to the caller, which opens
 * a text sheet for the id.
 */
export function StepSheet({
  sheet,
  builder,
  onRename,
}: Omit<SheetProps, 'actions'> & { onRename: (id: string) => void }) {
  const { steps, edits } = builder
  const step = steps.find((one) => one.id === sheet.subject)
  if (!step) return null
  // `indexOf` counts from 0 and finds the step by identity, as it comes from the same array. The
  // second of three reads “Step 2 of 3”.
  return (
    <BottomSheet
      {...sheet.props}
      data-testid="mobile-form-step-sheet"
      title={step.title}
      subtitle={`Step ${steps.indexOf(step) + 1} of ${steps.length}`}
    >
      <SheetRow
        icon={<Pencil />}
        tone="primary"
        label="Rename step"
        onClick={closing(sheet, () => onRename(step.id))}
      />
      <SheetRow icon={<Plus />} label="Add a step" onClick={closing(sheet, () => edits.addStep())} />
      <SheetRow
        icon={<Trash2 />}
        destructive
        label="Remove step"
        sublabel="Its sections join the step beside it"
        onClick={closing(sheet, () => edits.removeStep(step.id))}
      />
    </BottomSheet>
  )
}
