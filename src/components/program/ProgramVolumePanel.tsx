/*
 * Sums up the training volume of a phase's workouts in a button and shows the details in a panel
 * that can be dragged. The volume is computed from the workouts and the counting rules, and the
 * same result feeds the button's summary and the panel. ProgramVolumePanel holds whether the panel
 * is open and where it stands; FloatingVolume holds only the grip of a running drag and reports
 * each new place back. The place therefore outlasts closing the panel, but not unmounting the
 * component.
 */
import { BarChart3, ChevronDown, GripHorizontal, X } from 'lucide-react'
import { type PointerEvent, useMemo, useState } from 'react'
import { createPortal } from 'react-dom'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { VolumeDetails } from '@/components/workout/volume/VolumeDetails'
import { useVolumeRules } from '@/hooks/workout/useVolumeRules'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { type PhaseVolume, phaseVolume } from '@/lib/program/phaseVolume'
import type { WorkoutSection } from '@/lib/workout/records'
import { twoDecimals } from '@/lib/workout/volume'

interface ProgramVolumePanelProps {
  workouts: { sections: WorkoutSection[] }[]
  /** "inline" stands among the fields of a phase's header. */
  variant?: 'card' | 'inline'
}

/** The sets that a phase's workouts give each body part. The details open in a panel that can be moved aside. */
export function ProgramVolumePanel({ workouts, variant = 'card' }: ProgramVolumePanelProps) {
  const { exerciseMap, countingMode, fractionalValue, countingModalities } = useVolumeRules(false)
  const [isOpen, setIsOpen] = useState(false)
  // Null until the first opening, because the place depends on the window size at that moment.
  const [place, setPlace] = useState<PanelPlace | null>(null)
  const volume = useMemo(
    () => phaseVolume(workouts, exerciseMap, { mode: countingMode, fractionalValue, countingModalities }),
    [workouts, exerciseMap, countingMode, fractionalValue, countingModalities],
  )
  // Until the library has loaded, every exercise would be one that wasn't found.
  const isEmpty = volume.volumes.length === 0 && volume.excludedExercises.length === 0
  // This return must stay below the hooks, which have to run in the same order on each render. The
  // state is kept meanwhile, so a panel that was open comes back once there is volume again.
  if (exerciseMap.size === 0 || isEmpty) return null

  // Adds up the direct sets of all body parts: 6 for one and 4 for another make 10. Exercises that
  // were left out do not show in the summary.
  const direct = twoDecimals(volume.volumes.reduce((sum, one) => sum + one.directSets, 0))
  const summary = `${pluralize(volume.volumes.length, 'body part')} • ${pluralize(direct, 'direct set')}`

  // The panel is rendered only when it is open and has a place, so both are set in the same click.
  // Later openings keep the place where it was left.
  function toggle() {
    setPlace((last) => last ?? firstPlace())
    setIsOpen(!isOpen)
  }

  const trigger = (
    <button
      type="button"
      aria-expanded={isOpen}
      onClick={toggle}
      className={cn(
        'flex items-center gap-2 text-left text-dense',
        variant === 'inline'
          ? 'h-8 rounded-control border border-border bg-card px-2.5 hover:bg-accent/60 touch:h-11'
          : 'min-h-11 w-full px-4',
      )}
    >
      <BarChart3 className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      <span className="font-medium">Program Volume</span>
      <Badge className={variant === 'inline' ? 'max-xl:hidden' : 'max-md:hidden'}>{summary}</Badge>
      <ChevronDown
        aria-hidden
        className={cn('ml-auto size-4 text-muted-foreground transition-transform', isOpen && 'rotate-180')}
      />
    </button>
  )
  return (
    <>
      {variant === 'card' ? <Card>{trigger}</Card> : trigger}
      {isOpen && place && (
        <FloatingVolume
          volume={volume}
          summary={summary}
          showsFractional={countingMode === 'direct_and_fractional'}
          place={place}
          onMove={setPlace}
          onClose={() => setIsOpen(false)}
        />
      )}
    </>
  )
}

