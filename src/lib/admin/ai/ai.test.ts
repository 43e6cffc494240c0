/*
 * Checks the pure rules behind the AI admin screens: model and effort choices, key actions, spend
 * limits and the default date range. The two builders fill in a complete record, so a test names
 * only the fields it is about.
 */
import { expect, test } from 'vitest'
import { keyActionsFor, readSpendLimit } from './keys'
import { type AiCatalogModel, type AiModelTier, effortChoices, modelChoices } from './models'
import { defaultRange } from './range'

const model = (id: string, more: Partial<AiCatalogModel> = {}) =>
  ({
    model: id,
    name: null,
    available: true,
    supports_image: true,
    supports_tools: true,
    reasoning_efforts: [],
    ...more,
  }) as unknown as AiCatalogModel
const tier = (more: Partial<AiModelTier>) =>
  ({ tier: 'fast', model: null, reasoning_effort: null, ...more }) as AiModelTier

test('a tier offers what can be used, and still shows its own model when that is gone', () => {
  const catalog = [model('a', { name: 'Alpha' }), model('b', { supports_tools: false }), model('c')]
  // Without tools `b` drops out; `c` has no name, so its id alone is the label.
  expect(modelChoices(tier({ model: 'c' }), catalog).map(({ label }) => label)).toEqual(['Alpha (a)', 'c'])
  expect(modelChoices(tier({ model: 'b' }), catalog)[0]).toEqual({
    value: 'b',
    label: 'b (current, not usable)',
    disabled: true,
  })
})

test('efforts are those of the model, or all of them, and the current one in any case', () => {
  const catalog = [model('a', { reasoning_efforts: ['high', 'odd', 'low'] }), model('b')]
  expect(effortChoices(tier({ model: 'a', reasoning_effort: 'max' }), catalog)).toEqual([
    'default',
    'high',
    'low',
    'max',
  ])
  // `b` lists no efforts, so the six known levels follow the default: 1 + 6 = 7.
  expect(effortChoices(tier({ model: 'b' }), catalog)).toHaveLength(7)
})

test('limits and actions of a key', () => {
  // The upper limit is inclusive: 100000 passes and 100000.01 does not.
  const typed = ['', ' 12.5 ', '0', '100000', '100000.01', '-1', 'much']
  expect(typed.map(readSpendLimit)).toEqual([null, 12.5, 0, 100_000, undefined, undefined, undefined])
  expect(keyActionsFor('failed')).toEqual({ provision: true, rotate: false, revoke: true })
  expect(keyActionsFor('active')).toEqual({ provision: false, rotate: true, revoke: true })
})

test('thirty days with today', () => {
  // February 2026 has 28 days, so 29 days before 1 March is 31 January.
  expect(defaultRange(new Date('2026-03-01T23:30:00Z'))).toEqual({ from: '2026-01-31', to: '2026-03-01' })
})
