import { existsSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { users } from './accounts'
import { Store } from './store'

// Makes an account the operator of the platform. Only who has this machine can do that: no request does.
const email = process.argv[2]?.toLowerCase()
const file = join(resolve(process.env.DATA_DIR || 'data'), 'practice.db')
const store = existsSync(file) ? new Store(file) : null
const user = email && store?.first(users, { email })
if (user) {
  store!.update(users, user.id, { is_super_admin: true })
  console.log(`${user.name} runs the platform now.`)
} else {
  console.error(email ? `Nobody has signed up as ${email}.` : 'Say who: npm run operator anna@example.com')
  process.exitCode = 1
}
store?.close()