/**
 * Pixels from the top left corner of the window, as the panel is positioned fixed. The object is
 * passed as the style, so its keys must remain CSS property names.
 */
interface PanelPlace {
  left: number
  top: number
  width: number
}

/**
 * Centred, with at least 16 pixels on each side: a window of 1200 gives a width of 860 and left
 * 170, one of 600 gives 568 and 16.
 */
function firstPlace(): PanelPlace {
  const width = Math.min(860, window.innerWidth - 32)
  return { left: Math.max(16, (window.innerWidth - width) / 2), top: 72, width }
}

/** However far it is dragged, enough of its header stays in the window to take hold of it again. */
const withinWindow = (place: PanelPlace): PanelPlace => ({
  ...place,
  left: Math.min(window.innerWidth - 80, Math.max(88 - place.width, place.left)),
  top: Math.min(window.innerHeight - 48, Math.max(8, place.top)),
})

interface FloatingVolumeProps {
  volume: PhaseVolume
  summary: string
  showsFractional: boolean
  place: PanelPlace
  onMove: (place: PanelPlace) => void
  onClose: () => void
}

function FloatingVolume({ volume, summary, showsFractional, place, onMove, onClose }: FloatingVolumeProps) {
  // How far the pointer is from the panel's top left corner while dragging; null when nothing is
  // held, which makes handleDrag ignore plain hovering.
  const [grip, setGrip] = useState<{ x: number; y: number } | null>(null)

  // A press on a button starts no drag, since capturing the pointer would take the click away from
  // Close. Otherwise the capture keeps the moves coming to the header even when the pointer runs
  // ahead of it.
  function handlePress(event: PointerEvent<HTMLElement>) {
    if ((event.target as Element).closest('button')) return
    event.currentTarget.setPointerCapture(event.pointerId)
    setGrip({ x: event.clientX - place.left, y: event.clientY - place.top })
  }

  // Subtracting the grip keeps the held point under the pointer: pressed at 200 with left 170, the
  // grip is 30, so a move to 260 gives left 230. With a width of 860 in a window of 1200, left
  // stays between -772 and 1120.
  function handleDrag(event: PointerEvent) {
    if (grip) onMove(withinWindow({ ...place, left: event.clientX - grip.x, top: event.clientY - grip.y }))
  }

  // Serves a cancelled pointer as well as a released one; otherwise the panel would go on
  // following the pointer after an interrupted touch.
  const letGo = () => setGrip(null)
  // The portal to the body keeps the fixed panel free of clipping by its ancestors. The place is
  // limited again at render because the window may have shrunk since the last drag. Escape closes
  // the panel only while the focus is inside it.
  return createPortal(
    <section
      aria-label="Program Volume"
      onKeyDown={(event) => event.key === 'Escape' && onClose()}
      style={withinWindow(place)}
      className="fixed z-40 overflow-hidden rounded-panel border border-border bg-card shadow-float"
    >
      <header
        onPointerDown={handlePress}
        onPointerMove={handleDrag}
        onPointerUp={letGo}
        onPointerCancel={letGo}
        className="flex cursor-grab touch-none select-none items-center gap-2 border-border border-b px-3 py-1.5 active:cursor-grabbing"
      >
        <GripHorizontal className="size-4 text-muted-foreground" aria-hidden />
        <BarChart3 className="size-4 text-muted-foreground" aria-hidden />
        <h2 className="font-semibold text-heading">Program Volume</h2>
        <Badge className="min-w-0 max-sm:hidden">{summary}</Badge>
        <Button variant="ghost" size="icon-sm" aria-label="Close" className="ml-auto" onClick={onClose}>
          <X />
        </Button>
      </header>
      <div className="max-h-[70dvh] overflow-y-auto overscroll-contain pt-4">
        <VolumeDetails {...volume} showsFractional={showsFractional} isLow={false} excludedLabel="Not counted:" />
      </div>
    </section>,
    document.body,
  )
}
