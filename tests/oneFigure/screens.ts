import type { Locator, Page } from '@playwright/test'
import { ask, expect } from '../support/journey'

/*
 * What each screen says about a client's last whole week. The coach goes from one to the next inside the application,
 * so a screen that keeps an old figure until a reload is found out too.
 */

/** The first number of a text: "3,087 kcal avg" gives 3087. */
export const numberIn = (text: string | null) => Number(/\d[\d,.]*/.exec(text ?? '')?.[0].replaceAll(',', ''))

export async function openTab(coach: Page, client: string, tab: string) {
  const tabs = coach.getByRole('tab', { name: tab, exact: true })
  if (!(await tabs.isVisible())) {
    await coach.getByRole('navigation').getByRole('link', { name: client }).first().click()
  }
  await tabs.click()
}

/** A card of the progress board, turned back to the last whole week. */
export async function cardOfLastWeek(coach: Page, client: string, slot: string): Promise<Locator> {
  await openTab(coach, client, 'Progress')
  const card = coach.locator(`[data-slot="${slot}"]`)
  const lastWeek = card.getByText(/^1 week ago/).first()
  await expect(card.getByRole('button', { name: 'Previous week' })).toBeVisible()
  if (!(await lastWeek.isVisible())) await card.getByRole('button', { name: 'Previous week' }).click()
  await expect(lastWeek).toBeVisible()
  return card
}

/** The figures of one row of a table, by the names of the wanted columns. */
export async function figuresOfRow<Name extends string>(row: Locator, cells: Record<Name, number | string>) {
  const read = async ([name, cell]: [string, number | string]) => {
    const found = typeof cell === 'number' ? row.locator('td').nth(cell) : row.locator(`td[data-col="${cell}"]`)
    return [name, numberIn(await found.innerText())]
  }
  const entries = await Promise.all(Object.entries(cells).map((cell) => read(cell as [string, number | string])))
  return Object.fromEntries(entries) as Record<Name, number>
}

/** The assistant's answer to a question about this client. */
export async function assistantSays(coach: Page, client_id: string, message: string): Promise<string> {
  const { id } = await ask(coach, '/ai/assistant/threads', 'POST', { client_id })
  await ask(coach, `/ai/assistant/threads/${id}/send`, 'POST', { message })
  return (await ask(coach, `/ai/assistant/threads/${id}`)).messages.at(-1).content
}
