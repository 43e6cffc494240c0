import { memo } from 'react'
import type { QuestionActions } from '@/hooks/daily-data/useQuestionList'
import type { DailyLogItem } from '@/lib/daily-data/dailyLog'
import { QuestionRow } from './QuestionRow'

interface ListedQuestionProps {
  item: DailyLogItem
  /** The card it stands in: a library metric stands in two. */
  card: string
  note: string | null
  isOwn: boolean
  isInLibrary: boolean
  sleepAutoNote: boolean
  highlighted: boolean
  settingsOpen: boolean
  actions: QuestionActions
}

/** A row with what its place in the library allows. Memoised: typing in one row leaves the others alone. */
export const ListedQuestion = memo(function ListedQuestion({
  item,
  card,
  isOwn,
  isInLibrary,
  actions,
  ...shown
}: ListedQuestionProps) {
  const isOwnMetric = isOwn && item.category !== 'habits'
  return (
    <QuestionRow
      ref={(element) => actions.placeRow(card, item.key, element)}
      item={item}
      switchable={isInLibrary}
      onToggleSettings={() => actions.toggleSettings(card, item.key)}
      onToggle={() => actions.toggle(item)}
      onUpdate={(changes, isTyping) => actions.update(item.key, changes, isTyping)}
      onRemove={isInLibrary ? undefined : () => actions.remove(item.key)}
      onRename={isOwnMetric ? (name) => actions.rename(item.key, name) : undefined}
      onDeleteFromLibrary={isOwn ? () => actions.deleteFromLibrary(item) : undefined}
      {...shown}
    />
  )
})
