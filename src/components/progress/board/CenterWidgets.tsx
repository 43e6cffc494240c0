/*
 * Puts training and nutrition summaries on the board as cards that open a larger centre in a
 * dialog. Both exported widgets own their dialog state and hand it, with the summary as children
 * and the centre as an element, to one shared frame that draws card, open button and dialog. The
 * centres' code is imported on demand: pointing at or focusing the open button starts the import
 * early, and a spinner fills the dialog until the code has arrived.
 */
import { ChevronRight, Maximize2 } from 'lucide-react'
import { type ReactNode, Suspense, useState } from 'react'
import { NutritionWidget } from '@/components/nutrition-center/NutritionWidget'
import { TrainingViewTabs, TrainingWidget } from '@/components/training-log/TrainingWidget'
import { CenterDialog } from '@/components/ui/board/CenterDialog'
import { OpenCenterButton } from '@/components/ui/board/OpenCenterButton'
import { WidgetCard } from '@/components/ui/board/WidgetCard'
import { preloadable } from '@/components/ui/preloadable'
import { Spinner } from '@/components/ui/Spinner'
import { usePhoneLayout } from '@/hooks/layout'
import { type DialogState, useDialog } from '@/hooks/useDialog'
import type { IsoDay } from '@/lib/base/dates'
import { widgetCardHeight } from '@/lib/progress/board'
import { WIDGET_ICONS, WIDGET_TONES, type WidgetChrome } from './widgetChrome'

/**
 * A dynamic import resolves to the whole module, so the named component is picked out of it before
 * it is handed on. A static import of the same module here would pull its code into the board's
 * own bundle.
 */
const TrainingCenter = preloadable(
  async () => (await import('@/components/training-log/TrainingCenter')).TrainingCenter,
)
const NutritionCenter = preloadable(
  async () => (await import('@/components/nutrition-center/NutritionCenterLoader')).NutritionCenterLoader,
)

export interface ClientWidgetProps {
  clientId: string
  orgId: string
  chrome: WidgetChrome
}

/**
 * The dialog can be opened from two places, the frame's button and the summary itself through
 * `onOpenCenter`; both act on the same `center` state. Tabs and summary get only the client id, so
 * a change of view doesn't pass through here.
 */
export function TrainingBoardWidget({ clientId, orgId, chrome }: ClientWidgetProps) {
  const center = useDialog()
  return (
    <CenterWidget
      type="training"
      title="Training"
      chrome={chrome}
      titleActions={<TrainingViewTabs clientId={clientId} />}
      dialog={center}
      preload={TrainingCenter.preload}
      center={<TrainingCenter clientId={clientId} orgId={orgId} />}
    >
      <TrainingWidget clientId={clientId} size={chrome.size} onOpenCenter={center.show} />
    </CenterWidget>
  )
}

export function NutritionBoardWidget({ clientId, orgId, chrome }: ClientWidgetProps) {
  // Card and centre are siblings under the frame, so the week they share is held here: the card
  // reports it through `onWeekChange` and the centre takes it as `initialDate`, which stays null
  // until a first report.
  const center = useDialog()
  /** The Nutrition Center opens at the week that the card shows. */
  const [week, setWeek] = useState<IsoDay | null>(null)
  return (
    <CenterWidget
      type="nutrition"
      title="Nutrition"
      chrome={chrome}
      dialog={center}
      preload={NutritionCenter.preload}
      center={<NutritionCenter clientId={clientId} orgId={orgId} initialDate={week} />}
    >
      <NutritionWidget clientId={clientId} size={chrome.size} onWeekChange={setWeek} />
    </CenterWidget>
  )
}

interface CenterWidgetProps {
  type: 'training' | 'nutrition'
  title: string
  chrome: WidgetChrome
  titleActions?: ReactNode
  dialog: DialogState<void>
  /**
   * May reject: the frame swallows the failure of an early fetch.
   */
  preload: () => Promise<unknown>
  /**
   * Only an element: making it on each render of the card runs none of the centre's code until
   * React renders it inside the dialog.
   */
  center: ReactNode
  children: ReactNode
}

/** A card that opens into a centre with everything behind it. */
function CenterWidget({ type, title, chrome, titleActions, dialog, preload, center, children }: CenterWidgetProps) {
  // What is left in `card` (`colSpan`, `dragHandleProps`, `className`) is spread onto the card as
  // props. A field added to the chrome goes there too, unless it is taken out here.
  const { editing, editControls, size, ...card } = chrome
  const isPhone = usePhoneLayout()
  const Icon = WIDGET_ICONS[type]
  const tone = WIDGET_TONES[type]
  const label = `Open ${title} Center`
  // Wrapped so that the click event isn't passed to `show` as an argument.
  const open = () => dialog.show()
  // What can't be loaded now is tried again, and reported, when it is opened.
  const fetchCode = () => void preload().catch(() => {})

  // While the board is arranged, the edit controls replace the header button, but the row on
  // phones stays. The button's test id comes from `type` and the dialog's from the lowercased
  // `title`: 'training' and 'Training' give `open-training-center` and `training-center-dialog`,
  // so a new title changes only the second.
  return (
    <>
      <WidgetCard
        {...card}
        title={title}
        icon={<Icon />}
        tone={tone}
        noMaximize
        {...(isPhone ? { expandedHeight: 'auto' } : { cardHeight: widgetCardHeight(type, size) })}
        // On a tablet a week may be twice as high as its card: none of it is out of sight.
        growsWithBody
        titleActions={titleActions}
        headerActions={
          editing ? (
            editControls
          ) : (
            <OpenCenterButton
              label={label}
              shortLabel={`${title} Center`}
              small={size === 'S'}
              testId={`open-${type}-center`}
              onPointerEnter={fetchCode}
              onFocus={fetchCode}
              onClick={open}
            />
          )
        }
      >
        {children}
        {isPhone && <OpenCenterRow label={label} onClick={open} />}
      </WidgetCard>
      <CenterDialog
        {...dialog.props}
        title={`${title} Center`}
        icon={<Icon />}
        tone={tone}
        testId={`${title.toLowerCase()}-center-dialog`}
      >
        <div className="flex min-h-0 flex-1 flex-col p-4">
          <Suspense fallback={<Spinner className="m-auto size-8" />}>{center}</Suspense>
        </div>
      </CenterDialog>
    </>
  )
}

interface OpenCenterRowProps {
  label: string
  onClick: () => void
}

/** At the foot of a card on phones. */
const OpenCenterRow = ({ label, onClick }: OpenCenterRowProps) => (
  <button
    type="button"
    onClick={onClick}
    className="-mx-3 mt-3 -mb-3 flex min-h-12 w-[calc(100%+1.5rem)] items-center gap-3 border-border border-t px-4 text-left font-medium text-roomy active:bg-accent"
  >
    <Maximize2 className="size-4 text-muted-foreground" aria-hidden />
    <span className="flex-1">{label}</span>
    <ChevronRight className="size-4 text-muted-foreground" aria-hidden />
  </button>
)
