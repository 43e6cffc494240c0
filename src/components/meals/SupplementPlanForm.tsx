/*
 * Renders the editor of a supplement plan, with optional header fields, a table of supplements and
 * the buttons to add, cancel and save. The draft lives in useSupplementPlanDraft: inputs write to
 * it through set, table rows through rows, and the save button calls guard.save. The same guard is
 * lent to the host through guardRef, so that the host can deal with unsaved work before it leaves.
 * Read-only mode shows the same draft without sorting or buttons, and withholds the guard.
 */
import { Plus } from 'lucide-react'
import { type RefObject, useLayoutEffect } from 'react'
import { Button } from '@/components/ui/Button'
import { DialogFooter } from '@/components/ui/Dialog'
import { UnfinishedWorkDialog } from '@/components/ui/editing/RecordEditorDialogs'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { SortableRows } from '@/components/ui/lists/SortableRows'
import { Textarea } from '@/components/ui/Textarea'
import {
  type SupplementPlanGuard,
  type SupplementPlanValues,
  useSupplementPlanDraft,
} from '@/hooks/meals/useSupplementPlanDraft'
import type { SupplementPlan } from '@/lib/meals/supplements'
import { SortableSupplementItemRow, SupplementItemRow } from './supplements/SupplementItemRow'
import { SupplementTable } from './supplements/SupplementTable'

/**
 * Passed on so that a host can type its guardRef and onSave from the form's own module.
 */
export type { SupplementPlanGuard, SupplementPlanValues }

export interface SupplementPlanFormProps {
  /** Left out for a new one. Another object of the same plan, as after a refetch, leaves unsaved edits alone. */
  plan?: SupplementPlan | null
  /** Rejects when it failed, and reports that itself. */
  onSave: (values: SupplementPlanValues) => Promise<unknown>
  /** For a form in a dialog, whose buttons stay at its foot. */
  onCancel?: () => void
  /**
   * Makes the save button busy and changes its text; the inputs stay editable meanwhile.
   */
  isSaving?: boolean
  /**
   * Disables the header fields, swaps the sortable rows for plain ones and drops the add, cancel
   * and save buttons.
   */
  isReadOnly?: boolean
  /** Name, description and general notes above the table. */
  showHeader?: boolean
  /** Gets what a leave guard of the host needs; nothing while the form is read-only. */
  guardRef?: RefObject<SupplementPlanGuard | null>
}

/** A supplement plan to write: of the coach's library or of a client. */
export function SupplementPlanForm(props: SupplementPlanFormProps) {
  const { plan, onSave, onCancel, isSaving = false, isReadOnly = false, showHeader = true, guardRef } = props
  // onSave is not called from this component directly. The hook receives it together with the
  // plan, and saving goes through the guard it returns.
  const { draft, set, rows, guard, leftWork } = useSupplementPlanDraft(plan, onSave)
  // Has no dependency list on purpose: it runs after every render, so the host holds the guard of
  // the latest render and not one that closed over an older draft. A layout effect sets it before
  // the browser paints.
  useLayoutEffect(() => {
    if (guardRef) guardRef.current = isReadOnly ? null : guard
  })
  // The cleanup is an effect of its own because it should run just when the form unmounts or gets
  // another ref. After that the host finds null instead of the guard of a form that is gone.
  useLayoutEffect(
    () => () => {
      if (guardRef) guardRef.current = null
    },
    [guardRef],
  )

  // A name of spaces alone trims to nothing and keeps the button disabled. The label checks saving
  // first, then whether a plan was given: an existing one reads "Save Changes", a new one "Create
  // Plan". Built once here because it is placed in one of two spots below.
  const saveButton = (
    <Button disabled={!draft.name.trim()} busy={isSaving} onClick={guard.save}>
      {isSaving ? 'Saving...' : plan ? 'Save Changes' : 'Create Plan'}
    </Button>
  )

  // SortableRows must wrap the table and get the same items that are mapped into rows, since it
  // reports moves for that list. Rows are keyed by item.id, so a row keeps its input state when it
  // is dragged. The read-only row still has to be given an onDelete, hence the empty function.
  // With onCancel the buttons go into a dialog footer, without it the save button stands alone at
  // the right.
  return (
    <div className="flex flex-col gap-4">
      <UnfinishedWorkDialog {...leftWork} />
      {showHeader && (
        <>
          <div className="grid gap-4 sm:grid-cols-2">
            <Field label="Plan Name *">
              {(field) => (
                <Input
                  {...field}
                  placeholder="e.g. Competition Prep Stack"
                  value={draft.name}
                  disabled={isReadOnly}
                  maxLength={300}
                  onChange={(event) => set({ name: event.target.value })}
                />
              )}
            </Field>
            <Field label="Description">
              {(field) => (
                <Textarea
                  {...field}
                  grows
                  rows={1}
                  placeholder="Brief description..."
                  value={draft.description}
                  disabled={isReadOnly}
                  onChange={(event) => set({ description: event.target.value })}
                />
              )}
            </Field>
          </div>
          <Field label="General Notes">
            {(field) => (
              <Textarea
                {...field}
                rows={3}
                placeholder="Overall notes for the client about this supplement protocol..."
                value={draft.notes}
                disabled={isReadOnly}
                onChange={(event) => set({ notes: event.target.value })}
              />
            )}
          </Field>
        </>
      )}
      {isReadOnly ? (
        <SupplementTable variant="plan">
          {draft.items.map((item) => (
            <SupplementItemRow key={item.id} item={item} isReadOnly onChange={rows.change} onDelete={() => {}} />
          ))}
        </SupplementTable>
      ) : (
        <SortableRows items={draft.items} onMove={rows.move}>
          <SupplementTable variant="plan">
            {draft.items.map((item) => (
              <SortableSupplementItemRow
                key={item.id}
                item={item}
                onChange={rows.change}
                onDelete={() => rows.remove(item.id)}
              />
            ))}
          </SupplementTable>
        </SortableRows>
      )}
      {!isReadOnly && (
        <>
          <Button variant="outline" className="w-full border-dashed shadow-none" onClick={rows.add}>
            <Plus />
            Add Supplement
          </Button>
          {onCancel ? (
            <DialogFooter className="flex-row justify-end phone:*:grow">
              <Button variant="outline" onClick={onCancel}>
                Cancel
              </Button>
              {saveButton}
            </DialogFooter>
          ) : (
            <div className="flex justify-end">{saveButton}</div>
          )}
        </>
      )}
    </div>
  )
}
