// @vitest-environment jsdom
import { cleanup, render, screen } from '@testing-library/react'
import { Component, type ReactNode, Suspense } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { lazyPage } from './lazyPage'

const reload = vi.fn()
const Page = () => <p>The page</p>
/**
 * Rejects as a dynamic import does when its file can't be fetched.
 */
const gone = () => Promise.reject(new Error('Failed to fetch dynamically imported module'))

/**
 * A rejected lazy component throws while rendering, which only an error boundary can catch. Once
 * failed it stays failed, so each attempt needs a new one.
 */
class Failure extends Component<{ children: ReactNode }> {
  state = { failed: false }
  static getDerivedStateFromError = () => ({ failed: true })
  render = () => (this.state.failed ? <p>Failed</p> : this.props.children)
}

/**
 * Wraps the loader anew each time, as a fresh page load would: React's lazy keeps its first result
 * and wouldn't call the loader again.
 */
function show(load: () => Promise<{ default: () => ReactNode }>) {
  const LazyPage = lazyPage(load)
  render(
    <Failure>
      <Suspense fallback={<p>Loading</p>}>
        <LazyPage />
      </Suspense>
    </Failure>,
  )
}

// The mark of an earlier reload lives in sessionStorage; left there, it would make the next test
// fail its page at once. The fetch stub answers, so the site counts as reachable.
beforeEach(() => {
  sessionStorage.clear()
  reload.mockReset()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.stubGlobal('location', { reload })
  vi.stubGlobal('fetch', async () => new Response())
})
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test('a page that fails to load reloads the whole page once; a second failure is shown', async () => {
  show(gone)
  await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce())
  // After asking for the reload the loader never settles, so the fallback stays instead of a flash
  // of the error.
  expect(screen.getByText('Loading')).toBeTruthy()

  // Unmounts the page but leaves sessionStorage alone, so the second attempt finds the mark.
  cleanup()
  show(gone)
  await screen.findByText('Failed')
  expect(reload).toHaveBeenCalledOnce()

  // A page that loads removes the mark, so the failure after it may reload again: the count goes
  // from 1 to 2.
  cleanup()
  show(async () => ({ default: Page }))
  await screen.findByText('The page')
  cleanup()
  show(gone)
  await vi.waitFor(() => expect(reload).toHaveBeenCalledTimes(2))
})

test('without storage the failure is shown, since a reload might never end', async () => {
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('Quota exceeded')
  })
  show(gone)
  await screen.findByText('Failed')
  expect(reload).not.toHaveBeenCalled()
})

test('without a connection the failure is shown: a reload would leave nothing but the browser’s error page', async () => {
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  show(gone)
  await screen.findByText('Failed')
  expect(reload).not.toHaveBeenCalled()
})
