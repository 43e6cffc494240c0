/*
 * Lets the user move between Coaching Data and Forms and their subsections, either as two rows of
 * tabs or as chips for a phone. Neither version keeps the open place: section and sub come in as
 * props and a choice goes out through onOpen. Both take the category tabs with their counts from
 * useCategoryTabs, while the entries for coaching data are fixed. The phone version adds a sheet
 * for picking the section and holds only whether that sheet is open.
 */
import { ClipboardList, Database } from 'lucide-react'
import { useState } from 'react'
import { Chip } from '@/components/ui/Chip'
import { ChoiceSheet } from '@/components/ui/phone/ChoiceSheet'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { useFormCounts } from '@/hooks/forms/useForms'
import type { FormsSection } from '@/hooks/forms/useFormsView'

interface FormsNavigationProps {
  section: FormsSection
  sub: string
  /**
   * A section picked by itself comes without sub, which leaves the subsection to the caller.
   */
  onOpen: (section: FormsSection, sub?: string) => void
}

const CATEGORY_TABS = [
  { value: 'check_in', label: 'Check-In' },
  { value: 'intake', label: 'Intake' },
  { value: 'lead', label: 'Lead' },
  { value: 'feedback', label: 'Feedback' },
  { value: 'other', label: 'Other' },
] as const

const COACHING_TABS = [
  { value: 'daily_log', label: 'Daily Logs', phoneLabel: 'Daily Logs' },
  { value: 'post_workout', label: 'Post-Workout Feedback', phoneLabel: 'Post-Workout' },
]

/** The categories with how many forms each has. "Other" is there only when it has any. */
function useCategoryTabs() {
  // Until the counts have loaded they read as 0, so Other is missing at first and joins once its
  // count arrives above 0.
  const { data: counts } = useFormCounts()
  return CATEGORY_TABS.map((tab) => ({ ...tab, count: counts?.[tab.value] ?? 0 })).filter(
    ({ value, count }) => value !== 'other' || count > 0,
  )
}

/**
 * The second row depends on the section: for forms its tabs carry a count in brackets, left out at
 * 0, and for coaching data they have none. Picking one passes the current section along, so only
 * sub changes.
 */
export function FormsTabs({ section, sub, onOpen }: FormsNavigationProps) {
  const categories = useCategoryTabs()
  return (
    <div className="flex flex-col gap-3">
      <div role="tablist" aria-label="Sections" className="flex gap-5 border-b">
        <SectionTab label="Coaching Data" isOpen={section === 'coaching_data'} onOpen={() => onOpen('coaching_data')} />
        <SectionTab label="Forms" isOpen={section === 'forms'} onOpen={() => onOpen('forms')} />
      </div>
      {(section === 'forms' || section === 'coaching_data') && (
        <Tabs value={sub} onValueChange={(next) => onOpen(section, next)}>
          <TabsList aria-label={section === 'forms' ? 'Categories' : 'Coaching data'}>
            {section === 'forms'
              ? categories.map(({ value, label, count }) => (
                  <TabsTrigger key={value} value={value}>
                    {label}
                    {count > 0 && <span className="tabular-nums">({count})</span>}
                  </TabsTrigger>
                ))
              : COACHING_TABS.map(({ value, label }) => (
                  <TabsTrigger key={value} value={value}>
                    {label}
                  </TabsTrigger>
                ))}
          </TabsList>
        </Tabs>
      )}
    </div>
  )
}

/**
 * The look follows aria-selected, so what is seen and what a screen reader says come from one
 * value. The negative margin lays the tab's border over the line under the row.
 */
const SectionTab = ({ label, isOpen, onOpen }: { label: string; isOpen: boolean; onOpen: () => void }) => (
  <button
    type="button"
    role="tab"
    aria-selected={isOpen}
    onClick={onOpen}
    className="-mb-px h-10 border-transparent border-b-2 font-medium text-muted-foreground text-sm transition-colors hover:text-foreground aria-selected:border-primary aria-selected:text-foreground touch:h-11"
  >
    {label}
  </button>
)

/** The chip of what is open may stand beyond the edge of the row, or below its shade. */
const showWhole = (chip: HTMLElement | null) => chip?.scrollIntoView({ block: 'nearest', inline: 'nearest' })

/** The same as chips, for the row above a phone's list. */
export function FormsPhoneChips({ section, sub, onOpen }: FormsNavigationProps) {
  const [isChoosing, setIsChoosing] = useState(false)
  const categories = useCategoryTabs()
  const isForms = section === 'forms'
  // Three intake forms give "Intake 3", none gives "Intake". The label is also the key below, so
  // it has to differ from chip to chip.
  const chips = isForms
    ? categories.map(({ value, label, count }) => ({ value, label: count > 0 ? `${label} ${count}` : label }))
    : COACHING_TABS.map(({ value, phoneLabel }) => ({ value, label: phoneLabel }))
  // showWhole is defined outside the component, so React calls it when a chip mounts or becomes
  // the open one, not on every render. It gets null when that chip goes or stops being open, hence
  // its optional call. When the open chip's count goes from 3 to 4, its key changes, so it mounts
  // anew and is scrolled to again.
  return (
    <>
      <Chip
        data-testid="mobile-forms-section-chip"
        icon={isForms ? <ClipboardList /> : <Database />}
        aria-haspopup="dialog"
        onClick={() => setIsChoosing(true)}
      >
        {isForms ? 'Forms' : 'Coaching Data'}
      </Chip>
      {chips.map(({ value, label }) => (
        <Chip
          // With its count a chip is wider, and has to be shown again.
          key={label}
          ref={value === sub ? showWhole : undefined}
          data-testid="mobile-forms-sub-chip"
          data-value={value}
          noChevron
          className="scroll-mr-8"
          variant={value === sub ? 'primary' : 'picker'}
          aria-pressed={value === sub}
          onClick={() => onOpen(isForms ? 'forms' : 'coaching_data', value)}
        >
          {label}
        </Chip>
      ))}
      <ChoiceSheet
        open={isChoosing}
        onOpenChange={setIsChoosing}
        title="Section"
        value={section}
        options={[
          {
            value: 'forms',
            label: 'Forms',
            sublabel: 'Check-in, intake, lead and feedback templates',
            icon: <ClipboardList />,
          },
          {
            value: 'coaching_data',
            label: 'Coaching Data',
            sublabel: 'Daily logs and post-workout feedback',
            icon: <Database />,
          },
        ]}
        onChange={(next) => onOpen(next as FormsSection)}
      />
    </>
  )
}
