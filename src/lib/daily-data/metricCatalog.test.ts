/*
 * Checks the metric catalogue and the helpers around it: keys, categories and lookups first, then
 * how stored input types, rating tops, type labels and scale ends are told.
 */
import { expect, test } from 'vitest'
import { METRIC_CATEGORIES } from './coachLibrary'
import {
  catalogEntryOf,
  fieldTypeLabel,
  METRIC_CATALOG,
  normalizeInputType,
  ratingScaleMax,
  scaleAnchorLabels,
} from './metricCatalog'

test('every metric of the catalogue has a key of its own, in the categories that library metrics may have', () => {
  const keys = METRIC_CATALOG.flatMap((category) => category.metrics.map((metric) => metric.key))
  // A Set drops duplicates, so equal sizes prove that no key stands twice; in the lookup map a
  // second one would replace the first.
  expect(new Set(keys).size).toBe(keys.length)
  expect(METRIC_CATALOG.map((category) => category.key)).toEqual(METRIC_CATEGORIES)
  expect(catalogEntryOf('sys-blood-pressure')).toMatchObject({ category: 'health_markers', metric: { unit: 'mmHg' } })
  for (const key of ['sys-bp-systolic', 'sys-daily-note', 'custom-grip']) expect(catalogEntryOf(key)).toBeUndefined()
})

test('stored input types are asked for and named as the daily log knows them', () => {
  const types = ['stars', 'select_3', 'checkbox', 'blood_pressure', 'numeric', undefined]
  // "numeric" is not among the known types and undefined stands for a missing one: both must fall
  // back to number.
  expect(types.map(normalizeInputType)).toEqual(['scale', 'select', 'boolean', 'blood_pressure', 'number', 'number'])
  expect(['stars', 'scale_10', 'select_5'].map(ratingScaleMax)).toEqual([5, 10, undefined])
  expect(fieldTypeLabel('number', { unit: 'kg' })).toBe('Number · kg')
  expect(fieldTypeLabel('scale', { scaleMax: 5 })).toBe('Scale 1-5')
  expect(fieldTypeLabel('scale')).toBe('Scale 1-10')
  expect(fieldTypeLabel('photo')).toBe('')
  expect(scaleAnchorLabels({ min: 'Terrible', max: 'Excellent' }, 1, 10)).toEqual({ 1: 'Terrible', 10: 'Excellent' })
})
