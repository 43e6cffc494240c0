import { groupBy } from '@/lib/base/objects'
import type { FoundClient, ImportClientResolution } from '@/lib/import/jobs/records'
import type { ClientRow } from '../../accounts'
import {
  areSameWords,
  containsName,
  formsOf,
  genderInTitle,
  hasHalfOf,
  hasMiddleName,
  initialsIn,
  initialsOf,
  isBesideName,
  isCouple,
  isMansName,
  isShortFor,
  isSlip,
  latinKey,
  plainName,
  relationIn,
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
  gender?: string | null
}

const emailOf = ({ email }: Named) => email?.trim().toLowerCase() ?? ''
const bornOf = ({ born }: Named) => born ?? ''
const numberOf = ({ number }: Named) => number ?? ''

/** A number is written with and without the code of its country. */
function phoneOf({ phone }: Named) {
  const digits = phone?.replace(/\D/g, '') ?? ''
  return digits.length > 5 ? digits.slice(-9) : ''
}

const contactsIn = (one: Named) => [emailOf(one), phoneOf(one), numberOf(one)].filter(Boolean)

/** Families have one address or phone: it proves something only beside the name. */
const sharesContact = (one: Named, other: Named) =>
  contactsIn(one).some((contact) => contactsIn(other).includes(contact))

/** What is on record says more than a first name. */
const genderOf = ({ name, gender }: Named) => genderInTitle(name) ?? gender ?? (isMansName(name) ? 'male' : null)

/** Whether the title of one fits the other; null where nobody knows. */
function fitsTitle(one: Named, other: Named): boolean | null {
  const genders = [one, other].map(genderOf)
  const isKnown = genders.every((gender) => gender && gender !== 'other')
  return isKnown && [one, other].some(({ name }) => genderInTitle(name)) ? genders[0] === genders[1] : null
}

/** Whether nothing speaks against two of one name being one person. A day of birth may be written month first. */
function mayBeOne(one: Named, other: Named): boolean {
  if (one.born && other.born && one.born.slice(0, 4) !== other.born.slice(0, 4)) return false
  if (relationIn(one.name) !== relationIn(other.name) && plainName(one.name) !== plainName(other.name)) return false
  if (fitsTitle(one, other) === false) return false
  if (sharesContact(one, other) || (one.born && one.born === other.born)) return true
  return ![emailOf, numberOf].some((of) => of(one) && of(other))
}

/** Who of one name somebody can be; whoever has their address comes first. */
function mostLikely<Other extends Named>(one: Named, namesakes: Other[]): Other[] {
  const possible = namesakes.filter((other) => mayBeOne(one, other))
  const proven = possible.filter((other) => sharesContact(one, other))
  return proven.length > 0 ? proven : possible
}

/** Who is found under any of several words. */
type Index<Key, Value> = Map<Key, Set<Value>>

function addTo<Key, Value>(index: Index<Key, Value>, keys: Key[], value: Value) {
  for (const key of keys) index.set(key, (index.get(key) ?? new Set()).add(value))
}

const foundIn = <Key, Value>(index: Index<Key, Value>, keys: Key[]) => [
  ...new Set(keys.flatMap((key) => [...(index.get(key) ?? [])])),
]

/** Those of one name. Whoever has none is known by an address, else by a phone or a number. */
const namesakesIn = <Value>(index: Index<string, Value>, one: Named) =>
  (one.name ? [plainName(one.name)] : contactsIn(one))
    .map((key) => foundIn(index, [key]))
    .find((found) => found.length > 0) ?? []

export interface Mention extends Named {
  /** A list, or a day of a diary. Two names in one place are two people. */
  place?: string
  /** A client list has them, with details of their own. */
  isListed?: boolean
  /** Only a sheet or the file is called so, and that need not be a name. */
  isDoubtful?: boolean
  /** That title says what stands there, and "April" is no April Stone. */
  isTopic?: boolean
}

/** Somebody of the practice or of the file, with the name as it is compared. */
interface Person extends Named {
  /** As the review calls them: the name, and the address where the file has several of that name. */
  label: string
  words: string[]
  /** The words also without a note: "Anna Berg (online)". */
  forms: string[][]
  key: string
  client?: ClientRow
}

const asCompared = (name: string) => ({ name, words: wordsOf(name), forms: formsOf(name), key: latinKey(name) })

/** Somebody whom a file names, in whatever spellings. */
export interface FilePerson extends Person {
  rows: number
  places: Set<string>
  isListed: boolean
  isDoubtful: boolean
  isTopic: boolean
  /** The people of the file whom this could mean, where it doesn't say which. */
  oneOf: FilePerson[]
}

