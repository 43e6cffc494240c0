import { groupBy } from '@/lib/base/objects'
import type { FoundClient, ImportClientResolution } from '@/lib/import/jobs/records'
import type { ClientRow } from '../../accounts'
import {
  containsName,
  hasTitle,
  initialsIn,
  initialsOf,
  isShortFor,
  isSlip,
  latinKey,
  nameKey,
  plainName,
  wordsBesideNote,
  wordsOf,
} from './names'
import { mapInSteps, type Steps } from './steps'

/*
 * Who is who. Somebody is known by name and address, in the file and in the practice alike: two people of one name with
 * different addresses are two, and a family with one address are several. Where more than one person could be meant, the
 * coach decides.
 */

/** What tells somebody apart. */
export interface Named {
  /** Empty where a file knows people by their addresses alone. */
  name: string
  email?: string | null
  phone?: string | null
  /** Day of birth. */
  born?: string | null
  /** By which a studio knows them. */
  number?: string
}

const emailOf = ({ email }: Named) => email?.trim().toLowerCase() ?? ''

const bornOf = ({ born }: Named) => born ?? ''
const numberOf = ({ number }: Named) => number ?? ''

/** A number is written with and without the code of its country. */
function phoneOf({ phone }: Named) {
  const digits = phone?.replace(/\D/g, '') ?? ''
  return digits.length > 5 ? digits.slice(-9) : ''
}

/** Families have one address or number: it proves something only beside the name. */
const sharesContact = (one: Named, other: Named) =>
  [emailOf, phoneOf].some((contactOf) => contactOf(one) !== '' && contactOf(one) === contactOf(other))

/** Whether nothing speaks against two of one name being one person. A day of birth may be written month first. */
function mayBeOne(one: Named, other: Named): boolean {
  if (one.born && other.born && one.born.slice(0, 4) !== other.born.slice(0, 4)) return false
  if (sharesContact(one, other) || (one.born && one.born === other.born)) return true
  if (one.number && other.number) return one.number === other.number
  return !emailOf(one) || !emailOf(other)
}

/** Who of one name somebody can be; whoever has their address comes first. */
function mostLikely<Other extends Named>(one: Named, namesakes: Other[]): Other[] {
  const possible = namesakes.filter((other) => mayBeOne(one, other))
  const proven = possible.filter((other) => sharesContact(one, other))
  return proven.length > 0 ? proven : possible
}

/** Somebody whom a file names, in whatever spellings. */
export interface FilePerson extends Named {
  /** As the review calls them: the name, and the address where the file has several of that name. */
  label: string
  rows: number
  /** A list, or a day of a diary. Two names in one place are two people. */
  places: Set<string>
  /** A client list has them, with details of their own. */
  isListed: boolean
  /** Only a sheet or the file is called so, and that need not be a name. */
  isDoubtful: boolean
  /** That title says what stands there, and "April" is no April Stone. */
  isTopic: boolean
  /** The people of the file whom this could mean, where it doesn't say which. */
  oneOf: FilePerson[]
}

export interface Mention extends Named {
  place?: string
  isListed?: boolean
  isDoubtful?: boolean
  isTopic?: boolean
}

const mentionKey = (one: Named) => [plainName(one.name), emailOf(one), phoneOf(one), one.born, one.number].join('\n')

/** The words that are two names, since the practice or a list has both James Thomas and Thomas James. */
function* wordsOfTwo(mentions: Mention[], clients: ClientRow[]): Steps<Set<string>> {
  const places = new Map<string, string>()
  const ofTwo = new Set<string>()
  const listed = mentions.flatMap(({ name, place, isListed }) => (name && isListed ? { name, place } : []))
  const known = clients.map(({ full_name }) => ({ name: full_name, place: 'practice' }))
  yield* mapInSteps([...known, ...listed], ({ name, place }) => {
    const words = nameKey(name)
    const at = `${place}\n${words}`
    if ((places.get(at) ?? plainName(name)) !== plainName(name)) ofTwo.add(words)
    places.set(at, plainName(name))
  })
  return ofTwo
}

