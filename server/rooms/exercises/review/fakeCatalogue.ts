/*
 * Runs a small HTTP server on the loopback address that answers from the sample data. A request
 * must first carry the right bearer key; then the name list, the clip files and single entries are
 * tried in turn, and whatever is left gets a 404. Requests are logged before the key check, in an
 * array shared with the caller, so a test can read it or empty it.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { SAMPLE_ENTRIES, SAMPLE_NAMES, sampleFile } from '../../../seed/exercises/catalogue'

const KEY = 'fake-key'

/** Responds like the outside catalogue, for tests. Counts its calls, and can be told to misbehave. */
export async function startFakeCatalogue() {
  const asked: string[] = []
  const clipHost = { current: '' }
  const server = createServer((request, response) => {
    const url = request.url ?? ''
    asked.push(url)
    const json = (status: number, body: unknown) =>
      response.writeHead(status, { 'content-type': 'application/json' }).end(JSON.stringify(body))
    if (request.headers.authorization !== `Bearer ${KEY}`) return json(401, {})
    if (url === '/v1/exercises') return json(200, SAMPLE_NAMES)
    if (url.startsWith('/v1/clips/')) {
      const type = url.endsWith('.mp4') ? 'video/mp4' : 'image/webp'
      return response.writeHead(200, { 'content-type': type }).end(sampleFile(url.slice('/v1/clips/'.length)))
    }
    const found = SAMPLE_ENTRIES.find(({ id }) => url === `/v1/exercises/${id}`)
    if (!found) return json(404, {})
    const { clips, ...entry } = found
    // Clip URLs are relative until a test calls moveClipsTo; the posters stay relative even then.
    const videos = ['side', 'front'].map((angle) => ({
      url: `${clipHost.current}clips/${clips}-${angle}.mp4`,
      poster: `clips/${clips}-${angle}.webp`,
      gender: 'male',
      angle,
    }))
    json(200, { ...entry, videos })
  })
  // Port 0 lets the system pick a free port, which is known only once listening has begun.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const { port } = server.address() as AddressInfo
  return {
    url: `http://127.0.0.1:${port}/v1`,
    key: KEY,
    asked,
    /** Clips are then said to lie at this URL. */
    moveClipsTo(host: string) {
      clipHost.current = host
    },
    stop: () => new Promise((resolve) => server.close(resolve)),
  }
}
