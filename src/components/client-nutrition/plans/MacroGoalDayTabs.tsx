/*
 * Shows the days of a macro goal as a row of tabs, in which a day can be selected, renamed,
 * duplicated, added or marked for deletion. The content and the selected day belong to the caller;
 * only the question of which tab is being renamed is kept here. Changes are computed by the macro
 * goal helpers, which return new content for the caller to store.
 */
import { Copy, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Button } from '@/components/ui/Button'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { cn } from '@/lib/base/classes'
import {
  addMacroGoalDay,
  changeMacroGoalDay,
  duplicateMacroGoalDay,
  type MacroGoalContent,
} from '@/lib/client-nutrition/macroGoalPlan'
import type { MacroGoalDay } from '@/lib/nutrition/planContent'

interface MacroGoalDayTabsProps {
  content: MacroGoalContent
  dayId: string
  onSelect: (dayId: string) => void
  onContentChange: (content: MacroGoalContent) => void
  /**
   * Only reports the wish to delete: the day stays in the content until the caller removes it.
   */
  onDelete: (day: MacroGoalDay) => void
}

/** The days of a macro goal, one of them on view. */
export function MacroGoalDayTabs({ content, dayId, onSelect, onContentChange, onDelete }: MacroGoalDayTabsProps) {
  // Holds one id, so at most one tab at a time turns into a text field; null means none does.
  const [renamedId, setRenamedId] = useState<string | null>(null)
  // Adding and duplicating both return the new content along with the id of the day to show. The
  // content is handed over first, as the selected id has to be found in it.
  const showChange = (changed: { content: MacroGoalContent; dayId: string }) => {
    onContentChange(changed.content)
    onSelect(changed.dayId)
  }
  return (
    <div className="flex items-center gap-1 overflow-x-auto pb-1">
      {content.days.map((day) => {
        const { id, name } = day
        const isSelected = id === dayId
        // The field replaces the whole tab, menu included, until the name is committed or
        // cancelled.
        if (id === renamedId) {
          return (
            <InlineRenameInput
              key={id}
              value={name}
              label="Day name"
              className="w-40 shrink-0"
              onCommit={(newName) => {
                // Changes the name alone; the day's other fields are carried over by the spread.
                onContentChange(changeMacroGoalDay(content, id, (one) => ({ ...one, name: newName })))
                setRenamedId(null)
              }}
              onCancel={() => setRenamedId(null)}
            />
          )
        }
        return (
          <div
            key={id}
            className={cn(
              'flex shrink-0 items-center rounded-control border border-transparent',
              isSelected && 'border-border bg-card shadow-hairline',
            )}
          >
            <button
              type="button"
              aria-pressed={isSelected}
              onClick={() => onSelect(id)}
              onDoubleClick={() => setRenamedId(id)}
              className="h-9 max-w-56 truncate px-3 font-medium text-dense touch:h-11"
            >
              {name || 'Unnamed day'}
            </button>
            <ActionsMenu
              itemName={name}
              actions={[
                { label: 'Rename', icon: <Pencil />, opensField: true, onClick: () => setRenamedId(id) },
                {
                  label: 'Duplicate',
                  icon: <Copy />,
                  onClick: () => showChange(duplicateMacroGoalDay(content, id)),
                },
                ...(content.days.length > 1
                  ? [
                      {
                        label: 'Delete',
                        icon: <Trash2 />,
                        destructive: true,
                        // Offered only while there is more than one day: with two days each menu
                        // has Delete, with one day none has, so the last day can't be removed from
                        // here.
                        onClick: () => onDelete(day),
                      },
                    ]
                  : []),
              ]}
            />
          </div>
        )
      })}
      <Button
        variant="ghost"
        size="icon"
        aria-label="Add day"
        className="shrink-0"
        onClick={() => showChange(addMacroGoalDay(content))}
      >
        <Plus />
      </Button>
    </div>
  )
}
