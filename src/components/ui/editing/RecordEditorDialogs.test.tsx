// @vitest-environment jsdom
import { act, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useEffect, useState } from 'react'
import { expect, test, vi } from 'vitest'
import { useOrgId } from '@/hooks/core/useOrgId'
import { type RecordEditor, useRecordEditor } from '@/hooks/editing/useRecordEditor'
import { storedKeys } from '@/lib/core/browserStorage'
import {
  createSectionTemplate,
  deleteSectionTemplate,
  fetchSectionTemplate,
  updateSectionTemplate,
} from '@/lib/workout/sectionTemplates/api'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { RecordEditorDialogs } from './RecordEditorDialogs'

type Note = { name: string; text: string }

/**
 * The latest render's editor, refilled on every render of `Editor`. Read `shown.editor` anew after
 * each `act`; a copy kept from before holds the old state.
 */
const shown = {} as { editor: RecordEditor<Note>; turnTo: (id: string) => void }
/**
 * One mock serves all tests of the file, so a test that asks whether it was called clears it
 * first.
 */
const readListAnew = vi.fn()

/**
 * The shape that the server stores, shared by the editor and by `store`, so both write the same
 * fields.
 */
const bodyOf = ({ name, text }: Note, orgId: string) => ({
  org_id: orgId,
  name,
  instructions_text: text,
  groups_json: [],
  timed_json: null,
})

/** A small editor of section templates, whose resource has revisions. */
interface EditorProps {
  firstId: string | null
  autoSaveDelay?: number
  /** Text that the page before hands over, unsaved. */
  given?: string
}

function Editor({ firstId, autoSaveDelay, given }: EditorProps) {
  const orgId = useOrgId()
  // The id is state and not just the prop, so `turnTo` changes the record while the same editor
  // stays mounted.
  const [id, turnTo] = useState(firstId)
  const editor = useRecordEditor<Note>({
    kind: 'note',
    id,
    blank: () => ({ name: 'New', text: '' }),
    load: async (id) => {
      const { name, instructions_text, revision } = await fetchSectionTemplate(id)
      return { value: { name, text: instructions_text ?? '' }, revision }
    },
    // `fields` comes from the hook and is spread last, so it wins over the body.
    create: (note, fields) => createSectionTemplate({ ...bodyOf(note, orgId), ...fields }),
    update: (id, note, fields) => updateSectionTemplate(id, { ...bodyOf(note, orgId), ...fields }),
    changed: readListAnew,
    undo: { only: 'text' },
    // The text names the work, which lets the tests recognise an offer by the first paragraph of
    // its row.
    nameOf: (note) => note.text,
    autoSaveDelay,
    failed: 'Failed to save note',
  })
  const { set } = editor
  useEffect(() => {
    if (given) set((note) => ({ ...note, text: given }))
  }, [given, set])
  Object.assign(shown, { editor, turnTo })
  return <RecordEditorDialogs editor={editor} />
}

function setUp(autoSaveDelay?: number) {
  const { owner } = practice()
  const all = async (): Promise<{ id: string; instructions_text: string }[]> =>
    (await owner.get(`/section-templates?org_id=${owner.orgId}`)).data
  return {
    // Resolves only once the record has loaded, so what a test types next can't be overtaken by
    // the loading.
    open: async (id: string | null, given?: string) => {
      const editor = <Editor firstId={id} autoSaveDelay={autoSaveDelay} given={given} />
      const page = await renderWithServer(owner, editor, { path: '/' })
      await loaded()
      return page
    },
    texts: async () => (await all()).map((note) => note.instructions_text).toSorted(),
    idOf: async (text: string) => (await all()).find((note) => note.instructions_text === text)!.id,
    /** Stores a template as another tab would. */
    store: async (text: string, id?: string): Promise<string> => {
      // Goes through the owner's client and past the editor, which learns of the change only when
      // it talks to the server. With an id it changes that template, without one it adds a new
      // one.
      const body = bodyOf({ name: text, text }, owner.orgId)
      return (await (id ? owner.patch(`/section-templates/${id}`, body) : owner.post('/section-templates', body))).data
        .id
    },
  }
}

const loaded = () => waitFor(() => expect(shown.editor.isLoading).toBe(false))
const type = (text: string) => act(() => shown.editor.set((note) => ({ ...note, text })))
const textOf = async (id: string | null) => (await fetchSectionTemplate(id ?? '')).instructions_text
const leftWork = () => storedKeys().filter((key) => key.startsWith('unfinished:'))
/**
 * `area` narrows the search to one row, as every offer has buttons with the same names.
 */
const press = async (name: string, area = document.body) =>
  userEvent.click(await within(area).findByRole('button', { name }))
const offered = async () => within(await screen.findByRole('alertdialog')).getAllByRole('listitem')

