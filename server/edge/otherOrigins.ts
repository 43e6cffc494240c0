/**
 * Lets pages of other origins call the API: those of the workspace, when its files are hosted elsewhere. A call proves
 * itself by its token and never by a cookie, so no credentials are allowed.
 */
export function allowOrigins(named = '') {
  const allowed = new Set(
    named
      .split(/[\s,]+/)
      .filter(Boolean)
      .map((url) => new URL(url).origin),
  )
  return async (request: Request, answer: () => Promise<Response>): Promise<Response> => {
    const origin = request.headers.get('origin')
    if (!origin || !allowed.has(origin)) return answer()
    const response = request.method === 'OPTIONS' ? new Response(null, { status: 204 }) : await answer()
    response.headers.set('access-control-allow-origin', origin)
    response.headers.set('access-control-allow-methods', 'GET, POST, PUT, PATCH, DELETE')
    response.headers.set('access-control-allow-headers', 'authorization, content-type, x-read-on-fetch')
    response.headers.set('access-control-max-age', '86400')
    response.headers.append('vary', 'origin')
    return response
  }
}
