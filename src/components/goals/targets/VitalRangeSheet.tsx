/*
 * Shows the range form of a vital in a bottom sheet, with the same hook and fields as the desk
 * popover. The hook takes its starting values once, at mount, so the component is wrapped in
 * resetOnClose to begin afresh at the next opening.
 */
import { useId } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { resetOnClose } from '@/components/ui/resetOnClose'
import type { DialogProps } from '@/hooks/useDialog'
import type { Vital } from '@/lib/goals/coreVitals'
import { RangeFields } from './RangeFields'
import { type SaveRange, useRangeForm } from './useRangeForm'

interface VitalRangeSheetProps extends DialogProps {
  vital: Vital
  onSave: SaveRange
}

/** A vital's range on a phone. */
export const VitalRangeSheet = resetOnClose(function RangeSheet({ vital, onSave, ...sheet }: VitalRangeSheetProps) {
  // The Save button sits in the footer, outside the form element. This id in its form attribute is
  // what makes it submit the form.
  const formId = useId()
  // A successful save closes the sheet through the same handler that its parent passed in.
  const form = useRangeForm(vital, onSave, () => sheet.onOpenChange(false))
  return (
    <BottomSheet
      {...sheet}
      autoFocusSearch
      title={`${vital.label} range`}
      subtitle={vital.key === 'sys-steps' ? 'In thousand steps, e.g. 9.5' : `In ${vital.unit}`}
      footer={
        <Button type="submit" form={formId} className="w-full" busy={form.isSaving}>
          Save
        </Button>
      }
    >
      <form id={formId} noValidate onSubmit={form.save} className="px-2 py-1">
        <UnsavedChangesGuard when={form.isUnsaved} isSaving={form.isSaving} />
        <RangeFields vital={vital} form={form} />
      </form>
    </BottomSheet>
  )
})
