// @vitest-environment jsdom

import { useMutation } from '@tanstack/react-query'
import { act, cleanup, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { type ComponentType, type ReactElement, type ReactNode, useLayoutEffect, useState } from 'react'
import { describe, expect, test, vi } from 'vitest'
import { useLogOut } from '@/hooks/core/useLogOut'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { useLeadOn } from '@/hooks/useLeadOn'
import { isSameValue } from '@/lib/base/sameValue'
import { storedKeys } from '@/lib/core/browserStorage'
import { Refusal } from '@/lib/core/failures'
import { apiPost } from '@/lib/core/request'
import type { Tag } from '@/lib/tags/records'
import { losePage } from '@/testing/losePage'
import { network, practice, renderHookWithServer, renderWithServer } from '@/testing/renderWithServer'
import { Button } from './Button'
import { Dialog, DialogContent, DialogTitle } from './Dialog'
import { UnsavedChangesGuard } from './editing/UnsavedChangesGuard'
import { Field } from './Field'
import { FormDialog } from './FormDialog'
import { Input } from './Input'
import { resetOnClose } from './resetOnClose'
import { SearchField } from './SearchField'
import { SmartTagsInput } from './tags/SmartTagsInput'

/**
 * Settings for the sample form. `keepsInput` picks where the values live, and `onlyCancelKeeps`
 * passes through to `FormDialog` with the dialog props.
 */
interface FormProps {
  save?: (values: { name: string; tagIds: string[] }) => Promise<unknown>
  keepsInput?: boolean
  onlyCancelKeeps?: boolean
  /** Where a save leads. */
  leadsTo?: string
  /** Whom it is about. */
  clientId?: string
}

/**
 * A function, so each call makes a new object with its own array. It gives the starting values and
 * is also what `isDirty` compares against.
 */
const blank = () => ({ name: '', tagIds: [] as string[] })

/**
 * `clientId` is taken out so that it doesn't reach `FormDialog`. It matters only as a prop on the
 * element, which the tests for a lost page set to tell two clients apart.
 */
function Form({ save = async () => {}, leadsTo, keepsInput, clientId: _, ...dialog }: FormProps & DialogProps) {
  const leadOn = useLeadOn()
  const fresh = useFormValues(blank)
  const kept = useKeptInput('test', blank)
  // Both hooks run on every render, since hooks mustn't be called conditionally; only the chosen
  // one feeds the fields.
  const { values, change } = keepsInput ? kept : fresh
  const saving = useMutation({ mutationFn: () => save(values), meta: { failed: 'Failed to add' } })

  async function handleSubmit() {
    // Returning false refuses the submission before the mutation starts, so `save` isn't called.
    // The field shows its error for the same value.
    if (values.name === 'x') return false
    // A failed save throws here, so the lines below are skipped: the kept input isn't emptied and
    // the page doesn't change.
    await saving.mutateAsync()
    kept.reset()
    if (leadsTo) leadOn(leadsTo)
  }

  return (
    <FormDialog
      {...dialog}
      title="Add"
      right={null}
      isDirty={!isSameValue(values, blank())}
      keepsInput={keepsInput ? kept : undefined}
      onSubmit={handleSubmit}
      submitLabel="Save"
    >
      <Field label="Name" note="As on the invoice." error={values.name === 'x' && 'Too short.'}>
        {(field) => <Input {...field} value={values.name} onChange={(event) => change({ name: event.target.value })} />}
      </Field>
      <SearchField placeholder="Search" value="" onChange={() => {}} />
      <SmartTagsInput category="food" selectedTagIds={values.tagIds} onChange={(tagIds) => change({ tagIds })} />
    </FormDialog>
  )
}
const FreshForm = resetOnClose(Form)

function InviteForm({ save }: { save: () => void }) {
  const [link, setLink] = useState('')

  // As with a slow form: its result is on the screen before the submission has ended.
  async function send() {
    // Setting the link puts `result` in place of the form while this promise is still pending. The
    // function ends only once the new button can be found, and false keeps the dialog from
    // closing.
    save()
    setLink('kalvoro.example/join')
    await screen.findByText('Another one')
    return false
  }

  return (
    <FormDialog
      open
      onOpenChange={() => {}}
      title="Invite"
      right={null}
      isDirty={false}
      onSubmit={send}
      submitLabel="Send"
      result={
        link && (
          <>
            <DialogTitle>{link}</DialogTitle>
            <Button onClick={() => setLink('')}>Another one</Button>
          </>
        )
      }
    >
      Whom?
    </FormDialog>
  )
}

/** Shows what it has changed, and is closed before the browser has painted that. */
const RereadingForm = resetOnClose((dialog: DialogProps) => {
  const { values, change } = useFormValues(blank)
  const [showSaved, setShowSaved] = useState<() => void>()
  // Calling the stored function here ends the submission after the changed form is committed but
  // before it is painted. That gives one more render with the typed name still in it. The setter
  // below gets `() => resolve` because React would call a bare function as an updater.
  useLayoutEffect(() => showSaved?.(), [showSaved])
  return (
    <FormDialog
      {...dialog}
      title="Add"
      right={null}
      isDirty={values.name !== ''}
      onSubmit={() => new Promise<void>((resolve) => setTimeout(() => setShowSaved(() => resolve)))}
      submitLabel="Save"
    >
      <Input aria-label="Name" value={values.name} onChange={(event) => change({ name: event.target.value })} />
    </FormDialog>
  )
})

function Opener({ form, ...props }: FormProps & { form?: ComponentType<DialogProps> }) {
  const dialog = useDialog()
  // A form given by the test comes first. Otherwise a form that keeps its input is used bare, and
  // one that doesn't is wrapped to start blank after closing.
  const Shown = form ?? (props.keepsInput ? Form : FreshForm)
  return (
    <>
      <button type="button" onClick={() => dialog.show()}>
        Open
      </button>
      <Shown {...dialog.props} {...props} />
    </>
  )
}

/**
 * Waits for the button to appear, so a test can press one in a dialog that is still on its way.
 */
const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))
const nameField = () => screen.getByLabelText<HTMLInputElement>('Name')
const isOpen = () => screen.queryByLabelText('Name') !== null
/**
 * `dispatchEvent` returns false when a listener has prevented the default, which is how a page
 * asks the browser to warn before a reload. The negation makes true mean "asks".
 */
