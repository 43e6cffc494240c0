/*
 * Holds the form that adds a limitation to a client, or changes or deletes an existing one,
 * depending on editingLimitation. Values go from the record through fieldsOf into the form, and
 * back through limitationOf into what is sent. A change sends the difference from the starting
 * values, a new limitation all its fields. Saving runs through FormDialog, while the delete button
 * starts its own request and closes the dialog once that succeeds.
 */
import { TriangleAlert } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Switch } from '@/components/ui/Switch'
import { Textarea } from '@/components/ui/Textarea'
import {
  useCreateClientLimitation,
  useDeleteClientLimitation,
  useUpdateClientLimitation,
} from '@/hooks/client/useClientLimitations'
import { toast } from '@/hooks/toast'
import { useFormValues } from '@/hooks/useFormValues'
import { changesSince } from '@/lib/base/objects'
import type { ClientLimitation } from '@/lib/client/limitations'

/**
 * The first two pass on to FormDialog in the rest object; the delete button also takes
 * onOpenChange from there.
 */
interface LimitationDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  clientId: string
  orgId: string
  /** Nothing for a new one. */
  editingLimitation?: ClientLimitation | null
}

/**
 * Turns null and missing values into ones the inputs can hold, so a new limitation starts blank
 * and unpinned. Its return type is also the type that limitationOf takes.
 */
const fieldsOf = (limitation?: ClientLimitation | null) => ({
  title: limitation?.title ?? '',
  content: limitation?.content ?? '',
  pinned: limitation?.pinned ?? false,
})

/** Emptied details are sent as null: left out, the old text would stay. */
const limitationOf = ({ title, content, pinned }: ReturnType<typeof fieldsOf>) => ({
  title: title.trim(),
  content: content.trim() || null,
  pinned,
})

/** Records a health restriction or an injury, or changes one. */
export const LimitationDialog = resetOnClose(LimitationForm)

/**
 * As a function declaration this is hoisted, which is why resetOnClose can already wrap it above.
 */
function LimitationForm({ clientId, orgId, editingLimitation: editing, ...dialog }: LimitationDialogProps) {
  const form = useFormValues(() => fieldsOf(editing))
  const { values: fields, change } = form
  const create = useCreateClientLimitation()
  const update = useUpdateClientLimitation()
  const remove = useDeleteClientLimitation()
  // Worked out on each render, so the check for submitting and the save use the same trimmed
  // title: three spaces become '' and can't be submitted.
  const limitation = limitationOf(fields)

  // Both requests are awaited before their toast, so a rejected one leaves this function early and
  // no success is announced.
  async function save() {
    if (editing) {
      // Both sides pass through limitationOf, so added spaces at either end don't count as a
      // change. With 'No jumping' emptied, content is null against 'No jumping' and gets sent,
      // while the untouched title and pin are left out.
      const updates = changesSince(limitationOf(form.initial), limitation)
      await update.mutateAsync({ id: editing.id, clientId, updates })
      toast.success('Updated')
    } else {
      // There is nothing to compare a new record with, so all fields go along, null details
      // included.
      await create.mutateAsync({ client_id: clientId, org_id: orgId, ...limitation })
      toast.success('Limitation added')
    }
  }

  return (
    <FormDialog
      {...dialog}
      icon={<TriangleAlert className="text-destructive" />}
      title={editing ? 'Edit Limitation' : 'New Limitation / Injury'}
      description="Record health restrictions or injuries"
      isDirty={form.isDirty}
      canSubmit={limitation.title !== ''}
      right={null}
      onSubmit={save}
      submitLabel={editing ? 'Save' : 'Add'}
      footerAction={
        editing && (
          <Button
            variant="ghost"
            className="-ml-2 text-destructive"
            busy={remove.isPending}
            onClick={() => remove.mutate({ id: editing.id, clientId }, { onSuccess: () => dialog.onOpenChange(false) })}
          >
            Delete
          </Button>
        )
      }
    >
      <Field
        label={
          <>
            Title <span className="text-destructive">*</span>
          </>
        }
      >
        {(field) => (
          <Input
            {...field}
            required
            value={fields.title}
            placeholder="e.g. Left knee ACL tear"
            onChange={(event) => change({ title: event.target.value })}
          />
        )}
      </Field>
      <Field label="Details (optional)">
        {(field) => (
          <Textarea
            {...field}
            rows={4}
            value={fields.content}
            placeholder="Restrictions, dates, notes..."
            onChange={(event) => change({ content: event.target.value })}
          />
        )}
      </Field>
      <Label className="flex min-h-9 items-center gap-2 touch:min-h-11">
        <Switch checked={fields.pinned} onCheckedChange={(pinned) => change({ pinned })} />
        Pin as active limitation
      </Label>
    </FormDialog>
  )
}
