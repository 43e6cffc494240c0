import { expect, test } from 'vitest'
import { readSettings } from './settings'

test.each([
  ['PUBLIC_URL', 'https://coach.example.com/', 'https://coach.example.com'],
  ['PUBLIC_URL', ' https://coach.example.com:8443/login ', 'https://coach.example.com:8443'],
  ['PUBLIC_URL', 'coach.example.com', null],
  ['PUBLIC_URL', 'localhost:4000', null],
  ['SITE_ORIGINS', 'https://a.example/; https://b.example', 'https://a.example https://b.example'],
  ['SITE_ORIGINS', 'https://a.example b.example', null],
  ['MAIL_URL', 'mail.example.com', null],
  ['MAIL_URL', 'smtps://user:secret@mail.example.com', 'smtps://user:secret@mail.example.com'],
  ['MAIL_FROM', 'Northside <hello@northside.example>', 'Northside <hello@northside.example>'],
  ['MAIL_FROM', 'northside.example', null],
  ['PUSH_CONTACT', 'ops@example.com', 'mailto:ops@example.com'],
  ['PUSH_CONTACT', 'mailto:ops@example.com', 'mailto:ops@example.com'],
  ['PUSH_CONTACT', 'https://example.com/contact', 'https://example.com/contact'],
  ['PUSH_CONTACT', 'the office', null],
  ['AI_URL', 'ai.example/v1', null],
  ['BASE_DOMAIN', '*.Coaching.example', 'coaching.example'],
  ['BASE_DOMAIN', 'προπονητής.example.', 'xn--jxarrhaebgps.example'],
  ['BASE_DOMAIN', 'https://coaching.example', null],
  ['BASE_DOMAIN', 'coaching.example:4000', null],
  ['DNS_SERVER', '127.0.0.1:5353', '127.0.0.1:5353'],
  ['DNS_SERVER', 'dns.example.com', null],
  ['TRUSTED_PROXIES', '10.0.0.5, 172.16.0.0/12 fd00::/8', '10.0.0.5 172.16.0.0/12 fd00::/8'],
  ['TRUSTED_PROXIES', 'proxy', null],
  ['TRUSTED_PROXIES', '10.0.0.5/', null],
  ['DEMO', 'Off', 'off'],
  ['DEMO', 'false', null],
  ['AI_PRICE', '0,5', null],
  ['AI_MODELS_FILE', 'models.jsn', null],
  ['PORT', '', undefined],
  // Taken as it is, it would listen everywhere, or serve the whole project.
  ['HOST', '', undefined],
  ['BUILD_DIR', ' ', undefined],
])('%s=%s is read as %s', (name, typed, usual) => {
  const environment = { MAIL_FROM: 'hello@example.com', [name]: typed }
  const faults = readSettings(environment)
  if (usual === null) expect(faults).toEqual([expect.stringContaining(`${name} has to be `)])
  else expect([faults, environment[name]]).toEqual([[], usual])
})

test('a setting that does nothing without another asks for it', () => {
  const environment = { MAIL_URL: 'smtp://mail.example', EXERCISE_CATALOGUE_URL: 'https://clips.example' }
  expect(readSettings(environment)).toEqual([
    expect.stringContaining('MAIL_FROM'),
    expect.stringContaining('EXERCISE_CATALOGUE_KEY'),
  ])
})