const asksOnReload = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }))

/** Opens the form on `/page?tab=b`, with `/page?tab=a` one step back. */
async function open(page: ReactNode, typed = 'Anna') {
  // Starting on tab a and then moving to tab b puts an entry in the history, so that going back by
  // one stays within the page and can be told apart by its search.
  const { router } = await renderWithServer(practice().owner, <div>{page}</div>, { path: '/page', url: '/page?tab=a' })
  await act(() => router.navigate('/page?tab=b'))
  await press('Open')
  if (typed) await userEvent.type(nameField(), typed)
  return router
}
type Router = Awaited<ReturnType<typeof open>>

/**
 * The element rendered just before the dialog, which takes the click that lands outside it.
 */
const beside = () => screen.getByRole('dialog').previousElementSibling!
const WAYS_OUT: [string, (router: Router) => Promise<unknown>][] = [
  ['Escape', () => userEvent.keyboard('{Escape}')],
  ['a click beside it', () => userEvent.click(beside())],
  ['Cancel', () => press('Cancel')],
  ['the close button', () => press('Close')],
  ['Back', (router) => act(() => router.navigate(-1))],
]

test.each(WAYS_OUT)('%s asks; the input stays or goes as answered', async (_way, leave) => {
  const router = await open(<Opener />)
  // First round: the question is answered with "Keep editing", so the text must still be there.
  // For Back, the address must also still be tab b.
  await leave(router)
  await press('Keep editing')
  expect(nameField().value).toBe('Anna')
  expect(router.state.location.search).toBe('?tab=b')
  expect(asksOnReload()).toBe(true)

  await leave(router)
  await press('Discard')
  expect([isOpen(), asksOnReload()]).toEqual([false, false])
  // Opened again, the form is blank and counts as untouched, so Escape closes it without a
  // question.
  await press('Open')
  expect(nameField().value).toBe('')
  await userEvent.keyboard('{Escape}')
  expect(isOpen()).toBe(false)
})

test('one that keeps its input closes unasked, but asks before the page is left', async () => {
  const router = await open(<Opener keepsInput />)
  await userEvent.keyboard('{Escape}')
  expect(isOpen()).toBe(false)
  await press('Open')
  // The text came back with the form, and it still counts as unsaved when the page itself is left.
  expect([nameField().value, asksOnReload()]).toEqual(['Anna', true])
  await act(() => router.navigate(-1))
  await screen.findByRole('alertdialog')
})

test('where only "Cancel" keeps the input, it does so unasked, and another way out asks and empties the form', async () => {
  await open(<Opener keepsInput onlyCancelKeeps />)
  await press('Cancel')
  expect([isOpen(), screen.queryByRole('alertdialog')]).toEqual([false, null])
  await press('Open')
  expect(nameField().value).toBe('Anna')
  // Escape isn't the way out that keeps the input here, so it asks, and discarding empties the
  // kept values too.
  await userEvent.keyboard('{Escape}')
  await press('Discard')
  await press('Open')
  expect(nameField().value).toBe('')
})

