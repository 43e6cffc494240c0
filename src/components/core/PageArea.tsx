import {
  Activity,
  type CSSProperties,
  type ReactNode,
  Suspense,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
} from 'react'
import { type Location, UNSAFE_LocationContext as LocationContext, useLocation, useNavigationType } from 'react-router'
import { focusPlace } from '@/hooks/screen/focusPlace'
import { useSwap } from '@/hooks/screen/useSwap'
import { PageLoadingSpinner } from './PageLoadingSpinner'
import { keepScrollPosition, scrollPositionOf } from './scrollPositions'

export const PAGE_TRANSITION = { leaveMs: 120, enterMs: 200, easing: 'cubic-bezier(0.25, 0.1, 0.25, 1)' }

const LEAVING = { animation: `page-leave ${PAGE_TRANSITION.leaveMs}ms ease-out forwards` }
const ENTERING = { animation: `page-enter ${PAGE_TRANSITION.enterMs}ms ${PAGE_TRANSITION.easing}` }

interface PageAreaProps {
  /** Space that the page must leave free, by style. */
  style?: CSSProperties
  children: ReactNode
}

/**
 * The scrolling place of the pages. When the path changes the old page leaves first; the new one is made ready unseen
 * meanwhile, its code included, but starts working only when the old one has gone.
 */
export function PageArea({ style, children }: PageAreaProps) {
  const location = useLocation()
  const { shown, isLeaving } = useSwap({ key: location.pathname, location, children }, PAGE_TRANSITION.leaveMs)
  useFocusOnNewPage(shown.key)
  const frames = [{ ...shown, isWaiting: false }]
  if (isLeaving) frames.push({ key: location.pathname, location, children, isWaiting: true })

  return frames.map((frame) => (
    <Activity key={frame.key} mode={frame.isWaiting ? 'hidden' : 'visible'}>
      <PageFrame location={frame.location} isLeaving={isLeaving && !frame.isWaiting} style={style}>
        {frame.children}
      </PageFrame>
    </Activity>
  ))
}

/** A link in a page, or the dialog that led to another one, takes the focus with it: the keyboard goes on in the new page. */
function useFocusOnNewPage(path: string) {
  const lastPath = useRef(path)
  useEffect(() => {
    if (lastPath.current === path) return
    lastPath.current = path
    const page = document.querySelector<HTMLElement>('main')
    if (page && document.activeElement === document.body) focusPlace(page)
  }, [path])
}

interface PageFrameProps extends PageAreaProps {
  location: Location
  isLeaving: boolean
}

function PageFrame({ location, isLeaving, style, children }: PageFrameProps) {
  const navigationType = useNavigationType()
  const scroller = useRef<HTMLElement>(null)
  const entry = useRef(location.key)
  // The frame is rendered with every message that comes in; the page only when its URL changes.
  const locationState = useMemo(() => ({ location, navigationType }), [location, navigationType])

  useLayoutEffect(() => {
    entry.current = location.key
  }, [location.key])

  // Going back leads to where the coach was; any other way to a page begins at its top.
  useLayoutEffect(() => {
    if (navigationType === 'POP') return scrollPositionOf(entry.current, scroller.current)
  }, [navigationType])

  return (
    <main
      ref={scroller}
      id="content"
      inert={isLeaving}
      onScroll={(event) => {
        if (event.target === event.currentTarget) keepScrollPosition(entry.current, event.currentTarget.scrollTop)
      }}
      className="relative min-w-0 flex-1 overflow-y-auto overflow-x-hidden p-4 pt-2 outline-none phone:pr-[calc(max(1rem,var(--safe-right))+var(--add-button-column,0px))] phone:pl-[max(1rem,var(--safe-left))]"
      style={{ ...style, ...(isLeaving ? LEAVING : ENTERING) }}
    >
      {/* A page on its way out still sees the URL that it was made for. */}
      <LocationContext value={locationState}>
        <Suspense fallback={<PageLoadingSpinner inFrame />}>{children}</Suspense>
      </LocationContext>
    </main>
  )
}
