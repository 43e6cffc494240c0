import { route } from '../../app'
import { notFound } from '../../errors'
import { uploads } from '../../files'

// Pictures and clips are shown without a token, so their address itself is the secret.
route(
  'GET',
  '/files/:key/:name',
  ({ store, files, params, query, request, now }) => {
    const upload = store.first(uploads, { public_key: params.key })
    if (!upload) throw notFound('File')
    if (query.signature && !files.isSigned(upload, query.expires ?? '', query.signature, now)) throw notFound('File')
    return files.send(request, upload)
  },
  { open: true },
)