test('saves once and stays while busy, tells a failure once, and closes on success without a question', async () => {
  let fail = (_error: Error) => {}
  // Only the first call returns this promise, which `fail` rejects later. The next call returns
  // undefined and so counts as a success.
  const save = vi.fn().mockReturnValueOnce(new Promise((_resolve, reject) => (fail = reject)))
  const router = await open(<Opener save={save} leadsTo="/next" />)
  // The second Enter and the Escape arrive while the first save is pending. Neither may start
  // another save, close the form or raise a question.
  await userEvent.keyboard('{Enter}{Enter}{Escape}')
  expect(save).toHaveBeenCalledOnce()
  expect([isOpen(), screen.queryByRole('alertdialog')]).toEqual([true, null])
  // Leaving the page during a save brings a different question, "Leave" or "Stay", since the
  // values are already on their way.
  await act(() => router.navigate(-1))
  await screen.findByRole('button', { name: 'Leave' })
  expect(screen.queryByRole('button', { name: 'Discard' })).toBeNull()
  await press('Stay')

  fail(new Refusal('The name is taken.'))
  // The heading from the mutation's `meta` and the refusal's own words are two texts in one alert,
  // so they run together without a space.
  expect((await within(screen.getByRole('dialog')).findByRole('alert')).textContent).toBe(
    'Failed to addThe name is taken.',
  )
  // Typing on after a failure must not make the message appear a second time.
  await userEvent.type(nameField(), ' Berg')
  expect(screen.getAllByText('Failed to add')).toHaveLength(1)

  await userEvent.keyboard('{Enter}')
  await waitFor(() => expect(router.state.location.pathname).toBe('/next'))
})

test('a save that ends after its page was left leaves alone what was typed since', async () => {
  let end = () => {}
  const save = vi.fn().mockReturnValueOnce(new Promise<void>((resolve) => (end = resolve)))
  const router = await open(<Opener save={save} keepsInput />)
  await press('Save')
  await act(() => router.navigate('/elsewhere'))
  await press('Leave')
  await act(() => router.navigate('/page'))
  await press('Open')
  await userEvent.type(nameField(), 'Boris')
  // The first save ends only now, after the page was left and opened again. `handleSubmit` then
  // goes on to `kept.reset()`, which must not wipe the new "Boris".
  await act(async () => end())
  expect(nameField().value).toBe('Boris')
})

test('a second try goes on where a later step has failed, and makes nothing twice', async () => {
  // Says no once and yes from then on, so the first submission fails after its tag was made and
  // the second gets through.
  const isLastStepReady = vi.fn().mockReturnValueOnce(false).mockReturnValue(true)
  const made: string[] = []
  const save = async ({ name }: { name: string }) => {
    made.push((await apiPost<Tag>('/tags', { name, category: 'food' })).data.id)
    if (!isLastStepReady()) throw new Refusal('Something else went wrong.')
  }
  await open(<Opener save={save} />)
  await press('Save')
  await screen.findByText('Something else went wrong.')
  await press('Save')
  await waitFor(() => expect(isOpen()).toBe(false))
  // Two entries with the same id mean that the second try got the first tag back instead of making
  // another.
  expect(made).toEqual([made[0], made[0]])
})

test('what came in place of the form leads back to it, and it saves again', async () => {
  const save = vi.fn()
  await renderWithServer(practice().owner, <InviteForm save={save} />)
  // The second round proves that the form which returned can be submitted again: the count goes
  // from 1 to 2.
  for (const time of [1, 2]) {
    await press('Send')
    expect(save).toHaveBeenCalledTimes(time)
    await press('Another one')
  }
})

test('Enter in a search sends nothing; a refused form leads to the field and the words that say why', async () => {
  const save = vi.fn()
  await open(<Opener save={save} />)
  await userEvent.type(screen.getByPlaceholderText('Search'), '{Enter}')
  await userEvent.clear(nameField())
  await userEvent.type(nameField(), 'x')
  await press('Save')
  expect(save).not.toHaveBeenCalled()
  // The focus must be on the name field. Its description reads error first and note second, in the
  // order in which `Field` lists their ids.
  expect(document.activeElement).toBe(screen.getByRole('textbox', { description: 'Too short. As on the invoice.' }))
})

test('a tag that is only typed counts as input, and the form is not saved without it', async () => {
  const save = vi.fn()
  await open(<Opener save={save} />, '')
  await userEvent.type(screen.getByPlaceholderText('Add tags...'), 'Vegan')
  // `values` are still blank at this point, so the warning can come only from the text waiting in
  // the tag field.
  expect(asksOnReload()).toBe(true)

  // `network.fail` returns a function that ends the failure. Until it is called, the tag can't be
  // created and the form must stay open, unsaved.
  const repair = network.fail('POST /tags')
  await press('Save')
  await within(screen.getByRole('dialog', { name: 'Add' })).findByText('Failed to create tag')
  expect(save).not.toHaveBeenCalled()
  repair()
  await press('Save')
  // The name may be empty, because the sample form refuses only "x". The tag's id is made during
  // the save, so any string will do.
  await waitFor(() => expect(save).toHaveBeenCalledWith({ name: '', tagIds: [expect.any(String)] }))
})

