/*
 * Shows one change prepared by the assistant, with buttons to apply or discard it. The action's
 * kind picks the preview: new food quantities, a nutrition goal or a client note. Its status picks
 * what stands below: buttons while it is pending, the outcome afterwards. The card keeps no state
 * and sends nothing itself; both buttons call back to the parent, which passes in the changed
 * action and the busy flag.
 */
import { Check, X } from 'lucide-react'
import { Fragment } from 'react'
import { Button } from '@/components/ui/Button'
import type {
  AssistantAction,
  ClientNotePreview,
  NutritionGoalPreview,
  PlanQuantitiesPreview,
  QuantityChange,
} from '@/lib/assistant/records'
import { formatMacroValue } from '@/lib/assistant/threads/turns'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { lookUp } from '@/lib/base/objects'
import { MacroDiffRow } from './MacroDiffRow'

/**
 * The keys are the action kinds. A new kind needs a heading here and a preview line in the card.
 */
const ASSISTANT_ACTION_LABELS = {
  plan_quantities: 'Meal plan change',
  nutrition_goal: 'New nutrition goal',
  client_note: 'Note for the client file',
}

interface AssistantActionCardProps {
  action: AssistantAction
  onApply: () => void
  onDiscard: () => void
  /** This very action is being applied or discarded. */
  busy: boolean
}

/** A change that the assistant has prepared. Nothing happens before "Apply". */
export function AssistantActionCard({ action, onApply, onDiscard, busy }: AssistantActionCardProps) {
  // Both are read from the preview whatever its kind, and either may be missing, in which case its
  // line is left out.
  const { client, reason } = action.preview
  const heading = lookUp(ASSISTANT_ACTION_LABELS, action.kind)
  return (
    <section
      aria-label={heading}
      className="flex flex-col gap-2 rounded-card border border-border bg-card p-3 text-card-foreground text-dense"
    >
      <header className="flex flex-wrap items-baseline justify-between gap-x-3">
        <h4 className="font-semibold">{heading}</h4>
        {client && <span className="wrap-anywhere text-muted-foreground text-xs">{client}</span>}
      </header>
      {action.kind === 'plan_quantities' && <PlanChange {...action.preview} />}
      {action.kind === 'nutrition_goal' && <GoalChange {...action.preview} />}
      {action.kind === 'client_note' && <NewNote {...action.preview} />}
      {reason && <p className="wrap-anywhere text-muted-foreground italic">{reason}</p>}
      {action.status === 'pending' ? (
        <div className="flex gap-2">
          <Button size="sm" busy={busy} disabled={busy} onClick={onApply}>
            {!busy && <Check />}
            Apply
          </Button>
          <Button variant="outline" size="sm" disabled={busy} onClick={onDiscard}>
            <X />
            Discard
          </Button>
        </div>
      ) : (
        <Outcome {...action} />
      )}
    </section>
  )
}

/**
 * Used for the main food of a line and for each of its alternatives, so both read alike: the old
 * amount struck through, then the new one.
 */
const FoodChange = ({ food, from, to, unit }: Pick<QuantityChange, 'food' | 'from' | 'to' | 'unit'>) => (
  <>
    {food} <s className="text-muted-foreground">{formatMacroValue(from)}</s>
    {' → '}
    <strong>{formatMacroValue(to)}</strong> {unit}
  </>
)

/**
 * The plus sign is added by hand because a number prints only its minus: 35 reads "+35", 0 reads
 * "+0" and -20 stays "-20". If there are no totals after the change, the comparison row gets an
 * empty object in their place.
 */
const PlanChange = ({ plan, lines, before, after }: PlanQuantitiesPreview) => (
  <>
    <p className="wrap-anywhere font-medium">{plan}</p>
    <ul className="flex flex-col gap-1">
      {lines.map((line) => (
        <li key={line.ingredient_id} className="wrap-anywhere">
          <span className="text-muted-foreground">{line.where}:</span> <FoodChange {...line} /> (
          {line.kcal_change >= 0 && '+'}
          {line.kcal_change} kcal)
          {line.instead?.map((other) => (
            <Fragment key={other.food}>
              , or <FoodChange {...other} />
            </Fragment>
          ))}
        </li>
      ))}
    </ul>
    <div>
      <p className="text-muted-foreground text-xs">Plan per day</p>
      <MacroDiffRow before={before} after={after ?? {}} />
    </div>
  </>
)

/**
 * The goal counts from today, and the text names an end only if another goal is already scheduled.
 * Without a current goal it says so, since there is then nothing to compare with.
 */
const GoalChange = ({ before, after, level, until, going_on }: NutritionGoalPreview) => (
  <>
    <p>
      From today{until && `, until the goal scheduled for ${formatDayLabel(until)}`}
      {!before && ' (no goal set now)'}
    </p>
    <MacroDiffRow before={before} after={after} />
    {level === 'full_macros' && <p className="text-muted-foreground text-xs">Calories follow the grams.</p>}
    {going_on?.map((line) => (
      <p key={line}>{line}.</p>
    ))}
  </>
)

/**
 * Missing parts are dropped before joining, so a note with only a category shows no stray dot.
 */
const NewNote = ({ title, category, content }: ClientNotePreview) => (
  <>
    <p className="wrap-anywhere font-medium first-letter:uppercase">{[title, category].filter(Boolean).join(' · ')}</p>
    <p className="wrap-anywhere whitespace-pre-wrap">{content}</p>
  </>
)

/**
 * Rendered only once the action is no longer pending. Any status other than applied or failed
 * therefore reads as discarded, and a new status would need its own line before the last one.
 */
function Outcome({ status, result }: Pick<AssistantAction, 'status' | 'result'>) {
  if (status === 'applied') return <p className="text-success">Applied. {result?.message}</p>
  // A failure without a message, or with an empty one, still gets a general sentence.
  if (status === 'failed') return <p className="text-destructive">{result?.message || 'Could not apply.'}</p>
  return <p className="text-muted-foreground">Discarded</p>
}
