/*
 * Fills the screen with two days of photos and lets size decide the rest: the stage is measured,
 * the frame is computed from it, and useCompare turns sets, frame and settings into placements.
 * Both sides, the column between them, the toolbar and the export dialog work on that one
 * comparison. Drags, wheel turns and pose keys go back into it, while the sizes of loaded images
 * go into the settings, from where they reach useCompare on the next render.
 */
import { ArrowLeftRight } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogDescription, DialogTitle } from '@/components/ui/Dialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { type Comparison, type Side, useCompare } from '@/hooks/progress/photos/useCompare'
import { useElementSize } from '@/hooks/screen/useElementSize'
import { cn } from '@/lib/base/classes'
import type { Frame } from '@/lib/progress/photos/alignment'
import type { ProgressPhoto } from '@/lib/progress/photos/photoSets'
import { formatPhotoDate, formatWeightChange } from '@/lib/progress/photos/texts'
import { BeforeAfterDialog } from './BeforeAfterDialog'
import { CompareFrame } from './CompareFrame'
import type { CompareViewProps } from './ComparePhotosDialog'
import { CompareSide, CompareSideStats } from './CompareSide'
import { CompareToolbar } from './CompareToolbar'

/**
 * Measured on the stage, not on the window.
 */
const NARROW_PX = 700

/** The largest frames that leave room for what stands above and below them, and for the column between. */
function frameIn({ width, height }: { width: number; height: number }, isNarrow: boolean): Frame {
  // The part taken off is for the controls above and the facts below a photo, which need more
  // height when narrow. The floor of 150 keeps a very low stage from giving a tiny or negative
  // height.
  const usableHeight = Math.max(150, height - (isNarrow ? 150 : 128))
  const between = isNarrow ? 44 : 72
  // The tighter of height and width wins, at a ratio of 3 to 4. A stage of 1200 by 800 allows 504
  // by height and 556 by width, so frames are 504 by 672. A narrow one of 390 by 600 allows 337.5
  // and 165, so they are 165 by 220. Below 100 they don't shrink.
  const size = Math.max(100, Math.min((usableHeight * 3) / 4, (width - between) / 2 - 8))
  return { W: Math.floor(size), H: Math.floor((size * 4) / 3) }
}

/** Two days of photos side by side over the whole screen. */
export function CompareView({ open, onOpenChange, photoSets, settings, onSettings }: CompareViewProps) {
  const [stage, stageSize] = useElementSize()
  // A width of 0 means not yet measured and doesn't count as narrow. The frame is then 100 by 133,
  // but the sides are drawn only once there is a real width.
  const isNarrow = stageSize.width > 0 && stageSize.width < NARROW_PX
  const frame = frameIn(stageSize, isNarrow)
  const comparison = useCompare(photoSets, frame, settings)
  const { sets, poses, pose, photos, placements, isExporting } = comparison
  // The keys rest while the export dialog is open, or the pose would change behind it.
  usePoseKeys(comparison, open && !isExporting)

  const noteSize = ({ id, body }: ProgressPhoto, width: number, height: number) => {
    // A photo with a body analysis needs no entry, and a size already noted is not written again.
    // Without that check, each load of an image would make new settings and render the whole
    // comparison for nothing.
    const known = settings.sizes[id]
    if (body || (known?.width === width && known.height === height)) return
    onSettings((last) => ({ ...last, sizes: { ...last.sizes, [id]: { width, height } } }))
  }

  const emptyText = (side: Side) => {
    // Two cases leave a frame empty: no set on this side, or a set that lacks the chosen pose. The
    // pose is left out of the sentence while there is none.
    const set = sets[side]
    if (!set) return 'No set'
    return `No ${pose ? `${pose} ` : ''}photo on ${formatPhotoDate(set.capturedAt)}`
  }
  // Called as a function, not used as a component: a component defined in here would be a new type
  // on each render, and React would mount both photos afresh and lose a drag in progress.
  const sideOf = (side: Side) => (
    <CompareSide side={side} comparison={comparison} width={frame.W}>
      <CompareFrame
        photo={photos[side]}
        emptyText={emptyText(side)}
        pose={pose ?? ''}
        placement={placements[side]}
        frame={frame}
        settings={settings}
        onMove={(dx, dy) => comparison.movePhoto(side, dx, dy)}
        onWheel={(deltaY) => comparison.changeZoom(deltaY < 0 ? 1.1 : 1 / 1.1)}
        onSize={noteSize}
      />
      <CompareSideStats date={comparison.pair[side]} facts={comparison.factsOf(side)} isNarrow={isNarrow} />
    </CompareSide>
  )

  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose
        data-fills-screen
        className="flex h-[var(--dlg-vh,100dvh)] max-h-none w-screen max-w-none flex-col gap-0 rounded-none border-0 p-0 pt-(--safe-top) pb-(--safe-bottom) phone:p-0 phone:pt-(--safe-top) phone:pb-(--safe-bottom)"
      >
        <DialogTitle className="sr-only">Compare progress photos</DialogTitle>
        <DialogDescription className="sr-only">
          Two photo sets side by side, the older on the left and the newer on the right.
        </DialogDescription>
        <CompareToolbar comparison={comparison} settings={settings} onSettings={onSettings} />
        {comparison.isError && (
          <LoadFailed
            inline
            busy={comparison.isFetching}
            onRetry={comparison.refetch}
            className="shrink-0 justify-center border-border border-b px-3"
          >
            Weights, phases and marks could not be loaded
          </LoadFailed>
        )}
        {/* On a phone that lies on its side, all of it scrolls. */}
        <div ref={stage} className="flex-[1_0_25rem] overflow-y-auto overflow-x-hidden">
          {stageSize.width > 0 && (
            <div className="grid min-h-full content-center py-1">
              {/* From one line on, however long the texts below a photo are. */}
              <div className="flex items-start justify-center">
                {sideOf('L')}
                <Between comparison={comparison} isNarrow={isNarrow} />
                {sideOf('R')}
              </div>
            </div>
          )}
        </div>
        {poses.length > 0 && (
          <div className="flex shrink-0 items-center justify-center gap-3 border-border border-t px-3 py-1.5">
            <Tabs value={pose} onValueChange={comparison.setPose} className="min-w-0">
              <TabsList aria-label="Pose">
                {poses.map((one) => (
                  <TabsTrigger key={one} value={one}>
                    {one}
                  </TabsTrigger>
                ))}
              </TabsList>
            </Tabs>
            <span className="whitespace-nowrap text-muted-foreground text-xs max-sm:hidden">↑ ↓ to change pose</span>
          </div>
        )}
        {isExporting && (
          <BeforeAfterDialog
            comparison={comparison}
            settings={settings}
            onClose={() => comparison.setIsExporting(false)}
          />
        )}
      </DialogContent>
    </Dialog>
  )
}

