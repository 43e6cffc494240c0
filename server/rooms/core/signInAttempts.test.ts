/*
 * Pins down how repeated attempts make an account or an address wait. The first test goes through
 * the server's routes; the others call `beginSignIn` and `beginSignUp` on a bare store and pass in
 * the time themselves. `beginSignIn` counts an attempt at once and returns a function to call on
 * success, so `attempt()()` is a sign-in that worked and `attempt()` one that failed.
 */
import { expect, test } from 'vitest'
import { Store } from '../../store'
import { TestServer } from '../../testing'
import { beginSignIn, beginSignUp } from './signInAttempts'

test('guessing at an account, also many times at once, has to wait longer and longer; others still sign in', async () => {
  const server = new TestServer()
  const visitor = server.person()
  const start = Date.now()
  // Seconds count from `start`, not from the previous call.
  const signIn = (email: string, password: string, seconds = 0) => {
    server.now = () => new Date(start + seconds * 1000)
    return visitor.post('/login', { email, password })
  }
  for (const email of ['ada@test.example', 'ben@test.example']) {
    await visitor.post('/register', { name: 'Coach', email, password: 'long enough' })
  }

  // Thirty guesses at once, of which only ten get as far as the password check. The capital letter
  // shows that both spellings count against one account.
  const guesses = await Promise.all(Array.from({ length: 30 }, (_, n) => signIn('Ada@test.example', `guess ${n}`)))
  expect(guesses.filter(({ status }) => status === 401)).toHaveLength(10)
  const refused = await signIn('ada@test.example', 'long enough')
  expect([refused.status, refused.body.message]).toEqual([429, expect.stringContaining('try again in 5 seconds')])
  expect((await signIn('ben@test.example', 'long enough')).status).toBe(200)

  // After 5 seconds one more guess is let through. It fails, and the next wait is 10 seconds:
  // still closed at 14, open at 15.
  expect((await signIn('ada@test.example', 'wrong', 5)).status).toBe(401)
  expect((await signIn('ada@test.example', 'long enough', 14)).status).toBe(429)
  expect((await signIn('ada@test.example', 'long enough', 15)).status).toBe(200)
  // The success just before has cleared the count, so this wrong password gets a plain 401 instead
  // of another wait.
  expect((await signIn('ada@test.example', 'wrong', 15)).status).toBe(401)
})

test('wrong passwords from elsewhere keep no coach out, unless they come from so many addresses that it takes a bound', () => {
  const store = new Store()
  let minutes = 0
  const attempt = (address = 'the coach’s') =>
    beginSignIn(store, 'ada@test.example', address, new Date(minutes * 60_000))
  const guess = (address: string) => {
    for (let n = 0; n < 10; n++) attempt(address)
  }
  guess('192.0.2.1')
  // The coach gets in from their own address, and that success doesn't free the address that was
  // guessing.
  attempt()()
  expect(() => attempt('192.0.2.1')).toThrow('Too many')

  // With the first address that makes 30 times 10, so 300 guesses at one account. Only then does
  // the coach's own address have to wait too.
  for (let n = 2; n <= 30; n++) guess(`192.0.2.${n}`)
  expect(() => attempt()).toThrow('Too many sign-in attempts. Please try again in 5 seconds.')
  minutes = 40
  attempt()
  expect(() => attempt()).toThrow('Too many')
  minutes = 60
  // All ten guesses pass again after the quiet time. A refusal would throw here and fail the test.
  guess('192.0.2.1')
  attempt()
})

test('one address that signs up again and again has to wait; signing in, and others, do not', () => {
  const store = new Store()
  const now = new Date()
  const signUp = (address: string) => beginSignUp(store, address, now)
  for (let n = 0; n < 200; n++) signUp('192.0.2.7')
  expect(() => signUp('192.0.2.7')).toThrow('Too many sign-ups. Please try again in 5 seconds.')
  expect(() => signUp('192.0.2.8')).not.toThrow()
  expect(() => beginSignIn(store, 'own@test.example', '192.0.2.7', now)).not.toThrow()
})

test('one address that tries many accounts has to wait, whatever it signs in to in between', () => {
  const store = new Store()
  const attempt = (email: string, address = '192.0.2.7', minutes = 0) =>
    beginSignIn(store, email, address, new Date(minutes * 60_000))
  // Each account gets a single failure, so only the count of the address can stop this. The 40
  // successful sign-ins in between don't wipe out the 40 failures.
  for (let n = 0; n < 40; n++) {
    attempt('own@test.example')()
    attempt(`${n}@test.example`)
  }
  expect(() => attempt('next@test.example')).toThrow('Too many')
  expect(() => attempt('next@test.example', '192.0.2.8')).not.toThrow()
  expect(() => [1, 2].map((n) => attempt(`${n}@test.example`, '192.0.2.7', 31))).not.toThrow()
})
