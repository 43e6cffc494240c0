/*
 * Shows a form in a phone-like frame, one step at a time, with questions that can be filled in.
 * usePreviewAnswers holds the answers, the prefill hints and the chosen client; the client picker
 * and the question views work on that one object, so choosing a client reaches the questions
 * through it. A step leads to its sections, a section to its item ids, and each id to a group or a
 * single question. A form without sections skips the first part and lists its items in top-level
 * order.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronLeft, ChevronRight, Sparkles } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { Hint } from '@/components/ui/Tooltip'
import { usePreviewAnswers } from '@/hooks/forms/usePreviewAnswers'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { clientsQuery } from '@/lib/client/cache'
import { clientLabel, contactsOfNamesakes } from '@/lib/client/labels'
import { sectionsOnStep, visibleSteps } from '@/lib/forms/preview'
import { type FormField, type FormGroup, type FormStructure, topLevelOrder } from '@/lib/forms/structure'
import { FormQuestionView } from './builder/FormQuestionView'
import { formIcon } from './builder/icons'

/**
 * Fields, groups and sections are props of their own, so a caller can spread a structure into the
 * component, which gathers them again as the rest of its props.
 */
export interface FormPreviewProps extends DialogProps, FormStructure {
  formName: string
  formDescription?: string | null
  /** Without it there is no client to preview as. */
  orgId?: string | null
}

/** A form as its clients see it. It can be answered; nothing is kept. */
export const FormPreview = resetOnClose(function Preview({
  open,
  onOpenChange,
  formName,
  formDescription,
  orgId,
  ...structure
}: FormPreviewProps) {
  // The step last asked for. It can lie past the end once the structure has fewer steps, so read
  // the clamped index below for the step on show.
  const [stepIndex, setStepIndex] = useState(0)
  const preview = usePreviewAnswers(structure.fields)
  const steps = visibleSteps(structure)
  // Keeps the index inside the steps: with 3 steps an index of 4 becomes 2. With no steps the
  // inner Math.max turns -1 into 0, so the result is not negative.
  const at = Math.min(stepIndex, Math.max(0, steps.length - 1))
  // Sections alone don't count: a form with headings but no questions or groups shows the hint to
  // add some instead of bare headings.
  const isEmpty = structure.fields.length === 0 && structure.groups.length === 0
  // The comparison is >= because a form may have no steps: the index is then 0 and the length
  // minus 1 is -1, which must still count as the last step, or Next would appear with nowhere to
  // go.
  const isLast = at >= steps.length - 1

  const item = (id: string) => <PreviewItem key={id} id={id} structure={structure} preview={preview} />

  // The scroll area is keyed by the step index, so changing the step mounts it anew and it starts
  // at the top. The step buttons and Next move freely, whatever has been answered. With fewer than
  // two steps the step list and Back are left out, and an empty span holds Back's place so that
  // Submit stays on the right.
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose
        onOpenAutoFocus={focusDialog}
        className={cn(BARRED_DIALOG_CLASS, 'max-h-[min(92dvh,var(--dlg-vh,100dvh))] max-w-[440px]')}
      >
        <DialogBar title="What the client sees" description="Preview: answers are not saved." />
        {orgId && <ClientPicker orgId={orgId} preview={preview} />}
        <div className="m-3 flex min-h-0 flex-1 flex-col overflow-hidden rounded-3xl border-4 border-foreground/80 bg-background phone:m-0 phone:rounded-none phone:border-0">
          <div className="border-b px-4 pt-4 pb-3">
            <h2 className="wrap-anywhere font-semibold text-subtitle leading-6">{formName}</h2>
            {formDescription && (
              <p className="wrap-anywhere mt-0.5 whitespace-pre-line text-muted-foreground">{formDescription}</p>
            )}
            {steps.length > 1 && (
              <ol className="mt-2 flex flex-wrap gap-1.5">
                {steps.map((step, index) => (
                  <li key={step.id} className="max-w-full">
                    <button
                      type="button"
                      aria-current={index === at ? 'step' : undefined}
                      onClick={() => setStepIndex(index)}
                      className={cn(
                        'wrap-anywhere rounded-full border px-2.5 py-0.5 text-left text-xs touch:min-h-11',
                        index === at ? 'border-foreground bg-foreground text-background' : 'text-muted-foreground',
                      )}
                    >
                      {index + 1}. {step.title}
                    </button>
                  </li>
                ))}
              </ol>
            )}
          </div>
          <div
            key={at}
            data-testid="form-preview-scroll"
            className="flex min-h-40 flex-1 flex-col gap-5 overflow-y-auto overscroll-contain p-4"
          >
            {isEmpty && (
              <p className="py-8 text-center text-muted-foreground">
                No questions yet. Add questions in the builder to preview them.
              </p>
            )}
            {!isEmpty && structure.sections.length === 0 && topLevelOrder(structure.fields, structure.groups).map(item)}
            {!isEmpty &&
              sectionsOnStep(structure, steps[at]).map((section) => (
                <section key={section.id} className="flex flex-col gap-5">
                  {(section.title || section.description) && (
                    <div>
                      {section.title && <h3 className="wrap-anywhere font-semibold text-roomy">{section.title}</h3>}
                      {section.description && (
                        <p className="wrap-anywhere whitespace-pre-line text-muted-foreground text-xs">
                          {section.description}
                        </p>
                      )}
                    </div>
                  )}
                  {section.itemIds.map(item)}
                </section>
              ))}
          </div>
          <div className="flex items-center justify-between gap-2 border-t px-4 py-3">
            {steps.length > 1 ? (
              <Button variant="outline" disabled={at === 0} onClick={() => setStepIndex(at - 1)}>
                <ChevronLeft />
                Back
              </Button>
            ) : (
              <span />
            )}
            {isLast ? (
              <Hint text="Submitting is disabled in preview">
                {/* A disabled button has no tooltip of its own. */}
                <span>
                  <Button disabled>Submit</Button>
                </span>
              </Hint>
            ) : (
              <Button onClick={() => setStepIndex(at + 1)}>
                Next
                <ChevronRight />
              </Button>
            )}
          </div>
        </div>
      </DialogContent>
    </Dialog>
  )
})

