import { Copy, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { AttachmentsCard } from '@/components/nutrition/editors/AttachmentsCard'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { SortableRows } from '@/components/ui/lists/SortableRows'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { Textarea } from '@/components/ui/Textarea'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { usePlanAttachments } from '@/hooks/nutrition/usePlanAttachments'
import { cn } from '@/lib/base/classes'
import { formatNumber } from '@/lib/base/formats'
import type { TrackingLevel } from '@/lib/client-nutrition/energy'
import {
  addMacroGoalDay,
  addMacroGoalMeal,
  changeMacroGoalDay,
  changeMacroGoalMeal,
  duplicateMacroGoalDay,
  type MacroGoalContent,
  mealTotals,
  moveMacroGoalMeal,
  removeMacroGoalDay,
  setDayMode,
} from '@/lib/client-nutrition/macroGoalPlan'
import {
  MACRO_FIELD_LABELS,
  macroDisplayValue,
  TRACKING_LEVEL_OPTIONS,
  trackedMacroKeys,
} from '@/lib/client-nutrition/macroTargets'
import type { MacroGoalDay } from '@/lib/nutrition/planContent'
import { checkClientAttachments } from '@/lib/nutrition/writtenPlan'
import { MacroGoalMealCard } from './MacroGoalMealCard'
import { TargetFields } from './TargetFields'

interface MacroGoalPlanEditorProps {
  content: MacroGoalContent
  onContentChange: (content: MacroGoalContent) => void
}

const MODES = [
  { value: 'daily', label: 'Daily Targets' },
  { value: 'per_meal', label: 'Per Meal' },
] as const

/** Numbers for a client to reach each day, with notes and files. */
export function MacroGoalPlanEditor({ content, onContentChange }: MacroGoalPlanEditorProps) {
  const [selectedId, select] = useState<string | null>(null)
  const files = usePlanAttachments(content, onContentChange, checkClientAttachments)
  const { days, trackingLevel, attachments } = content
  const day = days.find(({ id }) => id === selectedId) ?? days[0]
  if (!day) return null

  const changeDay = (change: (day: MacroGoalDay) => MacroGoalDay) =>
    onContentChange(changeMacroGoalDay(content, day.id, change))

  return (
    <div className="flex flex-col gap-4">
      <DayTabs content={content} dayId={day.id} onSelect={select} onContentChange={onContentChange} />
      <Card>
        <CardHeader>
          <CardTitle>Tracking Level</CardTitle>
        </CardHeader>
        <CardContent>
          <SegmentedChoice
            aria-label="Tracking Level"
            value={trackingLevel}
            options={TRACKING_LEVEL_OPTIONS}
            onChange={(level) => onContentChange({ ...content, trackingLevel: level })}
          />
        </CardContent>
      </Card>
      <Card>
        <CardContent className="flex flex-col gap-4 pt-4">
          <SegmentedChoice
            aria-label="Targets for"
            value={day.mode}
            options={MODES}
            onChange={(mode) => changeDay((one) => setDayMode(one, mode))}
          />
          {day.mode === 'daily' ? (
            <section>
              <h3 className="mb-2 font-medium text-sm">Daily Targets</h3>
              <TargetFields
                values={day.dailyTargets}
                level={trackingLevel}
                of="daily targets"
                onChange={(dailyTargets) => changeDay((one) => ({ ...one, dailyTargets }))}
              />
            </section>
          ) : (
            <MealTargets day={day} level={trackingLevel} onChange={changeDay} />
          )}
        </CardContent>
      </Card>
      <Card>
        <CardHeader>
          <CardTitle>Coach Notes</CardTitle>
        </CardHeader>
        <CardContent>
          <Textarea
            value={content.notes}
            onChange={(event) => onContentChange({ ...content, notes: event.target.value })}
            placeholder="Add instructions or guidelines for the client..."
            aria-label="Coach Notes"
            rows={4}
          />
        </CardContent>
      </Card>
      <AttachmentsCard
        attachments={attachments}
        isUploading={files.isUploading}
        onAdd={files.addFiles}
        onRemove={(id) => onContentChange({ ...content, attachments: attachments.filter((one) => one.id !== id) })}
      />
    </div>
  )
}

interface DayTabsProps {
  content: MacroGoalContent
  dayId: string
  onSelect: (dayId: string) => void
  onContentChange: (content: MacroGoalContent) => void
}

function DayTabs({ content, dayId, onSelect, onContentChange }: DayTabsProps) {
  const [renamedId, setRenamedId] = useState<string | null>(null)
  const showChange = (changed: { content: MacroGoalContent; dayId: string }) => {
    onContentChange(changed.content)
    onSelect(changed.dayId)
  }
  return (
    <div className="flex items-center gap-1 overflow-x-auto pb-1">
      {content.days.map(({ id, name }) => {
        const isSelected = id === dayId
        if (id === renamedId) {
          return (
            <InlineRenameInput
              key={id}
              value={name}
              label="Day name"
              className="w-40 shrink-0"
              onCommit={(newName) => {
                onContentChange(changeMacroGoalDay(content, id, (day) => ({ ...day, name: newName })))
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
                        onClick: () => onContentChange(removeMacroGoalDay(content, id)),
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

interface MealTargetsProps {
  day: MacroGoalDay
  level: TrackingLevel
  onChange: (change: (day: MacroGoalDay) => MacroGoalDay) => void
}

function MealTargets({ day, level, onChange }: MealTargetsProps) {
  const basis = useCarbDisplayBasis()
  const totals = mealTotals(day)
  return (
    <>
      <section>
        <h3 className="mb-2 font-medium text-sm">Daily Totals (auto-calculated)</h3>
        <TargetFields values={totals} level={level} of="daily totals" />
      </section>
      <SortableRows items={day.meals} onMove={(id, overId) => onChange((one) => moveMacroGoalMeal(one, id, overId))}>
        <ul className="flex flex-col gap-3">
          {day.meals.map((meal) => (
            <MacroGoalMealCard
              key={meal.id}
              meal={meal}
              level={level}
              onChange={(changed) => onChange((one) => changeMacroGoalMeal(one, meal.id, () => changed))}
              onRemove={() => onChange((one) => ({ ...one, meals: one.meals.filter(({ id }) => id !== meal.id) }))}
            />
          ))}
        </ul>
      </SortableRows>
      <Button variant="outline" className="w-full" onClick={() => onChange(addMacroGoalMeal)}>
        <Plus />
        Add Meal
      </Button>
      {day.meals.length > 0 && (
        <p className="flex flex-wrap gap-x-3 text-muted-foreground text-sm tabular-nums">
          <span className="font-medium text-foreground">Totals:</span>
          {trackedMacroKeys(level).map((macro) => (
            <span key={macro}>
              {MACRO_FIELD_LABELS[macro].split(' ')[0]}: {formatNumber(macroDisplayValue(totals, macro, basis))}
            </span>
          ))}
        </p>
      )}
    </>
  )
}
