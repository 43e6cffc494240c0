// @vitest-environment jsdom
import { useQuery } from '@tanstack/react-query'
import { fireEvent, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { clientsQuery } from '@/lib/client/cache'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { MetricsSettingsTab } from './metrics/MetricsSettingsTab'
import { TagsSettingsTab } from './tags/TagsSettingsTab'

/**
 * The lookup waits and tries again until the button turns up, so one helper serves rows that are
 * still loading and questions that open after a click. It throws if two buttons fit the name.
 */
const button = (name: string | RegExp) => screen.findByRole('button', { name })

test.each([
  { Tab: TagsSettingsTab, edit: 'Rename tag', field: 'Tag name' },
  { Tab: MetricsSettingsTab, edit: 'Edit', field: 'Name' },
])('"$edit" on another row asks before the words in the open editor are lost', async ({ Tab, edit, field }) => {
  const { owner, orgId } = practice()
  // Each name is made both as a tag and as a metric, so the same steps can run on either tab.
  for (const name of ['Ada', 'Ben']) {
    await owner.post('/tags', { org_id: orgId, name, category: 'general' })
    await owner.post('/org-metrics', { org_id: orgId, key: name, name })
  }
  await renderWithServer(owner, <Tab orgId={orgId} />)
  fireEvent.click(await button(`${edit} Ada`))
  fireEvent.change(screen.getByLabelText(field), { target: { value: 'Adele' } })
  fireEvent.click(await button(`${edit} Ben`))
  fireEvent.click(await button('Keep editing'))
  // Keeping the editor must leave Ada's row open with the typed word, not with the stored name.
  expect(screen.getByLabelText(field)).toHaveProperty('value', 'Adele')
  // The option hidden: true also finds a button outside the accessibility tree, where an open
  // question can put the rest of the page.
  fireEvent.click(screen.getByRole('button', { name: `${edit} Ben`, hidden: true }))
  fireEvent.click(await button('Discard'))
  expect(await screen.findByLabelText(field)).toHaveProperty('value', 'Ben')
})

/**
 * Reads the clients through the shared query, so a changed cache entry shows up here without any
 * call from the test. Clients without tags add nothing to the text.
 */
function ClientTags({ orgId }: { orgId: string }) {
  const clients = useQuery(clientsQuery(orgId)).data ?? []
  return <p>Tags: {clients.flatMap(({ tags = [] }) => tags.map(({ name }) => name))}</p>
}

test('a tag that is renamed is renamed in the clients list too', async () => {
  const { owner, orgId, anna } = practice()
  const tag = (await owner.post('/tags', { org_id: orgId, name: 'Early', category: 'client' })).data
  await owner.post('/clients/bulk-tags', { org_id: orgId, client_ids: [anna.id], add_tag_ids: [tag.id] })
  await renderWithServer(
    owner,
    <>
      <TagsSettingsTab orgId={orgId} />
      <ClientTags orgId={orgId} />
    </>,
  )
  // Waiting for the old name proves that the clients were loaded before the rename. Without this
  // step, a first load after the rename could pass the test too.
  await screen.findByText('Tags: Early')
  fireEvent.click(await button('Rename tag Early'))
  fireEvent.change(screen.getByLabelText('Tag name'), { target: { value: 'Morning' } })
  fireEvent.click(await button('Save'))
  await screen.findByText('Tags: Morning')
})

test('a shared tag is taken from the colleagues only after a question', async () => {
  const { owner, orgId } = practice()
  const { id } = (await owner.post('/tags', { org_id: orgId, name: 'Early', category: 'general' })).data
  // Asks the server anew at each call, so the checks below don't depend on what the screen shows.
  const category = async () => (await owner.get('/tags')).data.find((tag: { id: string }) => tag.id === id).category
  const user = userEvent.setup()
  await renderWithServer(owner, <TagsSettingsTab orgId={orgId} />)
  await user.click(await button('Rename tag Early'))
  await user.click(screen.getAllByRole('combobox', { name: 'Category' }).at(-1)!)
  await user.click(await screen.findByRole('option', { name: 'Client' }))
  await user.click(await button('Save'))
  await screen.findByText(/colleagues will no longer see "Early"/)
  // The question is on screen by now, and until it is answered the server must still hold the old
  // category.
  expect(await category()).toBe('general')
  await user.click(await button('Make it mine'))
  await waitFor(async () => expect(await category()).toBe('client'))
})
