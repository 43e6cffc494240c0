// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { Sort } from '@/hooks/useTableSort'
import { InlineRenameInput } from '../InlineRenameInput'
import { ItemActionsMenu } from '../ItemActions'
import { NumberStepper } from '../NumberStepper'
import { PickerPopover } from '../PickerPopover'
import { SectionPicker } from '../SectionPicker'
import { applySortChoice } from '../sortChoice'
import { BottomSheet } from './BottomSheet'
import { CardList } from './CardList'
import { ChoiceSheet } from './ChoiceSheet'
import { FiltersChip, FiltersSheet } from './FiltersSheet'
import { MobileListToolbar } from './MobileListToolbar'
import { PhoneTabs } from './PhoneTabs'
import { keepKeyboardOpen } from './phoneKeyboard'
import { SortSheet } from './SortSheet'

// Queries on screen search the whole body, so what one test rendered must be gone before the next
// one looks.
afterEach(cleanup)

/**
 * getByRole throws unless exactly one element that is visible to screen readers matches, so each
 * press also checks that its target can be reached. A string must match the whole name, a pattern
 * only a part. Await the result, or the next line runs before the click.
 */
const press = (name: string | RegExp, role = 'button') => userEvent.click(screen.getByRole(role, { name }))
const items = (count: number) =>
  ['Day', 'Week', 'Month', 'Year'].slice(0, count).map((label) => ({ value: label, label }))

/**
 * Stands for a page that holds its own selection. The chip's count is given apart from the
 * sections, so the 7 and the sheet's own sum can be told apart.
 */
function Filters({ onClear }: { onClear: () => void }) {
  const [selected, setSelected] = useState(['Day', 'Week'])
  const toggle = (value: string) =>
    setSelected((known) => (known.includes(value) ? known.filter((one) => one !== value) : [...known, value]))
  // Span has no onClear and can be emptied only through onToggle. Tag has a selected value but no
  // options: it counts as active and shows no checkbox. At first that makes 2 + 1 = 3 active.
  const sections = [
    { id: 'span', label: 'Span', options: items(3), selected, onToggle: toggle },
    { id: 'tag', label: 'Tag', options: [], selected: ['old'], onToggle: () => {}, onClear },
  ]
  return (
    <>
      <FiltersChip count={7} />
      <FiltersSheet open onOpenChange={() => {}} sections={sections} />
    </>
  )
}

/**
 * Takes the field away as soon as it ends, as a real parent does. Every end is passed on, so a
 * second one, such as a blur while the field is removed, would show up in the list of the test.
 */
function NameField({ onEnd }: { onEnd: (how: string) => void }) {
  const [isOpen, setIsOpen] = useState(true)
  const end = (how: string) => {
    onEnd(how)
    setIsOpen(false)
  }
  if (!isOpen) return null
  return <InlineRenameInput value="Upper" onCommit={(name) => end(`commit ${name}`)} onCancel={() => end('cancel')} />
}

describe('BottomSheet', () => {
  it('closes by a pull of more than 60 px that began on its header', () => {
    const onOpenChange = vi.fn()
    render(
      <BottomSheet open onOpenChange={onOpenChange} title="Goal">
        Body
      </BottomSheet>,
    )
    const header = screen.getByText('Goal')
    // The distance is the release minus the press at 100. The release lands on the body, because a
    // finger may have left the header by then.
    const pull = (to: number, end = 'pointerUp' as 'pointerUp' | 'pointerCancel') => {
      fireEvent.pointerDown(header, { clientY: 100 })
      fireEvent[end](document.body, { clientY: to })
    }
    // 160 - 100 is exactly 60 and not enough, 20 is a pull upwards, and a cancelled pointer counts
    // for nothing however far it went.
    pull(160)
    pull(20)
    pull(200, 'pointerCancel')
    // A release without a press on the header: the start of the cancelled pull must be forgotten,
    // or this would count as 200 px.
    fireEvent.pointerUp(document.body, { clientY: 300 })
    expect(onOpenChange).not.toHaveBeenCalled()
    // 61 px, the first whole number beyond the limit.
    pull(161)
    expect(onOpenChange).toHaveBeenCalledExactlyOnceWith(false)
  })

  it('raises the keyboard only when asked to, and only for a search', () => {
    const fields = (
      <>
        <input aria-label="Name" />
        <input placeholder="Search clients" />
      </>
    )
    const { rerender } = render(
      <BottomSheet open onOpenChange={() => {}}>
        {fields}
      </BottomSheet>,
    )
    // With no field focused the sheet itself holds the focus, so no keyboard comes up. Without a
    // title it goes by the name "Sheet".
    expect(document.activeElement).toBe(screen.getByRole('dialog', { name: 'Sheet' }))
    // The new key mounts the sheet again, so that this counts as an opening of its own.
    rerender(
      <BottomSheet key="2" open autoFocusSearch onOpenChange={() => {}}>
        {fields}
      </BottomSheet>,
    )
    // The search is the second field, so taking the first one would fail here.
    expect(document.activeElement).toBe(screen.getByPlaceholderText('Search clients'))
  })
})

