// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { CURATED_RECIPES } from '@/data/meals/curatedRecipes'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { migrate } from '../../../server/migrations'
import { importCuratedRecipes } from './importCuratedRecipes'

// Runs the import twice against the test server, once with saving broken and once with it working,
// over a library from which some recipes were removed.
test('the import brings back just what is missing, and names what it could not save', async () => {
  const { server } = practice()
  migrate(server.store, server.files)
  const operator = server.operator()
  await renderWithServer(operator, '/login')
  const listed = async () => (await operator.get('/recipes?org_id=22222222-2222-2222-2222-222222222222')).data
  const all = await listed()
  // Three of the recipes go, so 42 of the document's 45 are still there to be skipped.
  for (const { id } of all.slice(0, 3)) await operator.delete(`/recipes/${id}`)

  // With every save refused, the three missing recipes are tried and reported one by one, while
  // the 42 still count as skipped.
  const repair = network.fail('POST /recipes', 'Out of order')
  const failed = await importCuratedRecipes(CURATED_RECIPES, () => {})
  expect(failed).toMatchObject({ success: false, recipesImported: 0, recipesSkipped: 42 })
  expect(failed.errors).toContain(`${all[0].name} could not be saved: Out of order`)
  repair()

  const done: number[] = []
  const result = await importCuratedRecipes(CURATED_RECIPES, ({ position }) => done.push(position))
  expect(result).toMatchObject({ success: true, recipesImported: 3, recipesSkipped: 42, errors: [] })
  // The position counts skipped recipes too, so it ends at 45 and not at 3.
  expect(done.at(-1)).toBe(45)
  expect(result.details.find(({ name }) => name === all[5].name)).toMatchObject({ reason: 'Already in the library' })
  // Equal names in equal order show that nothing is missing and nothing was stored twice.
  expect((await listed()).map((one: { name: string }) => one.name)).toEqual(
    all.map((one: { name: string }) => one.name),
  )
})
