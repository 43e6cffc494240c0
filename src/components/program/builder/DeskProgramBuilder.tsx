import { ArrowLeft, Copy, Ellipsis, RotateCcw, Save } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { SaveStatusIndicator } from '@/components/workout/SaveStatusIndicator'
import { usePhaseSidebar } from '@/hooks/program/builder/usePhaseSidebar'
import type { ProgramBuilder } from '@/hooks/program/builder/useProgramBuilder'
import { pluralize } from '@/lib/base/text'
import { totalWeeks } from '@/lib/program/editor'
import { CalendarView } from './CalendarView'
import { PhaseSidebar } from './PhaseSidebar'
import { PhaseView } from './PhaseView'

interface DeskProgramBuilderProps {
  builder: ProgramBuilder
  onBack: () => void
}

/** The desk layout of the program builder: a bar, the phases at the left, and the calendar or one phase. */
export default function DeskProgramBuilder({ builder, onBack }: DeskProgramBuilderProps) {
  const { phase, isCalendar } = builder
  const [isLibraryOpen, setIsLibraryOpen] = useState(true)
  const sidebar = usePhaseSidebar(isLibraryOpen)
  return (
    <div className="absolute inset-0 flex flex-col bg-background">
      <Header builder={builder} onBack={onBack} />
      <ViewOnlyNote right="can_edit_training" className="mx-4 mt-3" />
      <div className="flex min-h-0 flex-1">
        <PhaseSidebar builder={builder} isCollapsed={sidebar.isCollapsed} onToggle={sidebar.toggle} />
        <div data-canvas="" className="min-w-0 flex-1 overflow-y-auto px-4 pt-3 pb-20">
          <div
            key={isCalendar ? 'calendar' : phase?.id}
            className="transition duration-200 starting:translate-y-2.5 starting:opacity-0"
          >
            {isCalendar && <CalendarView builder={builder} />}
            {phase && <PhaseView builder={builder} phase={phase} onLibraryOpenChange={setIsLibraryOpen} />}
          </div>
        </div>
      </div>
    </div>
  )
}

function Header({ builder, onBack }: DeskProgramBuilderProps) {
  const { editor, phases, dialogs } = builder
  const { program, status, isDuplicating } = editor
  const isSaving = status === 'saving'
  const canRevert = editor.isDirty() && !isSaving && editor.id !== null
  const figures = [pluralize(phases.length, 'phase'), pluralize(totalWeeks(phases), 'week'), 'Draft']
  return (
    <header className="flex min-h-13 shrink-0 items-center gap-2 border-border border-b px-3 py-1">
      <Button variant="ghost" size="icon" aria-label="Back to programs" title="Back to programs" onClick={onBack}>
        <ArrowLeft />
      </Button>
      <div className="min-w-0 flex-1">
        <h1 title={program.name} className="truncate font-semibold text-subtitle leading-5">
          {program.name || 'New Program'}
        </h1>
        <p className="truncate text-caption text-muted-foreground">{figures.join(' • ')}</p>
      </div>
      {(editor.id !== null || status !== 'saved') && (
        <SaveStatusIndicator status={status} labelClassName="max-lg:hidden" />
      )}
      <Button variant="outline" disabled={!canRevert} onClick={() => dialogs.revert.show()} className="max-lg:hidden">
        <RotateCcw />
        Revert
      </Button>
      <Button busy={isSaving} onClick={editor.handleSave}>
        <Save />
        <span className="lg:hidden">Save</span>
        <span className="max-lg:hidden">Save Program</span>
      </Button>
      <DropdownMenu>
        <DropdownMenuTrigger asChild>
          <Button variant="ghost" size="icon" aria-label="Program menu" busy={isDuplicating}>
            <Ellipsis />
          </Button>
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end">
          <DropdownMenuItem disabled={isDuplicating || isSaving} onSelect={editor.duplicate}>
            <Copy />
            Duplicate Program
          </DropdownMenuItem>
          <DropdownMenuSeparator />
          <DropdownMenuItem disabled={!canRevert} onSelect={() => dialogs.revert.show()}>
            <RotateCcw />
            Revert to Last Saved
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
    </header>
  )
}