describe('the back gesture of a phone', () => {
  // In the order they were made, so the last one belongs to what opened last.
  const watchers: { onclose?: () => void }[] = []
  // Calls the handler directly, outside React's own events, hence the act.
  const goBack = () => act(() => watchers.at(-1)?.onclose?.())

  beforeEach(() => {
    watchers.length = 0
    vi.stubGlobal(
      'CloseWatcher',
      class {
        onclose?: () => void
        constructor() {
          watchers.push(this)
        }
        destroy() {}
      },
    )
  })
  // Also takes back the matchMedia that the last test here sets.
  afterEach(() => vi.unstubAllGlobals())

  it('closes the upper one of two sheets', () => {
    // The mocks never change `open`, so both sheets stay on screen whatever they are asked.
    const [closeLower, closeUpper] = [vi.fn(), vi.fn()]
    render(
      <>
        <BottomSheet open onOpenChange={closeLower} title="Exercise" />
        <BottomSheet open onOpenChange={closeUpper} title="Replace exercise" />
      </>,
    )
    goBack()
    expect(closeUpper).toHaveBeenCalledExactlyOnceWith(false)
    // It stayed open, as a form with changes does, and hears the next gesture too.
    goBack()
    expect(closeUpper).toHaveBeenCalledTimes(2)
    expect(closeLower).not.toHaveBeenCalled()
  })

  // The gesture goes through the same handler as the Escape key, so a form that refuses one
  // refuses the other as well.
  it('leaves open what refuses Escape to keep a draft', () => {
    const close = vi.fn()
    const keepDraft = vi.fn((event: Event) => event.preventDefault())
    render(<BottomSheet open onOpenChange={close} onEscapeKeyDown={keepDraft} />)
    goBack()
    expect(close).not.toHaveBeenCalled()
    // Handlers ask where the key was pressed.
    expect(keepDraft.mock.calls[0]![0].target).toBeInstanceOf(Element)
  })

  it('closes a picker that fills the screen', () => {
    // Every media query matches, which gives the picker its full-screen form. The EventTarget is
    // there for code that listens for changes of the query.
    vi.stubGlobal('matchMedia', () => Object.assign(new EventTarget(), { matches: true }))
    const close = vi.fn()
    render(
      <PickerPopover open onOpenChange={close} title="Exercise" trigger={<button type="button">Choose</button>}>
        Squat
      </PickerPopover>,
    )
    goBack()
    expect(close).toHaveBeenCalledExactlyOnceWith(false)
  })
})

it('a choice sheet closes first and reports also the current choice; a section picker reports only a new one', async () => {
  const calls: unknown[] = []
  // Both handlers write into one list, so that it shows their order too.
  const note = (value: unknown) => calls.push(value)
  const { unmount } = render(<ChoiceSheet open onOpenChange={note} options={items(2)} value="Day" onChange={note} />)
  await press('Day', 'radio')
  // Closing comes before the choice, and "Day" is reported although it was chosen already. The
  // splice empties the list for the second half.
  expect(calls.splice(0)).toEqual([false, 'Day'])
  unmount()

  // A value that no item has: the button falls back to the first label, but no radio is checked.
  // Choosing Day is then a real change and is reported.
  render(<SectionPicker items={items(4)} value="gone" onChange={note} />)
  await press('Section: Day. Change section')
  expect(screen.queryByRole('radio', { checked: true })).toBeNull()
  await press('Day', 'radio')
  cleanup()
  render(<SectionPicker items={items(4)} value="Day" onChange={note} />)
  await press('Section: Day. Change section')
  await press('Day', 'radio')
  // One entry from the first picker. The second one had Day already and added nothing.
  expect(calls).toEqual(['Day'])
})