/** The people of a file, each once, and whom each mention means. */
export function* peopleIn(
  mentions: Mention[],
  clients: ClientRow[],
): Steps<{ people: FilePerson[]; personOf: ReadonlyMap<Mention, FilePerson> }> {
  const ofTwo = yield* wordsOfTwo(mentions, clients)
  const keyOf = (name: string) => (ofTwo.has(nameKey(name)) ? plainName(name) : nameKey(name))
  const byName = new Map<string, FilePerson[]>()
  const byContact = new Map<string, FilePerson[]>()
  /** Whoever has an address alone is known by it. */
  const nameAt = new Map(
    [...groupBy(clients, (client) => emailOf(contactsOf(client)))].flatMap(([email, [one, ...others]]) =>
      email && others.length === 0 ? [[email, one!.full_name] as const] : [],
    ),
  )
  const nameOf = (one: Mention) => one.name || nameAt.get(emailOf(one)) || ''
  const meant = new Map<string, FilePerson>()

  const whom = (one: Mention): FilePerson => {
    const name = nameOf(one)
    const same = (name ? byName.get(keyOf(name)) : byContact.get(emailOf(one) || numberOf(one))) ?? []
    const fitting = mostLikely(one, same)
    if (fitting.length === 1) return fitting[0]!
    const { email, phone, born, number } = one
    const person: FilePerson = {
      ...{ name, email, phone, born, number, label: one.name || emailOf(one) || number || '' },
      ...{ rows: 0, places: new Set<string>() },
      ...{ isListed: false, isDoubtful: true, isTopic: true, oneOf: fitting },
    }
    if (name && fitting.length === 0) addTo(byName, keyOf(name), person)
    return person
  }
  // Whoever is told apart by an address comes first: a bare name then means them.
  const clarity = (one: Mention) => (nameOf(one) ? (one.email ? 0 : one.born || one.number ? 1 : 2) : 3)
  const personOf = new Map<Mention, FilePerson>()
  yield* mapInSteps(
    mentions.toSorted((a, b) => clarity(a) - clarity(b)),
    (one) => {
      const key = mentionKey(one)
      const person = meant.get(key) ?? whom(one)
      meant.set(key, person)
      personOf.set(one, person)
      if (one.email && one.name && !person.email) person.email = one.email
      for (const contact of one.name ? [emailOf(one), numberOf(one)] : [])
        if (contact && !byContact.get(contact)?.includes(person)) addTo(byContact, contact, person)
      person.phone ||= one.phone
      person.born ||= one.born
      person.number ||= one.number
      if (one.place) person.places.add(one.place)
      person.isListed ||= one.isListed ?? false
      person.isDoubtful &&= one.isDoubtful ?? false
      person.isTopic &&= one.isTopic ?? false
    },
  )
  for (const namesakes of byName.values()) {
    if (namesakes.length < 2) continue
    // A family may share the address.
    const tells = [emailOf, bornOf, numberOf].find((of) => new Set(namesakes.map(of)).size === namesakes.length)
    for (const one of namesakes) {
      const said = tells?.(one) || [emailOf(one), one.born, one.number].filter(Boolean).join(', ')
      if (said) one.label = `${one.name} (${said})`
      // Their records would look alike.
      if (tells === numberOf) one.name = one.label
    }
  }
  return { people: [...new Set(mentions.map((one) => personOf.get(one)!))], personOf }
}

function addTo<Key, Value>(lists: Map<Key, Value[]>, key: Key, value: Value) {
  const list = lists.get(key)
  if (list) list.push(value)
  else lists.set(key, [value])
}

interface Candidate extends Named {
  words: string[]
  key: string
  client?: ClientRow
  person?: FilePerson
}

/** What is compared of a name in a file. */
const asWritten = (person: FilePerson) => ({
  person,
  words: wordsOf(person.name),
  key: latinKey(person.name),
  beside: wordsBesideNote(person.name).toSorted(),
  // A sheet called "BP" holds blood pressures.
  initials: person.isDoubtful ? '' : initialsIn(person.name),
})

/**
 * How well another name fits: the same words, or short for it, either of which is the default when it is the only one. What
 * else is alike is asked about at one address, and only pointed out elsewhere.
 */
type Fit = 'same' | 'short' | 'asked' | 'like'

