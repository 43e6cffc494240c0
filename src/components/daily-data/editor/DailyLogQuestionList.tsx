/*
 * The editor's main view: every available question in grouped cards on one side, the client's
 * preview on the other. Both sides draw on the same builder, so a change made in either shows in
 * both. useQuestionList holds what is open, highlighted or about to be deleted, and its jumpTo
 * links a click in the preview to a row in the list.
 */
import { type ReactNode, useMemo } from 'react'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import type { DailyLogFieldEditor } from '@/hooks/daily-data/useDailyLogFieldEditor'
import { useQuestionList } from '@/hooks/daily-data/useQuestionList'
import { cn } from '@/lib/base/classes'
import { type CoachLibrary, libraryOriginLabel } from '@/lib/daily-data/coachLibrary'
import type { DailyLogItem } from '@/lib/daily-data/dailyLog'
import { questionCards } from '@/lib/daily-data/questionCards'
import { AddCustomMetricForm } from './AddCustomMetricForm'
import { ClientViewPreview } from './ClientViewPreview'
import { ListedQuestion } from './ListedQuestion'
import { QuestionGroupCard } from './QuestionGroupCard'

export interface DailyLogQuestionListProps {
  builder: DailyLogFieldEditor
  mode: 'client' | 'template'
  /** Fills the container: list and preview scroll by themselves. Without it the page scrolls. */
  fill?: boolean
  /**
   * Without a library the two key sets below are empty, so no question counts as the coach's own
   * or as shared.
   */
  library?: CoachLibrary
  orgId?: string
}

/** Everything that a daily log can ask, in cards, and beside it what the client will see. */
export function DailyLogQuestionList({ builder, mode, fill = false, library, orgId }: DailyLogQuestionListProps) {
  const { items, askedItems, legacyItems, sleepAuto, questionCount } = builder
  // Grouping is redone only when its inputs change, not when a card opens or a row is highlighted.
  const cards = useMemo(() => questionCards({ items, legacyItems, library, mode }), [items, legacyItems, library, mode])
  const { view, actions, deletion, addMetric, jumpTo, setCardOpen } = useQuestionList({ builder, library, orgId })
  // Sets, because every row asks for membership by key on each render.
  const own = useMemo(() => new Set(library?.mine.map((item) => item.key)), [library])
  const shared = useMemo(() => new Set(library?.shared.map((item) => item.key)), [library])

  // Open settings are matched by card and key together, so a question listed in two cards would
  // unfold only in the one where it was opened. The highlight goes by key alone. The note on
  // automatic sleep needs the question to be enabled as well as sleepAuto.
  const rowOf = (item: DailyLogItem, card: string): ReactNode => (
    <ListedQuestion
      key={item.key}
      item={item}
      card={card}
      note={libraryOriginLabel(item.key, library)}
      isOwn={own.has(item.key)}
      isInLibrary={own.has(item.key) || shared.has(item.key)}
      sleepAutoNote={sleepAuto && item.key === 'sys-sleep' && item.enabled}
      highlighted={view.highlighted === item.key}
      settingsOpen={view.settings === `${card} ${item.key}`}
      actions={actions}
    />
  )

  // The form for a custom metric is left out without the right to edit. Its onAdd is addMetric,
  // whose outcome decides whether the form closes. The dialog is rendered even when nothing is to
  // be deleted, which is why its subject is read with "?.".
  return (
    <div className={cn('flex flex-col gap-4 lg:flex-row', fill && 'lg:min-h-0 lg:flex-1')}>
      <div
        className={cn(
          'flex min-w-0 flex-1 flex-col gap-2.5',
          fill && 'max-lg:shrink-0 lg:min-h-0 lg:overflow-y-auto lg:pr-1',
        )}
      >
        <ViewOnlyNote right={builder.right} />
        <p className="hidden text-muted-foreground text-xs phone:block">For full editing use a tablet or computer.</p>
        {cards.map((card) => (
          <QuestionGroupCard
            key={card.key}
            label={card.label}
            items={card.items}
            hint={card.hint}
            open={view.open.has(card.key)}
            onOpenChange={(open) => setCardOpen(card.key, open)}
          >
            {card.items.map((item) => rowOf(item, card.key))}
          </QuestionGroupCard>
        ))}
        {builder.canEdit && <AddCustomMetricForm onAdd={addMetric} />}
      </div>
      <ClientViewPreview
        askedItems={askedItems}
        legacyItems={legacyItems}
        sleepAuto={sleepAuto}
        questionCount={questionCount}
        onReorder={builder.reorder}
        onJumpToMetric={jumpTo}
        fill={fill}
      />
      <ConfirmDialog
        {...deletion.dialog.props}
        title={`Delete "${deletion.dialog.subject?.label}" from your library?`}
        description="It can be deleted only while no daily log, template or form uses it and no value was recorded."
        confirmLabel="Delete"
        destructive
        onConfirm={deletion.confirm}
      />
    </div>
  )
}