it('up to three sections stand side by side, four go into a sheet', async () => {
  const onChange = vi.fn()
  const { rerender } = render(<PhoneTabs items={items(3)} value="Day" onChange={onChange} />)
  await press('Day', 'tab')
  // Pressing the tab that is already selected reports nothing.
  expect(onChange).not.toHaveBeenCalled()
  await press('Week', 'tab')
  expect(onChange).toHaveBeenCalledExactlyOnceWith('Week')
  // The same component changes its form when the number of items grows from three to four.
  rerender(<PhoneTabs items={items(4)} value="Day" onChange={onChange} />)
  expect(screen.queryByRole('tab')).toBeNull()
  expect(screen.getByRole('button', { name: /Change section/ })).toBeTruthy()
})

it('filters: a tick leaves the sheet open, "Clear all" clears each section its own way', async () => {
  const cleared = vi.fn()
  render(<Filters onClear={cleared} />)
  // An open sheet hides the rest of the page from screen readers, so the chip is found only with
  // `hidden`.
  expect(screen.getByRole('button', { name: 'Filters, 7 active', hidden: true })).toBeTruthy()
  await press('Month', 'checkbox')
  // Day, Week and Month make three, and Tag's "old" is the fourth.
  expect(screen.getByText('4 active')).toBeTruthy()
  await press('Clear all')
  expect(screen.queryAllByRole('checkbox', { checked: true })).toEqual([])
  // Once for the whole section, not once for each value.
  expect(cleared).toHaveBeenCalledOnce()
})

it('the toolbar opens the page’s own filters when it brings none for the sheet', async () => {
  const onFiltersClick = vi.fn()
  render(<MobileListToolbar onFiltersClick={onFiltersClick} filterCount={2} />)
  await press('Filters, 2 active')
  expect(onFiltersClick).toHaveBeenCalledOnce()
  expect(screen.queryByRole('dialog')).toBeNull()
})

describe('sorting', () => {
  const options = [
    { value: 'name', label: 'Name' },
    { value: 'created', label: 'Created' },
  ]
  // Choosing a direction while unsorted takes the first option as the column. Choosing a column
  // while unsorted starts ascending, whatever `dir` says; only a column that replaces another one
  // keeps the direction.
  it.each([
    ['Descending, unsorted before', { value: '', dir: 'asc' as const }, /Descending/, ['name', 'desc']],
    ['a column, unsorted before', { value: '', dir: 'desc' as const }, 'Created', ['created', 'asc']],
    ['another column keeps the order', { value: 'name', dir: 'desc' as const }, 'Created', ['created', 'desc']],
  ])('%s', async (_, now, choice, expected) => {
    const onChange = vi.fn()
    render(<SortSheet open onOpenChange={() => {}} sort={{ options, ...now, onChange }} />)
    await press(choice, 'radio')
    expect(onChange).toHaveBeenCalledExactlyOnceWith(...expected)
  })

  it('reaches every order by toggling, without a toggle too many', () => {
    const states: Sort[] = [
      { key: 'name', dir: 'asc' },
      { key: 'name', dir: 'desc' },
      { key: 'created', dir: 'desc' },
      { key: '', dir: 'asc' },
    ]
    for (const start of states) {
      // Unsorted is a start but no target, since a choice names a column: four starts and three
      // targets.
      for (const target of states.filter((state) => state.key)) {
        let sort = start
        // Goes round as a table header does: ascending, descending, unsorted. From name ascending
        // to created descending takes two toggles, from name descending to name ascending also
        // two, by way of unsorted.
        const toggle = vi.fn((key: string) => {
          if (sort.key !== key) sort = { key, dir: 'asc' }
          else sort = sort.dir === 'asc' ? { key, dir: 'desc' } : { key: '', dir: 'asc' }
        })
        // `start` stays as it was while `sort` moves on, so the number of toggles must be worked
        // out from the start alone.
        applySortChoice(toggle, start, target)
        expect(sort).toEqual(target)
        // Both come from the same array, so comparing the objects themselves is enough.
        if (start === target) expect(toggle).not.toHaveBeenCalled()
      }
    }
  })
})

// React passes a click up the component tree even out of a portal, so a press in the sheet would
// reach the card's onClick if nothing stopped it.
it('an item’s actions never open the item around them', async () => {
  const onOpen = vi.fn()
  const onRename = vi.fn()
  render(
    // biome-ignore lint/a11y: stands for a card that opens on a click
    <div onClick={onOpen}>
      <ItemActionsMenu
        itemName="Upper body"
        actions={[
          { label: 'Rename', onClick: onRename },
          { label: 'Delete', disabled: true, onClick: onRename },
        ]}
      />
      <ItemActionsMenu itemName="Nothing" actions={[]} />
    </div>,
  )
  expect(screen.queryByRole('button', { name: 'Actions for Nothing' })).toBeNull()
  await press('Actions for Upper body')
  expect(within(screen.getByRole('dialog')).getByRole('button', { name: 'Delete' })).toHaveProperty('disabled', true)
  await press('Rename')
  expect(onRename).toHaveBeenCalledOnce()
  expect(onOpen).not.toHaveBeenCalled()
  expect(screen.queryByRole('dialog')).toBeNull()
})

