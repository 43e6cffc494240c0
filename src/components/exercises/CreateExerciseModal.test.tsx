// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { useDialog } from '@/hooks/useDialog'
import { queryClient } from '@/lib/core/cache'
import type { LibraryRecord } from '@/lib/exercises/records'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { PLATFORM_ORG_ID } from '../../../server/accounts'
import { exercises } from '../../../server/rooms/exercises/records'
import CreateExerciseModal, { type CreateExerciseModalProps } from './CreateExerciseModal'

// jsdom plays no video.
vi.mock('@/hooks/exercises/videoFile', () => ({
  // Every clip passes the length check, so the upload test gets as far as the request.
  isVideoWithinDurationLimit: async () => true,
  captureVideoThumbnail: async () => '',
}))

/**
 * Waits for the button to appear, so it also works for one that is drawn only after a load or a
 * dialog change.
 */
const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))
const aliasField = () => screen.getByLabelText('Also Known As (Aliases)')

type EditorProps = Partial<CreateExerciseModalProps>

/**
 * A button opens the dialog, so one render can close it and open it again, as the discard test
 * does. The props come last and win over those of the dialog hook.
 */
function Editor(props: EditorProps) {
  const dialog = useDialog()
  return (
    <>
      <button type="button" onClick={() => dialog.show()}>
        Open
      </button>
      <CreateExerciseModal {...dialog.props} {...props} />
    </>
  )
}

/** A coach with one exercise that has an alias and a tag. */
async function gym() {
  // The owner works through the server's routes; the store is for records the owner could not make
  // and for looking at what was really kept.
  const { owner, orgId, store } = practice()
  const add = async (name: string): Promise<LibraryRecord> =>
    (await owner.post('/exercises', { org_id: orgId, name, exercise_type: 'Strength' })).data
  const own = await add('Garage Row')
  const { data: tag } = await owner.post('/tags', { org_id: orgId, name: 'Home', category: 'exercise' })
  await owner.put(`/exercises/${own.id}/tags`, { tag_ids: [tag.id] })
  await owner.post('/exercise-aliases', { org_id: orgId, exercise_id: own.id, alias_text: 'Old name' })

  // Returns the onSuccess spy once the dialog has been asked to open; fields that depend on loaded
  // data still have to be awaited by the test.
  async function open(props: EditorProps) {
    const onSuccess = vi.fn()
    await renderWithServer(owner, <Editor onSuccess={onSuccess} {...props} />)
    await press('Open')
    return onSuccess
  }
  // Asks the server and not the screen, so it shows what was stored.
  const read = async (path: string) => (await owner.get(`${path}?org_id=${orgId}`)).data
  return { owner, orgId, store, own, tag, add, open, read }
}

test('a new exercise whose alias failed is not made a second time', async () => {
  const { open } = await gym()
  const onSuccess = await open({ initialName: 'Ring Row' })
  // No modality is ticked yet, so this press is refused. The count of POST /exercises at the end
  // covers it too.
  await press('Create Exercise')

  // The refusal unfolds the place of what is missing.
  await userEvent.click(screen.getByRole('checkbox', { name: 'Strength' }))
  // Enter commits each alias. RINGS differs from Rings only in case and is dropped, which is why a
  // single alias request is expected below.
  await userEvent.type(aliasField(), 'Rings{Enter}RINGS{Enter}')
  // Alias requests fail from here until the returned function is called.
  const repair = network.fail('POST /exercise-aliases')
  await press('Create Exercise')
  await screen.findByText(/Out of order/)
  expect(network.sent('POST /exercise-aliases')).toHaveLength(1)
  expect(onSuccess).not.toHaveBeenCalled()

  repair()
  // The exercise was stored by the press before, so this one may send only the alias.
  await press('Create Exercise')
  await waitFor(() => expect(onSuccess).toHaveBeenCalledWith({ id: expect.any(String), name: 'Ring Row' }))
  // One request over three presses: the first was refused, the second stored the exercise and the
  // third only finished the alias.
  expect(network.sent('POST /exercises')).toHaveLength(1)
})

