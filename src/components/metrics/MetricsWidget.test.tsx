// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { useMetricChartView } from '@/hooks/metrics/useMetricChartView'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { MetricsWidget, type MetricsWidgetProps } from './MetricsWidget'

/** A card whose large view can be opened, on a board that can be arranged. */
function Board({ saved, ...widget }: MetricsWidgetProps & { saved: (key: string) => void }) {
  // One view for the card and the large view, as both must show the same unsaved choice.
  const view = useMetricChartView()
  const [editing, setEditing] = useState(false)
  const [metricKey, setMetricKey] = useState(widget.metricKey)
  const [isLarge, setIsLarge] = useState(false)
  // The state comes after the spread, so the current metricKey replaces the one the test passed
  // in.
  const shown = { ...widget, view, editing, metricKey }
  // Records the call and also feeds the key back as the saved metric, as a real board would after
  // saving.
  function save(key: string) {
    saved(key)
    setMetricKey(key)
  }
  return (
    <>
      <button type="button" onClick={() => setEditing(!editing)}>
        Customize
      </button>
      <button type="button" onClick={() => setIsLarge(true)}>
        Large
      </button>
      <MetricsWidget {...shown} onMetricKeyChange={save} />
      {isLarge && <MetricsWidget {...shown} maximized />}
    </>
  )
}

test('a metric is looked at without saving it, also in the large view, and saved while the board is arranged', async () => {
  const { owner, anna, orgId } = practice()
  const saved = vi.fn()
  const unavailable = vi.fn()
  const widget = { clientId: anna.id, orgId, metricKey: 'gone', onUnavailableChange: unavailable, saved }
  await renderWithServer(owner, <Board {...widget} />)
  const user = userEvent.setup()
  const shown = () => screen.getAllByRole('combobox', { name: 'Metric' }).map((select) => select.textContent)
  const choose = async (name: string) => {
    // The card is rendered before the large view, so index 0 is the card's select even when both
    // are open.
    screen.getAllByRole('combobox', { name: 'Metric' })[0]!.focus()
    await user.keyboard('{Enter}')
    await user.click(await screen.findByRole('option', { name }))
  }
  // The saved key 'gone' is not among the metrics, so the weight stands in and the callback hears
  // true.
  await waitFor(() => expect(shown()).toEqual(['Weight (kg)']))
  expect(unavailable).toHaveBeenLastCalledWith(true)

  await choose('Waist (cm)')
  await user.click(screen.getByRole('button', { name: 'Large' }))
  // Two equal names: the large view has mounted with the card's choice and did not reset it.
  await waitFor(() => expect(shown()).toEqual(['Waist (cm)', 'Waist (cm)']))
  expect(saved).not.toHaveBeenCalled()

  // Starting to arrange drops the unsaved waist, and the weight returns.
  await user.click(screen.getByRole('button', { name: 'Customize' }))
  await waitFor(() => expect(shown()[0]).toBe('Weight (kg)'))
  await choose('Waist (cm)')
  expect(saved).toHaveBeenCalledWith('sys-waist')
  // Ending it drops the choice again, but by now 'sys-waist' is the saved key, so the waist stays.
  await user.click(screen.getByRole('button', { name: 'Customize' }))
  await waitFor(() => expect(shown()[0]).toBe('Waist (cm)'))
  expect(unavailable).toHaveBeenLastCalledWith(false)
})
