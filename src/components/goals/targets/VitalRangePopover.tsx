/*
 * Opens a small form for a vital's range from a pencil button. The open state lives in the outer
 * component and the typed values in the inner form. Closing by the user goes through leave, which
 * can hold it back while there are unsaved changes; a successful save closes directly.
 */
import { Pencil } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { LeaveScopes, useLeaveScope } from '@/hooks/editing/leavePage'
import type { Vital } from '@/lib/goals/coreVitals'
import { RangeFields } from './RangeFields'
import { type SaveRange, useRangeForm } from './useRangeForm'

interface VitalRangePopoverProps {
  vital: Vital
  /**
   * Must reject when saving fails: useRangeForm keeps the form open on a rejection and treats a
   * resolved promise as saved.
   */
  onSave: SaveRange
}

export function VitalRangePopover({ vital, onSave }: VitalRangePopoverProps) {
  const [isOpen, setIsOpen] = useState(false)
  // The scopes go to the form inside the popover, so that its unsaved changes are tied to leaving
  // this popover.
  const { scopes, leave } = useLeaveScope()
  // Opening needs no question. Closing passes the actual step as a callback, so the popover stays
  // open until leave runs it.
  return (
    <Popover open={isOpen} onOpenChange={(open) => (open ? setIsOpen(true) : leave(() => setIsOpen(false)))}>
      <PopoverTrigger asChild>
        <Button variant="ghost" size="icon-sm" aria-label={`Edit ${vital.label}`} title={`Edit ${vital.label}`}>
          <Pencil className="size-3.5" />
        </Button>
      </PopoverTrigger>
      <PopoverContent align="end" className="w-64">
        <LeaveScopes value={scopes}>
          <RangeForm vital={vital} onSave={onSave} onSaved={() => setIsOpen(false)} />
        </LeaveScopes>
      </PopoverContent>
    </Popover>
  )
}

/**
 * A component of its own, so that the typed values belong to the content of the popover and not to
 * the row that holds the button.
 */
function RangeForm({ vital, onSave, onSaved }: VitalRangePopoverProps & { onSaved: () => void }) {
  // Here onSaved sets the open state directly, without leave, because the values just saved need
  // no question.
  const form = useRangeForm(vital, onSave, onSaved)
  return (
    <form noValidate onSubmit={form.save} className="flex flex-col gap-3">
      <UnsavedChangesGuard when={form.isUnsaved} isSaving={form.isSaving} />
      <p className="font-semibold text-heading">
        Set range ({vital.key === 'sys-steps' ? 'thousand steps' : vital.unit})
      </p>
      <RangeFields vital={vital} form={form} />
      <Button type="submit" size="sm" busy={form.isSaving}>
        Save
      </Button>
    </form>
  )
}
