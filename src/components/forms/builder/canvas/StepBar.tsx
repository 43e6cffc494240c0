/*
 * Shows the steps of the form as a row of chips, with a button to add another. Showing, renaming,
 * adding and removing all go through the structure edits, and the bar itself remembers only which
 * step is being renamed. Each chip is also a drop target: it carries its key in the page and
 * lights up when the builder context reports a side for it.
 */
import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import type { FormStructureEdits } from '@/hooks/forms/builder/useFormStructureEditor'
import { cn } from '@/lib/base/classes'
import { dropTargetKey } from '@/lib/forms/builder/dropPlacement'
import type { FormStep } from '@/lib/forms/structure'
import { useDropSide } from '../builderContext'

interface StepBarProps {
  steps: FormStep[]
  /**
   * Counted from 0 like `steps`; the chips show the number one higher.
   */
  currentIndex: number
  edits: FormStructureEdits
}

/** The pages of the form: to show one, rename or remove it, and to drop questions and sections on. */
export function StepBar({ steps, currentIndex, edits }: StepBarProps) {
  // Holds one id, so starting a rename on another chip ends the first. An id rather than an index
  // keeps the rename on its step if the order changes.
  const [renamedId, setRenamedId] = useState<string | null>(null)
  return (
    <div className="flex flex-wrap items-center justify-center gap-2 border-border border-b bg-card px-3 py-2.5">
      {steps.map((step, index) => (
        <StepChip
          key={step.id}
          step={step}
          index={index}
          isActive={index === currentIndex}
          isRenaming={step.id === renamedId}
          onClick={() => edits.setCurrentStepIndex(index)}
          onStartRename={() => setRenamedId(step.id)}
          onEndRename={(title) => {
            // Cleared before anything is saved, so the chip comes back whether or not there is a
            // title.
            setRenamedId(null)
            // A missing or empty title leaves the step's name as it was.
            if (title) edits.renameStep(step.id, title)
          }}
          onRemove={() => edits.removeStep(step.id)}
        />
      ))}
      <Button variant="ghost" size="sm" onClick={() => edits.addStep()}>
        <Plus /> Step
      </Button>
    </div>
  )
}

interface StepChipProps {
  step: FormStep
  index: number
  isActive: boolean
  isRenaming: boolean
  onClick: () => void
  onStartRename: () => void
  /**
   * Serves as both the commit and the cancel handler of the input; the title decides whether
   * anything is saved.
   */
  onEndRename: (title?: string) => void
  onRemove: () => void
}

/**
 * The four callbacks are gathered in `on`, which keeps them apart from the data.
 */
function StepChip({ step, index, isActive, isRenaming, ...on }: StepChipProps) {
  // Must spell the key as `dropTargetKey` does for a step, or the ring won't show. Which side it
  // is doesn't matter, only that there is one. The hook stands above the early return because
  // React needs the same hooks on every render.
  const isTarget = useDropSide(`step:${index}`) !== undefined
  // The input takes the place of the whole chip, so during a rename the step has neither a remove
  // button nor a drop key.
  if (isRenaming) {
    return (
      <InlineRenameInput
        value={step.title}
        label="Step name"
        escapeTakes
        className="h-9 w-40"
        onCommit={on.onEndRename}
        onCancel={on.onEndRename}
      />
    )
  }
  // A double-click fires the click handler first, so the step is shown before its rename starts.
  // F2 does the same rename from the keyboard, without changing the step.
  return (
    <div data-drop-key={dropTargetKey({ kind: 'step', stepIndex: index })} className="group/step relative">
      <button
        type="button"
        aria-current={isActive ? 'step' : undefined}
        title="Double-click to rename. Drop a question on it to move it to this step."
        onClick={on.onClick}
        onDoubleClick={on.onStartRename}
        onKeyDown={(event) => event.key === 'F2' && on.onStartRename()}
        className={cn(
          'flex min-h-9 max-w-64 touch-manipulation items-center gap-2 rounded-full border px-3 py-1 text-left font-medium text-dense transition-colors touch:min-h-11',
          isActive
            ? 'border-primary bg-primary text-primary-foreground'
            : 'border-border bg-muted text-muted-foreground hover:bg-accent',
          isTarget && 'ring-2 ring-primary ring-offset-2 ring-offset-card',
        )}
      >
        <span
          className={cn(
            'flex size-5 shrink-0 items-center justify-center rounded-full text-caption tabular-nums',
            isActive ? 'bg-primary-foreground/20' : 'bg-card',
          )}
        >
          {index + 1}
        </span>
        <span className="wrap-anywhere">{step.title}</span>
      </button>
      <button
        type="button"
        aria-label={`Remove ${step.title}`}
        title="Remove this step (its sections join the step beside it)"
        onClick={on.onRemove}
        className={cn(
          'finger-margin absolute -top-1.5 -right-1.5 flex size-5 items-center justify-center rounded-full border border-border bg-card text-muted-foreground opacity-0 shadow-hairline hover:text-foreground focus-visible:opacity-100 group-hover/step:opacity-100',
          isActive ? 'touch:opacity-100' : 'touch:hidden',
        )}
      >
        <X aria-hidden className="size-3" />
      </button>
    </div>
  )
}