function fitOf({ person, words, key, beside, initials }: ReturnType<typeof asWritten>, other: Candidate): Fit | null {
  if (!mayBeOne(person, other)) return null
  const own = other.words
  if (key === other.key || beside.join() === own.toSorted().join()) return 'same'
  // Lee Smith is as little Lee Smith-Jones as the other way round.
  const isHalf = other.name.split(/\s+/).some((part) => {
    const halves = part.includes('-') && words.length > 1 ? wordsOf(part) : []
    return halves.some((half) => words.includes(half)) && !halves.every((half) => words.includes(half))
  })
  const isShort =
    (isShortFor(words, own) && !isHalf) ||
    isShortFor(beside, own) ||
    (own.some((word) => word.length === 1) && isShortFor(own, words)) ||
    initialsOf(own).includes(initials)
  const isMore = containsName(words, own)
  const [given, ownGiven] = [words[0] ?? '', own[0] ?? '']
  const isMisspelt = isSlip(words, own)
  if (sharesContact(person, other)) {
    if (isShort || isMore || (given === ownGiven && isMisspelt)) return 'same'
    // Theo and Theodore, but not Daniel and Daniela.
    const isPart = given.startsWith(ownGiven) || ownGiven.startsWith(given)
    const isNickname = isPart && Math.abs(given.length - ownGiven.length) > 1
    return isNickname && words.at(-1) === own.at(-1) ? 'asked' : given === ownGiven || isMisspelt ? 'like' : null
  }
  // "Mrs. Hale" may be the wife of the only Hale.
  if (isShort && words.length === 1 && given !== ownGiven && hasTitle(person.name)) return 'asked'
  // A stranger's address must not come into a client's profile.
  if (isShort) return person.isListed && emailOf(person) ? 'like' : 'short'
  // "Kate Brown" may be Katherine, and "Alex" Alexandra.
  const isNickname =
    words.length > 1
      ? words.at(-1) === own.at(-1) && given.slice(0, 2) === ownGiven.slice(0, 2)
      : given.length > 2 && ownGiven.startsWith(given.slice(0, 3))
  return isMore || isHalf || isMisspelt || isNickname ? 'like' : null
}

/** Above that, many share the word, and it says nothing about a full name. */
const MOST_NAMESAKES = 50
const MOST_SUGGESTIONS = 5
const PEOPLE_IN_A_STEP = 100

export interface Match {
  found: FoundClient
  /** What happens to them unless the coach says otherwise. */
  usual: ImportClientResolution
  /** Whom the name could mean, where several fit. */
  unsure: string[]
}

const contactsOf = ({ full_name, email, phone, date_of_birth }: ClientRow): Named => ({
  ...{ name: full_name, email, phone, born: date_of_birth },
})

/** Who of the practice, or of the file's other people, each person of a file is. */
export function* matchPeople(people: FilePerson[], clients: ClientRow[]): Steps<Match[]> {
  const known = yield* mapInSteps(
    clients,
    (client): Candidate => ({
      ...contactsOf(client),
      ...{ words: wordsOf(client.full_name), key: latinKey(client.full_name), client },
    }),
  )
  const byName = groupBy(known, ({ words }) => words.join(' '))
  const byEmail = groupBy(
    known.filter((one) => emailOf(one)),
    emailOf,
  )
  yield

  const namesakesOf = (person: FilePerson) =>
    (person.name ? byName.get(plainName(person.name)) : byEmail.get(emailOf(person))) ?? []
  const exact = new Map<FilePerson, ClientRow>()
  const takenBy = new Map<ClientRow, FilePerson[]>()
  for (const person of people) {
    const namesakes = namesakesOf(person)
    const fitting = mostLikely(person, namesakes)
    if (fitting.length === 1 && person.oneOf.length === 0) addTo(takenBy, fitting[0]!.client!, person)
  }
  for (const [client, all] of takenBy) {
    // Of two people of one name only the one with the client's address is sure.
    const sure = all.length > 1 ? all.filter((person) => sharesContact(person, contactsOf(client))) : all
    takenBy.set(client, sure)
    if (sure.length === 1) exact.set(sure[0]!, client)
  }
  yield

  const byWord = new Map<string, Candidate[]>()
  const ownNames = yield* mapInSteps(people, (person): Candidate | null => {
    const words = wordsOf(person.name)
    const isOwnName = words.length > 1 && !exact.has(person) && person.oneOf.length === 0 && !person.isDoubtful
    return isOwnName ? { ...person, words, key: latinKey(person.name), person } : null
  })
  const fromFile = ownNames.filter((one) => one !== null)
  yield* mapInSteps([...known, ...fromFile], (one) => {
    for (const word of new Set([...one.words, one.key, ...initialsOf(one.words), one.words[0]?.slice(0, 3) ?? '']))
      addTo(byWord, word, one)
  })

  const shares = (one: FilePerson, other: FilePerson) => [...one.places].some((place) => other.places.has(place))
  /** Whoever stands beside them under a name of their own is somebody else. */
  const isBeside = (person: FilePerson, { client, person: other }: Candidate) =>
    other ? shares(person, other) : (takenBy.get(client!) ?? []).some((one) => shares(person, one))

  const guesses = new Map<FilePerson, { usual?: Candidate; others: Candidate[]; unsure: Candidate[] }>()
  const claims = new Map<ClientRow | FilePerson, FilePerson[]>()
  // The fullest names first: the others may be short for them, and never the other way round.
  const fullness = ({ isListed, name }: FilePerson) => (isListed ? 1000 : 0) + name.length
  for (const [at, person] of people.toSorted((a, b) => fullness(b) - fullness(a)).entries()) {
    if (at % PEOPLE_IN_A_STEP === PEOPLE_IN_A_STEP - 1) yield
    if (exact.has(person) || person.isTopic) continue
    const namesakes = namesakesOf(person)
    if (person.oneOf.length > 0 || namesakes.length > 0) {
      const ofFile = fromFile.filter((one) => person.oneOf.includes(one.person!))
      // Whoever fills in a form may do so from another address.
      const isAsked = (one: Candidate) => mayBeOne(person, person.isListed ? one : { ...one, email: null })
      guesses.set(person, { others: [...namesakes, ...ofFile], unsure: [...namesakes.filter(isAsked), ...ofFile] })
      continue
    }
    const written = asWritten(person)
    const { words, key, initials } = written
    const whole = words.filter((word) => word.length > 1)
    const beginning = words.length === 1 ? words[0]!.slice(0, 3) : ''
    const near = new Set(
      [key, initials, ...whole, beginning].flatMap((word) => {
        const sharing = byWord.get(word) ?? []
        return (whole.length > 1 || word === beginning) && sharing.length > MOST_NAMESAKES ? [] : sharing
      }),
    )
    const fits = {
      same: new Set<Candidate>(),
      short: new Set<Candidate>(),
      asked: new Set<Candidate>(),
      like: new Set<Candidate>(),
    }
    for (const other of near) {
      const isOther = other.person && (person.isListed || !guesses.has(other.person))
      const fit = isOther ? null : fitOf(written, other)
      // Whoever has been taken for somebody else stands for them.
      if (fit) fits[fit].add((other.person && guesses.get(other.person)?.usual) ?? other)
    }
    const isOpen = (other: Candidate) => !person.isListed || !isBeside(person, other)
    const sure = [...(fits.same.size > 0 ? fits.same : fits.short)].filter(isOpen)
    const [only, ...more] = sure
    const usual = only && more.length === 0 && !isBeside(person, only) ? only : undefined
    if (usual) addTo(claims, usual.client ?? usual.person!, person)
    const others = [...fits.same, ...fits.short, ...fits.asked, ...fits.like]
    guesses.set(person, { usual, others, unsure: usual ? [] : sure.length > 0 ? sure : [...fits.asked].filter(isOpen) })
  }
  const hasNote = ({ name }: FilePerson) => wordsBesideNote(name).length > 0
  // "Maria (Athens)" and "Maria (Patras)" are told apart by their notes.
  const areTwo = (one: FilePerson, other: FilePerson) => shares(one, other) || (hasNote(one) && hasNote(other))
  for (const rivals of claims.values()) {
    for (const person of rivals) {
      const guess = guesses.get(person)!
      if (!rivals.some((other) => other !== person && areTwo(person, other))) continue
      guesses.set(person, { others: guess.others, unsure: [guess.usual!] })
    }
  }
  yield
  return people.map((person) => matchOf(person, exact.get(person), guesses.get(person)))
}

