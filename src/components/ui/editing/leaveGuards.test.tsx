// @vitest-environment jsdom
import { act, cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { type ComponentProps, type ReactNode, useState } from 'react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, expect, it, vi } from 'vitest'
import { type DirtyGuards, DirtyGuardsProvider, findDirtyGuard, useDirtyGuard } from '@/hooks/editing/dirtyGuards'
import { leavePage } from '@/hooks/editing/leavePage'
import { useLeadOn } from '@/hooks/useLeadOn'
import { Tabs, TabsList, TabsTrigger } from '../Tabs'
import { UnsavedChangesGuard } from './UnsavedChangesGuard'
import { useLeaveConfirm } from './useLeaveConfirm'

// Unmounting also takes the guards out of the module-wide list in `UnsavedChangesGuard`; one left
// there could ask in the next test.
afterEach(cleanup)

type GuardProps = ComponentProps<typeof UnsavedChangesGuard>

/**
 * Puts the guards side by side on `/editor`. `/home` has none, so arriving there means that the
 * way was free. `place` reads the router's state at the time of the call.
 */
function openEditors(...editors: GuardProps[]) {
  const router = createMemoryRouter(
    [
      { path: '/editor', element: editors.map((props, index) => <UnsavedChangesGuard key={index} {...props} />) },
      { path: '/home', element: <p>Home</p> },
    ],
    { initialEntries: ['/editor'] },
  )
  render(<RouterProvider router={router} />)
  return { go: (to: string) => act(() => router.navigate(to)), place: () => router.state.location.pathname }
}

const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
/**
 * Gives null instead of throwing, so a test can also expect that nothing is asked. Questions about
 * small forms have other titles and are not found by this.
 */
const question = () => screen.queryByRole('alertdialog', { name: 'Unsaved Changes' })

it('asks only when another page would lose something, at the moment of leaving', async () => {
  let dirty = true
  // A function for `when` is called on leaving, so changing `dirty` below takes effect without
  // another render.
  const page = openEditors({ when: () => dirty, onSave: vi.fn() })
  // The path stays the same and `guardsQuery` is not set, so this does not count as leaving,
  // although the editor is dirty.
  await page.go('/editor?tab=2')
  expect(question()).toBeNull()
  await page.go('/home')
  expect(question()).not.toBeNull()
  await press('Stay')
  expect([page.place(), question()]).toEqual(['/editor', null])
  dirty = false
  await page.go('/home')
  expect(page.place()).toBe('/home')
})

it('asks when the one part of the query changes that keeps the input open', async () => {
  // Without `onSave` this is a small form, hence the other dialog. Only `chat` is compared:
  // `?tab=2` leaves it at null on both sides, while `&chat=1` changes it from null to '1'.
  const page = openEditors({ when: true, guardsQuery: 'chat' })
  const discard = () => screen.queryByRole('alertdialog', { name: 'Discard your changes?' })
  await page.go('/editor?tab=2')
  expect(discard()).toBeNull()
  await page.go('/editor?tab=2&chat=1')
  expect(discard()).not.toBeNull()
})

it('goes on without a question when an autosave finished meanwhile', async () => {
  // The router's check gets true and blocks. `goOn` then asks again, gets false, finds no guard
  // left to ask about and lets the blocked navigation proceed.
  const page = openEditors({ when: vi.fn().mockReturnValueOnce(true).mockReturnValue(false), onSave: vi.fn() })
  await page.go('/home')
  await waitFor(() => expect(page.place()).toBe('/home'))
})

it('saves under the name it asked for, and stays when saving fails', async () => {
  const onSave = vi.fn().mockResolvedValueOnce(false).mockResolvedValueOnce(true)
  const page = openEditors({ when: true, needsName: true, namePlaceholder: 'Plan name', onSave })
  await page.go('/home')
  // With `needsName` the first press only brings up the name field; the save waits for a second
  // confirmation.
  await press('Save & Leave')
  expect(onSave).not.toHaveBeenCalled()
  const field = screen.getByRole('textbox', { name: 'Plan name' })
  // A single space trims to '', so Enter must do nothing.
  await userEvent.type(field, ' {Enter}')
  expect(onSave).not.toHaveBeenCalled()
  // The field now holds ' Cut ', with the space from before, and the name is trimmed on saving.
  await userEvent.type(field, 'Cut {Enter}')
  expect(onSave).toHaveBeenCalledWith('Cut')
  // A save that gives false is treated like "Stay": the question closes and the navigation is
  // dropped.
  await waitFor(() => expect([page.place(), question()]).toEqual(['/editor', null]))

  // The new question starts without the earlier name, so the field has to be asked for and filled
  // again. This time the button confirms it instead of Enter.
  await page.go('/home')
  await press('Save & Leave')
  await userEvent.type(screen.getByRole('textbox'), 'Bulk')
  await press('Save & Leave')
  await waitFor(() => expect(page.place()).toBe('/home'))
})

it('asks for every editor with changes, and discards only once the page is really left', async () => {
  const onDiscard = vi.fn()
  // The rejection is caught and counts as a failed save, just like false.
  const onSave = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(true)
  const page = openEditors({ when: true, onSave: vi.fn(), onDiscard }, { when: true, onSave })
  await page.go('/home')
  // Both guards have `onSave`, so they are asked about one by one in their order, and this answer
  // holds for the first editor alone.
  await press('Discard')
  await press('Save & Leave')
  await waitFor(() => expect(question()).toBeNull())
  // The first editor's discard was only noted down. As the second editor's save failed, the page
  // stays and `onDiscard` must not have run.
  expect([page.place(), onDiscard.mock.calls.length]).toEqual(['/editor', 0])

  await page.go('/home')
  await press('Discard')
  await press('Save & Leave')
  await waitFor(() => expect(page.place()).toBe('/home'))
  // Once, not twice: the answer noted in the failed attempt was dropped with it.
  expect(onDiscard).toHaveBeenCalledOnce()
})

/**
 * Registers with the nearest provider only, without the page's guard, so a host can be tested
 * without a router.
 */
function Editor(guard: { dirty: boolean; save: () => Promise<boolean> }) {
  useDirtyGuard({ isDirty: () => guard.dirty, save: guard.save })
  return null
}

function Host({ save, onAnswer }: { save: () => Promise<boolean>; onAnswer: (leaves: boolean) => void }) {
  // Created once and kept, so that editors and `findDirtyGuard` work on the same set across
  // renders.
  const [guards] = useState<DirtyGuards>(() => new Set())
  const [shown, setShown] = useState(true)
  const { confirmLeave, dialog } = useLeaveConfirm()
  const leave = async () => onAnswer(await confirmLeave(findDirtyGuard(guards)))
  return (
    <DirtyGuardsProvider guards={guards}>
      {shown && <Editor dirty={false} save={vi.fn()} />}
      {shown && <Editor dirty save={save} />}
      {shown && <Editor dirty save={async () => true} />}
      <button type="button" onClick={leave}>
        Leave
      </button>
      <button type="button" onClick={() => setShown(false)}>
        Close editors
      </button>
      {dialog}
    </DirtyGuardsProvider>
  )
}

it('a host asks for each editor inside it that has unsaved changes, in turn', async () => {
  const save = vi.fn().mockResolvedValueOnce(false).mockResolvedValue(true)
  const onAnswer = vi.fn()
  render(<Host save={save} onAnswer={onAnswer} />)
  // Each row is one attempt, and `dirty` is fixed, so saved editors are asked about again in the
  // next. Row 1 ends at the failed save. Row 2 saves both. Row 3 saves the first and stays at the
  // second. Row 4 discards the first and saves the second.
  for (const [buttons, answer] of [
    [['Save & Leave'], false],
    [['Save & Leave', 'Save & Leave'], true],
    [['Save & Leave', 'Stay'], false],
    [['Discard', 'Save & Leave'], true],
    [['Stay'], false],
  ] as const) {
    await press('Leave')
    for (const button of buttons) await press(button)
    await waitFor(() => expect(onAnswer).toHaveBeenLastCalledWith(answer))
    expect(question()).toBeNull()
  }
  // Rows 1 to 3 each save the first dirty editor once; rows 4 and 5 do not.
  expect(save).toHaveBeenCalledTimes(3)
  // Unmounted editors must no longer be registered, so the host may leave without asking.
  await press('Close editors')
  await press('Leave')
  expect(onAnswer).toHaveBeenLastCalledWith(true)
  expect(question()).toBeNull()
})

/**
 * Has a dirty guard of its own outside the provider, which switching the tab must not ask about.
 * The tab is left by state, not by navigation, once `confirmLeave` gives true.
 */
function TabHost({ children }: { children: ReactNode }) {
  const [guards] = useState<DirtyGuards>(() => new Set())
  const [isLeft, setIsLeft] = useState(false)
  const { confirmLeave, dialog } = useLeaveConfirm()
  return (
    <>
      <UnsavedChangesGuard when />
      <DirtyGuardsProvider guards={guards}>{isLeft ? <p>Next tab</p> : children}</DirtyGuardsProvider>
      <button type="button" onClick={async () => (await confirmLeave(findDirtyGuard(guards))) && setIsLeft(true)}>
        Switch
      </button>
      {dialog}
    </>
  )
}

function openTab(...inside: GuardProps[]) {
  const element = (
    <TabHost>
      {inside.map((props, index) => (
        <UnsavedChangesGuard key={index} {...props} />
      ))}
    </TabHost>
  )
  // The guards use the router's blocker, so they need a router even where nothing navigates.
  render(<RouterProvider router={createMemoryRouter([{ path: '/', element }])} />)
}

it('a host asks about the small forms inside it, then about the editor, and discards nothing before the last answer', async () => {
  const onDiscard = vi.fn()
  const onSave = vi.fn().mockResolvedValue(true)
  // The editor is registered first, yet the small forms come first in the questions. One "Discard"
  // answers for both of them, so the next button belongs to the editor.
  openTab({ when: true, onSave }, { when: true, onDiscard }, { when: true, onDiscard })
  await press('Switch')
  await press('Discard')
  await press('Stay')
  expect([onDiscard.mock.calls.length, screen.queryByText('Next tab')]).toEqual([0, null])
  await press('Switch')
  await press('Discard')
  await press('Save & Leave')
  await screen.findByText('Next tab')
  // Two discards, one for each small form, although the button was pressed once for both.
  expect([onDiscard.mock.calls.length, onSave.mock.calls.length]).toEqual([2, 1])
})

it('a host asks neither about a form outside it nor about an editor that is being saved', async () => {
  // A guard with `onSave` reports itself as not dirty while it saves, since it handles its own
  // failures.
  openTab({ when: false }, { when: true, isSaving: true, onSave: vi.fn() })
  await press('Switch')
  await screen.findByText('Next tab')
})

it('asks before a small form is left whose save may still fail, and says that this stops nothing', async () => {
  // Without `onSave` a running save does not silence the guard.
  openTab({ when: true, isSaving: true })
  await press('Switch')
  screen.getByRole('alertdialog', { name: 'Leave this page?' })
  await press('Stay')
  expect(screen.queryByText('Next tab')).toBeNull()
  cleanup()

  // The same form again, now left through the router instead of a host.
  const page = openEditors({ when: true, isSaving: true })
  await page.go('/home')
  await press('Stay')
  expect(page.place()).toBe('/editor')
  await page.go('/home')
  await press('Leave')
  await waitFor(() => expect(page.place()).toBe('/home'))
})

/** A form whose answer comes when the test says so. */
let answer: (next: GuardProps | null) => void

function SlowForm() {
  const [guard, setGuard] = useState<GuardProps | null>({ when: true, isSaving: true })
  // Handed out on render so that a test can change the guard from outside. Null removes it, like a
  // form that closes after saving.
  answer = (next) => act(() => setGuard(next))
  return guard && <UnsavedChangesGuard {...guard} />
}

/**
 * Two ways out of the same form, by navigation and by switching a tab. Both end at the text "Next
 * tab", so one test can serve them.
 */
const FORM_PLACES = {
  'a page': async () => {
    // As the first in the list, the frame's guard holds the question, which therefore outlives the
    // form when that goes away.
    const routes = [
      // The frame of the workspace has a guard of its own, which asks for all.
      { path: '/', element: [<UnsavedChangesGuard key="frame" when={false} />, <SlowForm key="form" />] },
      { path: '/next', element: <p>Next tab</p> },
    ]
    const router = createMemoryRouter(routes)
    render(<RouterProvider router={router} />)
    await act(() => router.navigate('/next'))
  },
  'a tab': async () => {
    const element = (
      <TabHost>
        <SlowForm />
      </TabHost>
    )
    render(<RouterProvider router={createMemoryRouter([{ path: '/', element }])} />)
    await press('Switch')
  },
}

it.each(Object.entries(FORM_PLACES))(
  'whoever leaves %s while it is saved goes on once that is done, and is told when it failed',
  async (_, leave) => {
    const asks = (name: string) => screen.getByRole('alertdialog', { name })
    // A form may vanish after saving or stay mounted without changes; either one settles the open
    // question.
    for (const saved of [null, { when: false }]) {
      await leave()
      asks('Leave this page?')
      // The save has ended and the input is still dirty, so the open question changes its words.
      answer({ when: true })
      asks('Discard your changes?')
      // Another save under way is no answer yet, as the form still counts as dirty.
      answer({ when: true, isSaving: true })
      expect(screen.queryByText('Next tab')).toBeNull()
      answer(saved)
      await screen.findByText('Next tab')
      await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull())
      cleanup()
    }
  },
)

