/*
 * Shows a full-screen dialog in which before and after images are set up, previewed and
 * downloaded. The choices, the drawing and the saving live in useBeforeAfter; the controls only
 * send it the options that changed and show what it hands back. The finished images arrive as
 * canvas elements, which are put into the page as they are. While a new drawing is under way the
 * images at hand stay visible but faded, and the download is blocked until it ends.
 */
import { Download, X } from 'lucide-react'
import { type ReactNode, useCallback, useId } from 'react'
import { AlertBox } from '@/components/ui/AlertBox'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { Dialog, DialogClose, DialogContent, DialogTitle } from '@/components/ui/Dialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { useBeforeAfter } from '@/hooks/progress/photos/useBeforeAfter'
import type { CompareSettings, Comparison } from '@/hooks/progress/photos/useCompare'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { BEFORE_AFTER_RATIOS, type ShownTexts } from '@/lib/progress/photos/beforeAfter'

/**
 * Each key is a switch inside options.show, and the order here is the order of the tick boxes.
 */
const TEXTS: [keyof ShownTexts, string][] = [
  ['date', 'Date'],
  ['phase', 'Phase & week'],
  ['weight', 'Bodyweight'],
  ['diff', 'Change between'],
]

/**
 * These keys sit directly on the options, not under show. The const assertion keeps them as
 * literal names, so that each can index the options with its proper type.
 */
const TREATMENTS = [
  ['aligned', 'Auto-aligned and your moves'],
  ['face', 'Hide face'],
  ['bg', 'Darkened background'],
] as const

interface BeforeAfterDialogProps {
  comparison: Comparison
  settings: CompareSettings
  /**
   * Called when the dialog asks to be closed. The owner has to unmount it then, as it keeps no
   * open state of its own.
   */
  onClose: () => void
}

/** Makes images of a comparison to share. */
export function BeforeAfterDialog({ comparison, settings, onClose }: BeforeAfterDialogProps) {
  // Pending counts the photos whose body landmarks are still being detected. While it is above
  // zero a face that was not found may still turn up, so the warning says "yet" and a status line
  // tells that the preview will update.
  const { poses, pending } = comparison
  const panel = useBeforeAfter(comparison, settings)
  // The button names its label after count but is enabled by the images really drawn, so it can
  // already say how many there will be while it is still disabled. The warning about faces in
  // unhidden needs a ticked pose as well, since without one there is no image to warn about.
  const { options, change, ticked, count, images, isDrawing, unhidden } = panel
  // Sends a new list each time instead of changing the old one. A pose that is ticked again goes
  // to the end: from Front and Side, unticking Front leaves Side, and ticking it again sends Side,
  // Front. The button for all poses sends them in the order of the comparison.
  const tickPose = (pose: string, isTicked: boolean) =>
    change({ poses: isTicked ? [...ticked, pose] : ticked.filter((one) => one !== pose) })

  // Open for as long as it is mounted, so a change of the open state can only be a request to
  // close. With no pose ticked a hint takes the place of the previews. A tick under Show sends the
  // whole show object with one switch replaced, so that the others keep their values.
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent
        hideClose
        data-fills-screen
        aria-describedby={undefined}
        className="flex h-[var(--dlg-vh,100dvh)] max-h-none w-screen max-w-none flex-col gap-0 overflow-hidden rounded-none border-0 p-0 pt-(--safe-top) pb-(--safe-bottom) phone:p-0 phone:pt-(--safe-top) phone:pb-(--safe-bottom)"
      >
        <div className="flex shrink-0 items-center justify-between border-border border-b px-4 py-1.5">
          <DialogTitle className="sr-only">Before and after images</DialogTitle>
          <p aria-hidden className="font-semibold text-base">
            Before / After
          </p>
          <DialogClose asChild>
            <Button variant="ghost" size="icon" aria-label="Close Before / After">
              <X />
            </Button>
          </DialogClose>
        </div>
        <div className="flex min-h-0 flex-1 max-md:flex-col max-md:overflow-y-auto">
          <div className="min-w-0 flex-1 p-4 md:overflow-y-auto">
            <div className="mx-auto grid max-w-3xl gap-2 empty:hidden">
              {unhidden.length > 0 && ticked.length > 0 && (
                <AlertBox
                  tone="destructive"
                  title={
                    pending > 0
                      ? 'No face has been found yet to hide in these photos:'
                      : 'No face was found to hide in these photos:'
                  }
                >
                  {unhidden.join(' · ')}
                </AlertBox>
              )}
              {panel.hasFailed && (
                <LoadFailed inline busy={isDrawing} onRetry={panel.retry}>
                  Could not draw the image
                </LoadFailed>
              )}
            </div>
            {ticked.length === 0 ? (
              <p className="py-16 text-center text-muted-foreground">Pick at least one pose.</p>
            ) : (
              <div
                aria-busy={isDrawing}
                className={cn('flex flex-wrap justify-center gap-4 py-3 transition-opacity', isDrawing && 'opacity-50')}
              >
                {images.map(({ canvas, name }) => (
                  <Preview key={name} canvas={canvas} name={name} />
                ))}
              </div>
            )}
          </div>
          <div className="grid shrink-0 content-start gap-4 border-border p-4 max-md:border-t md:w-80 md:overflow-y-auto md:border-l">
            <Group title="Poses">
              {poses.map((pose) => (
                <CheckboxLabel
                  key={pose}
                  checked={ticked.includes(pose)}
                  onChange={(isTicked) => tickPose(pose, isTicked)}
                  label={pose}
                />
              ))}
              <Button variant="outline" size="sm" className="w-fit" onClick={() => change({ poses })}>
                All poses
              </Button>
            </Group>
            <Group title="Make">
              <SegmentedChoice
                aria-label="Make"
                value={options.make}
                options={[
                  { value: 'each', label: 'One image per pose' },
                  { value: 'all', label: 'All poses in one' },
                ]}
                onChange={(make) => change({ make })}
              />
            </Group>
            <Group title="Ratio">
              <SegmentedChoice
                aria-label="Ratio"
                value={options.ratio}
                options={BEFORE_AFTER_RATIOS.map((value) => ({ value, label: value }))}
                onChange={(ratio) => change({ ratio })}
              />
            </Group>
            <Group title="Style">
              <SegmentedChoice
                aria-label="Style"
                value={options.style}
                options={[
                  { value: 'light', label: 'Light' },
                  { value: 'dark', label: 'Dark' },
                ]}
                onChange={(style) => change({ style })}
              />
            </Group>
            <Group title="Show">
              {TEXTS.map(([text, label]) => (
                <CheckboxLabel
                  key={text}
                  checked={options.show[text]}
                  onChange={(isShown) => change({ show: { ...options.show, [text]: isShown } })}
                  label={label}
                />
              ))}
            </Group>
            <Group title="Photos (as in the comparison)">
              {TREATMENTS.map(([option, label]) => (
                <CheckboxLabel
                  key={option}
                  checked={options[option]}
                  onChange={(isOn) => change({ [option]: isOn })}
                  label={label}
                />
              ))}
            </Group>
            <div className="grid gap-2">
              <Button busy={panel.isSaving} disabled={images.length === 0 || isDrawing} onClick={panel.save}>
                <Download />
                {count > 1 ? `Download ${count} images` : count === 1 ? 'Download PNG' : 'Download'}
              </Button>
              {pending > 0 && (
                <p role="status" className="text-muted-foreground text-xs">
                  Detecting body landmarks for {pluralize(pending, 'photo')}, the preview updates when done.
                </p>
              )}
              <p className="text-muted-foreground text-xs">Basic version. Coach branding and templates come later.</p>
            </div>
          </div>
        </div>
      </DialogContent>
    </Dialog>
  )
}

