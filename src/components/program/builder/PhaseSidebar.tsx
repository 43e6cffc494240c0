import {
  CalendarDays,
  ChevronDown,
  ClipboardList,
  Copy,
  Ellipsis,
  PanelLeftClose,
  PanelLeftOpen,
  Pencil,
  Plus,
  Timer,
  Trash2,
} from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { Hint } from '@/components/ui/Tooltip'
import type { ProgramBuilder } from '@/hooks/program/builder/useProgramBuilder'
import { toast } from '@/hooks/toast'
import { cn } from '@/lib/base/classes'
import { type EditorPhase, phaseName } from '@/lib/program/editor'

interface PhaseSidebarProps {
  builder: ProgramBuilder
  isCollapsed: boolean
  onToggle: () => void
}

/** The ways through a program: its details, its calendar and its phases. */
export function PhaseSidebar({ builder, isCollapsed, onToggle }: PhaseSidebarProps) {
  const { phases, phase: shown, isCalendar, editor } = builder
  const openDetails = () => editor.details.onOpenChange(true)

  if (isCollapsed) {
    return (
      <nav
        aria-label="Program"
        className="flex w-13 shrink-0 flex-col items-center gap-1.5 border-border border-r py-3"
      >
        <StripButton label="Program Details" onClick={openDetails}>
          <ClipboardList />
        </StripButton>
        <StripButton label="Program Calendar" isCurrent={isCalendar} onClick={builder.showCalendar}>
          <CalendarDays />
        </StripButton>
        <div className="my-1 h-px w-6 shrink-0 bg-border" />
        <div className="scrollbar-none flex min-h-0 flex-1 flex-col items-center gap-1.5 overflow-y-auto px-1">
          {phases.map((phase, at) => (
            <StripButton
              key={phase.id}
              label={`${phaseName(phase, at)} · ${phase.durationWeeks}w`}
              isCurrent={phase.id === shown?.id}
              onClick={() => builder.showPhase(phase.id)}
              className="rounded-full"
            >
              <span className="font-semibold text-dense">{at + 1}</span>
            </StripButton>
          ))}
        </div>
        <StripButton label="Expand sidebar" onClick={onToggle}>
          <PanelLeftOpen />
        </StripButton>
      </nav>
    )
  }

  return (
    <nav aria-label="Program" className="flex w-60 shrink-0 flex-col gap-1 border-border border-r p-3">
      <SidebarButton icon={<ClipboardList />} onClick={openDetails}>
        Program Details
      </SidebarButton>
      <SidebarButton icon={<CalendarDays />} isCurrent={isCalendar} onClick={builder.showCalendar}>
        Program Calendar
      </SidebarButton>
      <Collapsible defaultOpen className="flex min-h-0 flex-1 flex-col pt-2">
        <CollapsibleTrigger className="group flex h-8 items-center gap-1.5 px-2 font-medium text-muted-foreground text-xs touch:h-11">
          Training Phases
          <ChevronDown className="size-3.5 transition-transform group-data-[state=closed]:-rotate-90" aria-hidden />
        </CollapsibleTrigger>
        <CollapsibleContent className="min-h-0 overflow-y-auto!">
          <ul className="flex flex-col gap-0.5">
            {phases.map((phase) => (
              <PhaseItem key={phase.id} builder={builder} phase={phase} />
            ))}
          </ul>
          <Button
            variant="ghost"
            className="mt-1 w-full justify-start px-2 text-muted-foreground"
            onClick={() => builder.phaseActions.add()}
          >
            <Plus />
            Add Phase
          </Button>
        </CollapsibleContent>
      </Collapsible>
      <SidebarButton icon={<PanelLeftClose />} onClick={onToggle}>
        Collapse
      </SidebarButton>
    </nav>
  )
}

function PhaseItem({ builder, phase }: { builder: ProgramBuilder; phase: EditorPhase }) {
  const { phaseActions, phase: shown, phases } = builder
  const isCurrent = phase.id === shown?.id
  /** What follows once the menu has closed, as it gives the focus back to its button. */
  const afterMenu = useRef<(() => void) | null>(null)
  const name = phaseName(phase, phases.indexOf(phase))

  const focusName = () => {
    const field = document.querySelector<HTMLInputElement>(`[data-phase-name="${CSS.escape(phase.id)}"]`)
    field?.focus()
    field?.select()
  }

  return (
    <li
      data-item
      className={cn(
        'group flex items-center rounded-control transition-colors hover:bg-accent/60',
        isCurrent && 'bg-accent hover:bg-accent',
      )}
    >
      <button
        type="button"
        title={name}
        aria-current={isCurrent || undefined}
        onClick={() => builder.showPhase(phase.id)}
        className="min-w-0 flex-1 px-2 py-1.5 text-left touch:min-h-11"
      >
        <span className={cn('wrap-anywhere block text-dense leading-4.5', isCurrent && 'font-semibold')}>{name}</span>
        <span className="block text-caption text-muted-foreground">{builder.weekRangeOf(phase.id)}</span>
      </button>
      <DropdownMenu>
        <DropdownMenuTrigger asChild>
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label={`Actions for ${name}`}
            className="mr-1 text-muted-foreground opacity-0 focus-visible:opacity-100 group-hover:opacity-100 data-[state=open]:opacity-100 touch:opacity-100"
          >
            <Ellipsis />
          </Button>
        </DropdownMenuTrigger>
        <DropdownMenuContent
          onCloseAutoFocus={(event) => {
            if (!afterMenu.current) return
            event.preventDefault()
            afterMenu.current()
            afterMenu.current = null
          }}
        >
          <DropdownMenuItem
            onSelect={() => {
              builder.showPhase(phase.id)
              afterMenu.current = focusName
            }}
          >
            <Pencil />
            Rename
          </DropdownMenuItem>
          <DropdownMenuItem
            onSelect={() => {
              builder.showPhase(phase.id)
              toast.info('Use the weeks selector in the header to change duration')
            }}
          >
            <Timer />
            Change Duration
          </DropdownMenuItem>
          <DropdownMenuItem disabled={phaseActions.isDuplicating} onSelect={() => phaseActions.duplicate(phase.id)}>
            <Copy />
            Duplicate
          </DropdownMenuItem>
          <DropdownMenuSeparator />
          <DropdownMenuItem variant="destructive" onSelect={() => phaseActions.remove(phase.id)}>
            <Trash2 />
            Delete
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
    </li>
  )
}

interface SidebarButtonProps {
  icon: ReactNode
  isCurrent?: boolean
  onClick: () => void
  children: ReactNode
}

const SidebarButton = ({ icon, isCurrent = false, onClick, children }: SidebarButtonProps) => (
  <button
    type="button"
    aria-current={isCurrent || undefined}
    onClick={onClick}
    className={cn(
      'flex h-9 shrink-0 items-center gap-2.5 rounded-control px-2 text-left text-dense transition-colors hover:bg-accent/60 touch:h-11 [&_svg]:size-4 [&_svg]:text-muted-foreground',
      isCurrent && 'bg-accent font-semibold hover:bg-accent',
    )}
  >
    {icon}
    {children}
  </button>
)

interface StripButtonProps {
  label: string
  isCurrent?: boolean
  onClick: () => void
  className?: string
  children: ReactNode
}

const StripButton = ({ label, isCurrent = false, onClick, className, children }: StripButtonProps) => (
  <Hint text={label} side="right">
    <Button
      variant={isCurrent ? 'default' : 'ghost'}
      size="icon"
      aria-label={label}
      aria-current={isCurrent || undefined}
      onClick={onClick}
      className={className}
    >
      {children}
    </Button>
  </Hint>
)
