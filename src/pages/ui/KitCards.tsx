/*
 * Shows avatars, tones, cards, empty and failed states, resizable panels and boards with sample
 * data, so that their looks can be compared on one sheet. A few local states drive the pieces that
 * need a controlled value, and most other callbacks do nothing. The reorderable board is a
 * component of its own, so carrying a card there does not render the rest of the sheet again.
 */
import { Dumbbell, Users } from 'lucide-react'
import { useRef, useState } from 'react'
import { AlertBox } from '@/components/ui/AlertBox'
import { Avatar } from '@/components/ui/Avatar'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { CenterDialog } from '@/components/ui/board/CenterDialog'
import { CenterScrollArea } from '@/components/ui/board/CenterScrollArea'
import { ExpandButton, FocusCard, FocusLayout } from '@/components/ui/board/FocusLayout'
import { OpenCenterButton } from '@/components/ui/board/OpenCenterButton'
import { useCardReorder } from '@/components/ui/board/useCardReorder'
import { WidgetCard } from '@/components/ui/board/WidgetCard'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { UndoNotice } from '@/components/ui/editing/UndoNotice'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { PageSkeleton } from '@/components/ui/PageSkeleton'
import { ResizableHandle, ResizablePanel, ResizablePanelGroup } from '@/components/ui/ResizablePanels'
import { ToneIcon } from '@/components/ui/ToneIcon'
import { TONE_TEXT_CLASSES, type Tone } from '@/components/ui/tones'
import { ViewToggle } from '@/components/ui/ViewToggle'
import { WeekControl } from '@/components/ui/WeekControl'
import { initialsOf } from '@/lib/base/names'
import { KitPart } from './KitPart'

/**
 * Each name is also the React key of its avatar, so no name may stand here twice.
 */
const PEOPLE = ['Anna Keller', 'Tomás Rivas', 'Eleni Markou', 'Jonas Weber', 'Priya Nair', 'Sam Whitlock', 'Hanna Lind']

/**
 * The tone icons are drawn from the keys of TONE_TEXT_CLASSES, so a tone added there appears here
 * without a change. The cast is needed because Object.keys returns plain strings. Two of the cards
 * get 24 lines each, to show how long content behaves with and without a fixed height. In the
 * focus board the child of each FocusCard is a function of isFocused: a focused card is drawn at
 * h-80 and says Large, the others at h-40 and say Small.
 */