// Children that render nothing, such as the result of a false condition, must not count as rows.
it('a card list without a row says so', () => {
  render(
    <CardList>
      {null}
      {false}
    </CardList>,
  )
  expect(screen.getByText('Nothing here.')).toBeTruthy()
})

it('a stepper counts from the placeholder and stays within its bounds', async () => {
  const onChange = vi.fn()
  const { rerender } = render(<NumberStepper placeholder={3} onChange={onChange} label="sets" />)
  await press('Increase sets')
  rerender(<NumberStepper value={0.2} step={0.1} onChange={onChange} label="sets" />)
  await press('Increase sets')
  rerender(<NumberStepper value={98} step={5} onChange={onChange} label="sets" />)
  await press('Increase sets')
  // 3 + 1 counts from the placeholder. 0.2 + 0.1 is 0.30000000000000004 in floating point and must
  // come out as 0.3. 98 + 5 would be 103 and stops at 99.
  expect(onChange.mock.calls).toEqual([[4], [0.3], [99]])
  rerender(<NumberStepper value={0} onChange={onChange} label="sets" />)
  expect(screen.getByRole('button', { name: 'Decrease sets' })).toHaveProperty('disabled', true)
})

// Typing replaces "Upper" and a single Backspace empties it, so the field must start with its
// whole text selected. Spaces around a name are cut off, and each case allows exactly one end.
it.each([
  ['Enter takes a new name, once', ' Lower {Enter}', ['commit Lower']],
  ['Escape takes none', 'Lower{Escape}', ['cancel']],
  ['leaving takes a new name', 'Lower{Tab}', ['commit Lower']],
  ['an empty name is none', '{Backspace}{Enter}', ['cancel']],
  ['an unchanged name is none', 'Upper{Tab}', ['cancel']],
])('renaming in place: %s', async (_, keys, expected) => {
  const ends: string[] = []
  render(<NameField onEnd={(how) => ends.push(how)} />)
  // Keys go to whatever has the focus, so this also needs the field to take it when it appears.
  await userEvent.keyboard(keys)
  expect(ends).toEqual(expected)
})

it('Escape in a name being changed gives up the name, not the sheet around it', async () => {
  const [close, commit, cancel] = [vi.fn(), vi.fn(), vi.fn()]
  render(
    <BottomSheet open onOpenChange={close}>
      <InlineRenameInput value="Upper" onCommit={commit} onCancel={cancel} />
    </BottomSheet>,
  )
  await userEvent.type(screen.getByRole('textbox'), 'Lower{Escape}')
  // In the order close, commit, cancel. The key press bubbles from the field to the sheet, which
  // must leave it alone.
  expect([close, commit, cancel].map((handler) => handler.mock.calls.length)).toEqual([0, 0, 1])
})

it('a text that may have lines keeps them, and gets more', async () => {
  const commit = vi.fn()
  render(<InlineRenameInput hasLines value={'40 kg x 10\n60 kg x 5'} onCommit={commit} onCancel={vi.fn()} />)
  const field = screen.getByRole<HTMLTextAreaElement>('textbox')
  // Shift+Enter begins a new line and Enter alone commits. The cursor is set behind the old text,
  // so that the new line is appended.
  await userEvent.type(field, '{Shift>}{Enter}{/Shift}80 kg x 3{Enter}', { initialSelectionStart: field.value.length })
  expect(commit).toHaveBeenCalledExactlyOnceWith('40 kg x 10\n60 kg x 5\n80 kg x 3', '40 kg x 10\n60 kg x 5')
})

it('one hidden field holds the keyboard, for a moment', () => {
  // Must come before the calls, so that the timer that removes the field is a fake one.
  vi.useFakeTimers()
  keepKeyboardOpen()
  keepKeyboardOpen()
  expect(document.querySelectorAll('input[aria-hidden]')).toHaveLength(1)
  act(() => vi.advanceTimersByTime(1500))
  expect(document.querySelectorAll('input[aria-hidden]')).toHaveLength(0)
  vi.useRealTimers()
})
