/*
 * Offers the program-wide settings above the phone's calendar: how the program runs, what
 * progressions are based on, and a way into the rotation dialog. The choices come from the same
 * lists as the calendar view, so both offer the same ones. The chosen chip is read from the
 * program on each render, and a tap writes back through the builder.
 */
import { Repeat } from 'lucide-react'
import { Chip } from '@/components/ui/Chip'
import { NumberField } from '@/components/ui/NumberField'
import { SheetCard } from '@/components/ui/phone/SheetCard'
import type { ProgramBuilder } from '@/hooks/program/builder/useProgramBuilder'
import { BASES, RUN_MODES } from '../builder/CalendarView'
import { ProgramCardRow } from './ProgramCardRow'

/**
 * The field for sessions per week is there just for the "in_order" mode, and accepts 1 to 14. In
 * another mode it is not rendered, which by itself leaves the stored number alone.
 */
export function PhoneRunCard({ builder }: { builder: ProgramBuilder }) {
  // `change` takes the fields to alter, and serves the basis and the sessions per week. The run
  // mode goes through the builder's own `setRunMode` instead, so keep to that when changing the
  // mode from here.
  const { program, change } = builder.editor
  return (
    <SheetCard data-testid="mobile-program-run-card" className="divide-y divide-border">
      <div className="flex flex-wrap items-center gap-2 px-4 py-2.5">
        <span className="basis-full text-muted-foreground text-xs">Runs as</span>
        {RUN_MODES.map(({ value, label }) => (
          <Chip
            key={value}
            noChevron
            variant={program.runMode === value ? 'primary' : 'picker'}
            aria-pressed={program.runMode === value}
            onClick={() => builder.setRunMode(value)}
          >
            {label}
          </Chip>
        ))}
        {program.runMode === 'in_order' && (
          <span className="flex items-center gap-2 text-sm">
            <NumberField
              min={1}
              max={14}
              aria-label="Sessions per week"
              className="w-14 text-center"
              value={program.sessionsPerWeek}
              onChange={(sessionsPerWeek) => change({ sessionsPerWeek })}
            />
            per week
          </span>
        )}
      </div>
      <div className="flex flex-wrap items-center gap-2 px-4 py-2.5">
        <span className="basis-full text-muted-foreground text-xs">Progressions</span>
        {BASES.map(({ value, label }) => (
          <Chip
            key={value}
            noChevron
            variant={program.progressionBasis === value ? 'primary' : 'picker'}
            aria-pressed={program.progressionBasis === value}
            onClick={() => change({ progressionBasis: value })}
          >
            {label}
          </Chip>
        ))}
      </div>
      <ProgramCardRow
        icon={<Repeat />}
        label="Rotate workouts"
        sublabel="Place the workouts of a phase in turn"
        data-testid="mobile-program-rotate"
        onClick={() => builder.dialogs.rotation.show()}
      />
    </SheetCard>
  )
}