test('work is in the browser soon after an edit, and goes only when it is saved, discarded or 14 days old', async () => {
  const { open } = setUp()
  for (const text of ['ancient', 'first', 'second']) {
    const count = leftWork().length
    const tab = await open(null)
    // On the first round nothing has been left yet, so no question appears. Later rounds must put
    // it off before they type, and the kept works grow from 1 to 3.
    if (count > 0) await press('Not now')
    type(text)
    await waitFor(() => expect(leftWork()).toHaveLength(count + 1))
    tab.unmount()
    // What a tab remembers of its own work goes with this, so the next `open` behaves like a new
    // tab and is asked instead of getting the work straight back.
    sessionStorage.clear()
  }
  const ancient = leftWork().find((key) => localStorage[key].includes('ancient')) ?? ''
  // 15 × 86,400,000 ms is 15 days, one more than work is kept.
  localStorage[ancient] = JSON.stringify({ ...JSON.parse(localStorage[ancient]), keptAt: Date.now() - 15 * 86_400_000 })

  const tab = await open(null)
  const [second, ...older] = await offered()
  // The newest comes first, and the work of 15 days ago is not offered.
  expect([second, ...older].map((row) => row?.querySelector('p')?.textContent)).toEqual(['second', 'first'])
  await press('Bring back', second)
  expect(shown.editor).toMatchObject({ status: 'unsaved', value: { text: 'second' } })
  await act(shown.editor.save)
  expect(await textOf(shown.editor.id)).toBe('second')
  tab.unmount()

  await open(null)
  expect(await offered()).toHaveLength(1)
  await press('Discard')
  // The list is empty although only "first" was discarded: the expired work has left the storage
  // too and is not merely hidden.
  expect([leftWork(), screen.queryByRole('alertdialog')]).toEqual([[], null])
})

// Each row gives the text typed after the lost answer, whether the page is reloaded before that,
// and the texts the server must hold in the end. The first save does reach the server; only its
// answer is lost. After a reload, "second" therefore stands beside "first", while typing "first"
// again must not make a duplicate.
test.each([
  ['corrects it in the same editor', 'second', false, ['second']],
  ['is another record after a reload', 'second', true, ['first', 'second']],
  ['goes on with it after a reload', 'first', true, ['first']],
])('what is saved after a lost answer %s', async (_, text, isReloaded, stored) => {
  const { open, texts } = setUp()
  const page = await open(null)
  type('first')
  const heardAgain = network.loseAnswer('POST /section-templates')
  await act(shown.editor.save)
  heardAgain()
  if (isReloaded) {
    page.unmount()
    await open(null)
    // The same tab gets its work back without a question, since `sessionStorage` was not cleared.
    expect(shown.editor.value.text).toBe('first')
  }
  type(text)
  await act(shown.editor.save)
  expect([shown.editor.status, await texts()]).toEqual(['saved', stored])
})

test('what came of a lost answer and was worked on since is left alone by another name, also one typed after a refusal', async () => {
  const { open, store, texts, idOf } = setUp()
  const page = await open(null)
  type('first')
  const heardAgain = network.loseAnswer('POST /section-templates')
  await act(shown.editor.save)
  heardAgain()
  page.unmount()
  // Somebody changes the very record that the unanswered save had created, so the editor may no
  // longer write over it.
  await store('worked on', await idOf('first'))
  await open(null)
  act(() => shown.editor.set((note) => ({ ...note, name: 'Edited' })))
  await act(shown.editor.save)
  // The save was refused, and this closes the question without replacing the other version. The
  // next save must then make a record of its own.
  await press('Not now')
  type('second')
  await act(shown.editor.save)
  expect([shown.editor.status, await texts()]).toEqual(['saved', ['second', 'worked on']])
})

test('new work is offered in its own practice alone', async () => {
  const { owner } = practice()
  const { id: otherId } = (await owner.post('/organizations', { name: 'Second' })).data
  for (const [orgId, left] of [
    [owner.orgId, 'of the first'],
    [otherId, 'of the second'],
  ]) {
    sessionStorage.clear()
    // Chooses the practice in which the editor opens. After the loop it still names the second
    // one, so only that one's work may be offered.
    localStorage.setItem('currentOrgId', orgId)
    const tab = await renderWithServer(owner, <Editor firstId={null} />, { path: '/' })
    await loaded()
    type(left)
    // Looks for the text and not for a number of keys, because the work of both practices lies in
    // the same storage.
    await waitFor(() => expect(leftWork().some((key) => localStorage[key].includes(left))).toBe(true))
    tab.unmount()
  }
  sessionStorage.clear()
  await renderWithServer(owner, <Editor firstId={null} />, { path: '/' })
  expect((await offered()).map((row) => row.querySelector('p')?.textContent)).toEqual(['of the second'])
})

