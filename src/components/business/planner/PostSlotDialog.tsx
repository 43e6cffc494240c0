/*
 * Adds a post to the planner or edits an existing one, depending on whether a slot is passed in.
 * Both cases share one form, whose starting values are a blank post overlaid with the slot. Saving
 * hands the complete record to the marketing store, and editing also offers a button that deletes
 * the post. Title, messages and button texts all follow from the same test for a slot.
 */
import { Trash2 } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import type { IsoDay } from '@/lib/base/dates'
import {
  CONTENT_FORMATS,
  type MarketingIdea,
  type MarketingPillar,
  newMarketingId,
  POST_PLATFORMS,
  type PostSlot,
  SLOT_STATUSES,
} from '@/lib/business/marketing'
import { deletePostSlot, savePostSlot } from '@/lib/business/marketingDataStore'
import { PillarSelect } from '../PillarSelect'

interface PostSlotDialogProps extends DialogProps {
  /** Edits this one instead of adding one. */
  slot: PostSlot | undefined
  /** Where a new one goes, if that is known. */
  day: IsoDay | undefined
  pillars: MarketingPillar[]
  /**
   * All ideas may be passed in: the dialog itself picks those that can be linked.
   */
  ideas: MarketingIdea[]
}

/**
 * The id and creation time are left out because they are set on saving. Without a known day the
 * date is '', which blocks submitting until one is entered.
 */
const blank = (day: IsoDay = ''): Omit<PostSlot, 'id' | 'createdAt'> => ({
  date: day,
  time: '',
  platform: 'instagram',
  format: 'post',
  pillarId: null,
  title: '',
  status: 'draft',
  linkedIdeaId: null,
  notes: '',
})

/**
 * Stands for "no idea" in the select, whose options are strings, while the record stores null. It
 * is translated in both directions at the field, so it must never equal a real idea's id.
 */
const NO_IDEA = 'none'

export const PostSlotDialog = resetOnClose(function Dialog(props: PostSlotDialogProps) {
  const { slot, day, pillars, ideas, ...dialog } = props
  // The slot is spread last, so its fields win over the blank ones. When editing, the values
  // therefore also carry the slot's id and createdAt, which save relies on. When adding, slot is
  // undefined, and spreading that adds nothing.
  const { values, change, isDirty } = useFormValues(() => ({ ...blank(day), ...slot }))
  // Also the one that this post was made from, whatever has become of it since.
  const linkableIdeas = ideas
    .filter(({ id, status }) => status === 'ready' || id === slot?.linkedIdeaId)
    .map(({ id, title }) => ({ value: id, label: title }))

  // Used for adding and editing alike. The success message comes after the store call, so it does
  // not appear if that call throws.
  function save() {
    // The order of the spread decides the identity. For a new post the fresh id and time stand, as
    // the values have neither. For an edited one the values bring the slot's own id and createdAt
    // and overwrite them. Moving "...values" to the front would give every edited post a new id.
    // The second argument is the slot being edited, or undefined for a new post.
    savePostSlot({ id: newMarketingId('ps'), createdAt: new Date().toISOString(), ...values }, slot)
    toast.success(slot ? 'Slot updated' : 'Slot created')
  }

  // Submitting needs a date and a title, and the other fields have defaults or may stay empty.
  // Delete exists just for a stored slot and closes the dialog only if storeAndTell reports
  // success, so after a failure the dialog stays open. An idea that is no longer 'ready' remains
  // among the options if this post links to it, as the select would otherwise have no entry for
  // its current value.
  return (
    <FormDialog
      {...dialog}
      title={slot ? 'Edit Post Slot' : 'New Post Slot'}
      isDirty={isDirty}
      canSubmit={values.date !== '' && values.title !== ''}
      right={null}
      onSubmit={save}
      submitLabel={slot ? 'Update Slot' : 'Create Slot'}
      footerAction={
        slot && (
          <Button
            variant="destructive"
            onClick={() => storeAndTell(() => deletePostSlot(slot.id), 'Slot deleted') && dialog.onOpenChange(false)}
          >
            <Trash2 />
            Delete
          </Button>
        )
      }
    >
      <div className="grid grid-cols-2 gap-3">
        <Field label="Date">
          {(field) => (
            <Input
              {...field}
              required
              type="date"
              value={values.date}
              onChange={(event) => change({ date: event.target.value })}
            />
          )}
        </Field>
        <Field label="Time">
          {(field) => (
            <Input
              {...field}
              type="time"
              value={values.time ?? ''}
              onChange={(event) => change({ time: event.target.value })}
            />
          )}
        </Field>
      </div>
      <Field label="Title">
        {(field) => (
          <Input
            {...field}
            required
            placeholder="Post title..."
            value={values.title}
            onChange={(event) => change({ title: event.target.value })}
          />
        )}
      </Field>
      <div className="grid grid-cols-2 gap-3">
        <Field label="Platform">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={values.platform}
              options={POST_PLATFORMS}
              onChange={(platform) => change({ platform })}
            />
          )}
        </Field>
        <Field label="Format">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={values.format}
              options={CONTENT_FORMATS}
              onChange={(format) => change({ format })}
            />
          )}
        </Field>
        <Field label="Pillar">
          {(field) => (
            <PillarSelect
              control={field}
              pillars={pillars}
              value={values.pillarId}
              onChange={(pillarId) => change({ pillarId })}
            />
          )}
        </Field>
        <Field label="Status">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={values.status}
              options={SLOT_STATUSES}
              onChange={(status) => change({ status })}
            />
          )}
        </Field>
      </div>
      <Field label="Link to Idea (optional)">
        {(field) => (
          <ChoiceSelect
            {...field}
            value={values.linkedIdeaId ?? NO_IDEA}
            placeholder="Select idea..."
            options={[{ value: NO_IDEA, label: 'None' }, ...linkableIdeas]}
            onChange={(id) => change({ linkedIdeaId: id === NO_IDEA ? null : id })}
          />
        )}
      </Field>
      <Field label="Notes">
        {(field) => (
          <Textarea
            {...field}
            rows={3}
            placeholder="Additional notes..."
            value={values.notes ?? ''}
            onChange={(event) => change({ notes: event.target.value })}
          />
        )}
      </Field>
    </FormDialog>
  )
})
