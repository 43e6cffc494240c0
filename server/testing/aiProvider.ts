/*
 * Runs a small HTTP server on the loopback address that answers chats, pictures and recordings
 * with prepared replies. Each request is read to its end, noted in `asked`, and then passes
 * `refuses`, `more`, the key check and `serve`, in that order; the first that has an answer or an
 * objection ends it. An objection travels as a thrown `Refused`, which `answer` turns into a
 * status and an error envelope. Tests steer it through the public fields, which are read anew at
 * each request, so a change counts from the next one. `start` has to be awaited for the address,
 * and `stop` ends it.
 */
import { createServer, type IncomingHttpHeaders } from 'node:http'
import type { AddressInfo } from 'node:net'
import { imageKindOf } from '../images'

/**
 * An AI provider for tests and trials. It refuses what the usual chat-completions interface refuses: a wrong key,
 * unknown models and parameters, messages out of order, pictures in other forms and texts that are too long.
 */

export interface Model {
  id: string
  /** The efforts that it takes; without any it is no reasoning model. */
  efforts?: string[]
  /**
   * Left out, it counts as 128,000. `checkChat` compares it with an estimate from the length of
   * the texts.
   */
  contextTokens?: number
}

export interface Asked {
  method: string
  path: string
  key: string
  /** A form comes as its fields. */
  body: Record<string, any>
}

/**
 * Whatever is left out here gets its default in `answer`, so a test may return no more than a
 * status.
 */
interface Refusal {
  status: number
  code?: string | null
  type?: string
  param?: string
  message?: string
  headers?: Record<string, string>
}
/**
 * An error class of its own lets `answer` tell a refusal from a real failure: anything else is
 * thrown on and doesn't reach the caller as a refusal by the provider.
 */
class Refused extends Error {
  readonly refusal: Refusal
  constructor(refusal: Refusal) {
    super(refusal.message)
    this.refusal = refusal
  }
}
/**
 * Its type `never` lets it stand where a value is expected, as in `model ?? refuse(...)`.
 */
const refuse = (status: number, code: string | null, message: string, param?: string): never => {
  throw new Refused({ status, code, message, param })
}

/** What the model says: a text, an object as JSON, or a text with the reason why it ended. */
export type Said = string | { text: string | null; finish: string } | { json: object }

export const KEY = 'platform-key'
const USUAL: Model[] = [{ id: 'writer' }, { id: 'painter' }, { id: 'whisper-1' }]
const PICTURE = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

export class AiProvider {
  /**
   * Grows with refused requests too, and nothing empties it, so a count covers the provider's
   * whole life.
   */
  readonly asked: Asked[] = []
  models = USUAL
  keys = [KEY]
  /** Answers a chat; a test may wait in it. */
  says: (asked: Asked) => Said | Promise<Said> = () => 'Fine.'
  /** What somebody said in a recording. */
  hears = 'Hello'
  /**
   * Sent as it is with each chat answer; it doesn't follow the length of the texts.
   */
  usage: object = { prompt_tokens: 5, completion_tokens: 2, total_tokens: 7 }
  /** Refuses whatever is asked, as long as it returns something. */
  refuses: (asked: Asked) => Refusal | null | undefined = () => null
  /** Further answers, by method and path. */
  more: Record<string, () => object> = {}

  private readonly server = createServer((request, response) => {
    const chunks: Buffer[] = []
    // The pieces stay bytes until all have come. Turned into text one by one, a character split
    // between two of them would be broken.
    request.on('data', (chunk) => chunks.push(chunk))
    request.on('end', async () => {
      const reply = await this.answer(request.method!, request.url!, request.headers, Buffer.concat(chunks))
      response.writeHead(reply.status, { 'content-type': 'application/json', ...reply.headers })
      response.end(JSON.stringify(reply.body))
    })
  })

  async start(port = 0): Promise<string> {
    // Port 0 leaves the choice of a free port to the system, so the address can be read only after
    // the server listens.
    await new Promise<void>((ready) => this.server.listen(port, '127.0.0.1', ready))
    return `http://127.0.0.1:${(this.server.address() as AddressInfo).port}/v1`
  }

  stop() {
    // `close` alone takes no new connections but leaves busy ones open. Cutting them first also
    // ends a request that still waits in `says`.
    this.server.closeAllConnections()
    this.server.close()
  }

  /** What was sent to be read, as one text. */
  get prompts(): string[] {
    // The texts are JSON, so quotes and line breaks in them appear escaped to whoever searches for
    // a phrase.
    return this.asked.filter(({ body }) => body.messages).map(({ body }) => JSON.stringify(body.messages))
  }

