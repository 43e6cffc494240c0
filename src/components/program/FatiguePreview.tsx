/*
 * Shows which weeks or cycles a plan would mark and lets the coach replace or skip those that are
 * marked already. It holds no state: the targets and the chosen keys come from the parent, and
 * each choice goes back as a whole new list of keys. A target without an existing mark is simply
 * shown as new. An error hides the list, since its targets may not fit the plan any more.
 */
import { format, parseISO } from 'date-fns'
import { Spinner } from '@/components/ui/Spinner'
import { cn } from '@/lib/base/classes'
import { apiErrorMessage } from '@/lib/core/apiError'
import { FATIGUE_KINDS, type FatigueTarget, type FatigueType, normalizeFatigueType } from '@/lib/program/fatigue'
import { FatigueKindPill } from './FatigueBadge'

interface FatiguePreviewProps {
  type: FatigueType
  byCycle: boolean
  /**
   * Undefined until there is an answer, which shows no list; an empty array is an answer and shows
   * "Nothing to write."
   */
  targets: FatigueTarget[] | undefined
  /**
   * Adds a spinner and holds back the error message. Lines that are there already stay, so the
   * list does not flicker during a refetch.
   */
  isLoading: boolean
  error: unknown
  /** Keys of the marked targets that are overwritten. */
  replace: string[]
  /**
   * Gets the complete list. With "a" and "b" chosen, skipping "a" reports just "b".
   */
  onReplaceChange: (keys: string[]) => void
}

/** The weeks or cycles that would be marked, and what becomes of those that are marked already. */
export function FatiguePreview({
  type,
  byCycle,
  targets,
  isLoading,
  error,
  replace,
  onReplaceChange,
}: FatiguePreviewProps) {
  return (
    <div data-testid="fatigue-preview" className="rounded-card border border-border bg-muted/50 px-3 py-2.5 text-dense">
      <p className="flex items-center gap-2 text-muted-foreground text-xs">
        <span>
          <strong className="font-semibold text-foreground">{byCycle ? 'Cycles' : 'Weeks'}</strong> that will be written
        </span>
        {isLoading && <Spinner className="size-3.5" />}
      </p>
      {Boolean(error) && !isLoading && (
        <p role="alert" className="mt-1.5 text-destructive">
          {apiErrorMessage(error, 'Outside this program')}
        </p>
      )}
      {!error && targets?.length === 0 && <p className="mt-1.5">Nothing to write.</p>}
      {!error && targets && (
        <ul className="mt-1 max-h-60 divide-y divide-border overflow-y-auto">
          {targets.map((target) => (
            <TargetLine
              key={target.key}
              type={type}
              name={byCycle ? target.label : `W${target.number}`}
              target={target}
              isReplaced={replace.includes(target.key)}
              onReplace={(wanted) =>
                onReplaceChange(wanted ? [...replace, target.key] : replace.filter((key) => key !== target.key))
              }
            />
          ))}
        </ul>
      )}
    </div>
  )
}

interface TargetLineProps {
  type: FatigueType
  /**
   * The label of a cycle, or "W" and the number of a week: 5 becomes "W5". It also names the
   * Replace and Skip buttons for screen readers.
   */
  name: string
  target: FatigueTarget
  /**
   * Matters only for a target with an existing mark. Its key is absent at first, so Skip is the
   * default and nothing is overwritten unasked.
   */
  isReplaced: boolean
  onReplace: (wanted: boolean) => void
}

function TargetLine({ type, name, target: { from, to, existing }, isReplaced, onReplace }: TargetLineProps) {
  // Falsy for a free target, but also for a mark of an unknown kind. So the line below tests
  // `existing` to tell them apart, and shows the raw type for an unknown one.
  const before = existing && normalizeFatigueType(existing.type)
  return (
    <li className="flex flex-wrap items-center gap-x-2 gap-y-1 py-1.5">
      <span className="min-w-8 font-semibold tabular-nums">{name}</span>
      <FatigueKindPill type={type} />
      {from && to && (
        <span className="text-muted-foreground text-xs">
          {format(parseISO(from), 'd MMM')} - {format(parseISO(to), 'd MMM')}
        </span>
      )}
      {existing ? (
        <>
          <span className="text-warning text-xs">
            Already has a {before ? FATIGUE_KINDS[before].label : existing.type}
          </span>
          <fieldset className="ml-auto flex overflow-hidden rounded-control border border-border">
            <legend className="sr-only">{name}</legend>
            {[true, false].map((replaces) => (
              <button
                key={String(replaces)}
                type="button"
                aria-pressed={isReplaced === replaces}
                onClick={() => onReplace(replaces)}
                className={cn(
                  'h-7 px-2.5 font-medium text-xs touch:h-11 touch:px-3.5',
                  isReplaced === replaces ? 'bg-foreground text-background' : 'bg-card text-muted-foreground',
                )}
              >
                {replaces ? 'Replace' : 'Skip'}
              </button>
            ))}
          </fieldset>
        </>
      ) : (
        <span className="text-success text-xs">New</span>
      )}
    </li>
  )
}