export function KitCards() {
  // Drives only the toggle itself; nothing else on the sheet changes with the view.
  const [view, setView] = useState<'list' | 'cards'>('list')
  // Starts one step below the upper limit, so both states of the next button are a click apart: at
  // 51 the test week < 52 holds, and after one step to 52 it fails and canNext turns false. The
  // dates in the subtitle are fixed text and do not follow the number.
  const [week, setWeek] = useState(51)
  // Shared by the button, which only opens, and the dialog, which reports its own closing through
  // onOpenChange.
  const [isOpen, setIsOpen] = useState(false)
  // Switches the body of the Daily data card. The empty text carries data-widget-empty and the
  // other text does not, so the Change button shows the same card with and without that mark, at
  // an unchanged cardHeight of 220.
  const [hasEntries, setHasEntries] = useState(false)
  return (
    <>
      <KitPart title="People, tones, controls">
        {PEOPLE.map((name) => (
          <Avatar key={name} initials={initialsOf(name)} name={name} />
        ))}
        <Avatar initials="AK" size="sm" />
        <Avatar initials="AK" size="lg" />
        <Avatar initials="AK" size="xl" src="/missing.png" />
        {(Object.keys(TONE_TEXT_CLASSES) as Tone[]).map((tone) => (
          <ToneIcon key={tone} tone={tone} title={tone}>
            <Dumbbell />
          </ToneIcon>
        ))}
        <ViewToggle viewMode={view} onViewModeChange={setView} />
        <WeekControl
          title={`Week ${week}`}
          subtitle="14 – 20 Dec"
          canPrev
          canNext={week < 52}
          onPrev={() => setWeek(week - 1)}
          onNext={() => setWeek(week + 1)}
        />
        <OpenCenterButton label="Open Training Center" shortLabel="Training Center" onClick={() => setIsOpen(true)} />
        <CenterDialog
          open={isOpen}
          onOpenChange={setIsOpen}
          title="Training Center"
          icon={<Dumbbell aria-hidden />}
          tone="training"
        >
          <CenterScrollArea className="p-5">All that a client trained.</CenterScrollArea>
        </CenterDialog>
      </KitPart>
      <KitPart title="Panels to resize">
        <div className="h-32 w-full rounded-card border border-border">
          <ResizablePanelGroup direction="horizontal">
            <ResizablePanel defaultSize={65} minSize={30}>
              <p className="p-3">Chart</p>
            </ResizablePanel>
            <ResizableHandle withHandle />
            <ResizablePanel defaultSize={35} minSize={20} maxSize={60}>
              <p className="p-3">Table</p>
            </ResizablePanel>
          </ResizablePanelGroup>
        </div>
      </KitPart>
      <KitPart title="Cards put in order by hand">
        <CardsToReorder />
      </KitPart>
      <div className="grid gap-3 md:grid-cols-2">
        <WidgetCard
          title="Training"
          icon={<Dumbbell />}
          tone="training"
          subtitle="this week"
          titleActions={<Badge>3</Badge>}
        >
          {Array.from({ length: 24 }, (_, at) => (
            <p key={at}>Session {at + 1}</p>
          ))}
        </WidgetCard>
        <WidgetCard title="Daily data" icon={<Users />} dragHandleProps={{}} cardHeight={220}>
          {hasEntries ? (
            <p>Something came in.</p>
          ) : (
            <p data-widget-empty="true" className="text-muted-foreground">
              Nothing yet.
            </p>
          )}
          <Button size="sm" variant="outline" onClick={() => setHasEntries(!hasEntries)}>
            Change
          </Button>
        </WidgetCard>
        <WidgetCard title="Fixed height" cardHeight={240} scrollBody noMaximize className="md:col-span-2">
          {Array.from({ length: 24 }, (_, at) => (
            <p key={at}>Entry {at + 1}</p>
          ))}
        </WidgetCard>
        <Card>
          <EmptyState
            icon={<Users />}
            title="No clients yet"
            description="Add your first client to see training, nutrition and check-ins here."
            action={{ label: 'Add client', onClick: () => {} }}
          />
        </Card>
        <Card>
          <EmptyState
            icon={<Users />}
            title="No clients match"
            description="Try another search or fewer filters."
            hasActiveFilters
            onClearFilters={() => {}}
          />
        </Card>
        <Card>
          <LoadFailed what="Clients" onRetry={() => {}} />
        </Card>
        <Card className="p-4">
          <LoadFailed what="Notes" inline onRetry={() => {}} />
          <AlertBox tone="success" title="12 foods were imported" />
          <AlertBox tone="destructive" title="Import finished with errors" className="mt-2">
            <p>Two foods could not be read.</p>
          </AlertBox>
          <UndoNotice
            className="mt-2"
            text="Weekly check-in replaces Short form."
            onUndo={() => {}}
            onDismiss={() => {}}
          />
          <PageSkeleton />
        </Card>
      </div>
      <Card className="flex h-96 flex-col p-3">
        <CenterScrollArea>
          <FocusLayout className="grid grid-cols-2 gap-3">
            {['Volume', 'Effort', 'Records', 'Cardio', 'Sleep', 'Steps'].map((title) => (
              <FocusCard key={title} id={title} title={title}>
                {(isFocused) => (
                  <Card className={isFocused ? 'h-80' : 'h-40'}>
                    <CardHeader className="flex-row items-center justify-between">
                      <CardTitle>{title}</CardTitle>
                      <ExpandButton />
                    </CardHeader>
                    <CardContent>
                      <CardDescription>{isFocused ? 'Large' : 'Small'}</CardDescription>
                    </CardContent>
                  </Card>
                )}
              </FocusCard>
            ))}
          </FocusLayout>
        </CenterScrollArea>
      </Card>
    </>
  )
}

/**
 * A small board of three cards whose order changes by carrying them. The title serves as id, React
 * key, data-slot and label at once, so titles must be unique. The order lives in this component's
 * state and is back to the first one after a remount.
 */
function CardsToReorder() {
  // Gives the hook the element that wraps all the slots.
  const board = useRef<HTMLDivElement>(null)
  const [order, setOrder] = useState(['Sleep', 'Steps', 'Water'])
  // The hook takes the settled order and returns the one to draw. The cards below are mapped from
  // shown and not from order, because order changes only when onDrop hands over a new list. All
  // cards get the same handleProps, while each wrapper's data-slot names its card.
  const { shown, carriedId, handleProps, announcement } = useCardReorder({
    board,
    order,
    // Ids are already titles here, so the lookup returns its input.
    titleOf: (title) => title,
    onDrop: setOrder,
  })
  // For the card being carried data-carried is true. For the others false || undefined gives
  // undefined, which makes React leave the attribute out; a plain false would be written as
  // "false" and still match a selector for the attribute. The status paragraph stays mounted even
  // with no text, since screen readers announce changes inside a live region more reliably than a
  // region that has just appeared.
  return (
    <div ref={board} className="relative grid w-full gap-3 md:grid-cols-3">
      {shown.map((title) => (
        <div key={title} data-slot={title} data-carried={carriedId === title || undefined}>
          <WidgetCard title={title} dragHandleProps={handleProps} noMaximize>
            <p>Carry this card by its handle.</p>
          </WidgetCard>
        </div>
      ))}
      <p role="status" className="sr-only">
        {announcement}
      </p>
    </div>
  )
}
