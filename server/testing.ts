import { randomBytes } from 'node:crypto'
import { mkdtempSync } from 'node:fs'
import { join } from 'node:path'
import type { OrgPermissions, OrgRole } from '@/lib/core/roles'
import { clients, memberships, organizations, PLATFORM_ORG_ID, type User, users } from './accounts'
import { createApp } from './app'
import { Files } from './files'
import './rooms'
import { createCoach, startSession } from './rooms/core/session'
import { Store } from './store'

export interface Answer {
  status: number
  /** The envelope, with `data` and what stands beside it. */
  body: any
  data: any
}

/** Somebody who sends requests with their own token, or without one. */
export type Person = ReturnType<TestServer['person']>

/** A server on a fresh database in memory, answering the same road as the real one. */
export class TestServer {
  readonly store = new Store()
  readonly files = new Files(mkdtempSync(join(process.env.TEST_FOLDER!, 'server-')), randomBytes(32))
  /** Set it to live on another day. */
  now: () => Date = () => new Date()
  /** For tests that send keys without a field on purpose. In all others that is a fault: they would not be saved. */
  allowsUndeclared = false
  private readonly app = createApp({ store: this.store, files: this.files, now: () => this.now() })
  private readonly answer = async (request: Request) => {
    const response = await this.app(request)
    const isWatched = !this.allowsUndeclared && request.method !== 'GET'
    const dropped = isWatched && /"undeclared_fields":(\[.*\])/.exec(await response.clone().text())?.[1]
    if (dropped)
      throw new Error(`${request.method} ${request.url} dropped ${dropped}: declare them, or list them as notStored`)
    return response
  }

  constructor() {
    this.store.insert(organizations, { id: PLATFORM_ORG_ID, name: 'Platform', owner_user_id: '' })
  }

  /** What a job is run with. */
  jobContext(now = this.now()) {
    return { store: this.store, files: this.files, now }
  }

  person(user?: User) {
    const token = user && startSession(this.store, user).token
    const send = async (method: string, path: string, body?: unknown): Promise<Answer> => {
      const form = body instanceof FormData
      const response = await this.answer(
        new Request(`http://test.local/api${path}`, {
          method,
          headers: {
            ...(token ? { authorization: `Bearer ${token}` } : {}),
            ...(form ? {} : { 'content-type': 'application/json' }),
          },
          body: body === undefined ? undefined : form ? body : typeof body === 'string' ? body : JSON.stringify(body),
        }),
      )
      const isJson = response.headers.get('content-type')?.includes('json')
      const reply = isJson ? await response.json() : await response.text()
      return { status: response.status, body: reply, data: isJson ? reply.data : reply }
    }
    return {
      user,
      token,
      /** The server as a browser reaches it: the request brings its own token. */
      fetch: this.answer,
      get: (path: string) => send('GET', path),
      post: (path: string, body: unknown = {}) => send('POST', path, body),
      put: (path: string, body: unknown) => send('PUT', path, body),
      patch: (path: string, body: unknown) => send('PATCH', path, body),
      delete: (path: string) => send('DELETE', path),
    }
  }

  coach(name: string) {
    const account = { name, email: `${name.toLowerCase()}@test.example`, password_hash: '' }
    const { user, organization } = createCoach(this.store, account)
    return { ...this.person(user), orgId: organization.id }
  }

  member(
    name: string,
    orgId: string,
    role: OrgRole,
    more: { permissions?: Partial<OrgPermissions>; assigned_client_ids?: string[] } = {},
  ) {
    const email = `${name.toLowerCase()}@test.example`
    const user = this.store.insert(users, { name, email, password_hash: '', is_super_admin: false })
    this.store.insert(memberships, { org_id: orgId, user_id: user.id, role, ...more })
    return this.person(user)
  }

  operator() {
    return this.person(
      this.store.insert(users, { name: 'Operator', email: 'op@test.example', password_hash: '', is_super_admin: true }),
    )
  }
}

/** Anna's days begin eleven hours before those of a client without a time zone: whoever forgets hers is found out. */
export const ANNAS_TIME_ZONE = 'Pacific/Auckland'

/**
 * The people that every rule is tried with: an owner with two clients, a member who sees only the first of them,
 * an assistant without editing rights, the owner of another practice, a client's own account, and nobody at all.
 */
export function practice() {
  const server = new TestServer()
  const owner = server.coach('Olga')
  const stranger = server.coach('Stefan')
  const anna = server.store.insert(clients, {
    org_id: owner.orgId,
    full_name: 'Anna Berg',
    status: 'active',
    timezone: ANNAS_TIME_ZONE,
  })
  const boris = server.store.insert(clients, {
    org_id: owner.orgId,
    full_name: 'Boris Dahl',
    status: 'active',
    timezone: 'Europe/Athens',
  })
  const restricted = server.member('Rita', owner.orgId, 'coach', {
    permissions: { restrict_to_assigned_clients: true },
    assigned_client_ids: [anna.id],
  })
  const assistant = server.member('Arno', owner.orgId, 'assistant')
  const clientRole = server.member('Clara', owner.orgId, 'client')
  return {
    server,
    store: server.store,
    orgId: owner.orgId,
    owner,
    stranger,
    restricted,
    assistant,
    clientRole,
    nobody: server.person(),
    anna,
    boris,
  }
}