function LeadingForm() {
  const leadOn = useLeadOn()
  return (
    <>
      <UnsavedChangesGuard when isSaving />
      <button type="button" onClick={() => leadOn('/home')}>
        Saved
      </button>
    </>
  )
}

it('what was saved leads to another page without a question, but not whoever is leaving for elsewhere', async () => {
  const routes = [
    { path: '/', element: <LeadingForm /> },
    { path: '/home', element: <p>Home</p> },
  ]
  const router = createMemoryRouter(routes)
  render(<RouterProvider router={router} />)
  // No route matches this path, which does not matter here: the guard holds the navigation back.
  await act(() => router.navigate('/elsewhere'))
  // Clicks the element directly, because the question is still open over the page. Leading on must
  // not slip past it.
  act(() => screen.getByText('Saved').click())
  expect(router.state.location.pathname).toBe('/')
  await press('Stay')
  // With the question gone, `leadOn` marks the navigation as expected, and the form is left
  // although it is still dirty and saving.
  await press('Saved')
  await screen.findByText('Home')
})

it('a refused tab does not ask again when it gets the focus back; the arrow keys still switch', async () => {
  const onValueChange = vi.fn()
  render(
    <Tabs value="a" onValueChange={onValueChange}>
      <TabsList>
        <TabsTrigger value="a">A</TabsTrigger>
        <TabsTrigger value="b">B</TabsTrigger>
        <TabsTrigger value="c">C</TabsTrigger>
      </TabsList>
    </Tabs>,
  )
  // Focus alone must not select B. The exact list of calls below would show an extra 'b' if it
  // did.
  act(() => screen.getByRole('tab', { name: 'B' }).focus())
  await userEvent.keyboard('{ArrowRight}')
  await waitFor(() => expect(onValueChange.mock.calls).toEqual([['c']]))
})

it('asks before leaving by other ways than a link too', async () => {
  const leave = vi.fn()
  // No guard is mounted yet, so there is no prompt and `leave` runs at once.
  leavePage(leave)
  expect(leave).toHaveBeenCalledOnce()
  const page = openEditors({ when: true, onSave: vi.fn().mockResolvedValue(true) })
  act(() => leavePage(leave))
  await press('Stay')
  // An ordinary navigation after a refused `leavePage`: "Stay" has to forget the other way, or
  // this question could end by calling `leave`.
  await page.go('/home')
  await press('Stay')
  expect([leave.mock.calls.length, page.place()]).toEqual([1, '/editor'])
  act(() => leavePage(leave))
  // `when` stays true after the save, but the guard counts as answered, so `goOn` finds nothing
  // more to ask and calls `leave`.
  await press('Save & Leave')
  await waitFor(() => expect(leave).toHaveBeenCalledTimes(2))
})
