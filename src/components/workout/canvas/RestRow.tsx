/*
 * Draws a rest as a line of its own, with a grip, a field for its seconds and buttons to move,
 * copy or delete it. A rest is itself a group, so all its edits address the group id and not a
 * row. Typing the time goes through typeInGroups, while copying and deleting go through
 * changeGroups; each hands over a function that works on the section it is given. A rest without
 * seconds passes 0 to its field.
 */
import { Copy, Timer, Trash2 } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { cn } from '@/lib/base/classes'
import { duplicateGroup, patchGroup, removeGroup } from '@/lib/workout/groupEdits'
import type { ExerciseGroup } from '@/lib/workout/records'
import { ON_HOVER_CLASS, RowButton } from '../rows/RowButtons'
import { TimedRowField } from '../rows/TimedRowField'
import { MoveUnitButtons, type UnitMoves } from './GroupButtons'
import { GroupGrip } from './GroupGrip'
import type { SectionPlace } from './sectionPlace'

/** A rest between exercises. */
export function RestRow({
  place: { sectionId, actions },
  group,
  slotBadge,
  ...moves
}: UnitMoves & { place: SectionPlace; group: ExerciseGroup; slotBadge?: string }) {
  // Shared by the grip's arrow keys and the move buttons, so both take the same path: -1 goes up
  // and 1 goes down among the units of the section.
  const handleMove = (step: -1 | 1) => actions.moveUnit(sectionId, group.id, step)
  return (
    <div data-item="row" className="group/row row-line hover:bg-accent/30">
      <GroupGrip sectionId={sectionId} groupId={group.id} title="Drag to move the rest" onMove={handleMove} />
      {slotBadge && <Badge variant="info">{slotBadge}</Badge>}
      <span className="flex flex-1 items-center gap-2 pl-1 font-medium text-dense text-muted-foreground">
        <Timer className="size-4" aria-hidden />
        Rest
      </span>
      <TimedRowField
        className="w-26"
        label="Time"
        unit="s"
        placeholder="60"
        value={group.restSeconds ?? 0}
        onChange={(restSeconds) =>
          actions.typeInGroups(sectionId, (section) => patchGroup(section, group.id, { restSeconds }))
        }
      />
      <MoveUnitButtons {...moves} onMove={handleMove} />
      <span className={cn('row-actions', ON_HOVER_CLASS)}>
        <RowButton
          icon={Copy}
          title="Duplicate rest"
          onClick={() => actions.changeGroups(sectionId, (section) => duplicateGroup(section, group.id))}
        />
        <RowButton
          icon={Trash2}
          title="Delete rest"
          onClick={() => actions.changeGroups(sectionId, (section) => removeGroup(section, group.id))}
          className="hover:bg-destructive/10 hover:text-destructive"
        />
      </span>
    </div>
  )
}
