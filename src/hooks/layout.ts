import { useEffect, useMemo, useSyncExternalStore } from 'react'
import { isPrinting } from './screen/printing'

const LOW = '(max-height: 499px) and (pointer: coarse)'
/**
 * The phone layout: narrow, or a phone lying on its side. The style variant `phone:` holds the same rule.
 * The size of the device tells a phone from a tablet whose keyboard leaves as little of the page: that one must not
 * change its layout under the person who is typing. Some phones give their upright size also when they lie.
 */
const PHONE = `(max-width: 767px), ${LOW} and (max-device-height: 499px), ${LOW} and (max-device-width: 499px)`
const WIDE = '(min-width: 1024px)'
/** A laptop: a mouse or trackpad, and a screen too small to lay everything side by side. */
const LAPTOP =
  '(min-width: 768px) and (max-width: 1599px) and (pointer: fine), (min-width: 768px) and (max-height: 819px) and (pointer: fine)'

let layoutHolds = 0
const onRelease = new Set<() => void>()

/**
 * While `isHeld`, what is on the page keeps its layout when the device is turned or the window resized; only the styles
 * follow. For an open form: the other layout may not have the component that holds its values.
 */
export function useHeldLayout(isHeld: boolean) {
  useEffect(() => {
    if (!isHeld) return
    layoutHolds++
    return () => {
      layoutHolds--
      for (const listener of onRelease) listener()
    }
  }, [isHeld])
}

/** True while the media query holds; renders again when that changes, also under an open form when `isLive`. */
export function useMediaQuery(query: string, isLive = false): boolean {
  // The browser reads a query anew each time it is asked, and hundreds of rows would ask with every render.
  const { subscribe, matches } = useMemo(() => {
    const list = window.matchMedia(query)
    let last = list.matches
    return {
      matches: () => {
        if (!isPrinting() && (isLive || layoutHolds === 0)) last = list.matches
        return last
      },
      subscribe: (onChange: () => void) => {
        list.addEventListener('change', onChange)
        onRelease.add(onChange)
        return () => {
          list.removeEventListener('change', onChange)
          onRelease.delete(onChange)
        }
      },
    }
  }, [query, isLive])
  return useSyncExternalStore(subscribe, matches)
}

/** The phone layout at this moment, for event handlers; components use `usePhoneLayout`. */
export const isPhoneLayout = () => window.matchMedia(PHONE).matches

export const usePhoneLayout = () => useMediaQuery(PHONE)

/** The same for what stands around a page and holds no typed words: it follows the window at once. */
export const usePhoneFrame = () => useMediaQuery(PHONE, true)

export const useIsWideScreen = () => useMediaQuery(WIDE)

export const useLaptopLayout = () => useMediaQuery(LAPTOP)

/** Narrow as an upright phone, whatever its height. */
export const useIsPhoneWidth = () => useMediaQuery('(max-width: 767px)')

/** Whether nothing can hover here. Asked at the moment of use: a mouse may come and go. */
export const isHoverlessDevice = () => window.matchMedia('(hover: none)').matches
