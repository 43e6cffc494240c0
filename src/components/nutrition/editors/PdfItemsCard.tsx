/*
 * Lists the items read from a document in a foldable card, grouped by day, where each can be moved
 * to another day or meal, reworded or deleted. The card holds no state: the parent owns both the
 * items and whether the card is open. Rows send partial changes, which the card merges into a new
 * full list for `onChange`, and the grouping is worked out afresh from `items` on each render.
 */
import { ChevronDown, ChevronRight, GripVertical, Plus, Trash2 } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { groupBy } from '@/lib/base/objects'
import type { StructuredItem } from '@/lib/nutrition/editorPlan'
import { newPdfItem, PDF_MEAL_SLOTS } from '@/lib/nutrition/pdfPlan'

interface PdfItemsCardProps {
  items: StructuredItem[]
  open: boolean
  onOpenChange: (open: boolean) => void
  onChange: (items: StructuredItem[]) => void
}

/** The meals that were read out of a document's text, day by day, to correct. */
export function PdfItemsCard({ items, open, onOpenChange, onChange }: PdfItemsCardProps) {
  // Matches by id and not by position, since a row's place within its day is not its place in
  // `items`.
  const change = (id: string, changes: Partial<StructuredItem>) =>
    onChange(items.map((item) => (item.id === id ? { ...item, ...changes } : item)))
  // Sorted as numbers, so day index 10 follows 2. A day with no items gets no section, and its
  // section goes away with its last item.
  const days = [...groupBy(items, (item) => item.dayIndex)].sort(([one], [other]) => one - other)
  // Capitalised because JSX takes a lowercase tag for an HTML element.
  const Chevron = open ? ChevronDown : ChevronRight
  return (
    <Card>
      <button
        type="button"
        aria-expanded={open}
        onClick={() => onOpenChange(!open)}
        className="flex w-full flex-wrap items-center gap-2 p-4 text-left"
      >
        <Chevron className="size-4 text-muted-foreground" aria-hidden />
        <span className="font-semibold text-heading">Structured Preview</span>
        <Badge>{items.length} items</Badge>
        <Badge variant="warning">All items need review</Badge>
      </button>
      {open && (
        <div className="flex flex-col gap-5 px-4 pb-4">
          {days.map(([dayIndex, ofDay]) => (
            <section key={dayIndex} aria-label={`Day ${dayIndex + 1}`}>
              <h3 className="mb-2 font-medium text-sm">Day {dayIndex + 1}</h3>
              <ul className="flex flex-col gap-2">
                {ofDay.map((item) => (
                  <PdfItemRow
                    key={item.id}
                    item={item}
                    onChange={(changes) => change(item.id, changes)}
                    onDelete={() => onChange(items.filter((one) => one.id !== item.id))}
                  />
                ))}
              </ul>
            </section>
          ))}
          <Button variant="outline" onClick={() => onChange([...items, newPdfItem(items)])}>
            <Plus />
            Add Item
          </Button>
        </div>
      )}
    </Card>
  )
}

/**
 * The stored index starts at 0 and the label at 1: value "0" reads "Day 1" and "6" reads "Day 7".
 * Values are strings for the select, and the row turns them back into numbers.
 */
const DAY_CHOICES = Array.from({ length: 7 }, (_, index) => ({ value: String(index), label: `Day ${index + 1}` }))
const SLOT_CHOICES = PDF_MEAL_SLOTS.map((slot) => ({ value: slot, label: slot }))

/**
 * One option of a select. `withCurrent` puts the item's own value first when the fixed options
 * lack it: a day index of 9 adds "Day 10" ahead of "Day 1" to "Day 7", so the select can show what
 * is stored.
 */
interface Choice {
  value: string
  label: string
}

/** What was read may lie beyond what is offered. */
const withCurrent = (choices: Choice[], current: Choice) =>
  choices.some(({ value }) => value === current.value) ? choices : [current, ...choices]

interface PdfItemRowProps {
  item: StructuredItem
  onChange: (changes: Partial<StructuredItem>) => void
  onDelete: () => void
}

/**
 * Draws straight from `item`, with no draft of its own, so each keystroke goes up as a change.
 * Choosing another day changes `dayIndex`, and on the next render the row appears under that day's
 * heading.
 */
function PdfItemRow({ item, onChange, onDelete }: PdfItemRowProps) {
  const { dayIndex, mealSlot, contentText } = item
  return (
    <li className="flex items-start gap-2 rounded-card border border-border p-2">
      <GripVertical className="mt-2.5 size-4 shrink-0 text-muted-foreground phone:hidden" aria-hidden />
      <div className="flex min-w-0 flex-1 flex-col gap-2">
        <div className="flex flex-wrap items-center gap-2">
          <ChoiceSelect
            aria-label="Day"
            value={String(dayIndex)}
            options={withCurrent(DAY_CHOICES, { value: String(dayIndex), label: `Day ${dayIndex + 1}` })}
            onChange={(value) => onChange({ dayIndex: Number(value) })}
            className="w-28"
          />
          <ChoiceSelect
            aria-label="Meal"
            value={mealSlot}
            options={withCurrent(SLOT_CHOICES, { value: mealSlot, label: mealSlot })}
            onChange={(value) => onChange({ mealSlot: value })}
            className="w-40"
          />
          <Badge variant="warning">Needs review</Badge>
        </div>
        <Textarea
          value={contentText}
          onChange={(event) => onChange({ contentText: event.target.value })}
          placeholder="Meal content..."
          aria-label={`Content of ${mealSlot}`}
          rows={3}
        />
      </div>
      <Button variant="ghost" size="icon" aria-label={`Delete ${mealSlot}`} onClick={onDelete}>
        <Trash2 />
      </Button>
    </li>
  )
}
