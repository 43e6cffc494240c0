// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { flushRecord, savesSettled } from '@/lib/base/saveChain'
import { toast } from '../toast'
import { holdSaves } from './pendingText'
import { useSaveChain } from './useSaveChain'

// Vitest hoists this above the imports, so the hook under test gets the same mocked toasts that
// the tests inspect.
vi.mock('../toast', () => ({ toast: { success: vi.fn(), error: vi.fn(), info: vi.fn(), dismiss: vi.fn() } }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  // Unmounting closes the save chains, so it comes while the fake clock is still in place.
  cleanup()
  vi.useRealTimers()
  vi.clearAllMocks()
})

/** A server that takes 100 ms for a request and writes down what reached it. */
function fakeServer() {
  const server = { stored: [] as string[], underWay: 0, mostUnderWay: 0, isDown: false, save }
  async function save(text: string) {
    server.underWay += 1
    // The high-water mark of simultaneous requests: 1 at the end proves that no two overlapped.
    server.mostUnderWay = Math.max(server.mostUnderWay, server.underWay)
    await new Promise((done) => setTimeout(done, 100))
    server.underWay -= 1
    // Read after the 100 ms, so what counts is whether the server is down when the request ends,
    // not when it starts.
    if (server.isDown) throw new Error('offline')
    server.stored.push(text)
  }
  return server
}

function openEditor(save: (text: string) => Promise<unknown>, settings: { id?: string; autoSaveDelay?: number } = {}) {
  const hook = renderHook(
    ({ id, autoSaveDelay }) => {
      const [text, setText] = useState('')
      const saving = useSaveChain({ value: text, recordKey: id, save, autoSaveDelay, failed: 'Failed to save note' })
      return { text, setText, saving }
    },
    { initialProps: settings },
  )
  return {
    ...hook,
    // Each render returns new controls, so they are read at the moment of use; a copy kept from
    // earlier could be stale.
    now: () => hook.result.current,
    status: () => hook.result.current.saving.status,
    // Text and stored state are set in one `act`, so the loaded text never counts as an edit.
    load: (text: string) =>
      act(() => {
        hook.result.current.setText(text)
        hook.result.current.saving.loaded(text)
      }),
    type: (text: string) => act(() => hook.result.current.setText(text)),
  }
}

