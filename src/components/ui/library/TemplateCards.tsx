/*
 * Draws the items as a virtual grid of cards and ties each card to the library's handlers. The
 * grid turns the set of ticked ids into one boolean per card, so a tick alters the props of just
 * the cards it concerns. Both levels are memoised, which saves work as long as settings, items and
 * handlers keep their identity between renders.
 */
import { memo } from 'react'
import { usePhoneLayout } from '@/hooks/layout'
import { VirtualGrid } from '../lists/VirtualGrid'
import type { LibraryItem, LibrarySettings } from './settings'
import { TemplateCard } from './TemplateCard'
import { type ItemHandlers, itemActions } from './useItemHandlers'

interface TemplateCardsProps<Item extends LibraryItem> {
  settings: Pick<LibrarySettings<Item>, 'title' | 'icon' | 'iconColorClass' | 'card'>
  items: Item[]
  selectedIds: ReadonlySet<string>
  handlers: ItemHandlers<Item>
}

function Cards<Item extends LibraryItem>({ settings, items, selectedIds, handlers }: TemplateCardsProps<Item>) {
  const isPhone = usePhoneLayout()
  return (
    <VirtualGrid
      items={items}
      minColumnWidth={isPhone ? 150 : 210}
      rowHeight={150}
      getKey={(item) => item.id}
      label={settings.title}
      renderItem={(item) => (
        <LibraryCard settings={settings} item={item} isSelected={selectedIds.has(item.id)} handlers={handlers} />
      )}
    />
  )
}

/** A library as cards. Renders only what changed since the last time. */
export const TemplateCards = memo(Cards) as typeof Cards

interface CardProps<Item extends LibraryItem> extends Pick<TemplateCardsProps<Item>, 'settings' | 'handlers'> {
  item: Item
  isSelected: boolean
}

function OneCard<Item extends LibraryItem>({ settings, item, isSelected, handlers }: CardProps<Item>) {
  return (
    <TemplateCard
      icon={settings.icon}
      iconColorClass={settings.iconColorClass}
      name={item.name}
      {...settings.card(item)}
      selectable
      selected={isSelected}
      onSelectedChange={() => handlers.onToggle(item.id)}
      onClick={() => handlers.onOpen(item)}
      {...itemActions(item, handlers)}
    />
  )
}
/**
 * The cast gives back the generic signature that memo would lose. Props are compared by identity,
 * so an item changed in place, rather than replaced, would leave its card as it was.
 */
const LibraryCard = memo(OneCard) as typeof OneCard
