// @vitest-environment jsdom
import { readFileSync } from 'node:fs'
import { fireEvent, screen } from '@testing-library/react'
import type { ComponentType } from 'react'
import { expect, test } from 'vitest'
import { readStored, storedKeys } from '@/lib/core/browserStorage'
import { practice, renderWithServer } from '@/testing/renderWithServer'

type Props = Record<string, unknown>

/**
 * Stands in for the handlers that a dialog calls to close itself. Since it leaves `open` at true,
 * a dialog stays mounted until the test unmounts it.
 */
const nothing = () => {}
const words = { icon: null, title: 'Save', nameExample: '', text: 'Text', textExample: '', tags: 'Tags', addTags: '' }
const program = { name: '', description: '', imageUrl: null, tagIds: [] }

/** What dialogs need besides the client and the organisation. */
const PROPS: Record<string, Props> = {
  PostSlotDialog: { ideas: [] },
  EditProgramPhaseDialog: { phase: { id: 'p', name: '', durationWeeks: 4 } },
  EditPhaseDialog: { phase: { id: 'p', start_date: '2026-01-01', planned_weeks: 4, status: 'active' } },
  SaveAsTemplateDialog: { initialName: '' },
  RenameContentDialog: { item: { type: 'folder', id: 'f', name: '' } },
  HabitsEditor: { existingHabitKeys: [] },
  GroupSettingsDialog: { group: { id: 'g', name: '', type: 'community' } },
  SmartBuilderModal: { client: null, recipes: [], foods: [] },
  ProgramDetailsDialog: { editor: { id: 'p', program, nameError: null } },
  SaveTemplateDialog: { words: { ...words, tagCategory: 'workout' } },
}

/** Dialogs into which nothing is typed, or only numbers that stand beside a choice. */
const WITHOUT_WORDS = [
  'AddMembersDialog',
  'AddMetricEntryDialog',
  'AddRecipeDialog',
  'AssignContentDialog',
  'CalendarFillDialog',
  'CalendarRunModeDialog',
  'ClearCalendarDialog',
  'DeleteContentDialog',
  'EditPermissionsDialog',
  'PhotoPosePicker',
  'RotateWorkoutsDialog',
  'RunModeDialog',
  'SetActivePhaseDialog',
]

/** Dialogs that this test doesn't reach: they open from a button, or on a day of a calendar. */
const REACHED_OTHERWISE = ['AccountActions', 'AddActivityDialog', 'LibraryItemMenu', 'TaxFilingChip']

/** What goes with the page, and why. */
const LOST: Record<string, string> = {
  'Password (optional)': 'A secret is not written into the browser.',
  'Or paste an image URL': 'It is pasted once more sooner than found here.',
}

/**
 * Without `eager`, each value is a function that imports its module, so a component is loaded only
 * by the test that calls it.
 */
const modules = import.meta.glob<Props>('/src/components/**/*.tsx')
/**
 * A file counts when its source text contains `<FormDialog`. The keys start with a slash, so the
 * dot in front makes them relative to the working directory, which must be the project root.
 */
const files = Object.keys(modules).filter(
  (file) => !/(\.test|\/ui\/FormDialog)\.tsx$/.test(file) && readFileSync(`.${file}`, 'utf8').includes('<FormDialog'),
)
const isSkipped = (name: string) => WITHOUT_WORDS.includes(name) || REACHED_OTHERWISE.includes(name)

/**
 * `:is()` holds the list together, so that the `:not()` added to it below applies to every kind of
 * field and not to `textarea` alone.
 */
const FIELDS = ':is(input:not([type]), input[type=text], input[type=email], input[type=tel], input[type=url], textarea)'
/**
 * `||` and not `??`: an empty label or placeholder also falls through to the next source.
 */
const nameOf = (field: HTMLInputElement) => field.labels?.[0]?.textContent || field.ariaLabel || field.placeholder

// If the search found nothing, `test.each` would have no cases and nothing would fail.
test('the list is complete', () => expect(files.length).toBeGreaterThan(70))

test.each(files)('what is typed is in the browser when the page is dropped: %s', async (file) => {
  // Keeps exports named like components, and `default`. A constant such as `CLOSE_CLASS` drops out
  // because its second letter is a capital.
  const exported = Object.entries(await modules[file]!()).filter(([name]) => /^[A-Z][a-z]|default/.test(name))
  for (const [name, Dialog] of exported.filter(([name]) => !isSkipped(name)) as [string, ComponentType<Props>][]) {
    const { owner, anna, orgId } = practice()
    const subject = { clientId: anna.id, orgId, client: anna, clients: [anna], groupId: 'g' }
    const lists = { members: [], rules: [], codes: [], offers: [], pillars: [] }
    // The dialog's own entry comes last and wins: `SmartBuilderModal` gets `client: null` instead
    // of Anna. A name without an entry adds nothing.
    const props = { open: true, onOpenChange: nothing, onClose: nothing, ...subject, ...lists, ...PROPS[name] }
    const { unmount } = await renderWithServer(owner, <Dialog {...props} />)
    const dialog = await screen.findByRole('dialog')

    const fields = [...dialog.querySelectorAll<HTMLInputElement>(`${FIELDS}:not([role], [aria-hidden])`)]
    const typed = fields.map((field, at) => ({
      name: nameOf(field),
      text: field.maxLength === 2 ? 'QX' : `TYPED ${at}`,
    }))
    typed.forEach(({ text }, at) => fireEvent.change(fields[at]!, { target: { value: text } }))
    // Nothing is awaited between this event and the reading of the storage, so text that is
    // written any later counts as lost.
    window.dispatchEvent(new Event('pagehide'))
    const stored = storedKeys()
      .map((key) => readStored(key))
      .join()
    const lost = typed.filter(({ text }) => !stored.includes(text)).map((field) => field.name)
    expect(
      lost.filter((field) => !(field in LOST)),
      name,
    ).toEqual([])
    // The next component of the same file needs an empty page, because `findByRole` fails when it
    // finds two dialogs.
    unmount()
  }
})
