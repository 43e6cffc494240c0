import { createContext, useContext } from 'react'

/** A card that can take over its layout. */
export interface FocusItem {
  id: string
  title?: string | null
}

interface CenterFocus {
  item: FocusItem | null
  /** Gives the layout to one card, or back to all. */
  focus: (item: FocusItem | null) => void
}

export const CenterFocusContext = createContext<CenterFocus | null>(null)

/** The card around a view, for what stands inside it. */
export const CenterFocusItemContext = createContext<FocusItem | null>(null)

/** The id of the card that has taken over its layout; null without one, and outside a layout. */
export const useCenterFocusedId = () => useContext(CenterFocusContext)?.item?.id ?? null
