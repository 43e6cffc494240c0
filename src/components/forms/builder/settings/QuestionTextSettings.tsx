/*
 * Renders the top block of a question's settings: its text, the kind of answer and, for numbers,
 * the unit. Typed text runs through a buffer to renameQuestion, a new kind goes to changeKind, and
 * a unit to changeWithMetric. When the settings need to know whether an edit is a correction or a
 * new question, a prompt appears below the text and returns the answer to them. Hints explain why
 * a control is locked or what changing it leads to.
 */
import { useEffect, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import type { QuestionSettings } from '@/hooks/forms/builder/useQuestionSettings'
import { inUnit } from '@/lib/daily-data/units'
import { offeredKinds } from '@/lib/forms/builder/questionSettings'
import { type FieldKind, fieldKindIcon, fieldKindLabel, MEDIA_FIELD_KINDS } from '@/lib/forms/questionKinds'
import { formIcon } from '../icons'
import { SettingHint, SettingsBlock, SettingText } from './SettingsParts'

/**
 * The labels that media questions are created with, collected once when the module loads. They
 * show whether a media question still has its first label.
 */
const MEDIA_LABELS = MEDIA_FIELD_KINDS.map((entry) => entry.create().label)

/** The question itself and how it is answered. */
export function QuestionTextSettings({ settings }: { settings: QuestionSettings }) {
  // A metric locks the unit input. The check below asks what 1 of the field's unit is in the
  // metric's unit: a result of 1 or null counts as no conversion, while one such as 2.2 brings up
  // the note about converted answers.
  const { field, kind, definition, hasMetric, metric } = settings
  // With no kinds on offer the answer select is left out. With exactly one it is shown but
  // disabled.
  const kinds = offeredKinds(field, definition)
  // The metric may be in another one by now, or the practice in pounds.
  const isConverted = ![1, null].includes(inUnit(1, field.unit, metric?.unit))
  return (
    <SettingsBlock title="Question">
      <QuestionText settings={settings} />
      {settings.asksAboutCorrection && <CorrectionPrompt onAnswer={settings.answerCorrection} />}
      {kind && kinds.length > 0 && <AnswerKind settings={settings} kind={kind} kinds={kinds} />}
      {kind === 'number' && (
        <SettingText
          label="Unit"
          placeholder="e.g. kg, min, h"
          value={field.unit}
          disabled={hasMetric}
          onChange={(unit) => settings.changeWithMetric({ unit: unit || undefined })}
          note={
            hasMetric && (
              <SettingHint lock>
                {isConverted
                  ? `Answers are converted to the metric’s unit, ${metric!.unit}.`
                  : 'The unit comes from the metric.'}
              </SettingHint>
            )
          }
        />
      )}
    </SettingsBlock>
  )
}

function QuestionText({ settings }: { settings: QuestionSettings }) {
  const { label } = settings.field
  // The input shows the buffered text, not the field's label, so it can be ahead of what
  // renameQuestion has received.
  const [text, type] = useBufferedInput(label, settings.renameQuestion)
  const input = useRef<HTMLTextAreaElement>(null)
  // A question that was just added is named next.
  const [isUnnamed] = useState(() => !label || MEDIA_LABELS.includes(label))

  // Whether the question is unnamed was settled on the first render and stays that way, so this
  // runs on mount and not while typing. If it were worked out again on each render, emptying the
  // text of an older question would set off the focus and selection too.
  useEffect(() => {
    if (!isUnnamed) return
    input.current?.focus()
    // Selecting the text lets the first key typed replace a label such as the one a new media
    // question comes with.
    input.current?.select()
  }, [isUnnamed])

  return (
    <Field label="Question text" hideLabel>
      {(control) => (
        <Textarea
          {...control}
          ref={input}
          data-autofocus={isUnnamed || undefined}
          rows={2}
          grows
          className="min-h-14"
          placeholder="Type your question"
          value={text}
          onChange={(event) => type(event.target.value)}
        />
      )}
    </Field>
  )
}

/**
 * The flag passed back says whether this is a new question: false keeps the answers in the same
 * column, true starts a new one. The prompt holds no state and goes away once the settings stop
 * asking.
 */
const CorrectionPrompt = ({ onAnswer }: { onAnswer: (isNewQuestion: boolean) => void }) => (
  <div role="status" className="space-y-2 rounded-control bg-warning/11 p-3 text-dense">
    <p>This question already has answers. Is this change a correction or a new question?</p>
    <div className="flex flex-wrap gap-2">
      <Button variant="outline" size="sm" onClick={() => onAnswer(false)}>
        Correction · same column
      </Button>
      <Button variant="outline" size="sm" onClick={() => onAnswer(true)}>
        New question · new column
      </Button>
    </div>
  </div>
)

/**
 * The caller renders this only with a known kind and at least one entry in kinds.
 */
function AnswerKind({ settings, kind, kinds }: { settings: QuestionSettings; kind: FieldKind; kinds: FieldKind[] }) {
  // At most one hint shows, in the order locked, linked, answered. A linked question that also has
  // answers therefore shows only the hint about its metric.
  const { isLocked, isLinked, isAnswered } = settings
  // The open state is held here so that the list can be mounted only while it is open. The trigger
  // gets its label directly for the same reason: while the list is closed there are no items to
  // take it from.
  const [open, setOpen] = useState(false)
  // Used for the trigger and for the items, so the chosen kind looks the same in both places.
  const labelOf = (one: FieldKind) => {
    const Icon = formIcon(fieldKindIcon(one))
    return (
      <span className="flex items-center gap-2">
        <Icon aria-hidden className="size-4 text-muted-foreground" />
        {fieldKindLabel(one)}
      </span>
    )
  }
  return (
    <div className="space-y-1.5">
      <Field label="Answer">
        {(control) => (
          <Select
            open={open}
            onOpenChange={setOpen}
            value={kind}
            onValueChange={(next) => settings.changeKind(next as FieldKind)}
            disabled={kinds.length === 1}
          >
            <SelectTrigger {...control}>
              <SelectValue>{labelOf(kind)}</SelectValue>
            </SelectTrigger>
            {/* A closed list would be rendered with every key in the question's text. */}
            {open && (
              <SelectContent>
                {kinds.map((one) => (
                  <SelectItem key={one} value={one}>
                    {labelOf(one)}
                  </SelectItem>
                ))}
              </SelectContent>
            )}
          </Select>
        )}
      </Field>
      {isLocked ? (
        <SettingHint lock>Standardized screening question. Its answer type and answers are fixed.</SettingHint>
      ) : isLinked ? (
        <SettingHint lock>
          This question goes to the client's progress, so it only takes answers that fit its metric.
        </SettingHint>
      ) : (
        isAnswered && (
          <SettingHint>
            This question has answers. Another answer type makes it a new question in a new column.
          </SettingHint>
        )
      )}
    </div>
  )
}
