/*
 * Renders the side navigation: the list of programs, the phases of the program on view and the
 * entry for cardio. What is highlighted follows from viewMode and the current phase in the shared
 * program object, so a click just calls showPhase or showCardio and the next render moves the
 * mark. Adding and duplicating a phase run their mutations at once, while deleting, editing and
 * importing open a dialog that ProgramDialogs renders. The program buttons are exported as a bare
 * fragment, so whoever places them decides on their layout.
 */
import { ChevronDown, Copy, HeartPulse, Library, Pencil, Plus, Timer, Trash2 } from 'lucide-react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Button } from '@/components/ui/Button'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import { Separator } from '@/components/ui/Separator'
import type { ClientProgram } from '@/hooks/client-training/useClientProgram'
import { cn } from '@/lib/base/classes'
import type { EditorPhase } from '@/lib/program/editor'
import { programRowActionClasses } from '../programRow'
import { ProgramList } from './ProgramList'

/**
 * With hasButtons unset the column leaves the two program buttons out, so its parent has to place
 * ProgramButtons elsewhere if they are wanted.
 */
interface ProgramColumnProps {
  program: ClientProgram
  /** On a small screen the buttons of the header stand here. */
  hasButtons: boolean
}

/** The ways through a client's programs: the programs, the phases of the one on view, and its cardio. */
export function ProgramColumn({ program, hasButtons }: ProgramColumnProps) {
  // The phases and their actions belong to the program on view, so choosing another program in the
  // list above changes the whole lower part of the column.
  const { phases, phaseActions, viewMode, dialogs } = program
  // The cardio button turns a false comparison into undefined for aria-current, so the attribute
  // is absent while phases are shown instead of reading "false". Add Phase shows as busy while its
  // mutation is pending.
  return (
    <div className="flex flex-col gap-3">
      <ProgramList program={program} />
      {hasButtons && (
        <div role="group" data-testid="program-column-actions" className="flex flex-col gap-1.5">
          <ProgramButtons program={program} />
        </div>
      )}
      <Collapsible defaultOpen>
        <CollapsibleTrigger className="group flex h-8 w-full items-center gap-1.5 px-2 font-medium text-muted-foreground text-xs touch:h-11">
          Training Phases
          <ChevronDown className="size-3.5 transition-transform group-data-[state=closed]:-rotate-90" aria-hidden />
        </CollapsibleTrigger>
        <CollapsibleContent>
          <ul className="flex flex-col gap-0.5">
            {phases.map((phase) => (
              <PhaseRow key={phase.id} program={program} phase={phase} />
            ))}
          </ul>
          <Button
            variant="ghost"
            busy={phaseActions.add.isPending}
            className="mt-1 w-full justify-start px-2 text-muted-foreground"
            onClick={() => phaseActions.add.mutate()}
          >
            <Plus />
            Add Phase
          </Button>
          <Button
            variant="ghost"
            className="w-full justify-start px-2 text-muted-foreground"
            onClick={() => dialogs.importPhase.show()}
          >
            <Library />
            Import from Template
          </Button>
        </CollapsibleContent>
      </Collapsible>
      <Separator />
      <button
        type="button"
        aria-current={viewMode === 'cardio' || undefined}
        onClick={program.showCardio}
        className={cn(
          'flex h-9 items-center gap-2.5 rounded-control px-2 text-left text-dense hover:bg-accent/60 touch:h-11',
          viewMode === 'cardio' && 'bg-accent font-semibold hover:bg-accent',
        )}
      >
        <HeartPulse className="size-4 text-muted-foreground" aria-hidden />
        Cardio Program
      </button>
    </div>
  )
}

/** The two ways to another program. */
export const ProgramButtons = ({ program }: { program: ClientProgram }) => (
  <>
    <Button variant="outline" onClick={program.onAssign}>
      <Library />
      Assign Program
    </Button>
    <Button variant="outline" onClick={program.onCreateCustom}>
      <Plus />
      Create Custom
    </Button>
  </>
)

/**
 * One phase with its week range and its menu. The row is a `group`, which the classes of the
 * menu's trigger rely on to show it on hover. Rename and Change Duration open the same dialog,
 * since EditProgramPhaseDialog saves both kinds of change through one onSave.
 */
function PhaseRow({ program, phase }: { program: ClientProgram; phase: EditorPhase }) {
  const { phaseActions, dialogs, viewMode } = program
  // Both checks are needed, because program.phase stays set while cardio is on view. With viewMode
  // 'cardio' and a matching phase id this is false, so the cardio button alone carries the
  // highlight.
  const isShown = viewMode === 'phases' && phase.id === program.phase.id
  return (
    <li
      className={cn(
        'group flex items-center rounded-control transition-colors hover:bg-accent/60',
        isShown && 'bg-accent hover:bg-accent',
      )}
    >
      <button
        type="button"
        aria-current={isShown || undefined}
        onClick={() => program.showPhase(phase.id)}
        className="min-w-0 flex-1 px-2 py-1.5 text-left touch:min-h-11"
      >
        <span className={cn('wrap-anywhere block text-dense leading-4.5', isShown && 'font-semibold')}>
          {phase.name}
        </span>
        <span className="block text-caption text-muted-foreground">{program.weekRangeOf(phase.id)}</span>
      </button>
      <ActionsMenu
        itemName={phase.name}
        triggerClassName={cn('mr-1', programRowActionClasses)}
        actions={[
          { label: 'Rename', icon: <Pencil />, onClick: () => dialogs.editPhase.show(phase.id) },
          { label: 'Change Duration', icon: <Timer />, onClick: () => dialogs.editPhase.show(phase.id) },
          {
            label: 'Duplicate',
            icon: <Copy />,
            disabled: phaseActions.duplicate.isPending,
            // This mutation takes the whole phase, where the dialogs take its id. The pending
            // state is shared by the rows, so while one phase is being duplicated the item is
            // disabled in the menus of the others too.
            onClick: () => phaseActions.duplicate.mutate(phase),
          },
          {
            label: 'Delete',
            icon: <Trash2 />,
            destructive: true,
            // The item stays enabled and the rule is checked on the click: if canRemove gives
            // false, the dialog doesn't open. The mutation itself runs later, from the dialog's
            // confirm button.
            onClick: () => phaseActions.canRemove() && dialogs.removePhase.show(phase.id),
          },
        ]}
      />
    </li>
  )
}
