/*
 * Asks for the admin GET routes as an operator on a platform without records, with an
 * organisation's id for every path parameter, and expects status 200; paths matching the pattern
 * are skipped.
 */
import { expect, test } from 'vitest'
import { routes } from '../../app'
import { practice } from '../../testing'

test('every route opens on an empty platform', async () => {
  const { server, orgId } = practice()
  const operator = server.operator()
  for (const { method, segments } of routes) {
    const path = `/${segments.join('/')}`
    if (method !== 'GET' || !path.startsWith('/admin') || /musclewiki|form|document/.test(path)) continue
    const reply = await operator.get(path.replace(/:\w+/g, orgId))
    console.log(path, reply.status, JSON.stringify(reply.data).slice(0, 200))
    expect(reply.status, path).toBe(200)
  }
})
