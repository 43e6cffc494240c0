/*
 * Turns the decisions and linked videos of a row into chips, each with a small button that takes
 * it back. Both kinds share `TakeBackChip` and differ in colours, label and the callback they are
 * given. Nothing is removed locally: a chip goes when the parent passes a row without it.
 */
import { Check, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge, type BadgeVariant } from '@/components/ui/Badge'
import type { CatalogueReviewRow } from '@/lib/exercises/review/records'

/** What was decided for an exercise and which videos are linked, each to be taken back. */
export function DecisionChips({
  row,
  onUndo,
  onRemoveLink,
}: {
  row: CatalogueReviewRow
  /**
   * Receives the `mw_id` of the decision, which identifies the entry and not the exercise.
   */
  onUndo: (entryId: string) => void
  onRemoveLink: (videoId: string) => void
}) {
  // Returning null rather than an empty box keeps the parent's flex column from adding a gap for
  // nothing.
  if (row.decisions.length + row.youtube.length === 0) return null
  return (
    <div className="flex flex-wrap gap-1.5">
      {row.decisions.map(({ mw_id, mw_name, status }) => {
        // Any status other than "approved" is drawn as a rejection, with the cross and the danger
        // colours.
        const isApproved = status === 'approved'
        return (
          <TakeBackChip
            key={mw_id}
            variant={isApproved ? 'success' : 'danger'}
            icon={isApproved ? <Check /> : <X />}
            label={mw_name}
            action="Αναίρεση"
            onTakeBack={() => onUndo(mw_id)}
          />
        )
      })}
      {row.youtube.map(({ id, title, url }) => (
        <TakeBackChip
          key={id}
          className="bg-[hsl(0_75%_42%)] text-white"
          title={url}
          label={title}
          action="Αφαίρεση link"
          onTakeBack={() => onRemoveLink(id)}
        />
      ))}
    </div>
  )
}

function TakeBackChip({
  label,
  icon,
  action,
  onTakeBack,
  ...badge
}: {
  label: string
  icon?: ReactNode
  action: string
  onTakeBack: () => void
  /**
   * Left out for video chips, which bring their own colours through `className`.
   */
  variant?: BadgeVariant
  className?: string
  title?: string
}) {
  // `className` is written after the spread so that the merged string wins; in the other order the
  // caller's class would replace the layout classes. The button's spoken label joins action and
  // name, since the arrow alone wouldn't tell one chip from another.
  return (
    <Badge
      data-item
      {...badge}
      className={`max-w-full pr-1 touch:h-9 touch:pl-3 phone:text-sm ${badge.className ?? ''}`}
    >
      {icon}
      <span className="truncate">{label}</span>
      <button
        type="button"
        title={action}
        aria-label={`${action}: ${label}`}
        onClick={onTakeBack}
        className="relative flex size-4.5 shrink-0 items-center justify-center rounded-full text-dense leading-none hover:bg-current/15 touch:size-7 finger-margin"
      >
        ↺
      </button>
    </Badge>
  )
}