  private async answer(method: string, url: string, headers: IncomingHttpHeaders, bytes: Buffer) {
    // The `g` flag removes both ends in one go: `/v1/models?limit=5` becomes `/models`.
    const path = url.replace(/^\/v1|\?.*/g, '')
    // Without the header the key becomes the text "undefined", which fails the key check like any
    // other unknown key.
    const asked: Asked = { method, path, key: String(headers.authorization).replace('Bearer ', ''), body: {} }
    // Noted before the body is read, so a request with an unreadable body is listed as well, with
    // an empty one. The body is set on this same object later.
    this.asked.push(asked)
    try {
      asked.body = await bodyOf(headers, bytes)
      const refusal = this.refuses(asked)
      if (refusal) throw new Refused(refusal)
      // Comes before the key check and before `serve`, so an entry here needs no valid key and can
      // replace a built-in answer such as `GET /models`.
      const more = this.more[`${method} ${path}`]
      if (more) return { status: 200, body: more() }
      if (!this.keys.includes(asked.key)) refuse(401, 'invalid_api_key', 'Incorrect API key provided.')
      return { status: 200, body: await this.serve(`${method} ${path}`, asked) }
    } catch (error) {
      if (!(error instanceof Refused)) throw error
      const { status, code = null, type = 'invalid_request_error', param = null, message = 'No.' } = error.refusal
      const body = { error: { message, type, param, code } }
      // Zero seconds let a client that heeds this header try again at once. The refusal's own
      // headers come later and win.
      return { status, headers: { 'retry-after': '0', ...error.refusal.headers }, body }
    }
  }

  private async serve(what: string, asked: Asked): Promise<object> {
    const { body } = asked
    switch (what) {
      case 'GET /models':
        return { object: 'list', data: this.models.map(({ id }) => ({ id, object: 'model' })) }
      case 'POST /chat/completions': {
        // Runs before `says`, so a test's function sees only chats that passed the checks. The
        // model is looked up first, so an unknown one is refused before anything else in the body.
        checkChat(body, this.model(body.model))
        const said = await this.says(asked)
        const { text, finish } =
          typeof said === 'string'
            ? { text: said, finish: 'stop' }
            : 'json' in said
              ? { text: JSON.stringify(said.json), finish: 'stop' }
              : said
        const message = { role: 'assistant', content: text, refusal: null }
        return { object: 'chat.completion', choices: [{ index: 0, message, finish_reason: finish }], usage: this.usage }
      }
      case 'POST /images/generations':
        this.model(body.model)
        onlyKnown(body, [
          'model',
          'prompt',
          'n',
          'size',
          'quality',
          'background',
          'output_format',
          'moderation',
          'user',
        ])
        if (typeof body.prompt !== 'string' || !body.prompt) refuse(400, 'missing_required_parameter', 'No prompt.')
        return {
          data: [{ b64_json: PICTURE.toString('base64') }],
          usage: { input_tokens: 50, output_tokens: 1000, total_tokens: 1050 },
        }
      case 'POST /audio/transcriptions':
        this.model(body.model)
        onlyKnown(body, ['model', 'file', 'language', 'prompt', 'response_format', 'temperature'])
        // Judged by the ending of the name alone, in small letters: `note.webm` passes and
        // `note.WEBM` doesn't. A missing file counts as an empty name and is refused.
        if (!/\.(flac|mp3|mp4|mpeg|mpga|m4a|ogg|wav|webm)$/.test(body.file?.name ?? ''))
          refuse(400, null, 'Invalid file format.')
        return {
          text: this.hears,
          usage:
            body.model === 'whisper-1'
              ? { type: 'duration', seconds: 30 }
              : { type: 'tokens', input_tokens: 20, output_tokens: 5, total_tokens: 25 },
        }
      default:
        return refuse(404, null, `Invalid URL (${what})`)
    }
  }

  private model(id: unknown): Model {
    const model = this.models.find((one) => one.id === id)
    return model ?? refuse(404, 'model_not_found', `The model "${id}" does not exist or you do not have access to it.`)
  }
}

async function bodyOf(headers: IncomingHttpHeaders, bytes: Buffer): Promise<Record<string, any>> {
  const type = headers['content-type'] ?? ''
  // A GET has no body, and `JSON.parse` would throw on an empty text.
  if (bytes.length === 0) return {}
  if (type.startsWith('multipart/form-data')) {
    // `Response` does the parsing of the form. It needs the original content type, which carries
    // the boundary between the parts.
    const form = await new Response(new Uint8Array(bytes), { headers: { 'content-type': type } }).formData()
    return Object.fromEntries(form)
  }
  return JSON.parse(bytes.toString())
}

function onlyKnown(body: object, known: string[], where = '') {
  for (const name of Object.keys(body)) {
    if (!known.includes(name)) refuse(400, 'unknown_parameter', `Unknown parameter: '${where}${name}'.`, where + name)
  }
}

/**
 * Any other name is refused, `temperature` for example.
 */
const CHAT = [
  'model',
  'messages',
  'response_format',
  'reasoning_effort',
  'max_completion_tokens',
  'tools',
  'tool_choice',
]

