/*
 * Shows the stored ideas as cards, filtered by status and pillar, and opens one dialog for both
 * adding and editing. The board owns the filters and passes them with a single change handler to
 * either the selects or the phone chips, so both layouts drive the same state. Each card gets its
 * pillar looked up by the board and can edit the idea, delete it or turn it into a planner slot.
 * Ideas and pillars are read from the store separately and joined only here, by pillar id.
 */
import { Lightbulb, ListFilter, Pencil, Plus, Send, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge, type BadgeVariant } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { ChipRow } from '@/components/ui/Chip'
import { EmptyState } from '@/components/ui/EmptyState'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import { ChoiceSelect } from '@/components/ui/Select'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { useStoredRecords } from '@/hooks/business/useStoredRecords'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import {
  CONTENT_FORMATS,
  IDEA_STATUSES,
  type IdeaStatus,
  type MarketingIdea,
  type MarketingPillar,
} from '@/lib/business/marketing'
import { deleteIdea, getIdeas, getPillars, savePostSlot } from '@/lib/business/marketingDataStore'
import { draftSlot } from '@/lib/business/planner'
import { ChoiceChip } from '../ChoiceChip'
import { CardGrid, ItemCard } from '../ItemCard'
import { PillarDot } from '../PillarSelect'
import { IdeaDialog } from './IdeaDialog'

/**
 * The filter value for 'no restriction'. It shares a field with real statuses and pillar ids, so
 * none of those may be 'all'.
 */
const ALL = 'all'
/**
 * The `Record` type demands a tone for each status, so a status added to `IdeaStatus` fails the
 * type check until it has one here.
 */
const STATUS_TONES: Record<IdeaStatus, BadgeVariant> = {
  new: 'info',
  developing: 'warning',
  ready: 'success',
  posted: 'neutral',
  archived: 'neutral',
}

/**
 * The two filters work together: an idea has to pass both. A pillar filter is any string because
 * pillars are records with their own ids, while statuses are a fixed set.
 */
interface Filters {
  status: IdeaStatus | typeof ALL
  pillarId: string
}

export function IdeasBoard() {
  const isPhone = usePhoneLayout()
  const ideas = useStoredRecords(getIdeas)
  const pillars = useStoredRecords(getPillars)
  const [filters, setFilters] = useState<Filters>({ status: ALL, pillarId: ALL })
  const editor = useDialog<MarketingIdea | undefined>()
  // The status test asks whether the filter is 'all' or the idea's own status. For a 'new' idea
  // the list is ['all', 'new'], so the filters 'all' and 'new' pass and 'ready' does not. An idea
  // whose `pillarId` is null passes only while the pillar filter is 'all'.
  const shown = ideas.filter(
    ({ status, pillarId }) =>
      [ALL, status].includes(filters.status) && (filters.pillarId === ALL || pillarId === filters.pillarId),
  )

  // Collected once, so that the chips and the selects can't end up with different data or
  // behaviour.
  const filterProps = {
    filters,
    pillars,
    // Merges the change into the current filters: choosing the status 'ready' sends `{ status:
    // 'ready' }` and leaves the chosen pillar in place.
    onChange: (changes: Partial<Filters>) => setFilters({ ...filters, ...changes }),
  }
  return (
    <>
      {isPhone ? (
        <>
          <FilterChips {...filterProps} />
          <FloatingActionButton label="New idea" testId="mobile-page-fab" onClick={() => editor.show(undefined)} />
        </>
      ) : (
        <div className="flex items-center gap-3">
          <Button onClick={() => editor.show(undefined)}>
            <Plus />
            New Idea
          </Button>
          <FilterSelects {...filterProps} />
        </div>
      )}
      {shown.length === 0 ? (
        <Card>
          <EmptyState icon={<Lightbulb />} title="No ideas found. Create your first content idea!" />
        </Card>
      ) : (
        <CardGrid columns="md:grid-cols-2 lg:grid-cols-3">
          {shown.map((idea) => (
            <li key={idea.id}>
              <IdeaCard
                idea={idea}
                pillar={pillars.find(({ id }) => id === idea.pillarId)}
                onEdit={() => editor.show(idea)}
              />
            </li>
          ))}
        </CardGrid>
      )}
      <IdeaDialog {...editor.props} idea={editor.subject} pillars={pillars} />
    </>
  )
}

/**
 * The pillar is passed in already looked up, so that a card needs no access to the list. It is
 * also undefined for an idea that has no pillar, since no id equals null.
 */
interface IdeaCardProps {
  idea: MarketingIdea
  /** None where it was deleted. */
  pillar: MarketingPillar | undefined
  onEdit: () => void
}

