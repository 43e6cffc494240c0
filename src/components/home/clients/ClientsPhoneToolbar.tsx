/*
 * Puts search, filters, sorting and the add button of the client list into the phone toolbar. Each
 * filter is a chip, and tapping one stores its key as the subject of a single shared sheet, which
 * then lists that filter's options. The choice goes to `setChoice` in the filter state, and the
 * chips read their text back from there.
 */
import { Button } from '@/components/ui/Button'
import { Chip } from '@/components/ui/Chip'
import { ChoiceSheet } from '@/components/ui/phone/ChoiceSheet'
import { MobileListToolbar } from '@/components/ui/phone/MobileListToolbar'
import type { SortControl } from '@/components/ui/sortChoice'
import { TagDot } from '@/components/ui/tags/TagDot'
import type { ChoiceFilter } from '@/hooks/home/clients/useClientFilters'
import { useDialog } from '@/hooks/useDialog'
import { ALL } from '@/lib/home/clients/list'
import { CLIENT_SEARCH_PLACEHOLDER, type ClientsFilterProps, clientFilterChoices } from './ClientsFilterBar'

/** On a phone the tags come second, since there is room for two chips. */
const CHIP_ORDER: ChoiceFilter[] = ['status', 'tag', 'day', 'health']

interface ClientsPhoneToolbarProps extends ClientsFilterProps {
  sort: SortControl
  onAdd: () => void
}

export function ClientsPhoneToolbar(props: ClientsPhoneToolbarProps) {
  const { state, tags, viewMode, onViewModeChange, sort, onAdd } = props
  const { filters, isFiltered, setSearch, setChoice, clear } = state
  // Holds the key of the filter and not its options, so an open sheet follows changes to the tags.
  const sheet = useDialog<ChoiceFilter>()
  // Starts as status, day, health, tag and becomes status, tag, day, health. `map` makes a new
  // array, so the in-place `sort` disturbs nobody else's. The renamed label goes into a copy of
  // the choice. A key missing from `CHIP_ORDER` would get index -1 and come first.
  const choices = clientFilterChoices(tags)
    .map((choice) => (choice.key === 'day' ? { ...choice, label: 'Check-in day' } : choice))
    .sort((a, b) => CHIP_ORDER.indexOf(a.key) - CHIP_ORDER.indexOf(b.key))
  // Undefined until a chip is tapped, and also when the last tag disappears while the tag sheet is
  // open, as that choice is then gone. The sheet is not rendered in either case.
  const shown = choices.find((choice) => choice.key === sheet.subject)

  return (
    <>
      <MobileListToolbar
        searchValue={filters.search}
        onSearchChange={setSearch}
        searchPlaceholder={CLIENT_SEARCH_PLACEHOLDER}
        chips={choices.map(({ key, label, options }) => {
          // Undefined for `ALL`, so the chip reads "Tag" and not "All Tags". A value that matches
          // no option, such as a deleted tag in a link, also falls back to the plain label.
          const chosen = filters[key] === ALL ? undefined : options.find((option) => option.value === filters[key])
          return (
            <Chip
              key={key}
              variant={chosen ? 'primary' : 'picker'}
              aria-label={chosen ? `${label}: ${chosen.label}` : label}
              aria-haspopup="dialog"
              onClick={() => sheet.show(key)}
            >
              {chosen?.label ?? label}
            </Chip>
          )
        })}
        sort={sort}
        viewMode={viewMode}
        onViewModeChange={onViewModeChange}
        activeChips={
          isFiltered && (
            <Button variant="ghost" size="sm" className="-ml-3.5 self-start" onClick={clear}>
              Clear all filters
            </Button>
          )
        }
        fab={{ label: 'Add Client', onClick: onAdd }}
      />
      {shown && (
        <ChoiceSheet
          {...sheet.props}
          title={shown.label}
          options={shown.options.map(({ value, label, tag }) => ({
            value,
            label,
            icon: tag && <TagDot color={tag.color} size={12} />,
            iconClassName: 'bg-transparent',
          }))}
          value={filters[shown.key]}
          onChange={(value) => setChoice(shown.key, value)}
        />
      )}
    </>
  )
}