function matchOf(
  { label, rows, name, isDoubtful, oneOf }: FilePerson,
  exact: ClientRow | undefined,
  { usual, others, unsure }: { usual?: Candidate; others: Candidate[]; unsure: Candidate[] } = {
    others: [],
    unsure: [],
  },
): Match {
  if (exact) {
    const client_id = exact.id
    return {
      found: { label, rows, match_kind: 'exact', client_id },
      usual: { action: 'match', client_id },
      unsure: [],
    }
  }
  const nameOf = (one: Candidate) => one.person?.label ?? one.name
  const toldApart = (one: Candidate) => {
    const said = one.email || one.phone || one.born
    const isAlone = unsure.filter(({ name }) => name === one.name).length < 2
    return isAlone || !said || one.person ? nameOf(one) : `${one.name} (${said})`
  }
  const suggestions = [...new Set([...(usual ? [usual] : []), ...others])].slice(0, MOST_SUGGESTIONS)
  // Whoever may be one of several is no new client, and neither is the title of a sheet.
  const action = unsure.length > 0 || oneOf.length > 0 || isDoubtful || !name ? 'skip' : 'create'
  const resolution: ImportClientResolution = usual?.client
    ? { action: 'match', client_id: usual.client.id }
    : usual
      ? { action: 'match_new', name: usual.person!.label }
      : { action }
  const found: FoundClient = {
    ...{ label, rows, match_kind: others.length > 0 ? 'fuzzy' : 'none' },
    ...(others.length > 0 && {
      suggested_client_id: usual?.client?.id ?? null,
      suggestions: suggestions.map((one) => ({ full_name: nameOf(one), ...(one.person && { from_file: true }) })),
    }),
    ...((others.length > 0 || action === 'skip') && { usual: resolution }),
  }
  return {
    found,
    usual: resolution,
    unsure: unsure.map(toldApart),
  }
}
