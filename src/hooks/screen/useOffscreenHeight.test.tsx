// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react'
import { useRef } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { useOffscreenHeight } from './useOffscreenHeight'

/**
 * Plays the browser's part in telling rows whether they are near the screen. The hook makes a
 * single observer for all rows on first use, so the callback caught then serves every later test,
 * and `scroll` calls it with made-up entries. An input in the row shows that it is rendered, a
 * fixed height that it has been put away.
 */
let report: IntersectionObserverCallback = () => {}
vi.stubGlobal(
  'IntersectionObserver',
  class {
    observe() {}
    unobserve() {}
    constructor(callback: IntersectionObserverCallback) {
      report = callback
    }
  },
)
afterEach(cleanup)

function Row() {
  const ref = useRef<HTMLDivElement>(null)
  const room = useOffscreenHeight(ref, 48)
  return (
    <div ref={ref} data-testid="row" style={{ height: room ?? undefined }}>
      {room === null && <input />}
    </div>
  )
}

const row = () => screen.getByTestId('row')
const scroll = (isIntersecting: boolean, height: number, meanwhile = () => {}) =>
  act(async () => {
    report(
      [{ target: row(), isIntersecting, boundingClientRect: { height } } as unknown as IntersectionObserverEntry],
      {} as IntersectionObserver,
    )
    // Runs after the report but before React has rendered its outcome.
    meanwhile()
  })

it('a row scrolled away keeps its height free, but stays while it is typed in or hidden with its tab', async () => {
  // Without layout jsdom measures 0 everywhere, which counts as near, so the row starts out
  // rendered.
  render(<Row />)
  await scroll(false, 80)
  expect([screen.queryByRole('textbox'), row().style.height]).toEqual([null, '80px'])
  await scroll(true, 80)
  screen.getByRole('textbox').focus()
  await scroll(false, 80)
  expect(document.activeElement).toBe(screen.getByRole('textbox'))
  screen.getByRole('textbox').blur()
  // The focus no longer holds the row here; only the height of 0, as in a hidden tab, keeps it.
  await scroll(false, 0)
  expect(screen.getByRole('textbox')).toBeTruthy()
})

it('a row stays when the keyboard comes while it is about to be put away', async () => {
  render(<Row />)
  await scroll(false, 80, () => screen.getByRole('textbox').focus())
  expect(document.activeElement).toBe(screen.getByRole('textbox'))
})

it('a row that is far from the start is rendered when it comes near', async () => {
  // A top of 5000 is far below the window's height plus 150, so the guess of 48 stays as the
  // height. The row is measured just once, during the first render, so the mock can go right after
  // it.
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 5000, 500, 48))
  render(<Row />)
  vi.restoreAllMocks()
  expect([screen.queryByRole('textbox'), row().style.height]).toEqual([null, '48px'])
  await scroll(true, 48)
  expect(screen.getByRole('textbox')).toBeTruthy()
})
