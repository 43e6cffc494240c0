/*
 * Edits the answers of a choice as one chip per option and a field for a new one. While a chip is
 * typed in, `onChange` gets a list with the new label and `isTyping` set; when it is left,
 * `rewordOption` gets the finished text together with the words the chip had on focus. Each change
 * is sent as a whole new list, and the one passed in is not altered.
 */
import { Plus, X } from 'lucide-react'
import { type KeyboardEvent, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { FIELD_CLASS, Input } from '@/components/ui/Input'
import { usePendingText } from '@/hooks/editing/pendingText'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import { cn } from '@/lib/base/classes'
import type { DailyLogOption } from '@/lib/daily-data/dailyLog'
import { addOption, MAX_OPTIONS, MIN_OPTIONS, rewordOption } from '@/lib/daily-data/questionSettings'

interface QuestionOptionsProps {
  options: DailyLogOption[]
  onChange: (options: DailyLogOption[], isTyping?: boolean) => void
}

/** The answers of a choice. What was answered before keeps its words. */
export function QuestionOptions({ options, onChange }: QuestionOptionsProps) {
  // Copies the list and changes only the label. The option's `value` is the chip's React key, so
  // keeping it here keeps the field mounted and focused during typing.
  const rename = (index: number, label: string) => options.with(index, { ...options[index]!, label })
  // The limits are kept by what is offered: no remove button at MIN_OPTIONS or below, and no field
  // for a new option from MAX_OPTIONS on.
  return (
    <div className="flex flex-wrap gap-2">
      {options.map((option, index) => (
        <OptionChip
          key={option.value}
          label={option.label}
          onType={(label) => onChange(rename(index, label), true)}
          onLeave={(label, before) => onChange(rewordOption(options, index, before, label))}
          onRemove={options.length > MIN_OPTIONS ? () => onChange(options.toSpliced(index, 1)) : undefined}
        />
      ))}
      {options.length < MAX_OPTIONS && <NewOption onAdd={(text) => onChange(addOption(options, text))} />}
    </div>
  )
}

interface OptionChipProps {
  label: string
  onType: (label: string) => void
  onLeave: (label: string, before: string) => void
  onRemove?: () => void
}

function OptionChip({ label, onType, onLeave, onRemove }: OptionChipProps) {
  // A question that is off has nobody to keep what is typed: the library hears of it when the field is left.
  const [draft, setDraft] = useState<{ over: string; text: string } | null>(null)
  // The draft counts only for the label it was typed over. If "Chocolate" was typed over "Sweet",
  // any label other than "Sweet" from the parent ends it. Doing this during render lets React
  // start again before the outdated text is painted.
  if (draft && draft.over !== label) setDraft(null)
  const [shown, type] = useBufferedInput(draft?.text ?? label, (text) => {
    setDraft({ over: label, text })
    onType(text)
  })
  // Holds the words from the moment of focus. `label` cannot stand in for them on blur, since it
  // may already have followed the typing.
  const before = useRef(label)

  function handleBlur() {
    // An emptied field falls back to its former words. " Sweet " over "Sweet" does not return
    // early, because the text shown still has to lose its spaces.
    const after = shown.trim() || before.current
    if (after === before.current && after === shown) return
    setDraft({ over: label, text: after })
    onLeave(after, before.current)
  }

  return (
    <span
      data-item
      className="flex h-8 max-w-full items-center rounded-control border border-input bg-card pr-1 focus-within:border-field-focus focus-within:ring-3 focus-within:ring-field-halo touch:h-11"
    >
      <input
        aria-label="Option"
        className="field-sizing-content min-w-[4ch] max-w-full bg-transparent pl-2.5 text-dense outline-none phone:text-base"
        maxLength={100}
        value={shown}
        onFocus={() => {
          before.current = label
        }}
        onChange={(event) => type(event.target.value)}
        onBlur={handleBlur}
        onKeyDown={(event) => event.key === 'Enter' && event.currentTarget.blur()}
      />
      {onRemove ? (
        <button
          type="button"
          aria-label={`Remove ${label}`}
          onClick={onRemove}
          className="finger-margin relative grid size-6 shrink-0 place-items-center rounded-full text-muted-foreground hover:bg-accent touch:size-8"
        >
          <X className="size-3.5" />
        </button>
      ) : (
        <span className="w-1.5" />
      )}
    </span>
  )
}

function NewOption({ onAdd }: { onAdd: (text: string) => void }) {
  const [text, setText] = useState('')

  function add() {
    const label = text.trim()
    // Cleared even when there were only blanks. After Enter has added an option, leaving the field
    // finds it empty and does not add the same one again.
    setText('')
    if (label) onAdd(label)
  }
  const handleBlur = usePendingText({ text, take: add })

  function handleKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Enter') return
    // Keeps Enter from submitting a surrounding form.
    event.preventDefault()
    add()
  }

  return (
    <span className="flex items-center gap-1">
      <Input
        aria-label="Add option"
        placeholder="Add option"
        maxLength={100}
        className={cn(FIELD_CLASS, 'h-8 w-32 px-2.5 text-dense')}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={handleKeyDown}
        onBlur={handleBlur}
      />
      <Button variant="ghost" size="icon-sm" aria-label="Add this option" disabled={!text.trim()} onClick={add}>
        <Plus />
      </Button>
    </span>
  )
}
