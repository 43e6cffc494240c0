/*
 * Renders the questions an import analysis left open and lets the user change their answers. The
 * answers live with the parent: each editor builds a new answers object from the one it was given
 * and passes it up through onChange, and the changed answers come back as props. Local state
 * covers only what is unfolded, such as the questions not marked visible and the tails of long
 * lists. The generic list helper at the end is exported for other lists that start short.
 */
import { type ReactNode, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { Label } from '@/components/ui/Label'
import { NumberField } from '@/components/ui/NumberField'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { cn } from '@/lib/base/classes'
import { readAnswer, scaleHints, writeAnswer } from '@/lib/import/jobs/answers'
import type { ImportAnswers, ImportQuestion } from '@/lib/import/jobs/records'

interface ImportDecisionsProps {
  questions: ImportQuestion[]
  answers: ImportAnswers
  /**
   * Receives the complete answers object, with the entries that were not touched carried over, so
   * the parent can replace what it holds.
   */
  onChange: (answers: ImportAnswers) => void
}

/** What the analysis could not settle alone. */
export function ImportDecisions({ questions, answers, onChange }: ImportDecisionsProps) {
  const [showsAll, setShowsAll] = useState(false)
  // Counts by the visible flag alone and does not change when the list is unfolded, which is why
  // the button below also checks showsAll.
  const hidden = questions.filter(({ visible }) => !visible).length
  // Has to stay below useState, because React needs the same hooks to run on every render, also
  // when there is nothing to ask.
  if (questions.length === 0) return null
  return (
    <Card className="flex flex-col gap-3 p-4">
      <div className="flex flex-wrap items-center gap-2">
        <h2 className="font-semibold text-heading">A few decisions only you can make</h2>
        <Badge>{questions.length} in total</Badge>
      </div>
      <p className="text-muted-foreground text-sm">
        Each one is already set to the safest answer. Change what you disagree with; the rest applies to the whole file.
      </p>
      {questions
        .filter(({ visible }) => visible || showsAll)
        .map((question) => (
          <Decision key={question.id} question={question} answers={answers} onChange={onChange} />
        ))}
      {hidden > 0 && !showsAll && (
        <Button
          variant="link"
          className="h-auto self-start whitespace-normal px-0 text-left touch:px-0"
          onClick={() => setShowsAll(true)}
        >
          {hidden === 1
            ? '1 more decision was made for you. Show them.'
            : `${hidden} more decisions were made for you. Show them.`}
        </Button>
      )}
    </Card>
  )
}

interface DecisionProps {
  question: ImportQuestion
  answers: ImportAnswers
  onChange: (answers: ImportAnswers) => void
}

/**
 * Picks the editor by kind: 'choice' gets a segmented control, 'checkboxes' one box per option,
 * and 'scale' a number per word. Items serve a scale as the source of its hints; for the other
 * kinds they are listed as plain examples below the control.
 */
function Decision({ question, answers, onChange }: DecisionProps) {
  const { title, detail, kind, options = [], answer_key: key = '', items = [], count } = question
  // A stored answer wins over the default. With ?? an answer of 0 or false still counts as given;
  // only null or undefined falls through to the default.
  const answer = readAnswer(answers, key) ?? question.default
  return (
    <section className="flex flex-col gap-2 rounded-card border border-border p-3">
      <h3 className="wrap-anywhere font-medium text-sm">{title}</h3>
      {detail && <p className="text-muted-foreground text-xs">{detail}</p>}
      {kind === 'choice' && (
        <SegmentedChoice
          aria-label={title}
          className="self-start"
          value={String(answer ?? '')}
          options={options}
          onChange={(value) => onChange(writeAnswer(answers, key, value))}
        />
      )}
      {kind === 'checkboxes' &&
        options.map(({ value, label, checked = true }) => {
          // Checkbox answers are kept under structures by option value, not under the answer key.
          // A stored false stays false; without a stored entry the option's own checked counts,
          // and an option that says nothing starts on.
          const isOn = answers.structures?.[value] ?? checked
          return (
            <Label key={value} className={cn('min-h-8 font-normal touch:min-h-11', !isOn && 'text-muted-foreground')}>
              <Checkbox
                checked={isOn}
                onCheckedChange={(on) =>
                  onChange({ ...answers, structures: { ...answers.structures, [value]: on === true } })
                }
              />
              {label}
            </Label>
          )
        })}
      {kind === 'scale' ? (
        <ScaleAnswerEditor
          scale={(answer ?? {}) as Record<string, number>}
          items={items}
          onChange={(scale) => onChange(writeAnswer(answers, key, scale))}
        />
      ) : (
        items.length > 0 && <DecisionItemList items={items} count={count ?? items.length} />
      )}
    </section>
  )
}

interface ScaleAnswerEditorProps {
  /**
   * Maps each word to its number, as in { good: 4, bad: 2 }. The entries of this object decide
   * which fields appear, so a word found only in items gets no field.
   */
  scale: Record<string, number>
  items: string[]
  /**
   * Each edit passes on the whole scale with one entry replaced. A field that reports no number is
   * stored as 0, so the word keeps its entry and its field.
   */
  onChange: (scale: Record<string, number>) => void
}

/** Which number each word of a rated column stands for. */
function ScaleAnswerEditor({ scale, items, onChange }: ScaleAnswerEditorProps) {
  // Looked up by the same words that are the keys of the scale; a word without a hint is shown
  // with its number field alone.
  const hints = scaleHints(items)
  return (
    <div className="flex flex-wrap gap-2">
      {Object.entries(scale).map(([label, value]) => (
        <div key={label} className="flex items-center gap-2 rounded-control border border-border px-2.5 py-1.5 text-sm">
          <span className="wrap-anywhere">{label}</span>
          <NumberField
            aria-label={`Value of ${label}`}
            className="w-14"
            min={0}
            max={10}
            decimals
            value={value}
            onChange={(typed) => onChange({ ...scale, [label]: typed ?? 0 })}
          />
          {hints.get(label) && <span className="text-muted-foreground text-xs">{hints.get(label)}</span>}
        </div>
      ))}
    </div>
  )
}

/**
 * A list of up to this many items is shown whole and gets no button.
 */
const FIRST_ITEMS = 3

/**
 * The count can be larger than the list, when only part of the items was handed over: 40 items
 * with a count of 120 read "Show all 40 of 120", while 40 with a count of 40 read "Show all 40".
 * Items are used as React keys, so they should differ from each other. Unfolding also stops the
 * truncation of long lines.
 */
function DecisionItemList({ items, count }: { items: string[]; count: number }) {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <div className="flex flex-col gap-0.5 text-muted-foreground text-xs">
      {(isOpen ? items : items.slice(0, FIRST_ITEMS)).map((item) => (
        <p key={item} title={item} className={isOpen ? 'wrap-anywhere' : 'truncate'}>
          · {item}
        </p>
      ))}
      {items.length > FIRST_ITEMS && !isOpen && (
        <Button variant="link" size="sm" className="self-start px-0" onClick={() => setIsOpen(true)}>
          {count > items.length ? `Show all ${items.length} of ${count}` : `Show all ${items.length}`}
        </Button>
      )}
    </div>
  )
}

/** The first of a long list, and a button for the others. */
export function FirstOf<Item>({ items, render }: { items: Item[]; render: (item: Item) => ReactNode }) {
  const [isOpen, setIsOpen] = useState(false)
  // Of 12 items 5 are shown and the button offers the other 7; with 5 or fewer there is no button.
  // The elements are used just as render returns them, so render has to set the key.
  const shown = isOpen ? items : items.slice(0, 5)
  return (
    <>
      {shown.map(render)}
      {shown.length < items.length && (
        <Button variant="link" size="sm" className="self-start px-0" onClick={() => setIsOpen(true)}>
          Show the other {items.length - shown.length}
        </Button>
      )}
    </>
  )
}