/** The people of a file, each once, and whom each mention means. */
export function* peopleIn(
  mentions: Mention[],
  clients: ClientRow[],
): Steps<{ people: FilePerson[]; personOf: ReadonlyMap<Mention, FilePerson> }> {
  const clientsAt: Index<string, ClientRow> = new Map()
  for (const client of clients) addTo(clientsAt, contactsIn(detailsOf(client)), client)
  /** Of several at one address nobody knows which it is. */
  const ownersOf = (one: Mention) => (one.name ? [] : namesakesIn(clientsAt, one))
  const nameOf = (one: Mention) => {
    const [owner, ...others] = ownersOf(one)
    return owner && others.length === 0 ? owner.full_name : one.name
  }
  // Whoever is told apart by an address comes first: a bare name then means them.
  const byClarity = groupBy(mentions, (one) => (nameOf(one) ? (one.email ? 0 : one.born || one.number ? 1 : 2) : 3))
  yield
  const alike = groupBy(
    ([0, 1, 2, 3] as const).flatMap((clarity) => byClarity.get(clarity) ?? []),
    (one) => [one.name, ...contactsIn(one), one.born].join('\n'),
  )
  yield
  const known: Index<string, FilePerson> = new Map()
  const personOf = new Map<Mention, FilePerson>()
  yield* mapInSteps([...alike.values()], (same) => {
    const one = { ...same[0]!, name: nameOf(same[0]!) }
    const isShared = ownersOf(one).length > 1
    const namesakes = namesakesIn(known, one).filter(({ name }) => !isShared || !name)
    const fitting = mostLikely(one, namesakes)
    const person = fitting.length === 1 ? fitting[0]! : newPerson(one, same[0]!.name, fitting)
    for (const mention of same) {
      personOf.set(mention, person)
      if (mention.place) person.places.add(mention.place)
      person.isListed ||= mention.isListed ?? false
      person.isDoubtful &&= mention.isDoubtful ?? false
      person.isTopic &&= mention.isTopic ?? false
    }
    person.email ||= one.email
    person.phone ||= one.phone
    person.born ||= one.born
    person.number ||= one.number
    if (person.oneOf.length === 0) addTo(known, [plainName(one.name), ...contactsIn(one)], person)
  })
  const people = [...new Set(mentions.map((one) => personOf.get(one)!))]
  tellApart(people)
  return { people, personOf }
}

const newPerson = ({ name, email, phone, born, number }: Named, written: string, oneOf: FilePerson[]): FilePerson => ({
  ...{ ...asCompared(name), email, phone, born, number },
  label: written || email || phone || number || '',
  rows: 0,
  places: new Set(),
  isListed: false,
  isDoubtful: true,
  isTopic: true,
  oneOf,
})

/** Labels those of one name by what they don't share. */
function tellApart(people: FilePerson[]) {
  const named = people.filter(({ name, oneOf }) => name && oneOf.length === 0)
  for (const namesakes of groupBy(named, ({ name }) => plainName(name)).values()) {
    if (namesakes.length < 2) continue
    // A family may share the address.
    const tells = [emailOf, bornOf, numberOf].find((of) => new Set(namesakes.map(of)).size === namesakes.length)
    for (const one of namesakes) {
      const said = tells?.(one) || [emailOf(one), one.born, one.number].filter(Boolean).join(', ')
      if (said) one.label = `${one.name} (${said})`
      // Their records would look alike.
      if (tells === numberOf) Object.assign(one, asCompared(one.label))
    }
  }
}

const detailsOf = ({ full_name: name, email, phone, date_of_birth: born, gender }: ClientRow): Named => ({
  ...{ name, email, phone, born, gender },
})

/**
 * How well another name fits: the same words, or short for it, either of which is the default when it is the only one. What
 * else is alike is asked about at one address, and only pointed out elsewhere.
 */
type Fit = 'same' | 'short' | 'asked' | 'like'

/** A sheet called "BP" holds blood pressures. */
const lettersOf = ({ name, isDoubtful }: FilePerson) => (isDoubtful ? '' : initialsIn(name))