/**
 * The async variant also lets promises settle between timers, which the chained saves need to move
 * on.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

it('saves after a pause, and what was typed during the save is not marked as saved', async () => {
  const server = fakeServer()
  const editor = openEditor(server.save, { id: 'note:1', autoSaveDelay: 1500 })
  editor.load('old')
  await pass(5000)
  expect([editor.status(), server.stored]).toEqual(['saved', []])

  editor.type('a')
  await pass(1400)
  editor.type('ab')
  await pass(1400)
  // 2800 ms after 'a' but only 1400 after 'ab': each edit starts the 1500 ms anew, so nothing has
  // been sent.
  expect([editor.status(), server.underWay]).toEqual(['unsaved', 0])
  // Now 1550 ms after 'ab': its request left at 1500 and is under way until 1600.
  await pass(150)
  expect(editor.status()).toBe('saving')
  editor.type('abc')
  expect(editor.status()).toBe('saving')
  await pass(100)
  expect([editor.status(), server.stored]).toEqual(['unsaved', ['ab']])
  await pass(1600)
  expect([editor.status(), server.stored]).toEqual(['saved', ['ab', 'abc']])
})

it('saves nothing before a load has succeeded', async () => {
  const server = fakeServer()
  const editor = openEditor(server.save, { id: 'note:1', autoSaveDelay: 1500 })
  editor.type('typed into an editor that never loaded')
  await pass(5000)
  expect(await editor.now().saving.save()).toBe(false)
  editor.unmount()
  await pass(5000)
  expect(server.stored).toEqual([])
})

it('keeps what could not be saved, says so, and tries again with the newest state', async () => {
  const server = fakeServer()
  const editor = openEditor(server.save, { id: 'note:1', autoSaveDelay: 1500 })
  editor.load('')
  server.isDown = true
  editor.type('a')
  // 1500 ms of delay and 100 ms of request: the first try has just failed, and the next isn't due
  // yet.
  await pass(1600)
  expect(editor.status()).toBe('unsaved')
  expect(toast.error).toHaveBeenCalledWith('Failed to save note', { id: 'save:note:1' })
  // The lost request may have arrived: going back to the loaded text doesn't make it saved.
  editor.type('')
  expect(editor.status()).toBe('unsaved')
  editor.type('ab')
  server.isDown = false
  // `load` has already dismissed this toast id, so without clearing the mock the last expectation
  // would hold even if the save dismissed nothing.
  vi.mocked(toast.dismiss).mockClear()
  await pass(1600)
  expect([editor.status(), server.stored]).toEqual(['saved', ['ab']])
  expect(toast.dismiss).toHaveBeenCalledWith('save:note:1')
})

it('sends the last edit of a closed editor after the save under way, and the next editor waits for both', async () => {
  const server = fakeServer()
  const editor = openEditor(server.save, { id: 'note:1', autoSaveDelay: 1500 })
  editor.load('')
  editor.type('first')
  await pass(1550)
  editor.type('last')
  editor.unmount()
  // The copy is taken the moment the promise resolves, so it shows what a reopened editor would
  // find, not what arrives later.
  const reopened = savesSettled('note:1').then(() => [...server.stored])
  // 'first' needs another 50 ms and 'last' 100. This stays far below the 1500 ms delay, so it is
  // the closing that sends 'last'.
  await pass(500)
  expect(await reopened).toEqual(['first', 'last'])
  expect(server.mostUnderWay).toBe(1)
})

it('offers to try again when the last edit of a closed editor could not be sent', async () => {
  const server = fakeServer()
  const editor = openEditor(server.save, { id: 'note:1', autoSaveDelay: 1500 })
  editor.load('')
  editor.type('last')
  server.isDown = true
  editor.unmount()
  await pass(10_000)
  expect(toast.error).toHaveBeenCalledTimes(1)
  server.isDown = false
  // Presses the toast's button: its action is in the second argument of the latest `toast.error`
  // call, and its `onClick` flushes the chain of the closed editor.
  vi.mocked(toast.error).mock.lastCall?.[1]?.action?.onClick()
  await pass(100)
  expect(server.stored).toEqual(['last'])
})

it('another screen can have the last edits stored first', async () => {
  const server = fakeServer()
  const editor = openEditor(server.save, { id: 'note:1', autoSaveDelay: 1500 })
  editor.load('')
  editor.type('a')
  const flushed = flushRecord('note:1').then(() => [...server.stored])
  // Halfway through the request for 'a', so 'ab' is typed while the flush is running and has to be
  // taken along by it.
  await pass(50)
  editor.type('ab')
  await pass(200)
  expect(await flushed).toEqual(['a', 'ab'])
  // No editor is open under this key: the call must resolve instead of waiting for one.
  await flushRecord('note:2')
})

it('turning to another record sends the last edits to the one they belong to', async () => {
  const stored: string[] = []
  const { result, rerender } = renderHook(
    ({ id }) => {
      const [text, setText] = useState('')
      // Each render's `save` closes over its own `id`, so an edit sent with the wrong one would
      // show up as 'b: edited'.
      const save = async (value: string) => void stored.push(`${id}: ${value}`)
      return { setText, saving: useSaveChain({ value: text, recordKey: id, save, autoSaveDelay: 1500, failed: '' }) }
    },
    { initialProps: { id: 'a' } },
  )
  act(() => result.current.saving.loaded(''))
  act(() => result.current.setText('edited'))
  rerender({ id: 'b' })
  // The text is still 'edited' under 'b', but nothing was loaded for that record, so its chain
  // must send nothing even after the delay.
  await pass(5000)
  expect(stored).toEqual(['a: edited'])
  expect(result.current.saving.isDirty()).toBe(false)
})

it('creates a new record once, however often and quickly it is saved', async () => {
  const requests: string[] = []
  const { result } = renderHook(() => {
    const [id, setId] = useState<string>()
    const [text, setText] = useState('')
    const save = async (value: string) => {
      requests.push(`${id ? `update ${id}` : 'create'}: ${value}`)
      await new Promise((done) => setTimeout(done, 100))
      return id ?? 'n1'
    }
    // The hook calls this inside `flushSync`, so the id is rendered before the next save starts;
    // otherwise 'ab' would be sent as a second 'create'.
    const onSaved = (_: string, savedId: string) => setId(savedId)
    return { setText, saving: useSaveChain({ value: text, recordKey: id, save, onSaved, failed: '' }) }
  })
  act(() => result.current.saving.loaded(''))
  await act(async () => {
    // Set and saved in one breath, as by a dialog that asks for the name first.
    result.current.setText('a')
    const first = result.current.saving.save()
    // Nothing has changed since the first call, so this one must share its request and its result.
    const again = result.current.saving.save()
    result.current.setText('ab')
    const left = result.current.saving.flush()
    await vi.advanceTimersByTimeAsync(300)
    expect(await Promise.all([first, again, left])).toEqual([true, true, true])
  })
  expect(requests).toEqual(['create: a', 'update n1: ab'])
})

it('an editor without autosave sends only when asked, and the browser asks before closing it', async () => {
  const server = fakeServer()
  const editor = openEditor(server.save, { id: 'note:1' })
  // `dispatchEvent` returns false when a listener has called `preventDefault`, which is how a page
  // makes the browser ask.
  const isAskedOnClosing = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
  editor.load('')
  expect(isAskedOnClosing()).toBe(false)
  editor.type('a')
  await pass(60_000)
  expect([editor.status(), editor.now().saving.isDirty(), isAskedOnClosing()]).toEqual(['unsaved', true, true])
  editor.unmount()
  await pass(60_000)
  expect(server.stored).toEqual([])
})

it('stores the rest where a tag or file has failed, and then lets nobody leave as if all were stored', async () => {
  const server = fakeServer()
  const editor = openEditor(server.save, { id: 'note:1' })
  editor.load('old')
  editor.type('Drink more')
  const upload = Promise.reject(new Error('offline'))
  // Registers the failing upload as pending, so `flush` waits for it, still sends the text, and
  // then answers false.
  holdSaves(upload)
  const saved = editor.now().saving.flush()
  await pass(200)
  expect([await saved, server.stored]).toEqual([false, ['Drink more']])
  // The failed upload is held against one flush only: with nothing pending and the text stored,
  // the next one answers true.
  expect(await editor.now().saving.flush()).toBe(true)
})
