import {
  defaultRangeExtractor,
  elementScroll,
  observeElementOffset,
  observeElementRect,
  observeWindowOffset,
  observeWindowRect,
  useVirtualizer,
  windowScroll,
} from '@tanstack/react-virtual'
import { type FocusEvent, type KeyboardEvent, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { usePrinting } from '@/hooks/screen/printing'
import { focusableAt, placeOfFocus, rowForKey } from '../rowFocus'
import { distanceFromStart, isWindow, type Scroller, scrollerOf } from '../scrollFrame'

/** Up to here every row is rendered: cheaper than watching them, and the browser's own search finds them all. */
const SHORT_LIST = 30

/** Rendered above and below the screen, for scrolling: six rows of a table, or two lines of large cards. */
const BEYOND_SCREEN_PX = 300

export interface VirtualRowsOptions<Item> {
  items: readonly Item[]
  /** Height of a row in pixels. A guess will do unless `fixed`. */
  rowHeight: number
  /** All rows are exactly `rowHeight` high, so none needs measuring. */
  fixed?: boolean
  gap?: number
  /** A row that is rendered wherever the list is scrolled, because the way in by keyboard leads to it. */
  keptRow?: number
  getKey: (item: Item, index: number) => string | number
}

export interface VirtualRow<Item> {
  item: Item
  index: number
  key: string | number
  /** Distance from the start of the list; none where every row is rendered. */
  top: number | null
  bottom: number | null
}

/** Which rows of a long list to render, and how the keyboard walks them. */
export function useVirtualRows<Frame extends HTMLElement, Item>({
  items,
  rowHeight,
  fixed,
  gap = 0,
  keptRow,
  getKey,
}: VirtualRowsOptions<Item>) {
  // The virtualiser is one lasting object that changes inside, which the compiler must not cache.
  'use no memo'

  const [frame, setFrame] = useState<Frame | null>(null)
  const [place, setPlace] = useState<{ scroller: Scroller | null; margin: number }>({ scroller: null, margin: 0 })
  const [focusedRow, setFocusedRow] = useState<number | null>(null)
  const wanted = useRef<{ row: number; place: number } | null>(null)
  const count = items.length
  const isPrinting = usePrinting()
  const isLong = count > SHORT_LIST && !isPrinting

  // Given another function, the virtualiser lays out every row afresh: that must not happen at each step of a scroll.
  // biome-ignore lint/correctness/useExhaustiveDependencies: keys change only with the items
  const keyOf = useCallback(
    (index: number) => {
      const item = items[index]
      return item === undefined ? index : getKey(item, index)
    },
    [items],
  )

  const findPlace = useCallback(() => {
    if (!frame) return
    const scroller = scrollerOf(frame)
    const margin = distanceFromStart(frame, scroller)
    setPlace((known) => (known.scroller === scroller && known.margin === margin ? known : { scroller, margin }))
  }, [frame])

  // biome-ignore lint/correctness/useExhaustiveDependencies: another number of rows may make another element scroll
  useLayoutEffect(() => {
    if (isLong) findPlace()
  }, [findPlace, isLong, count])

  // Whatever grows or shrinks above the list moves it.
  useEffect(() => {
    if (!frame?.parentElement || !isLong || typeof ResizeObserver === 'undefined') return
    const sizes = new ResizeObserver(findPlace)
    for (let around = frame.parentElement; around && around !== document.body; around = around.parentElement!) {
      sizes.observe(around)
    }
    return () => sizes.disconnect()
  }, [frame, findPlace, isLong])

  const inWindow = isWindow(place.scroller)
  const virtualizer = useVirtualizer<Element, HTMLElement, string | number>({
    count,
    enabled: isLong,
    getScrollElement: () => place.scroller as Element | null,
    estimateSize: () => rowHeight,
    getItemKey: keyOf,
    scrollMargin: place.margin,
    gap,
    overscan: Math.ceil(BEYOND_SCREEN_PX / rowHeight),
    ...((inWindow
      ? { observeElementRect: observeWindowRect, observeElementOffset: observeWindowOffset, scrollToFn: windowScroll }
      : { observeElementRect, observeElementOffset, scrollToFn: elementScroll }) as object),
    // The row that has the focus stays, however far it is scrolled away: else typing there would go nowhere.
    rangeExtractor: (range) => {
      const rows = new Set(defaultRangeExtractor(range))
      for (const row of [focusedRow, keptRow]) {
        if (row != null && row < count) rows.add(row)
      }
      return [...rows].sort((a, b) => a - b)
    },
  })

  // A row that the arrow keys lead to may be rendered only after the list has scrolled there.
  useEffect(() => {
    if (!wanted.current || !frame) return
    const target = focusableAt(frame, wanted.current.row, wanted.current.place)
    if (!target) return
    wanted.current = null
    target.focus({ preventScroll: true })
  })

  function handleKeyDown(event: KeyboardEvent) {
    const focus = frame && placeOfFocus(frame, event.target as Element)
    if (!focus) return
    const row = rowForKey(event, focus.row, count)
    if (row === null) return
    event.preventDefault()
    const target = focusableAt(frame, row, focus.place)
    if (target) {
      target.focus()
      return
    }
    wanted.current = { row, place: focus.place }
    virtualizer.scrollToIndex(row)
  }

  const rows: VirtualRow<Item>[] = isLong
    ? virtualizer.getVirtualItems().flatMap(({ index, key, start, end }) => {
        const item = items[index]
        return item === undefined ? [] : [{ item, index, key, top: start - place.margin, bottom: end - place.margin }]
      })
    : items.map((item, index) => ({ item, index, key: getKey(item, index), top: null, bottom: null }))

  return {
    frameRef: setFrame,
    rows,
    totalHeight: isLong ? virtualizer.getTotalSize() : null,
    measureRow: isLong && !fixed ? virtualizer.measureElement : undefined,
    scrollToRow: (index: number, align: 'auto' | 'start' | 'center' | 'end' = 'auto') => {
      if (isLong) virtualizer.scrollToIndex(index, { align })
      else
        frame?.querySelector(`[data-index="${index}"]`)?.scrollIntoView({ block: align === 'auto' ? 'nearest' : align })
    },
    frameHandlers: {
      onKeyDown: handleKeyDown,
      onFocus: (event: FocusEvent) => setFocusedRow((frame && placeOfFocus(frame, event.target)?.row) ?? null),
      onBlur: () => setFocusedRow(null),
    },
  }
}
