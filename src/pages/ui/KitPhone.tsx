/*
 * Lays out the phone pieces in one narrow column, with fixed data and local state. Several pieces
 * share a value on purpose, so a change in one can be seen in another: the name links the card and
 * the form sheet, the goal links the card and the choice sheet, and one fold state drives the
 * foldable parts. Sheets open through a single key, set by the toolbar's button and by the first
 * card.
 */
import { Copy, Dumbbell, Pencil, Salad, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { FoldSection, FoldToggle, RowHint, SectionTitleRow } from '@/components/ui/FoldSection'
import { ItemActionsMenu } from '@/components/ui/ItemActions'
import { NumberStepper } from '@/components/ui/NumberStepper'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { CardList, CardRow, VirtualCardList } from '@/components/ui/phone/CardList'
import { ChoiceSheet } from '@/components/ui/phone/ChoiceSheet'
import {
  MobileList,
  MobileListAddRow,
  MobileListEmpty,
  MobileListIcon,
  MobileListRow,
  MobileMoreButton,
} from '@/components/ui/phone/MobileList'
import { MobileListToolbar } from '@/components/ui/phone/MobileListToolbar'
import { PhoneTabs } from '@/components/ui/phone/PhoneTabs'
import { SheetCard, SheetFieldRow, SheetSection, SheetThumbnail } from '@/components/ui/phone/SheetCard'
import { SheetRenameRow } from '@/components/ui/phone/SheetRenameRow'
import { StepSection } from '@/components/ui/StepSection'
import type { SortDirection } from '@/components/ui/sortChoice'
import type { ViewMode } from '@/components/ui/ViewToggle'

/**
 * The label doubles as the value, so the section state below must hold one of these exact words.
 */
const SECTIONS = ['Overview', 'Training', 'Nutrition', 'Check-ins'].map((label) => ({
  value: label,
  label,
  icon: label === 'Nutrition' ? <Salad /> : <Dumbbell />,
}))
const GOALS = ['Strength', 'Endurance', 'Mobility'].map((label) => ({ value: label, label }))

/**
 * The toolbar's menu and the first card's menu both use this list. The handlers do nothing, so
 * choosing an entry changes no data.
 */
const ACTIONS = [
  { label: 'Rename', icon: <Pencil />, onClick: () => {} },
  { label: 'Duplicate', sublabel: 'In this library', icon: <Copy />, onClick: () => {} },
  { label: 'Delete', icon: <Trash2 />, destructive: true, onClick: () => {} },
]

/**
 * The strings serve as their own keys in the virtual list; the running number from 1 to 500 keeps
 * them distinct.
 */
const MANY = Array.from({ length: 500 }, (_, at) => `Workout ${at + 1}`)

export function KitPhone() {
  const [search, setSearch] = useState('')
  // Shared by both tab bars. The second bar shows only the first three sections, so choosing
  // Check-ins in the first leaves it with a value that is not among its items.
  const [section, setSection] = useState('Training')
  const [view, setView] = useState<ViewMode>('cards')
  // Value and direction sit in one object, which is spread into the toolbar's sort props and
  // always replaced as a whole.
  const [sort, setSort] = useState<{ value: string; dir: SortDirection }>({ value: '', dir: 'asc' })
  // The filter's goals, of which several may be chosen. They are independent of the single goal
  // below, which belongs to the card and the choice sheet.
  const [goals, setGoals] = useState<string[]>([])
  const [goal, setGoal] = useState('Strength')
  // Holds the key of the open sheet, 'goal' or 'form', or null for none, so two sheets cannot be
  // open at once.
  const [openSheet, setOpenSheet] = useState<string | null>(null)
  // Undefined means that no number has been set; the stepper is then given 3 as its placeholder.
  // Removing the field's value goes back to undefined, not to 0.
  const [sets, setSets] = useState<number>()
  const [name, setName] = useState('Upper body A')
  // Stored as folded while the pieces ask for open, so the value is turned round in fold below.
  const [isFolded, setIsFolded] = useState(false)
  // Spread into the habits title, the targets section and the notes toggle, which therefore open
  // and close together. The cardio section takes the same onToggle but has isFolded as its open
  // value, so it is open exactly when the others are closed.
  const fold = { open: !isFolded, onToggle: () => setIsFolded(!isFolded) }
  // Builds the open props of one sheet from the shared key. While 'form' is stored, sheet('form')
  // is open and sheet('goal') is closed.
  const sheet = (key: string) => ({
    open: openSheet === key,
    // A closing sheet stores null without looking at which key is set; an opening one puts its own
    // key in place of any other.
    onOpenChange: (open: boolean) => setOpenSheet(open ? key : null),
  })

  // The habits rows are left out of the tree while folded, whereas the fold sections receive their
  // content either way. The virtual list sits in a box of fixed height, which gives it something
  // to scroll in, and each of its cards must pass on the place it is handed. The form sheet
  // renames through the same state as the card's title, so a new name shows behind it immediately.
  return (
    <div className="flex w-full max-w-lg flex-col gap-4">
      <PhoneTabs items={SECTIONS} value={section} onChange={setSection} title="Client" />
      <PhoneTabs items={SECTIONS.slice(0, 3)} value={section} onChange={setSection} />
      <MobileListToolbar
        searchValue={search}
        onSearchChange={setSearch}
        searchPlaceholder="Search workouts..."
        filterSections={[
          {
            id: 'goal',
            label: 'Goal',
            options: GOALS.map((option) => ({ ...option, swatchClass: 'bg-info' })),
            selected: goals,
            // Takes a chosen goal out or adds a new one at the end. From an empty list, Strength
            // gives Strength alone, and Strength again gives an empty list.
            onToggle: (value) =>
              setGoals((known) => (known.includes(value) ? known.filter((one) => one !== value) : [...known, value])),
          },
          { id: 'tags', label: 'Tags', options: [], selected: [], onToggle: () => {}, emptyText: 'No tags yet' },
        ]}
        sort={{
          options: [
            { value: 'name', label: 'Name' },
            { value: 'created', label: 'Created' },
          ],
          ...sort,
          // The toolbar reports value and direction as two arguments; they are packed into the one
          // state object, so both change in the same render.
          onChange: (value, dir) => setSort({ value, dir }),
        }}
        viewMode={view}
        onViewModeChange={setView}
        moreActions={ACTIONS}
        fab={{ label: 'New workout', onClick: () => setOpenSheet('form') }}
      />
      <CardList>
        <CardRow
          title={name}
          subtitle="24 sets · about 58 min"
          onClick={() => setOpenSheet('goal')}
          trailing={<ItemActionsMenu itemName={name} actions={ACTIONS} />}
          fields={[
            { label: 'Goal', value: goal },
            { label: 'Assigned', value: '12 clients' },
            { label: 'Note', value: 'Deload in week 4', full: true },
          ]}
          actions={
            <Button variant="outline" size="sm" onClick={() => setOpenSheet('form')}>
              Open
            </Button>
          }
        />
        <CardRow title="Lower body B" subtitle="18 sets" />
      </CardList>
      <CardList />
      <div className="h-60 overflow-y-auto">
        <VirtualCardList
          items={MANY}
          rowHeight={68}
          getKey={(workout) => workout}
          renderCard={(workout, place) => <CardRow key={workout} place={place} title={workout} subtitle="One of 500" />}
        />
      </div>
      <SheetCard className="px-3">
        <SectionTitleRow
          {...fold}
          icon={<Dumbbell />}
          tone="training"
          label="Habits"
          summary="2 of 3 today"
          action={<MobileMoreButton />}
        />
        {!isFolded && (
          <MobileList>
            <MobileListRow
              icon={
                <MobileListIcon>
                  <Salad />
                </MobileListIcon>
              }
              label="Vegetables with every meal, also when eating out"
              sublabel="Every day"
              value={0}
            />
            <MobileListRow label="Walk after dinner" noChevron trailing={<MobileMoreButton />} />
            <MobileListEmpty>No more habits.</MobileListEmpty>
            <MobileListAddRow label="Add habit" />
          </MobileList>
        )}
      </SheetCard>
      <SheetCard className="overflow-hidden">
        <FoldSection {...fold} label="Targets" summary="2,150 kcal · 9k steps" badge="3">
          What the client aims for.
        </FoldSection>
        <FoldSection open={isFolded} onToggle={fold.onToggle} label="Cardio" summary="None">
          No cardio yet.
        </FoldSection>
      </SheetCard>
      <div className="flex items-center gap-2">
        <FoldToggle {...fold} />
        <span className="font-semibold text-heading">Notes</span>
        {isFolded && <RowHint>4 notes, 1 pinned</RowHint>}
      </div>
      <StepSection n={1} title="Who" sub="optional" right={<Button size="sm">Choose</Button>}>
        The people it is for.
      </StepSection>
      <ChoiceSheet {...sheet('goal')} title="Goal" section="What for" options={GOALS} value={goal} onChange={setGoal} />
      <BottomSheet
        {...sheet('form')}
        title="Bench press"
        subtitle="Main lifts"
        height="full"
        showClose
        footer={
          <Button className="w-full" onClick={() => setOpenSheet(null)}>
            Done
          </Button>
        }
      >
        <SheetRenameRow value={name} onRename={setName} />
        <SheetCard className="px-3">
          <SheetFieldRow label="Sets" hint="Warm-up not counted" onRemove={() => setSets(undefined)}>
            <NumberStepper value={sets} placeholder={3} onChange={setSets} label="sets" />
          </SheetFieldRow>
          <SheetFieldRow label="Picture">
            <SheetThumbnail alt="Bench press" />
          </SheetFieldRow>
        </SheetCard>
        <div className="h-3" />
        <SheetSection icon={<Dumbbell />} title="No workouts yet" text="Add one from the library or start a new one.">
          <Button variant="outline">Add existing</Button>
          <Button>New workout</Button>
        </SheetSection>
      </BottomSheet>
    </div>
  )
}
