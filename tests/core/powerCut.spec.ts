/*
 * Lets twelve writers post notes at once, kills the server in the middle and starts another on the
 * same data. Each note that was answered with success has to be there; one that was stored without
 * an answer does no harm.
 */
import { COACH, expect, startServer, test } from '../support/journey'

test('a server killed while many people write has kept everything it said yes to', async ({ server }) => {
  const { data } = await send(server.url, 'POST', '/login', { ...COACH })
  const token = data.token
  const clients = (await send(server.url, 'GET', '/clients', undefined, token)).data as { id: string }[]
  const acknowledged: string[] = []
  let isDown = false

  const write = async (writer: number) => {
    const notes = `/clients/${clients[writer]!.id}/notes`
    for (let count = 0; !isDown; count++) {
      const text = `Note ${writer}.${count}`
      // A broken connection becomes null. While the server should be up that is an error;
      // afterwards it just ends the loop.
      const reply = await send(server.url, 'POST', notes, { content: text }, token).catch(() => null)
      if (reply?.success) acknowledged.push(`${notes} ${reply.data.id}`)
      else if (!isDown) throw new Error(`Refused: ${JSON.stringify(reply)}`)
    }
  }
  const writers = Promise.all(Array.from({ length: 12 }, (_, writer) => write(writer)))
  await expect.poll(() => acknowledged.length, { intervals: [20] }).toBeGreaterThan(150)
  // Set before the kill, so that requests cut off by it are not taken for refusals.
  isDown = true
  await server.kill()
  await writers

  const again = await startServer(server.dataDir)
  const found = new Set<string>()
  for (const { id } of clients.slice(0, 12)) {
    const notes = `/clients/${id}/notes`
    // The token of the first server has to hold on the second as well.
    for (const note of (await send(again.url, 'GET', notes, undefined, token)).data) found.add(`${notes} ${note.id}`)
  }
  await again.stop()
  expect(acknowledged.filter((note) => !found.has(note))).toEqual([])
})

async function send(url: string, method: string, path: string, body?: object, token?: string) {
  const headers = { 'content-type': 'application/json', ...(token && { authorization: `Bearer ${token}` }) }
  return (await fetch(`${url}/api${path}`, { method, headers, body: body && JSON.stringify(body) })).json()
}
