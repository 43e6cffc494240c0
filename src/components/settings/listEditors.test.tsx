// @vitest-environment jsdom
import { fireEvent, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { MetricsSettingsTab } from './metrics/MetricsSettingsTab'
import { TagsSettingsTab } from './tags/TagsSettingsTab'

const button = (name: string | RegExp) => screen.findByRole('button', { name })

test.each([
  { Tab: TagsSettingsTab, edit: 'Rename tag', field: 'Tag name' },
  { Tab: MetricsSettingsTab, edit: 'Edit', field: 'Name' },
])('"$edit" on another row asks before the words in the open editor are lost', async ({ Tab, edit, field }) => {
  const { owner, orgId } = practice()
  for (const name of ['Ada', 'Ben']) {
    await owner.post('/tags', { org_id: orgId, name, category: 'general' })
    await owner.post('/org-metrics', { org_id: orgId, key: name, name })
  }
  await renderWithServer(owner, <Tab orgId={orgId} />)
  fireEvent.click(await button(`${edit} Ada`))
  fireEvent.change(screen.getByLabelText(field), { target: { value: 'Adele' } })
  fireEvent.click(await button(`${edit} Ben`))
  fireEvent.click(await button('Keep editing'))
  expect(screen.getByLabelText(field)).toHaveProperty('value', 'Adele')
  fireEvent.click(screen.getByRole('button', { name: `${edit} Ben`, hidden: true }))
  fireEvent.click(await button('Discard'))
  expect(await screen.findByLabelText(field)).toHaveProperty('value', 'Ben')
})