test('an alias and a new tag that were typed and never entered are saved too, and a removed alias is gone', async () => {
  const { own, tag, open, read } = await gym()
  const onSuccess = await open({ editExercise: own })
  await press('Remove Old name')
  // A space does not commit an alias, so the text is still in the field at the save, which stores
  // it without the space.
  await userEvent.type(aliasField(), 'Towel pull ')
  // No Enter here either: the save has to create the tag first, because the tag request below
  // carries its id.
  await userEvent.type(await screen.findByPlaceholderText('Add more...'), 'Travel')
  await press('Update Exercise')
  await waitFor(() => expect(onSuccess).toHaveBeenCalled())

  // An array must match in length too, so this also proves that the old alias is gone.
  expect(await read('/exercise-aliases')).toMatchObject([{ alias_text: 'Towel pull' }])
  const travel = (await read('/tags')).find((one: { name: string }) => one.name === 'Travel')
  expect(network.sent('PUT /exercises/:id/tags')).toMatchObject([{ tag_ids: [tag.id, travel.id] }])
})

test('a save leaves alone what another tab has changed: fields, tags and aliases', async () => {
  const { owner, own, open, read } = await gym()
  const onSuccess = await open({ editExercise: own })
  // Alias and tag must be loaded before the other tab writes; otherwise the editor could start
  // from the changed state and the test would prove nothing.
  await screen.findByText('Old name')
  await screen.findByText('Home')
  await owner.patch(`/exercises/${own.id}`, { instructions: 'Pull to the ribs.' })
  await owner.put(`/exercises/${own.id}/tags`, { tag_ids: [] })

  await userEvent.type(screen.getByLabelText('Exercise Name *'), ' 2{Enter}')
  // Without arguments: only a new exercise is handed over.
  await waitFor(() => expect(onSuccess).toHaveBeenCalledWith())
  expect(await read(`/exercises/${own.id}`)).toMatchObject({ name: 'Garage Row 2', instructions: 'Pull to the ribs.' })
  // The editor still shows the tag it loaded. Sending that untouched list would bring the tag
  // back.
  expect(await read(`/exercises/${own.id}/tags`)).toEqual([])
  expect(network.sent('POST /exercise-aliases')).toEqual([])
})

test('an exercise that somebody else deletes while it is edited comes back with the save', async () => {
  const { owner, store, own, open } = await gym()
  await open({ editExercise: own })
  await userEvent.type(await screen.findByLabelText('Instructions (Optional)'), 'Slowly')
  await owner.delete(`/exercises/${own.id}`)
  await press('Update Exercise')
  await screen.findByText('Exercise Updated')
  // Looked up under the old id, so the save has to revive the record and not make a copy.
  expect(store.get(exercises, own.id)).toMatchObject({ instructions: 'Slowly', is_archived: false })
})

test('customising saves an override without a name, on top of the one that another tab saved', async () => {
  const { owner, orgId, store, open, read } = await gym()
  // Put straight into the store, since it belongs to the platform's organization and not to the
  // owner's.
  const shared = store.insert(exercises, { org_id: PLATFORM_ORG_ID, name: 'Squat', is_platform: true } as never)
  const onSuccess = await open({ editExercise: shared })
  // Written after the dialog opened, so the editor's copy does not have the equipment. The save
  // must add its instructions without clearing it.
  await owner.put(`/exercises/${shared.id}/override`, { org_id: orgId, equipment_json: ['barbell'] })
  await userEvent.type(screen.getByLabelText(/^Instructions/), 'Sit back.')
  await press('Save Customizations')
  await waitFor(() => expect(onSuccess).toHaveBeenCalled())

  expect((await read('/exercises')).overrides).toMatchObject([
    { instructions: 'Sit back.', equipment_json: ['barbell'] },
  ])
  // The key itself must be missing: a name sent along would become part of the override.
  expect(network.sent('PUT /exercises/:id/override')[0]).not.toHaveProperty('name')
})