function fitOf(one: FilePerson, other: Person): Fit | null {
  if (!mayBeOne(one, other)) return null
  const [words, own] = [one.words, other.words]
  const isInSomeForm = (isSo: (words: string[], own: string[]) => boolean) =>
    one.forms.some((form) => other.forms.some((ownForm) => isSo(form, ownForm)))
  if (one.key === other.key || isInSomeForm(areSameWords)) return 'same'
  const isMore = containsName(words, own)
  if (isCouple(one.name)) return isMore ? 'like' : null
  const isHalf = hasHalfOf(other.name, words) || hasHalfOf(one.name, own)
  const isAtOne = sharesContact(one, other)
  const isShort =
    (!isHalf && (isInSomeForm(isShortFor) || isInSomeForm(hasMiddleName))) ||
    ((isAtOne || own.some((word) => word.length === 1)) &&
      isInSomeForm((form, ownForm) => isShortFor(ownForm, form))) ||
    initialsOf(own).includes(lettersOf(one))
  const [given, ownGiven] = [words[0] ?? '', own[0] ?? '']
  const isMisspelt = isSlip(words, own)
  // "Mr. Hale" may be another one than the only Hale.
  const isSurname = words.length === 1 && given === own.at(-1) && given !== ownGiven
  const mayBeAnother = isSurname && genderInTitle(one.name) ? !fitsTitle(one, other) : isBesideName(one.name)
  if (isShort && mayBeAnother) return 'asked'
  if (isAtOne) {
    if (isShort || isMore || (given === ownGiven && isMisspelt)) return 'same'
    // Theo and Theodore, but not Daniel and Daniela.
    const isPart = given.startsWith(ownGiven) || ownGiven.startsWith(given)
    const isNickname = isPart && Math.abs(given.length - ownGiven.length) > 1
    return isNickname && words.at(-1) === own.at(-1) ? 'asked' : given === ownGiven || isMisspelt ? 'like' : null
  }
  // A stranger's address must not come into a client's profile.
  if (isShort) return one.isListed && emailOf(one) ? 'like' : 'short'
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

interface Guess {
  /** Taken unless the coach says otherwise. */
  usual?: Person | undefined
  /** By the whole name. */
  isExact?: boolean
  others: Person[]
  unsure: Person[]
}

type Guesses = Map<Person, Guess>

/** Whoever has been taken for somebody else stands for them. */
const meantBy = (other: Person, guesses: Guesses) => guesses.get(other)?.usual ?? other

/** Who of the practice, or of the file's other people, each person of a file is. */
export function* matchPeople(people: FilePerson[], clients: ClientRow[]): Steps<Match[]> {
  const known = yield* mapInSteps(
    clients,
    (client): Person => ({ ...detailsOf(client), ...asCompared(client.full_name), label: client.full_name, client }),
  )
  const guesses: Guesses = new Map()
  yield* guessByWholeName(people, known, guesses)
  yield* guessByLikeness(people, known, guesses)
  askAboutRivals(people, guesses)
  yield
  return people.map((person) => matchOf(person, guesses.get(person)))
}

function* guessByWholeName(people: FilePerson[], known: Person[], guesses: Guesses): Steps<unknown> {
  const namesakes: Index<string, Person> = new Map()
  for (const one of known) addTo(namesakes, [plainName(one.name), ...contactsIn(one)], one)
  const clearFirst = people.toSorted((a, b) => a.oneOf.length - b.oneOf.length)
  return yield* mapInSteps(clearFirst, (person) => {
    const inFile = person.oneOf.map((other) => meantBy(other, guesses))
    const others = [...new Set([...namesakesIn(namesakes, person), ...inFile])]
    const [usual, ...more] = mostLikely(person, others)
    // Whoever fills in a form may do so from another address.
    const mayBe = (other: Person) => mayBeOne(person, person.isListed ? other : { ...other, email: null })
    if (usual && more.length === 0 && inFile.length === 0)
      guesses.set(person, { usual, isExact: true, others, unsure: [] })
    else if (others.length > 0) guesses.set(person, { others, unsure: others.filter(mayBe) })
  })
}

const shares = (one: FilePerson, other: FilePerson) => [...one.places].some((place) => other.places.has(place))

function* guessByLikeness(people: FilePerson[], known: Person[], guesses: Guesses): Steps<void> {
  const byWord: Index<string, Person> = new Map()
  const fullNames = people.filter(({ words, isDoubtful, oneOf }) => words.length > 1 && !isDoubtful && !oneOf.length)
  yield* mapInSteps([...known, ...fullNames], (one) => {
    addTo(byWord, [...one.words, one.key, ...initialsOf(one.words), one.words[0]?.slice(0, 3) ?? ''], one)
  })
  const exact = groupBy(
    people.filter((person) => guesses.get(person)?.isExact),
    (person) => guesses.get(person)!.usual!,
  )
  /** Whoever stands beside them under a name of their own is somebody else. */
  const isBeside = (person: FilePerson, other: Person) =>
    (other.client ? (exact.get(other) ?? []) : [other as FilePerson]).some((one) => shares(person, one))
  // The fullest names first: the others may be short for them, and never the other way round.
  const fullness = ({ isListed, name }: FilePerson) => (isListed ? 1000 : 0) + name.length
  const open = people.filter((person) => !guesses.has(person) && !person.isTopic)
  for (const [at, person] of open.toSorted((a, b) => fullness(b) - fullness(a)).entries()) {
    if (at % PEOPLE_IN_A_STEP === PEOPLE_IN_A_STEP - 1) yield
    const fits: Index<Fit, Person> = new Map()
    for (const other of near(person, byWord)) {
      const fit = other.client || guesses.has(other) ? fitOf(person, other) : null
      // Of two lists each has the whole names.
      if (fit && (fit === 'same' || other.client || !person.isListed)) addTo(fits, [fit], meantBy(other, guesses))
    }
    const isOpen = (other: Person) => !person.isListed || !isBeside(person, other)
    const sure = foundIn(fits, [fits.has('same') ? 'same' : 'short']).filter(isOpen)
    const [only, ...more] = sure
    const usual = only && more.length === 0 && !isBeside(person, only) ? only : undefined
    const others = foundIn(fits, ['same', 'short', 'asked', 'like'])
    const unsure = sure.length > 0 ? sure : foundIn(fits, ['asked']).filter(isOpen)
    guesses.set(person, { usual, others, unsure: usual ? [] : unsure })
  }
}

/** Those with a word of a name, its beginning or its initials. */
function near(person: FilePerson, byWord: Index<string, Person>): Person[] {
  const { words, key } = person
  const whole = words.filter((word) => word.length > 1)
  const beginning = words.length === 1 ? words[0]!.slice(0, 3) : ''
  const isCommon = (word: string) => (byWord.get(word)?.size ?? 0) > MOST_NAMESAKES
  return foundIn(
    byWord,
    [key, lettersOf(person), ...whole, beginning].filter(
      (word) => !isCommon(word) || (whole.length < 2 && word !== beginning),
    ),
  )
}

/** Two people of the file can't be one client. */
function askAboutRivals(people: FilePerson[], guesses: Guesses) {
  // "Maria (Athens)" and "Maria (Patras)" are told apart by their notes, and Gary L. and Gary M. Pruitt by their initials.
  const areTwo = (one: FilePerson, other: FilePerson, { words: own }: Person) =>
    shares(one, other) ||
    plainName(one.name) === plainName(other.name) ||
    (one.key !== other.key && [one, other].every(({ forms, words }) => forms.length > 1 || words.length > own.length))
  for (const [usual, rivals] of groupBy(people, (person) => guesses.get(person)?.usual)) {
    if (!usual) continue
    const [likely, ...more] = mostLikely(usual, rivals)
    const isSure = (person: FilePerson) => person === likely && more.length === 0
    for (const person of rivals)
      if (!isSure(person) && rivals.some((other) => other !== person && areTwo(person, other, usual)))
        guesses.set(person, { others: guesses.get(person)!.others, unsure: [usual] })
  }
}

function matchOf(
  { label, rows, name, isDoubtful }: FilePerson,
  { usual, isExact, others, unsure }: Guess = { others: [], unsure: [] },
): Match {
  const client_id = usual?.client?.id
  if (isExact && client_id)
    return {
      found: { label, rows, match_kind: 'exact', client_id },
      usual: { action: 'match', client_id },
      unsure: [],
    }
  const toldApart = ({ name, label, client, email, phone, born }: Person) => {
    const said = email || phone || born
    const isAlone = unsure.filter((other) => other.name === name).length < 2
    return isAlone || !said || !client ? label : `${label} (${said})`
  }
  const suggestions = [...new Set([...(usual ? [usual] : []), ...others])].slice(0, MOST_SUGGESTIONS)
  // Whoever may be one of several is no new client, and neither is the title of a sheet.
  const action = unsure.length > 0 || isDoubtful || !name ? 'skip' : 'create'
  const resolution: ImportClientResolution = client_id
    ? { action: 'match', client_id }
    : usual
      ? { action: 'match_new', name: usual.label }
      : { action }
  const found: FoundClient = {
    ...{ label, rows, match_kind: others.length > 0 ? 'fuzzy' : 'none' },
    ...(others.length > 0 && {
      suggested_client_id: client_id ?? null,
      suggestions: suggestions.map(({ label, client }) => ({ full_name: label, ...(!client && { from_file: true }) })),
    }),
    ...((others.length > 0 || action === 'skip') && { usual: resolution }),
  }
  return { found, usual: resolution, unsure: unsure.map(toldApart) }
}
