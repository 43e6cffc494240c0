import { guardFor, signedIn } from './access'
import { type Call, findRoute, type Method, Reply } from './app'

/**
 * Asks another endpoint as the same person and in the same transaction. What one room makes of another's records, as an
 * import does, passes the checks of the room that owns them and has all that follows from them.
 */
export function within<Result>(call: Call, method: Method, url: string, body: Record<string, unknown> = {}): Result {
  const { pathname, searchParams } = new URL(url, 'http://within')
  const found = findRoute(method, pathname.split('/').slice(1).map(decodeURIComponent))
  if (!found || found.route.kind === 'async') throw new Error(`${method} ${url} can't be asked from within`)
  const { route, params } = found
  const inner: Call = {
    ...call,
    params,
    query: Object.fromEntries(searchParams),
    body,
    undeclared: new Set(),
    event: undefined,
    isWithin: true,
    guard: undefined,
  }
  if (route.who === 'self') signedIn(inner)
  else if (route.who !== 'anyone') inner.guard = guardFor(inner, route.who)
  const result = route.handler(inner)
  return (result instanceof Reply ? result.data : result) as Result
}
