/*
 * Serves stored uploads without a sign-in, found either by the public key in the URL or by a
 * signed path that expires. Whatever fails, the answer is the same "not found".
 */
import { route } from '../../app'
import { notFound } from '../../errors'
import { uploads } from '../../files'

const YEAR_SECONDS = 365 * 86_400

// Pictures and clips are shown without a token, so their URL itself is the secret.
route('GET', '/files/:key/:name', 'anyone', ({ store, files, params, request }) => {
  const upload = store.first(uploads, { public_key: params.key })
  if (!upload) throw notFound('File')
  return files.send(request, upload, YEAR_SECONDS)
})

route(
  'GET',
  '/signed-file',
  'anyone',
  ({ store, files, query: { path = '', expires = '', signature = '' }, request, now }) => {
    const upload = files.isSigned(path, expires, signature, now) && store.get(uploads, path)
    if (!upload) throw notFound('File')
    // The whole seconds left until `expires`: the clock's milliseconds are turned into seconds
    // first, so 90.5 seconds left give 90.
    return files.send(request, upload, Math.floor(Number(expires) - now.getTime() / 1000))
  },
)