/**
 * Draws one idea and carries out its actions, except editing, which it leaves to the board that
 * owns the dialog. An unknown format shows its raw value instead of a label, and without a pillar
 * or a description that part is left out.
 */
function IdeaCard({ idea, pillar, onEdit }: IdeaCardProps) {
  const { id, title, platform, format, pillarId } = idea
  // A function, so the slot is drafted at the click and not on each render. An idea for 'all'
  // platforms becomes a slot for 'instagram'; one with a specific platform keeps it.
  // `linkedIdeaId` ties the slot back to this idea.
  const slot = () =>
    draftSlot({ title, format, pillarId, platform: platform === 'all' ? 'instagram' : platform, linkedIdeaId: id })
  return (
    <ItemCard
      title={<span className="line-clamp-2">{title}</span>}
      actions={
        <ActionsMenu
          itemName={title}
          sheetTestId="mobile-idea-sheet"
          actions={[
            { label: 'Edit', icon: <Pencil />, onClick: onEdit },
            {
              label: 'Send to Planner',
              icon: <Send />,
              // Stores a slot and nothing else: the idea stays on the board and its status is not
              // changed here.
              onClick: () => void storeAndTell(() => savePostSlot(slot()), 'Sent to Content Planner'),
            },
            {
              label: 'Delete',
              icon: <Trash2 />,
              destructive: true,
              // Deletes by id alone. The card holds no list to update, as the board draws from the
              // stored records.
              onClick: () => void storeAndTell(() => deleteIdea(id), 'Idea deleted'),
            },
          ]}
        />
      }
      footer={
        <>
          <Badge variant={STATUS_TONES[idea.status]} className="capitalize">
            {idea.status}
          </Badge>
          <Badge variant="secondary">{CONTENT_FORMATS.find(({ value }) => value === format)?.label ?? format}</Badge>
          {pillar && (
            <Badge variant="outline" className="max-w-full shrink text-foreground">
              <PillarDot color={pillar.color} />
              <span className="truncate" title={pillar.name}>
                {pillar.name}
              </span>
            </Badge>
          )}
        </>
      }
    >
      {idea.description && (
        <p className="wrap-anywhere line-clamp-2 text-dense text-muted-foreground phone:text-sm">{idea.description}</p>
      )}
    </ItemCard>
  )
}

/**
 * Puts 'All Status' before the real statuses. `as const` keeps its value the literal 'all', so
 * that a chosen option fits the status type of `Filters` without a cast in the selects.
 */
const STATUS_OPTIONS = [{ value: ALL, label: 'All Status' } as const, ...IDEA_STATUSES]

interface FilterProps {
  filters: Filters
  pillars: MarketingPillar[]
  onChange: (changes: Partial<Filters>) => void
}

/**
 * The filters for the wider layout. It keeps no state: values come from the board, and each select
 * reports only its own key. The pillar options are built on each render, so added or renamed
 * pillars show up by themselves.
 */
const FilterSelects = ({ filters: { status, pillarId }, pillars, onChange }: FilterProps) => (
  <div className="ml-auto flex items-center gap-2">
    <ListFilter className="size-4 text-muted-foreground" aria-hidden />
    <ChoiceSelect
      aria-label="Status"
      className="w-36"
      placeholder="Status"
      value={status}
      options={STATUS_OPTIONS}
      onChange={(next) => onChange({ status: next })}
    />
    <ChoiceSelect
      aria-label="Pillar"
      className="w-44"
      placeholder="Pillar"
      value={pillarId}
      options={[{ value: ALL, label: 'All Pillars' }, ...pillars.map(({ id, name }) => ({ value: id, label: name }))]}
      onChange={(next) => onChange({ pillarId: next })}
    />
  </div>
)

/**
 * The phone counterpart, with the same choices and the same change handler, plus a coloured dot
 * for each pillar. A chip counts as active once its value is something other than 'all'. The cast
 * on the status holds because the chip is offered only values from `STATUS_OPTIONS`.
 */
const FilterChips = ({ filters: { status, pillarId }, pillars, onChange }: FilterProps) => (
  <ChipRow>
    <ChoiceChip
      title="Status"
      options={STATUS_OPTIONS}
      value={status}
      isActive={status !== ALL}
      onChange={(next) => onChange({ status: next as Filters['status'] })}
      testId="mobile-ideas-status"
    />
    <ChoiceChip
      title="Pillar"
      options={[
        { value: ALL, label: 'All Pillars' },
        ...pillars.map(({ id, name, color }) => ({ value: id, label: name, icon: <PillarDot color={color} /> })),
      ]}
      value={pillarId}
      isActive={pillarId !== ALL}
      onChange={(next) => onChange({ pillarId: next })}
      testId="mobile-ideas-pillar"
    />
  </ChipRow>
)