test('above an editor, closing asks only about the form; leaving asks about the form, then the editor', async () => {
  const router = await open(
    <>
      <UnsavedChangesGuard when onSave={async () => true} />
      <Opener />
    </>,
  )
  await act(() => router.navigate('/elsewhere'))
  await screen.findByText('Discard your changes?')
  // Discarding answers only for the form; the editor's guard then asks its own question. "Stay"
  // there cancels the whole move, so the form keeps its text.
  await press('Discard')
  await press('Stay')
  expect(nameField().value).toBe('Anna')

  await userEvent.keyboard('{Escape}')
  await press('Discard')
  expect([isOpen(), screen.queryByRole('alertdialog')]).toEqual([false, null])
  // The way out that was answered must not stand in for the next one.
  await act(() => router.navigate('/elsewhere'))
  // The form is gone, so the editor's question comes up directly. Its `onSave` resolves to true,
  // which lets the move go ahead.
  await press('Save & Leave')
  await waitFor(() => expect(router.state.location.pathname).toBe('/elsewhere'))
})

test('a dialog asks about typed input inside it, but not for a form above it that closes', async () => {
  const onOpenChange = vi.fn()
  await open(
    <Dialog open onOpenChange={onOpenChange}>
      <DialogContent aria-describedby={undefined}>
        <DialogTitle>Large view</DialogTitle>
        <UnsavedChangesGuard when />
        <Opener />
      </DialogContent>
    </Dialog>,
    '',
  )
  // The first Escape closes the untouched form on top. The large view's guard has unsaved input,
  // but it mustn't ask, since its own dialog isn't closing.
  await userEvent.keyboard('{Escape}')
  expect([isOpen(), screen.queryByRole('alertdialog')]).toEqual([false, null])
  await userEvent.keyboard('{Escape}')
  // The second Escape is meant for the large view. Its handler is called only after the question
  // has been answered with "Discard".
  expect(onOpenChange).not.toHaveBeenCalled()
  await press('Discard')
  expect(onOpenChange).toHaveBeenCalledWith(false)
})

describe('a page that is lost', () => {
  const LEFT = 'unfinished:'
  // Reads the browser storage afresh at each call and counts only the entries with this prefix, so
  // other stored keys don't disturb the checks.
  const stored = () => storedKeys().filter((key) => key.startsWith(LEFT))
  // Renders with the current `owner`, so that within one test the page is opened again by the same
  // user.
  const reopen = async (page: ReactElement) => {
    await renderWithServer(owner, page)
    await press('Open')
  }
  let owner = practice().owner

  test.each([false, true])(
    'gives back what was typed, once, for the same client (keepsInput: %s)',
    async (keepsInput) => {
      owner = practice().owner
      const page = <Opener keepsInput={keepsInput} clientId="anna" />
      await reopen(page)
      await userEvent.type(nameField(), 'Anna')
      losePage()

      // Another client's form must start blank and must not use up what was typed for the first.
      // `cleanup` removes it so that only one "Open" button is on the screen next.
      if (!keepsInput) {
        await reopen(<Opener clientId="bob" />)
        expect(nameField().value).toBe('')
        cleanup()
      }
      await reopen(page)
      expect(nameField().value).toBe('Anna')
      await press('Save')
      await waitFor(() => expect(isOpen()).toBe(false))
      // Once saved, nothing may be left in storage, or the next opening would bring the old text
      // back.
      expect(stored()).toEqual([])
    },
  )

  test('gives nothing back that was saved, though the form was rendered once more just before it closed', async () => {
    // The extra render happens after the save and still holds the typed name, so it could store
    // that text again just before closing.
    await open(<Opener form={RereadingForm} />)
    await press('Save')
    await waitFor(() => expect(isOpen()).toBe(false))
    expect(stored()).toEqual([])
  })

  test('gives nothing back that was discarded, or after signing out', async () => {
    owner = practice().owner
    await reopen(<Opener />)
    await userEvent.type(nameField(), 'Anna')
    // The event alone writes the entry while the form stays mounted, so the test can go on to
    // discard the same input and see the entry go.
    window.dispatchEvent(new Event('pagehide'))
    expect(stored()).toHaveLength(1)
    await userEvent.keyboard('{Escape}')
    await press('Discard')
    expect(stored()).toEqual([])

    await press('Open')
    await userEvent.type(nameField(), 'Anna')
    losePage()
    // The input is still stored when the same user signs out from a newly rendered hook. The
    // removal may take a moment, hence the wait.
    const { result } = await renderHookWithServer(owner, useLogOut)
    await act(result.current)
    await waitFor(() => expect(stored()).toEqual([]))
  })
})
