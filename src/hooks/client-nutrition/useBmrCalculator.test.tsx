// @vitest-environment jsdom
import { act, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useBmrCalculator } from './useBmrCalculator'

test('a weight in pounds is converted, and what arrives late fills only the fields that nobody typed into', async () => {
  const { owner, anna } = practice()
  const entry = { recorded_date: '2026-03-01', source_type: 'manual' }
  await owner.patch(`/clients/${anna.id}`, { unit_system: 'metric', height_cm: 170 })
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, {
    entries: [
      { ...entry, metric_key: 'sys-weight', value: 176, unit: 'lbs' },
      { ...entry, metric_key: 'sys-bodyfat', value: 24, unit: '%' },
    ],
  })
  // Holding this response back makes sure that the body fat is typed before the stored 24 arrives.
  const release = network.hold('GET /clients/:id/metric-entries/latest')
  const { result } = await renderHookWithServer(owner, () => useBmrCalculator(anna.id, anna.org_id))
  // The height comes with the client's record, so it appears while the metric entries are still
  // held.
  await waitFor(() => expect(result.current.inputs.height).toBe('170'))

  act(() => result.current.type({ bodyFat: '21' }))
  release()
  // 176 lbs × 0.45359 is 79.83 kg, shown with one decimal.
  await waitFor(() => expect(result.current.inputs.weight).toBe('79.8'))
  expect(result.current.inputs.bodyFat).toBe('21')
  expect(['weight', 'bodyFat'].map((field) => result.current.isEdited(field as 'weight'))).toEqual([false, true])
})

test('a calculation that is saved again after a lost response is kept once', async () => {
  const { owner, anna } = practice()
  await owner.patch(`/clients/${anna.id}`, { unit_system: 'metric' })
  const { result } = await renderHookWithServer(owner, () => useBmrCalculator(anna.id, anna.org_id))
  act(() => result.current.type({ sex: 'female', age: '30', weight: '60', height: '170' }))
  // The first save reaches the server but its answer is lost, so the form has to send the same
  // calculation again.
  const repair = network.loseAnswer('POST /clients/:id/bmr-calculations')
  await act(() => result.current.save())
  repair()
  await act(() => result.current.save())
  // The array matches only if it has exactly one entry. Its 1352 agrees with the Mifflin-St Jeor
  // equation for women: 600 + 1062.5 − 150 − 161 = 1351.5, rounded up.
  expect((await owner.get(`/clients/${anna.id}/bmr-calculations`)).data).toMatchObject([{ bmr: 1352 }])
})