test('an editor that opens with something new shows that, and offers what this tab had left unsaved', async () => {
  const { open } = setUp()
  const page = await open(null)
  type('older work')
  page.unmount()
  await open(null, 'just built')
  // This tab would otherwise get its work back by itself, as after a reload. Text that was handed
  // over takes the editor, so the older work becomes an offer.
  expect((await offered()).map((row) => row.querySelector('p')?.textContent)).toEqual(['older work'])
  expect(shown.editor.value.text).toBe('just built')
  // Whichever of the two is in the editor, the other one is kept.
  await press('Bring back')
  expect(shown.editor.value.text).toBe('older work')
  expect(leftWork()).toHaveLength(2)
})

test('work that is discarded on leaving does not come back, and the list shows what came of a lost answer', async () => {
  const { open } = setUp()
  const { router } = await open(null)
  type('never mind')
  // The work must have been written before it is discarded, or the empty list at the end would
  // prove nothing.
  await waitFor(() => expect(leftWork()).toHaveLength(1))
  const heardAgain = network.loseAnswer('POST /section-templates')
  await act(shown.editor.save)
  heardAgain()
  // Only calls from here on count, so the one expected below must come from leaving.
  readListAnew.mockClear()
  await act(() => router.navigate('/elsewhere'))
  await press('Discard')
  await waitFor(() => expect(router.state.location.pathname).toBe('/elsewhere'))
  expect(leftWork()).toEqual([])
  // The unanswered save may have left a record on the server, so the list is read again even
  // though the work was discarded.
  expect(readListAnew).toHaveBeenCalled()
})

test('edits that could not be autosaved come back, and replace a newer version only when the coach says so', async () => {
  const { open, store } = setUp(20)
  const id = await store('old')
  const page = await open(id)
  const reconnect = network.offline()
  type('typed on the train')
  page.unmount()
  // Waits for the attempt to be made while offline. Reconnecting sooner could let it through, and
  // there would be nothing left to bring back.
  await waitFor(() => expect(network.sent('PATCH /section-templates/:id')).toHaveLength(1))
  reconnect()
  await store('theirs', id)

  await open(id)
  await screen.findByText('Changed elsewhere')
  // Until the coach decides, both versions exist: the edits in the editor and the newer text on
  // the server.
  expect([shown.editor.value.text, await textOf(id)]).toEqual(['typed on the train', 'theirs'])
  act(() => screen.getByRole('button', { name: 'Replace with mine' }).click())
  await waitFor(() => expect(shown.editor.status).toBe('saved'))
  expect([await textOf(id), leftWork()]).toEqual(['typed on the train', []])
})

test('turning to another record saves the last edit to the one it belongs to, and leaves no work behind', async () => {
  // The long delay keeps the autosave timer out of the test, so the save seen below must come from
  // turning to the other record.
  const { open, store } = setUp(60_000)
  const [one, other] = [await store('one'), await store('other')]
  await open(one)
  type('one, edited')
  act(() => shown.turnTo(other))
  await loaded()
  expect(shown.editor).toMatchObject({ id: other, status: 'saved', value: { text: 'other' } })
  await waitFor(async () => expect(await textOf(one)).toBe('one, edited'))
  expect([await textOf(other), leftWork()]).toEqual(['other', []])
})

test('a record deleted meanwhile is saved as a new one; naming it by its id then keeps the edits', async () => {
  const { open, store } = setUp()
  const id = await store('old')
  await open(id)
  await deleteSectionTemplate(id)
  type('mine')
  await act(shown.editor.save)
  // The save found no record under the old id and created another, whose id the editor has taken
  // over.
  const made = shown.editor.id ?? ''
  expect([made === id, await textOf(made)]).toEqual([false, 'mine'])
  type('mine, and more')
  // The id is the one the editor already holds, so nothing is loaded and the unsaved text stays.
  act(() => shown.turnTo(made))
  expect(shown.editor).toMatchObject({ isLoading: false, status: 'unsaved', value: { text: 'mine, and more' } })
})

test('undo takes back only the part that it covers', async () => {
  const { open } = setUp()
  await open(null)
  type('typed')
  act(() => shown.editor.set((note) => ({ ...note, name: 'Renamed' })))
  act(shown.editor.history.undo)
  // The rename came last but is no step of the history: undo passes over it, empties the text, and
  // has nothing further to take back.
  expect([shown.editor.value, shown.editor.history.canUndo]).toEqual([{ name: 'Renamed', text: '' }, false])
  act(() => shown.editor.set((note) => ({ ...note, name: 'Again' })))
  // Redo still works after another rename, because an edit outside the covered part doesn't clear
  // it.
  act(shown.editor.history.redo)
  expect(shown.editor.value).toEqual({ name: 'Again', text: 'typed' })
})