/**
 * Taken from the hook, so it follows whatever the hook returns.
 */
type PreviewAnswers = ReturnType<typeof usePreviewAnswers>

interface PreviewItemProps {
  /** Of a question or a group; any other draws nothing. */
  id: string
  /**
   * The whole structure, since a group names its questions by id and a question view is also given
   * all fields.
   */
  structure: FormStructure
  preview: PreviewAnswers
}

/**
 * Looks the id up among the groups first and then among the fields, so a group would win if both
 * had the same id. A group draws its questions in the order of its fieldIds. An id that matches no
 * field is skipped without an error, inside a group as well as on its own.
 */
function PreviewItem({ id, structure, preview }: PreviewItemProps) {
  const { answers, hints, answer } = preview
  const fieldOf = (fieldId: string) => structure.fields.find((field) => field.id === fieldId)
  // Each view gets all fields and answers besides its own, so a change to one answer reaches the
  // other questions too. The key serves the list inside a group.
  const question = (field: FormField | undefined) =>
    field && (
      <FormQuestionView
        key={field.id}
        field={field}
        value={answers[field.id]}
        onChange={(value) => answer(field.id, value)}
        allFields={structure.fields}
        responses={answers}
        prefillHint={hints.get(field.id)}
      />
    )
  const group = structure.groups.find((one) => one.id === id)
  if (!group) return question(fieldOf(id))
  return <GroupCard group={group}>{group.fieldIds.map((fieldId) => question(fieldOf(fieldId)))}</GroupCard>
}

/**
 * Only the frame: the questions arrive as children, already tied to their answers.
 */
function GroupCard({ group, children }: { group: FormGroup; children: ReactNode }) {
  // The capital letter matters: JSX would take a lower-case name for an HTML element.
  const Icon = formIcon(group.categoryIcon)
  return (
    <div className="rounded-panel border bg-card">
      <p className="wrap-anywhere flex items-center gap-2 border-b px-3 py-2 font-medium text-dense">
        <Icon className="size-4 shrink-0 text-muted-foreground" aria-hidden />
        {group.categoryName}
      </p>
      <div className="flex flex-col gap-5 p-3">{children}</div>
    </div>
  )
}

/**
 * The select's value for the blank form. It is turned into an empty id before it reaches
 * previewAs, so it must not equal a client's id.
 */
const NO_CLIENT = 'none'

/**
 * The number of auto-filled fields is the size of the hints map and shows only while a client is
 * chosen and at least one field has a hint.
 */
function ClientPicker({ orgId, preview }: { orgId: string; preview: PreviewAnswers }) {
  // While the list loads, or if that fails without earlier data, it counts as empty and the picker
  // stays hidden.
  const { data: clients = [] } = useQuery(clientsQuery(orgId))
  // sort works in place, but filter has already made a new array, so the cached client list keeps
  // its order. The fallback for a missing name keeps localeCompare from being called on null.
  const active = clients
    .filter((client) => client.status === 'active')
    .sort((a, b) => (a.full_name ?? '').localeCompare(b.full_name ?? ''))
  if (active.length === 0) return null
  // Compares active clients only, as no others are offered: a namesake who is not active does not
  // affect the labels.
  const contacts = contactsOfNamesakes(active)
  const { clientId, hints, previewAs } = preview
  return (
    <div className="flex flex-wrap items-center gap-2 border-b px-5 py-2.5 text-dense">
      <Sparkles className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      <span id="preview-as">Preview as</span>
      <ChoiceSelect
        aria-labelledby="preview-as"
        size="sm"
        value={clientId}
        placeholder="Select client..."
        options={[
          { value: NO_CLIENT, label: 'No client (blank form)' },
          ...active.map((client) => ({ value: client.id, label: clientLabel(client, contacts) })),
        ]}
        onChange={(id) => previewAs(id === NO_CLIENT ? '' : id)}
        className="w-auto min-w-36 flex-1"
      />
      {clientId && hints.size > 0 && (
        <span className="text-muted-foreground text-xs">{pluralize(hints.size, 'field')} auto-filled</span>
      )}
    </div>
  )
}

/**
 * Puts the focus on the element that the handler sits on, the dialog content, instead of the first
 * control in it. preventDefault holds back the dialog's own choice, which would otherwise take the
 * focus.
 */
function focusDialog(event: Event) {
  event.preventDefault()
  ;(event.currentTarget as HTMLElement).focus({ preventScroll: true })
}
