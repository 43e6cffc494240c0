import { Copy, Link2, Plus, Unlink2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { cn } from '@/lib/base/classes'
import { exerciseListDisplayMode } from '@/lib/workout/cardio'
import { DEFAULT_TIMED_ROUNDS } from '@/lib/workout/factories'
import { duplicateGroup, patchGroup, shareSets } from '@/lib/workout/groupEdits'
import type { ExerciseGroup, TimedProtocol } from '@/lib/workout/records'
import { fillDownRowField } from '@/lib/workout/rows/rowFields'
import { timedFieldVisibility, timedRoundsLabel } from '@/lib/workout/timed/timedSummary'
import { timedGroupKindLabel } from '@/lib/workout/timed/timedTexts'
import { COLUMN_CLASS } from '../rows/fieldStyle'
import { ON_HOVER_CLASS, RowButton } from '../rows/RowButtons'
import { exercisePickerOf, focusingNew } from '../rows/rowFocus'
import { SetsField } from '../rows/SetsField'
import { TimedRowField } from '../rows/TimedRowField'
import { EmptyGroupHint } from './EmptyGroupHint'
import { MoveUnitButtons, type UnitMoves } from './GroupButtons'
import { GroupGrip } from './GroupGrip'
import type { SectionPlace } from './sectionPlace'

interface SupersetFrameProps extends UnitMoves {
  place: SectionPlace
  group: ExerciseGroup
  letter: string
  slotBadge?: string
  selectedExerciseIds: ReadonlySet<string>
  children: ReactNode
}

/** The rows that are done in turn, under what they share. */
export function SupersetFrame({
  place,
  group,
  letter,
  slotBadge,
  selectedExerciseIds,
  children,
  ...moves
}: SupersetFrameProps) {
  const { sectionId, timed, actions, rowContext } = place
  const rows = group.exercises
  const rowIds = rows.map((row) => row.id)
  const isSelected = rows.length > 0 && rowIds.every((id) => selectedExerciseIds.has(id))
  const { cardio, setsLabel } = exerciseListDisplayMode(rows, rowContext.isCardioWorkout)
  const title = timed ? `Group ${letter} · ${timedGroupKindLabel(timed.protocol)}` : `Superset ${letter}`

  const handleMove = (step: -1 | 1) => actions.moveUnit(sectionId, group.id, step)

  function handleAdd() {
    place.onFocusSection(sectionId)
    focusingNew(() => actions.addExerciseToSection(sectionId, group.id), exercisePickerOf)
  }

  return (
    <div className="relative before:pointer-events-none before:absolute before:inset-y-0.5 before:left-0 before:z-10 before:w-0.75 before:rounded-r-full before:bg-info">
      <div className="group/row row-line pb-0">
        <GroupGrip
          sectionId={sectionId}
          groupId={group.id}
          title="Drag to move the whole superset"
          onMove={handleMove}
        />
        <Checkbox
          aria-label={`Select ${title}`}
          title="Select the whole superset and its exercises"
          checked={isSelected}
          onCheckedChange={() => place.onSelectExercises(rowIds, !isSelected)}
        />
        {slotBadge && <Badge variant="info">{slotBadge}</Badge>}
        <span className="flex items-center gap-1.5 pl-1 font-medium text-info text-xs">
          <Link2 className="size-3.5" aria-hidden />
          {title}
        </span>
        <span className={cn('flex', ON_HOVER_CLASS)}>
          <RowButton
            icon={Copy}
            title="Duplicate"
            onClick={() => actions.changeGroups(sectionId, (section) => duplicateGroup(section, group.id))}
          />
          <RowButton icon={Unlink2} title="Ungroup" onClick={() => actions.ungroupExercises(sectionId, group.id)} />
        </span>
        <MoveUnitButtons {...moves} onMove={handleMove} />
        {timed ? (
          <GroupRounds place={place} group={group} protocol={timed.protocol} isCardio={cardio} />
        ) : (
          <SharedField>
            <SetsField
              label={setsLabel}
              title={`Shared ${setsLabel.toLowerCase()} for the whole superset`}
              value={rows[0]?.setsCount}
              onChange={(sets) => actions.typeInGroups(sectionId, (section) => shareSets(section, group.id, sets))}
              onFillDown={() =>
                actions.changeGroups(sectionId, (section) =>
                  fillDownRowField(section, rowIds[0] ?? '', 'sets', rowContext),
                )
              }
              name="superset-sets"
            />
          </SharedField>
        )}
      </div>
      {rows.length === 0 && <EmptyGroupHint />}
      <div className={cn(!timed && 'divide-y divide-dashed')}>{children}</div>
      <Button
        variant="ghost"
        size="sm"
        className="mb-1 ml-1.5 h-7 font-normal text-muted-foreground"
        onClick={handleAdd}
      >
        <Plus />
        Add to {timed ? `group ${letter}` : 'Superset'}
      </Button>
    </div>
  )
}

/** How often a group of a timed section is done, where its protocol counts that. */
function GroupRounds({
  place: { sectionId, actions },
  group,
  protocol,
  isCardio,
}: {
  place: SectionPlace
  group: ExerciseGroup
  protocol: TimedProtocol
  isCardio: boolean
}) {
  const { rounds } = timedFieldVisibility(protocol)
  if (!rounds) return null
  return (
    <SharedField>
      <TimedRowField
        className={COLUMN_CLASS.sets}
        label={protocol === 'general' ? timedRoundsLabel(protocol, isCardio) : 'Intervals'}
        min={1}
        max={99}
        placeholder={String(DEFAULT_TIMED_ROUNDS[protocol])}
        value={group.timedRounds}
        onChange={(timedRounds) =>
          actions.typeInGroups(sectionId, (section) => patchGroup(section, group.id, { timedRounds }))
        }
      />
    </SharedField>
  )
}

/** What the rows share stands in their column of sets, or beside the title where their fields have a line of their own. */
const SharedField = ({ children }: { children: ReactNode }) => <div className="row-fields row-shared">{children}</div>
