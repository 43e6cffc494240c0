/*
 * Gives the items of a list callbacks that keep their identity, and binds them to a single item
 * for its actions menu. The wrappers are created once and look up the caller's newest handlers at
 * the moment of the call, so they do not run outdated closures. `itemActions` then fills in the id
 * or the item.
 */
import { createElement, useState } from 'react'
import { useLatest } from '@/hooks/useLatest'
import type { LibraryItem, LibrarySettings } from './settings'
import type { TemplateActions } from './TemplateActionsMenu'

export interface ItemHandlers<Item> {
  onOpen: (item: Item) => void
  onToggle: (id: string) => void
  onEdit: (id: string) => void
  onDuplicate: (id: string) => void
  onDelete: (id: string) => void
  /** Not every library gives its items to clients. */
  onAssign?: (item: Item) => void
  DeletionNote?: LibrarySettings<LibraryItem>['DeletionNote']
}

/** Handlers that stay the same between renders, so that a list renders only the items that changed. */
export function useItemHandlers<Item>(handlers: ItemHandlers<Item>): ItemHandlers<Item> {
  const latest = useLatest(handlers)
  const canAssign = Boolean(handlers.onAssign)
  // The initializer runs on the first render only. Whether `onAssign` exists and which
  // `DeletionNote` is used are therefore settled for as long as the component stays mounted.
  const [stable] = useState<ItemHandlers<Item>>(() => ({
    onOpen: (item) => latest.current.onOpen(item),
    onToggle: (id) => latest.current.onToggle(id),
    onEdit: (id) => latest.current.onEdit(id),
    onDuplicate: (id) => latest.current.onDuplicate(id),
    onDelete: (id) => latest.current.onDelete(id),
    ...(canAssign && { onAssign: (item) => latest.current.onAssign?.(item) }),
    DeletionNote: handlers.DeletionNote,
  }))
  return stable
}

/**
 * Makes new closures on each call. Without `onAssign` or `DeletionNote` the matching entry is
 * undefined.
 */
export const itemActions = <Item extends LibraryItem>(item: Item, handlers: ItemHandlers<Item>): TemplateActions => ({
  onEdit: () => handlers.onEdit(item.id),
  onDuplicate: () => handlers.onDuplicate(item.id),
  onAssign: handlers.onAssign && (() => handlers.onAssign?.(item)),
  onDelete: () => handlers.onDelete(item.id),
  deleteNote: handlers.DeletionNote && createElement(handlers.DeletionNote, { ids: [item.id] }),
})
