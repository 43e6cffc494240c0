// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import type { TiptapEditorHTMLElement } from '@tiptap/core'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { toast } from '@/hooks/toast'
import RichTextArea, { type RichTextEditorProps } from './RichTextArea'

// Vitest moves this above the imports, so the editor gets the mock as well.
vi.mock('@/hooks/toast', () => ({ toast: { error: vi.fn() } }))

beforeAll(() => {
  // jsdom lays nothing out, and the editor scrolls to its cursor.
  Range.prototype.getClientRects = () => [] as unknown as DOMRectList
  Range.prototype.getBoundingClientRect = () => new DOMRect()
})
afterEach(cleanup)

/**
 * `reload` renders the same field with another value, as a parent does. `area` and `editor` are
 * functions, so they look up the current element at each use.
 */
function open(value: string, props: Partial<RichTextEditorProps> = {}) {
  const onChange = vi.fn()
  const show = (text: string) => <RichTextArea value={text} onChange={onChange} {...props} />
  const { rerender } = render(show(value))
  // Tiptap hangs the editor on its element, which lets a test reach it without a prop.
  const area = () => screen.getByRole('textbox') as TiptapEditorHTMLElement
  return { area, onChange, editor: () => area().editor!, reload: (text: string) => rerender(show(text)) }
}

/**
 * Gives null for a missing button, so absence can be checked too.
 */
const button = (name: string) => screen.queryByRole<HTMLButtonElement>('button', { name })

it('loads what it wrote without changing it, and drops everything else', () => {
  const own =
    '<h2 style="text-align: center;">Plan</h2><p><span style="color: rgb(37, 99, 235);"><strong>Eat</strong></span></p><ul><li><p>Oats</p></li></ul>'
  // Written exactly as the editor writes it, such as the colour as rgb, because the texts are
  // compared as strings.
  const field = open(own)
  expect(field.editor().getHTML()).toBe(own)
  expect(field.onChange).not.toHaveBeenCalled()
  expect(button('Undo')?.disabled).toBe(true)
  cleanup()

  const foreign = open('<p>a<script>b</script><a href="https://x.test">c</a></p><img src="data:image/png;base64,xx">')
  // The script goes with its content, the link leaves its text, and the embedded picture is
  // dropped.
  expect(foreign.editor().getHTML()).toBe('<p>ac</p>')
})

it('reports an emptied document as the empty text', () => {
  const { editor, onChange } = open('<p>a</p>')
  // The `true` makes the editor report the change. Its own HTML would still hold an empty
  // paragraph.
  act(() => void editor().commands.clearContent(true))
  expect(onChange).toHaveBeenLastCalledWith('')
})

it('takes a value from outside, but never while someone types', () => {
  const { area, editor, reload } = open('<p>a</p>')
  reload('plain\nlines')
  expect(editor().getHTML()).toBe('<p>plain</p><p>lines</p>')
  // Undo must not bring back the value that was replaced from outside.
  expect(button('Undo')?.disabled).toBe(true)

  act(() => area().focus())
  reload('<p>from outside</p>')
  // With the focus in the text, the new value is not taken.
  expect(editor().getText()).toContain('plain')
})

it('offers pictures only where they can be stored, and says why one was not', async () => {
  open('', { compact: true })
  expect([button('Insert Image'), button('Heading 1'), button('Align Left')]).toEqual([null, null, null])
  cleanup()

  // One answer for each of the three presses: a message meant for people is shown as it is, the
  // TypeError of a failed fetch gives way to a general text, and the last one succeeds.
  const uploadImage = vi
    .fn()
    .mockRejectedValueOnce(new Error('Image too large (max 10MB)'))
    .mockRejectedValueOnce(new TypeError('Failed to fetch'))
    .mockResolvedValue('/a.png')
  // Stands for a user who picks a file at once, since jsdom has no file chooser. `files` can't be
  // assigned a plain array, so it is defined on the element itself.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    Object.defineProperty(this, 'files', { value: [new File(['x'], 'a.png')] })
    this.dispatchEvent(new Event('change'))
  })
  const { editor } = open('', { uploadImage })
  await userEvent.click(button('Insert Image')!)
  expect(toast.error).toHaveBeenCalledWith('Image too large (max 10MB)')
  await userEvent.click(button('Insert Image')!)
  const description = 'Check the connection and try again.'
  expect(toast.error).toHaveBeenLastCalledWith('Failed to upload image', { description })
  await userEvent.click(button('Insert Image')!)
  expect(editor().getHTML()).toContain('<img src="/a.png">')
})

it('an emoji can be chosen with the keyboard alone', async () => {
  const { onChange } = open('')
  // With the focus on the button the picker counts as opened by keyboard and takes the focus into
  // its list.
  button('Emoji')!.focus()
  await userEvent.keyboard('{Enter}{Tab}{Enter}')
  expect(onChange).toHaveBeenLastCalledWith('<p>😄</p>')
})
