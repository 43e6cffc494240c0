/*
 * Draws a tile for every category, with the number of its entries and the faces behind that
 * number. It keeps no state: the counts come from `items` at each render, and the parent decides
 * which tile is active.
 */
import { entriesInCategory, NEEDS_YOU_CATEGORIES, type NeedsYouCategory, type NeedsYouEntry } from '@/lib/home/needsYou'
import { AvatarStack } from '../kit/AvatarStack'
import { MetricTile } from '../kit/MetricTile'
import { AllClearNote } from '../kit/notes'
import { CATEGORY_ICONS } from './categoryIcons'

interface NeedsYouCountersProps {
  /** Visible ones, by score. */
  items: NeedsYouEntry[]
  /**
   * Null leaves every tile unmarked.
   */
  active: NeedsYouCategory | null
  onPick: (category: NeedsYouCategory) => void
  /**
   * Lowers the limit of the avatar stack from 4 to 3; the number of columns follows the
   * container's width instead.
   */
  compact: boolean
}

/** How many clients there are in each category; a click lists them. */
export function NeedsYouCounters({ items, active, onPick, compact }: NeedsYouCountersProps) {
  return (
    <div className="@container/counters">
      <div className="@min-[576px]/counters:grid-cols-4 grid grid-cols-2 gap-2">
        {NEEDS_YOU_CATEGORIES.map(({ key, label, tone }) => {
          // Number and avatars come from the same array, so they cannot disagree.
          const people = entriesInCategory(items, key)
          // An empty category keeps its place and stays clickable, but turns neutral and dim.
          const isEmpty = people.length === 0
          return (
            <MetricTile
              key={key}
              icon={CATEGORY_ICONS[key]}
              tone={isEmpty ? 'neutral' : tone}
              label={label}
              title={label}
              value={people.length}
              valueTone={tone}
              dim={isEmpty}
              active={active === key}
              onClick={() => onPick(key)}
              footer={
                isEmpty ? <AllClearNote>All clear</AllClearNote> : <AvatarStack people={people} max={compact ? 3 : 4} />
              }
            />
          )
        })}
      </div>
    </div>
  )
}
