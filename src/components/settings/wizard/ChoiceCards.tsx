/*
 * Draws a single-choice question as a group of cards, each a label around a native radio input.
 * The parent owns the answer: the card whose value equals `value` is checked, and choosing another
 * one reports that option's value.
 */
import { type ReactNode, useId } from 'react'
import { cn } from '@/lib/base/classes'

export interface CardChoice<Value> {
  value: Value
  label: string
  description: string
  icon?: ReactNode
}

interface ChoiceCardsProps<Value> {
  title: string
  /**
   * When this matches none of the options, no card is checked.
   */
  value: Value | ''
  options: readonly CardChoice<Value>[]
  onChange: (value: Value) => void
  className?: string
}

/** A question with one card for each answer. */
export function ChoiceCards<Value extends string>(props: ChoiceCardsProps<Value>) {
  const { title, value, options, onChange, className } = props
  // Gives every question its own radio group. With a shared name, the browser would treat two
  // questions on one page as a single group.
  const name = useId()
  // The inputs are hidden visually but stay in the page, so keyboard and screen reader use still
  // works; the card draws the focus outline for them. `className` can set other columns, as the
  // three frequency cards do.
  return (
    <fieldset className="min-w-0">
      <legend className="pb-2 font-medium text-sm">{title}</legend>
      <div className={cn('grid gap-2 sm:grid-cols-2', className)}>
        {options.map((option) => {
          const isChosen = option.value === value
          return (
            <label
              key={option.value}
              className={cn(
                'flex cursor-pointer items-center gap-3 rounded-card border bg-card p-3 transition-colors has-focus-visible:outline-2 has-focus-visible:outline-ring',
                isChosen ? 'border-primary bg-primary/5' : 'border-border hover:bg-accent/40',
              )}
            >
              <input
                type="radio"
                name={name}
                className="sr-only"
                checked={isChosen}
                onChange={() => onChange(option.value)}
              />
              {option.icon && <span className="text-muted-foreground [&_svg]:size-5">{option.icon}</span>}
              <span className="min-w-0">
                <span className="block font-medium text-sm">{option.label}</span>
                <span className="block text-muted-foreground text-xs">{option.description}</span>
              </span>
            </label>
          )
        })}
      </div>
    </fieldset>
  )
}
