import { cleanup, configure, render, waitFor } from '@testing-library/react'
import { type ReactElement, type ReactNode, Suspense, useEffect, useState } from 'react'
import { createMemoryRouter, Outlet, type RouteObject, RouterProvider } from 'react-router'
import { afterAll, afterEach, expect, vi } from 'vitest'
import { Toaster } from '@/components/core/Toaster'
import { TooltipProvider } from '@/components/ui/Tooltip'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrg } from '@/hooks/core/useOrg'
import { SidebarProvider } from '@/hooks/core/useSidebar'
import { queryClient } from '@/lib/core/cache'
import { setAuthToken } from '@/lib/core/session'
import { Providers } from '@/Providers'
import type { Person } from '../../server/testing'
import { connect, resetNetwork } from './network'

export { ANNAS_TIME_ZONE, practice } from '../../server/testing'
export { network } from './network'

interface RenderOptions {
  /** Where the router starts, with search and hash. */
  url?: string
  /** The route that shows the element, for one that reads its parameters: '/clients/:id'. */
  path?: string
  /** The phone layout, with a finger for a pointer. */
  phone?: boolean
}

/**
 * Renders a screen as this person sees it: real providers, hooks, router and toasts, and the server in memory behind
 * `fetch`. Resolves once the session and the organisation are known. A 500 from the server fails the test.
 *
 *     const { owner, anna } = practice()
 *     await renderWithServer(owner, <ClientNotes clientId={anna.id} />)
 *     await renderWithServer(owner, `/clients/${anna.id}`) // a URL: the whole application, opened there
 */
export async function renderWithServer(person: Person, screen: ReactElement | string, options: RenderOptions = {}) {
  const { path = '*', phone = false, url = '/' } = options
  connect(person.fetch)
  if (person.token) setAuthToken(person.token)
  vi.stubGlobal('matchMedia', matchMediaOf(phone))

  const router =
    typeof screen === 'string'
      ? createMemoryRouter((await import('@/routes')).routes, { initialEntries: [screen] })
      : createMemoryRouter(routesAround(screen, path), { initialEntries: [url] })

  const onReady = vi.fn()
  const { unmount } = render(
    <Providers>
      <OnceReady onReady={onReady}>
        <RouterProvider router={router} />
      </OnceReady>
    </Providers>,
  )
  await waitFor(() => expect(onReady, 'the session and the organisation have loaded').toHaveBeenCalled())
  return { router, unmount }
}

/** The same for a hook; `result.current` is what it last returned. */
export async function renderHookWithServer<Result>(person: Person, useHook: () => Result, options?: RenderOptions) {
  const result = {} as { current: Result }
  return { result, ...(await renderWithServer(person, <HookHost useHook={useHook} result={result} />, options)) }
}

function HookHost<Result>({ useHook, result }: { useHook: () => Result; result: { current: Result } }) {
  result.current = useHook()
  return null
}

/** The children stay from then on, also while a test signs out and in again. */
function OnceReady({ onReady, children }: { onReady: () => void; children: ReactNode }) {
  const { loading } = useAuth()
  const { ready } = useOrg()
  const [isReady, setIsReady] = useState(false)
  if (!isReady && !loading && ready) setIsReady(true)
  useEffect(() => {
    if (isReady) onReady()
  }, [isReady, onReady])
  return isReady && children
}

/** What the shell gives every page, without its navigation and polling. A link to another route leads to an empty one. */
function routesAround(screen: ReactElement, path: string): RouteObject[] {
  const frame = (
    <SidebarProvider>
      <TooltipProvider>
        <Suspense>
          <Outlet />
        </Suspense>
        <Toaster />
      </TooltipProvider>
    </SidebarProvider>
  )
  return [
    {
      element: frame,
      children: [
        { path, element: screen },
        { path: '*', element: null },
      ],
    },
  ]
}

/** jsdom evaluates no media queries, so those of `hooks/layout.ts` are told apart by their text. */
const matchMediaOf = (phone: boolean) => (media: string) => {
  const matches = phone ? /^\((max-width: 767px|pointer: coarse)\)/.test(media) : media === '(min-width: 1024px)'
  return Object.assign(new EventTarget(), { media, matches, addListener() {}, removeListener() {} })
}

// A page's code is compiled when a test first shows it, which takes seconds on a busy machine.
configure({ asyncUtilTimeout: 10_000 })

// A failed query is retried as in the browser, but without the seconds in between.
const defaults = queryClient.getDefaultOptions()
queryClient.setDefaultOptions({ ...defaults, queries: { ...defaults.queries, retryDelay: 0 } })

// A toast on its way out sets its state once more, which breaks the run if the page is gone by then. Any that is still
// there after a test may have been sent on its way just now, and the next test may be short.
let wasToastLeft = false
afterAll(() => (wasToastLeft ? new Promise<void>((resolve) => setTimeout(resolve, 300)) : undefined))

afterEach(() => {
  wasToastLeft ||= document.querySelector('[data-sonner-toast]') !== null
  cleanup()
  queryClient.clear()
  localStorage.clear()
  sessionStorage.clear()
  expect(resetNetwork(), 'requests on which the server broke').toEqual([])
})