/** What changed from one side to the other. */
function Between({ comparison, isNarrow }: { comparison: Comparison; isNarrow: boolean }) {
  // Null means that it can't be told, and the line is left out. Zero is a result and is shown,
  // which is why the checks below compare with null.
  const { weightChange, weeks, swapSides } = comparison
  return (
    <div
      className={cn(
        'flex shrink-0 flex-col items-center gap-3 self-center text-center',
        isNarrow ? 'w-11 text-micro' : 'w-18 text-caption',
      )}
    >
      <Button
        variant="outline"
        size="icon"
        title="Swap sides"
        aria-label="Swap sides"
        onClick={swapSides}
        className="rounded-full"
      >
        <ArrowLeftRight />
      </Button>
      {weightChange !== null && (
        <p className="text-muted-foreground">
          <span
            className={cn(
              'block font-semibold text-foreground tabular-nums',
              !isNarrow && 'whitespace-nowrap text-dense',
            )}
          >
            {formatWeightChange(weightChange)}
          </span>
          week avg
        </p>
      )}
      {weeks !== null && (
        <p className="text-muted-foreground">
          <span className="block font-semibold text-dense text-foreground tabular-nums">{weeks}</span>
          {weeks === 1 ? 'week' : 'weeks'} apart
        </p>
      )}
    </div>
  )
}

/** Where the keys up and down have a use of their own. */
const OWN_USE = 'input, textarea, select, [contenteditable="true"], [role="combobox"], [role="option"]'

function usePoseKeys({ stepPose }: Comparison, isActive: boolean) {
  // An effect event sees the values of the latest render, so the listener below needn't be
  // replaced when stepPose changes.
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    const by = event.key === 'ArrowDown' ? 1 : event.key === 'ArrowUp' ? -1 : 0
    // The target may be a child of such a control, so its ancestors are searched too. It is no
    // Element when the key goes to the document itself.
    if (by === 0 || (event.target instanceof Element && event.target.closest(OWN_USE))) return
    // Only a step that was taken keeps the key from the browser; otherwise up and down still
    // scroll.
    if (stepPose(by)) event.preventDefault()
  })
  useEffect(() => {
    if (!isActive) return
    const listener = (event: KeyboardEvent) => handleKey(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [isActive])
}
