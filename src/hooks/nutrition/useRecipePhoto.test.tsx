// @vitest-environment jsdom
import { act, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { practice, renderHookWithServer } from '@/testing/renderWithServer'
import { recipes } from '../../../server/rooms/nutrition/recipes/records'
import { useRecipePhoto } from './useRecipePhoto'

// The hook is told that the recipe shows no photo, and goes on passing that on after the record
// has gained one.
test('a photo for a recipe that showed none replaces a colleague’s only after a question', async () => {
  const { owner, orgId, store } = practice()
  const { id } = (await owner.post('/recipes', { org_id: orgId, name: 'Curry' })).data
  const { result } = await renderHookWithServer(owner, () => useRecipePhoto(id, false))
  // Written straight to the store once the hook is rendered, so its `false` is out of date by the
  // time of the upload.
  store.update(recipes, id, { image_url: '/theirs.png' })
  const signature = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a])
  act(() => result.current.upload(new File([signature], 'mine.png', { type: 'image/png' })))
  const replace = await screen.findByRole('button', { name: 'Replace with mine' })
  // The question is open but unanswered here: the other picture must still stand.
  expect(store.must(recipes, id).image_url).toBe('/theirs.png')
  await userEvent.click(replace)
  // The click only sets the second attempt going, so the store is polled until the new name
  // arrives.
  await waitFor(() => expect(store.must(recipes, id).image_url).toMatch(/mine\.png$/))
})