function Group({ title, children }: { title: string; children: ReactNode }) {
  // The id differs for each group on the page, so every group is announced by its own title and
  // not by that of another.
  const id = useId()
  return (
    <div role="group" aria-labelledby={id} className="grid gap-2">
      <p id={id} className="font-semibold text-dense">
        {title}
      </p>
      {children}
    </div>
  )
}

interface CheckboxLabelProps {
  checked: boolean
  /**
   * Gets the new state, not the old one, as a plain boolean.
   */
  onChange: (checked: boolean) => void
  label: string
}

/**
 * The box may report something other than true or false, such as a state in between; comparing
 * with true turns that into unticked. The label wraps the box, so a tap on the text works too and
 * no id is needed.
 */
const CheckboxLabel = ({ checked, onChange, label }: CheckboxLabelProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the tick box is a button, which a label names as well
  <label className="flex items-center gap-2 text-dense touch:min-h-9">
    <Checkbox checked={checked} onCheckedChange={(next) => onChange(next === true)} />
    <span className="wrap-anywhere">{label}</span>
  </label>
)

/** The picture itself, as it will be saved. */
function Preview({ canvas, name }: { canvas: HTMLCanvasElement; name: string }) {
  // Moves the live canvas into the div and drops whatever was there, without copying any pixels.
  // React calls a ref again when the function changes, so tying it to the canvas swaps the picture
  // exactly when a new one is drawn and leaves it alone on other renders. On a swap or unmount the
  // ref is first called with null, hence the optional call. A canvas can stand in one place only,
  // so the same one must not be given to two previews.
  const place = useCallback((element: HTMLDivElement | null) => element?.replaceChildren(canvas), [canvas])
  // The div has no React children, so React does not interfere with the canvas put into it. The
  // role and the label stand in for the picture, which has no text of its own.
  return (
    <div
      ref={place}
      role="img"
      aria-label={name}
      className="max-w-[440px] [&>canvas]:mx-auto [&>canvas]:max-h-[calc(100dvh-140px)] [&>canvas]:w-auto [&>canvas]:max-w-full [&>canvas]:rounded-control [&>canvas]:shadow-float"
    />
  )
}