test('the video of the platform is named also where the practice shows its own', async () => {
  const { owner, orgId, store, open } = await gym()
  const platformLink = 'https://youtu.be/aaaaaaaaaaa'
  const ownLink = 'https://youtu.be/bbbbbbbbbbb'
  const fields = { org_id: PLATFORM_ORG_ID, name: 'Squat', is_platform: true, youtube_url: platformLink }
  const shared = store.insert(exercises, fields as never) as LibraryRecord
  await owner.put(`/exercises/${shared.id}/override`, { org_id: orgId, youtube_url: ownLink })
  // youtube_url already holds the practice's link here, so the platform's link cannot be read from
  // that field.
  await open({ editExercise: { ...shared, youtube_url: ownLink, override_youtube_url: ownLink } })
  await screen.findByRole('link', { name: platformLink })
  expect(screen.getByLabelText<HTMLInputElement>('YouTube link').value).toBe(ownLink)
})

test.each(['before the clip has arrived', 'after it, as the question stood open'])(
  'an exercise that is discarded during its upload is not stored, and does not close the next editor: %s',
  async (when) => {
    const { own, open } = await gym()
    await open({ editExercise: own })
    // The upload stays unanswered until release is called, which lets the test choose whether the
    // clip arrives before or after the discard.
    const release = network.hold('POST /media/upload')
    await userEvent.upload(screen.getByLabelText('Video file'), new File(['clip'], 'row.mp4', { type: 'video/mp4' }))
    await press('Update Exercise')
    await screen.findByText('Uploading Video...')
    await press('Cancel')
    if (when.startsWith('after')) {
      release()
      await waitFor(() => expect(screen.queryByText('Uploading Video...')).toBeNull())
      // The upload has ended while the question is still open. The pause gives a wrongly continued
      // save time to send its request or close the dialog.
      await new Promise((resolve) => setTimeout(resolve, 50))
    }
    await press('Discard')
    await press('Open')
    // In the first case the clip arrives only now, with the next editor open, where a late finish
    // of the discarded save would do harm.
    release()

    await waitFor(() => expect(network.sent('POST /media/upload')).toHaveLength(1))
    await userEvent.type(screen.getByLabelText('Exercise Name *'), ' 2{Enter}')
    await screen.findByText('Garage Row 2 has been updated')
    // Waits for every running mutation, so that a late request would be counted below.
    await waitFor(() => expect(queryClient.isMutating()).toBe(0))
    // Exactly one change, the rename; a save from the discarded editor would add a second entry.
    expect(network.sent('PATCH /exercises/:id')).toMatchObject([{ name: 'Garage Row 2' }])
  },
)

test('swaps are picked by keyboard, and Escape closes their list before it asks about the dialog', async () => {
  const { own, add, open } = await gym()
  for (const name of ['Lunge', 'Row Machine', 'Rower']) await add(name)
  await open({ editExercise: own })
  await userEvent.click(screen.getByRole('combobox'))
  await userEvent.paste('row')
  // Three names contain "row", but Garage Row is the exercise being edited and is not offered as
  // its own swap, which leaves two.
  await waitFor(() => expect(screen.getAllByRole('option')).toHaveLength(2))
  const last = screen.getAllByRole('option').at(-1)!.textContent
  // ArrowUp goes from the start of the list round to its last option. The first Enter picks that
  // one and the second the other, hence 2/3.
  await userEvent.keyboard('{ArrowUp}{Enter}{Enter}')
  expect(screen.getByRole('button', { name: `Remove ${last}` })).toBeDefined()
  expect(screen.getByText('2/3')).toBeDefined()
  await userEvent.keyboard('{Escape}')
  expect(screen.queryAllByRole('option')).toEqual([])
  expect(screen.queryByRole('alertdialog')).toBeNull()
  // With the list closed, this Escape reaches the dialog, which asks because the two picks are
  // unsaved changes.
  await userEvent.keyboard('{Escape}')
  expect(screen.getByRole('alertdialog', { name: 'Discard your changes?' })).toBeDefined()
})
