/*
 * Creates or edits a content idea in one form, depending on whether `idea` is given. Blank
 * defaults overlaid with the idea become the form values, and each field sends back only the key
 * it changes. On submit the values are completed with an id and times and passed to the store
 * beside the original idea, which also decides the wording of the title, button and toast.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import {
  CONTENT_FORMATS,
  IDEA_PLATFORMS,
  IDEA_STATUSES,
  type MarketingIdea,
  type MarketingPillar,
  newMarketingId,
} from '@/lib/business/marketing'
import { saveIdea } from '@/lib/business/marketingDataStore'
import { PillarSelect } from '../PillarSelect'

interface IdeaDialogProps extends DialogProps {
  /** Edits this one instead of adding one. */
  idea: MarketingIdea | undefined
  /**
   * The choices for the pillar field. The form stores only the chosen pillar's id, not the pillar
   * itself.
   */
  pillars: MarketingPillar[]
}

/**
 * What a new idea starts with: no pillar, and meant for all platforms. The type leaves out the id
 * and both times, which `save` adds. The optional `script` is absent too, so a new idea has no
 * such key until something is typed there.
 */
const blank = (): Omit<MarketingIdea, 'id' | 'createdAt' | 'updatedAt'> => ({
  title: '',
  description: '',
  pillarId: null,
  format: 'post',
  status: 'new',
  platform: 'all',
})

/**
 * `idea` and `pillars` are taken out first, so that what is spread onto `FormDialog` is just the
 * dialog's own props.
 */
export const IdeaDialog = resetOnClose(function Dialog({ idea, pillars, ...dialog }: IdeaDialogProps) {
  // The order of the spreads lets a given idea override each default. It also brings in fields
  // that no input shows, such as the id, and `save` relies on finding them here.
  const { values, change, isDirty } = useFormValues(() => ({ ...blank(), ...idea }))

  function save() {
    const now = new Date().toISOString()
    // `values` come last, so an edited idea keeps its own id and creation time over the fresh
    // ones. A new idea has neither in its values and takes those made here, with one reading of
    // the clock for both times.
    saveIdea({ id: newMarketingId('i'), createdAt: now, updatedAt: now, ...values }, idea)
    toast.success(idea ? 'Idea updated' : 'Idea created')
  }

  // An empty title blocks submitting; the other fields may stay as they are. The script field
  // falls back to '' because `script` can be undefined, and React would treat a textarea with an
  // undefined value as uncontrolled.
  return (
    <FormDialog
      {...dialog}
      title={idea ? 'Edit Idea' : 'New Content Idea'}
      isDirty={isDirty}
      canSubmit={values.title !== ''}
      right={null}
      onSubmit={save}
      submitLabel={idea ? 'Update' : 'Create'}
    >
      <Field label="Title">
        {(field) => (
          <Input
            {...field}
            required
            placeholder="What's the content about?"
            value={values.title}
            onChange={(event) => change({ title: event.target.value })}
          />
        )}
      </Field>
      <Field label="Description">
        {(field) => (
          <Textarea
            {...field}
            rows={3}
            placeholder="Brief description of the idea..."
            value={values.description}
            onChange={(event) => change({ description: event.target.value })}
          />
        )}
      </Field>
      <div className="grid grid-cols-2 gap-3">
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
        <Field label="Platform">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={values.platform}
              options={IDEA_PLATFORMS}
              onChange={(platform) => change({ platform })}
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
              options={IDEA_STATUSES}
              onChange={(status) => change({ status })}
            />
          )}
        </Field>
      </div>
      <Field label="Script / Notes">
        {(field) => (
          <Textarea
            {...field}
            rows={5}
            placeholder="Draft your script, talking points, or detailed notes..."
            value={values.script ?? ''}
            onChange={(event) => change({ script: event.target.value })}
          />
        )}
      </Field>
    </FormDialog>
  )
})