function checkChat(body: Record<string, any>, { efforts = [], contextTokens = 128_000 }: Model) {
  onlyKnown(body, CHAT)
  const { messages, reasoning_effort, response_format } = body
  if (reasoning_effort !== undefined && !efforts.includes(reasoning_effort)) {
    // A model with the efforts `low` and `high` refuses `medium` as a value; a model without
    // efforts refuses the parameter itself.
    const code = efforts.length > 0 ? 'unsupported_value' : 'unsupported_parameter'
    refuse(400, code, `'reasoning_effort' ${reasoning_effort} is not supported with this model.`, 'reasoning_effort')
  }
  if (!Array.isArray(messages) || messages.length === 0) refuse(400, 'empty_array', 'No messages.', 'messages')
  // Relies on the check above: it looks at the last message without asking whether there is one.
  checkOrder(messages)
  // Collecting the texts also checks pictures and PDF files on the way, so this has to run even
  // for chats that need no count.
  const texts: string[] = messages.flatMap(textsOf)
  if (response_format && !['text', 'json_object', 'json_schema'].includes(response_format.type))
    refuse(400, 'invalid_value', 'Unknown response format.', 'response_format.type')
  if (response_format?.type === 'json_object' && !texts.some((text) => /json/i.test(text)))
    refuse(400, null, "'messages' must contain the word 'json' in some form.", 'messages')
  // Four characters count as one token, rounded up: 9 characters make 3. Pictures and files add
  // nothing, and a chat exactly at the limit passes.
  const tokens = Math.ceil(texts.join('').length / 4)
  if (tokens > contextTokens) {
    const message = `This model's maximum context length is ${contextTokens} tokens, your messages have ${tokens}.`
    refuse(400, 'context_length_exceeded', message, 'messages')
  }
}

interface Message {
  role: string
  content: unknown
  tool_calls?: { id: string }[]
  tool_call_id?: string
}

/** Instructions first, then people in turns; a tool's result follows the call that asked for it. */
function checkOrder(messages: Message[]) {
  // The ids of calls that still wait for a result. After calls `a` and `b`, results for `b` and
  // then `a` are fine, but a user's message after `a` alone is refused because `b` is open.
  let open: string[] = []
  messages.forEach(({ role, tool_calls = [], tool_call_id = '' }, at) => {
    const where = `messages[${at}].role`
    if (!['system', 'developer', 'user', 'assistant', 'tool'].includes(role)) refuse(400, 'invalid_value', role, where)
    if (/system|developer/.test(role) && at > 0) refuse(400, null, 'Instructions belong at the beginning.', where)
    if (role === 'tool') {
      if (!open.includes(tool_call_id)) refuse(400, null, "'tool' must follow a message with 'tool_calls'.", where)
      // Taken off the list, so a second result for the same call is refused.
      open = open.filter((id) => id !== tool_call_id)
    } else if (open.length > 0) refuse(400, null, "'tool_calls' must be followed by their results.", where)
    open.push(...tool_calls.map(({ id }) => id))
  })
  if (messages.at(-1)!.role === 'assistant') refuse(400, null, 'The last message is an answer.', 'messages')
}

function textsOf({ role, content }: Message): string[] {
  if (typeof content === 'string') return [content]
  if (!Array.isArray(content) || content.length === 0 || role !== 'user')
    return refuse(400, 'invalid_type', 'Content must be a text, or a list of parts from the user.', 'messages')
  // Only texts are returned; other parts are checked and yield nothing. A text part with an empty
  // text falls through to the last branch and is refused.
  return content.flatMap((part) => {
    if (part.type === 'text' && part.text) return part.text
    if (part.type === 'image_url') checkPicture(String(part.image_url?.url))
    else if (part.type === 'file') checkPdf(part.file)
    else refuse(400, 'invalid_value', `A part of type ${part.type} without content.`, 'messages')
    return []
  })
}

function checkPicture(url: string) {
  if (url.startsWith('https://')) return
  const [, data] = /^data:image\/[a-z+.-]+;base64,(.+)$/.exec(url) ?? []
  // The decoded bytes are examined, not the type that the address declares.
  if (!data || !imageKindOf(Buffer.from(data, 'base64')))
    refuse(400, 'invalid_image_format', 'You uploaded an unsupported image: png, jpeg, gif and webp are taken.')
}

function checkPdf(file: { filename?: string; file_data?: string } | undefined) {
  // A missing file or another media type leaves `data` empty, which fails the test for `%PDF`
  // below.
  const [, data = ''] = /^data:application\/pdf;base64,(.+)$/.exec(file?.file_data ?? '') ?? []
  if (!file?.filename || !Buffer.from(data, 'base64').toString('latin1').startsWith('%PDF'))
    refuse(400, 'invalid_file', 'This is no PDF file.')
}
