/*
 * Sets out what can be done with a form in a list, for cards and table rows alike. FormItemProps
 * carries the form and its handlers, and formActions turns them into menu entries by status,
 * category and the right to edit. The entries change nothing themselves but call back into the
 * handlers.
 */
import {
  Archive,
  ArchiveRestore,
  CircleCheck,
  Copy,
  Pause,
  Pencil,
  TextCursorInput,
  Trash2,
  UserPlus,
} from 'lucide-react'
import type { ItemAction } from '@/components/ui/ItemActions'
import { pluralize } from '@/lib/base/text'
import type { Form, FormStatus } from '@/lib/forms/records'

/** What a card or a row of the list of forms can ask for. */
export interface FormItemProps {
  form: Form
  selected: boolean
  onToggleSelect: (form: Form) => void
  onEdit: (form: Form) => void
  onDuplicate: (form: Form) => void
  onDelete: (form: Form) => void
  onArchive: (form: Form) => void
  onRename: (form: Form, name: string, seen: string) => Promise<unknown>
  onSetStatus: (form: Form, status: FormStatus) => void
  /** Without it a form can only be opened. */
  canEdit: boolean
  /**
   * When missing, isAssignable is false and "Assign to clients" is left out.
   */
  onAssign?: (form: Form) => void
}

/** A lead is no client yet: such a form is given to nobody. */
export const isAssignable = ({ form, onAssign, canEdit }: Pick<FormItemProps, 'form' | 'onAssign' | 'canEdit'>) =>
  canEdit && onAssign !== undefined && form.category !== 'lead'

/** How many clients have their own copy of a template. */
export const startedByCount = (form: Form) => form.started_by_count ?? 0

export function startedByText(form: Form): string {
  const count = startedByCount(form)
  return count === 0 ? 'Not assigned yet' : `Started by ${pluralize(count, 'client')}`
}

/**
 * startRenaming comes apart from the item, since the rename state belongs to the single card or
 * row and not to the list.
 */
export function formActions(item: FormItemProps, startRenaming: () => void): ItemAction[] {
  const { form } = item
  const { status } = form
  if (!item.canEdit) return []
  // Entries that don't apply become false and are filtered out at the end. A draft or paused form
  // gets "Set Active", an active one "Pause", and an archived one neither, so in this menu it has
  // to be restored first.
  const actions: (ItemAction | false)[] = [
    { label: 'Edit', icon: <Pencil />, onClick: () => item.onEdit(form) },
    { label: 'Rename', icon: <TextCursorInput />, opensField: true, onClick: startRenaming },
    isAssignable(item) && { label: 'Assign to clients', icon: <UserPlus />, onClick: () => item.onAssign?.(form) },
    { label: 'Duplicate', icon: <Copy />, onClick: () => item.onDuplicate(form) },
    status === 'active' && { label: 'Pause', icon: <Pause />, onClick: () => item.onSetStatus(form, 'paused') },
    status !== 'active' &&
      status !== 'archived' && {
        label: 'Set Active',
        icon: <CircleCheck />,
        onClick: () => item.onSetStatus(form, 'active'),
      },
    {
      label: status === 'archived' ? 'Restore' : 'Archive',
      icon: status === 'archived' ? <ArchiveRestore /> : <Archive />,
      onClick: () => item.onArchive(form),
    },
    { label: 'Delete', icon: <Trash2 />, destructive: true, onClick: () => item.onDelete(form) },
  ]
  return actions.filter((action) => action !== false)
}
