/*
 * Runs whole imports against a practice and checks which client each weight ends up with. All but
 * the last two tests go through imported(), which sets up the known clients, has the file
 * reviewed, confirms the job as it came back and reads every client of the practice into one line
 * of text. Nobody answers the questions of a review, so a weight that is asked about has to be
 * missing from those lines, and some tests compare the questions too. The last two tests drive the
 * importer themselves, because they look into the job between review and confirmation or import
 * twice.
 */
import { expect, test } from 'vitest'
import { type ClientRow, clients } from '../../accounts'
import { toWorkbook } from '../../seed/imports'
import { practice } from '../../testing'
import { importer } from '../../testing/imports'
import { metricEntries } from '../metrics/entries'

/**
 * Only the name is required, and what a case leaves out can decide it. "Mrs Agar" becomes a new
 * client beside Kit Agar, who is male, and "Mrs Bergmann" one beside Sam Bergmann, whose gender is
 * not given, while "Mrs Pryce" is Judith Pryce, who is female.
 */
type Known = Partial<ClientRow> & { full_name: string }

/** Imports a file as it is proposed, into a practice of these clients. Tells each client's address and weights. */
async function imported(known: Known[], name: string, file: string | Uint8Array, about?: { client_name: string }) {
  const here = practice()
  const { store, owner, orgId } = here
  // A practice comes with clients of its own: the test with Celina and Dawid finds its Anna and
  // Boris there. They have to go before the known ones are added, or a bare "Anna" in a file could
  // fit them too, and they would turn up in each expected list.
  for (const { id } of store.list(clients, {})) store.remove(clients, id)
  // One after the other, so that the clients are created in the order of the case. Two of the same
  // name are allowed, as the cases with two Maria Pappas need.
  for (const client of known) await owner.post('/clients', { org_id: orgId, ...client })
  const { review, confirm } = importer(here)
  const job = await review(name, file, about)
  // The job goes back without any answers. With Anna Berg and Anna Cole both known, the row
  // "Anna,61" stays a question, and neither of them gets the 61.
  await confirm(job)
  // Read from the store after the import and not from the job, so a client created by mistake
  // shows up as well as one that is missing.
  const people = store.list(clients, { org_id: orgId }).map(({ id, full_name, email, phone }) => {
    // Other metrics are left out: of a row with Weight 70 and Waist 71 only the 70 is told. The
    // values stay in the order of the store, so "70 69" and "69 70" are different results.
    const weights = store.list(metricEntries, { client_id: id, metric_key: 'sys-weight' }).map(({ value }) => value)
    // Empty addresses and phones are dropped, which leaves a client without either as the bare
    // name. A weight of 0 would be dropped with them, so no case can tell one from a missing
    // weight.
    return [full_name, email, phone, ...weights].filter(Boolean).join(' ')
  })
  // Sorting is by character code, and expected lists must be written that way: "Peter Mann (wife)
  // 63" comes before "Peter Mann 81" because a bracket sorts before a digit, and Łukasz and Νίκος
  // come after all plain Latin names. The questions keep the order of the job.
  return { people: people.toSorted(), asked: job.mapping!.ambiguities!.map(({ question }) => question) }
}

/**
 * Puts the same date before each line, so "Anna,61" becomes "2026-01-12,Anna,61" and ",99" a row
 * without a name. Rows of another day have to be appended to the result, as Maria (Patras) is. A
 * line break at the end of the rows would add one more row with nothing but the date.
 */
const day = (rows: string) => `Date,Name,Weight (kg)\n${rows.replace(/^/gm, '2026-01-12,')}`

// A weight of 99 marks a row that must reach nobody, such as a total, a gap or a name that fits
// two. Shortened names can be followed through names.ts: "HOLT A (Mrs)" is written as "Mrs HOLT
// A", loses its title and leaves holt and a, which isShortFor accepts for Ann Holt because a
// begins her first name. "A.W." gives the letters aw, which are also the initials of Adam Weber.
test.each<[title: string, known: Known[], file: string, people: string[]]>([
  [
    'each block is of the name above it, whatever its days are called',
    [{ full_name: 'Anna Berg' }, { full_name: 'Boris Dahl' }, { full_name: 'Clara Voss' }],
    'Anna Berg\nDate measured,Weight\n2026-01-12,70\n2026-01-19,69.8\n\nBoris Dahl\nDay,Weight\n2026-01-12,88\n\nClara Voss\nAge,Messdatum,Weight\n31,2026-01-12,61',
    ['Anna Berg 70 69.8', 'Boris Dahl 88', 'Clara Voss 61'],
  ],
  [
    'capitals, accents, titles, spaces and commas change nobody',
    [{ full_name: 'Νίκος Παππάς' }, { full_name: 'Anna Berg' }, { full_name: 'Zoë O’Neill' }, { full_name: 'Kim Son' }],
    day('ΠΑΠΠΑΣ ΝΙΚΟΣ,84\nDr.  anna berg,61\n"O\'Neill, Zoe",58\nkim son,70'),
    ['Anna Berg 61', 'Kim Son 70', 'Zoë O’Neill 58', 'Νίκος Παππάς 84'],
  ],
  [
    'people may have columns of their own',
    [{ full_name: 'Anna Berg' }, { full_name: 'Boris Dahl' }],
    'Weekly weights\nDate,Anna,Boris,Team average\n2026-01-12,70,90,80\n2026-01-19,69,,69',
    ['Anna Berg 70 69', 'Boris Dahl 90'],
  ],
  [
    'or several below their names',
    [{ full_name: 'Anna Berg' }, { full_name: 'Boris Dahl' }],
    ',Anna Berg,,Boris Dahl,\nDate,Weight,Waist,Weight,Waist\n2026-01-12,70,71,90,91\n2026-01-19,69,,,',
    ['Anna Berg 70 69', 'Boris Dahl 90'],
  ],
  [
    'or a row each, with the days side by side',
    [{ full_name: 'Anna Berg' }, { full_name: 'Boris Dahl' }],
    'Weigh-in\nName,12/1/2026,19/1/2026,Lost\nAnna Berg,70,69,1\nBoris Dahl,90,,\nTotal,160,69,1',
    ['Anna Berg 70 69', 'Boris Dahl 90'],
  ],
  [
    'a block whose title nobody knows is not the one’s above',
    [{ full_name: 'Anna Berg' }, { full_name: 'Boris Dahl' }],
    '"Anna Berg (34, goal 65 kg)"\nDate,Weight\n2026-01-12,70\n\nHusband\nDate,Weight\n2026-01-13,90\n\nBoris Dahl\nDate,Weight\n2026-01-14,88\n\nJanuary\nDate,Weight\n2026-01-15,87',
    ['Anna Berg 70', 'Boris Dahl 88 87'],
  ],
  [
    'nor do Latin letters for Greek ones, and umlauts are written in two ways',
    [{ full_name: 'Νίκη Παπαδοπούλου' }, { full_name: 'Jürgen Müller' }],
    day('Niki Papadopoulou,58\nJuergen Mueller,90'),
    ['Jürgen Müller 90', 'Νίκη Παπαδοπούλου 58'],
  ],
  [
    'names that differ by a letter or two are people of their own',
    [{ full_name: 'Daniel Weber' }, { full_name: 'Tim Lee' }],
    day('Daniela Weber,58\nDaniel Weber,88\nKim Lee,61\nDanilo Weber,79'),
    ['Daniel Weber 88', 'Daniela Weber 58', 'Danilo Weber 79', 'Kim Lee 61', 'Tim Lee'],
  ],
  [
    'a first name, initials and a missing middle name mean the only one whom they fit',
    [
      { full_name: 'Joanna Berg' },
      { full_name: 'Anna Cole' },
      { full_name: 'Adam Weber' },
      { full_name: 'Eva Maria Roth' },
    ],
    day('Anna,61\nA.W.,88\nEva Roth,59'),
    ['Adam Weber 88', 'Anna Cole 61', 'Eva Maria Roth 59', 'Joanna Berg'],
  ],
  [
    'new people whom the file also names in short or in other letters are created once, by their fullest name',
    [],
    'Date,Name,Weight (kg)\n2026-01-12,A. Weber,88\n2026-01-13,Adam Weber,89\n2026-01-14,Adam,90\n2026-01-12,Νίκη Παππά,58\n2026-01-13,Niki Pappa,59',
    ['Adam Weber 88 89 90', 'Νίκη Παππά 58 59'],
  ],
  [
    'at one address a name in short or with a slip is the same, and a brother is another',
    [{ full_name: 'Anna Becker', email: 'b@x.example' }, { full_name: 'Anna Cole' }],
    'Date,Name,Email,Weight (kg)\n2026-01-12,Anna Becker,b@x.example,61\n2026-01-13,Anna Beker,b@x.example,62\n2026-01-14,Anna,b@x.example,63\n2026-01-14,Tom Becker,b@x.example,88',
    ['Anna Becker b@x.example 61 62 63', 'Anna Cole', 'Tom Becker b@x.example 88'],
  ],
  [
    'a note beside a name changes nobody, unless it tells two apart',
    [{ full_name: 'Anna Berg' }, { full_name: 'Katherine Brown' }, { full_name: 'Maria Pappa' }],
    `${day('Anna Berg (online),61\nKatherine "Kate" Brown,58\nMaria (Athens),70')}\n2026-01-13,Maria (Patras),80`,
    ['Anna Berg 61', 'Katherine Brown 58', 'Maria Pappa'],
  ],
  [
    'a wife has a record of her own, and so has a son; a couple is asked about',
    [{ full_name: 'Peter Mann' }, { full_name: 'Robert Hale' }, { full_name: 'Anna Berg' }, { full_name: 'Tom Berg' }],
    day(
      'Peter Mann,81\nMrs Peter Mann,62\nPeter Mann (wife),63\nPeter Mann (jun.),64\nMrs. Hale,66\nMrs Anna Berg,60\nMr & Mrs Tom Berg,140\nAnna Berg / Tom Berg,141',
    ),
    [
      'Anna Berg 60',
      'Mrs Peter Mann 62',
      'Mrs. Hale 66',
      'Peter Mann (jun.) 64',
      'Peter Mann (wife) 63',
      'Peter Mann 81',
      'Robert Hale',
      'Tom Berg',
    ],
  ],
  [
    'a title that doesn’t fit a client says more than the family’s address, and beside a surname it must fit',
    [
      { full_name: 'Kit Agar', email: 'agar@x.example', gender: 'male' },
      { full_name: 'Sam Bergmann', email: 'sam@x.example' },
      { full_name: 'Judith Pryce', gender: 'female' },
    ],
    'Date,Name,Email,Weight (kg)\n2026-01-12,Mrs Agar,agar@x.example,60\n2026-01-12,Mrs Bergmann,sam@x.example,61\n2026-01-12,Mrs Pryce,,70',
    ['Judith Pryce 70', 'Kit Agar agar@x.example', 'Mrs Agar agar@x.example 60', 'Sam Bergmann sam@x.example'],
  ],
  [
    'clinics write surnames, initials, titles and numbers, and Americans a middle initial',
    ['Judith Pryce', 'Kit Agar', 'Ann Holt', 'Gary Pruitt', 'Joe Kline'].map((full_name) => ({ full_name })),
    day(
      'Mrs J Pryce (1041),70\nAgar,92\nHOLT A (Mrs),61\nGary L. Pruitt,112\nWomen,99\nJoe A. Kline,80\nJoe B. Kline,90',
    ),
    ['Ann Holt 61', 'Gary Pruitt 112', 'Joe Kline', 'Judith Pryce 70', 'Kit Agar 92'],
  ],
  [
    'James Thomas and Thomas James are two where both are clients',
    [{ full_name: 'James Thomas' }, { full_name: 'Thomas James' }, { full_name: 'Łukasz Nowak' }],
    `${day('"Thomas, James",78\nLukasz Nowak,90')}\n2026-01-13,"James, Thomas",69`,
    ['James Thomas 78', 'Thomas James 69', 'Łukasz Nowak 90'],
  ],
  [
    'where they fit two, or stand beside the full name on one day, they are asked about',
    [{ full_name: 'Anna Berg' }, { full_name: 'Anna Cole' }, { full_name: 'Tom Hall' }],
    day('Anna,61\nTom,88\nTom Hall,79\n,99'),
    ['Anna Berg', 'Anna Cole', 'Tom Hall 79'],
  ],
  [
    'a new surname and a double name may be somebody else',
    [{ full_name: 'Anna Berg' }, { full_name: 'Marta van der Berg' }, { full_name: 'Lee Smith-Jones' }],
    day('Anna Berg-Cole,61\nMarta Berg,70\nLee Smith,71'),
    ['Anna Berg', 'Anna Berg-Cole 61', 'Lee Smith 71', 'Lee Smith-Jones', 'Marta Berg 70', 'Marta van der Berg'],
  ],
  [
    'two of one name are told apart by their addresses',
    [
      { full_name: 'Maria Pappa', email: 'a@x.example' },
      { full_name: 'Maria Pappa', email: 'b@x.example' },
    ],
    'Date,Name,Email,Weight (kg)\n2026-01-12,Maria Pappa,b@x.example,58\n2026-01-12,Maria Pappa,a@x.example,71\n2026-01-13,Maria Pappa,,99',
    ['Maria Pappa a@x.example 71', 'Maria Pappa b@x.example 58'],
  ],
  [
    'so are they by a birthday or by the number that a studio gives them',
    [{ full_name: 'Maria Pappa', date_of_birth: '1961-04-03' }, { full_name: 'John Smith' }],
    'Date,Member ID,Name,Born,Phone,Weight (kg)\n2026-01-12,1,Maria Pappa,03/04/1961,,58\n2026-01-13,2,Maria Pappa,17/08/1998,5550301,71\n2026-01-12,3,John Smith,,,92\n2026-01-13,4,John Smith,,,74\n2026-01-12,5,Eva Roth,,,60\n2026-01-13,6,Eva Roth,,,80',
    ['Eva Roth (5) 60', 'Eva Roth (6) 80', 'John Smith', 'Maria Pappa 5550301 71', 'Maria Pappa 58'],
  ],
  [
    'an address or a phone alone names whoever has it alone',
    [
      { full_name: 'Ben Osei', phone: '07700 900801' },
      { full_name: 'Petra Lind', email: 'Petra@x.example' },
      { full_name: 'Rhea Molnar', email: 'm@x.example' },
      { full_name: 'Jon Molnar', email: 'm@x.example' },
    ],
    'Date,Email,Phone,Weight (kg)\n2026-01-12,petra@x.example,,68\n2026-01-12,m@x.example,,80\n2026-01-12,new@x.example,,90\n2026-01-12,,+44 7700 900801,88',
    ['Ben Osei 07700 900801 88', 'Jon Molnar m@x.example', 'Petra Lind Petra@x.example 68', 'Rhea Molnar m@x.example'],
  ],
  [
    'a new couple are two, and a family’s phone alone is nobody’s, though one of them stands beside it',
    [
      { full_name: 'Tim Molnar', email: 'tim@x.example', phone: '555-0301' },
      { full_name: 'Ida Molnar', email: 'ida@x.example', phone: '555-0301' },
    ],
    'Date,Name,Email,Phone,Weight (kg)\n2026-01-12,,ida@x.example,555-0301,61\n2026-01-13,,,555-0301,99\n2026-01-12,Tom Ray,,,90\n2026-01-13,Tom Ray (wife),,,60',
    ['Ida Molnar ida@x.example 555-0301 61', 'Tim Molnar tim@x.example 555-0301', 'Tom Ray (wife) 60', 'Tom Ray 90'],
  ],
  [
    'sums, averages and gaps among the names are nobody',
    [],
    day('Jan,61\nTOTAL,99\nGroup average,99\nn/a,99\n-,99\nWeek 50,99\nΣύνολο,99'),
    ['Jan 61'],
  ],
  [
    'contacts with a day and without a measurement are a client list',
    [],
    'Date added,Partner,Partner phone,Name,Email,Stage\n2026-01-12,Per Lind,5559999,Marta Lind,m@x.example,Trial\n2026-01-13,,,Jonas Ek,j@x.example,Client',
    ['Jonas Ek j@x.example', 'Marta Lind m@x.example'],
  ],
  [
    'a client list may have a name alone',
    [],
    'Name,Email,Phone\nBea Holt,,\nCarl Ames,c@x.example,1\nDora Lang,,\nEmil Holm,e@x.example,2\nFay Wong,,',
    ['Bea Holt', 'Carl Ames c@x.example 1', 'Dora Lang', 'Emil Holm e@x.example 2', 'Fay Wong'],
  ],
  [
    'an address below a name, in a row without one, is of somebody else',
    [{ full_name: 'Anna Berg' }, { full_name: 'Petra Lind', email: 'petra@x.example' }],
    'Date,Name,Email,Weight (kg)\n2026-01-12,1. Anna Berg,,61\n2026-01-12,,petra@x.example,68',
    ['Anna Berg 61', 'Petra Lind petra@x.example 68'],
  ],
  [
    'blocks below each other are of whoever stands above them, also with other columns and a note between; a target is nobody’s',
    [{ full_name: 'Anna Berg' }, { full_name: 'Petra Lind' }],
    'Name:,Anna Berg\nHeight,168\nDate,Weight,Waist\n2026-01-12,61,74\n\nName:,Petra Lind\nHeight,171\nDate,Waist,Weight\n2026-01-12,70,68\n\nTarget\nDate,Waist,Weight\n2026-06-01,66,64',
    ['Anna Berg 61', 'Petra Lind 68'],
  ],
  [
    'of a family at one address each has a record, and twins too',
    [{ full_name: 'Rhea Molnar', email: 'm@x.example', date_of_birth: '1970-05-06' }],
    'Name,Email,Phone,Date of birth\nTim Molnar,m@x.example,1001,2001-02-03\nTom Molnar,m@x.example,1002,2001-02-03\nRhea Molnar,m@x.example,1003,1999-05-06',
    [
      'Rhea Molnar m@x.example',
      'Rhea Molnar m@x.example 1003',
      'Tim Molnar m@x.example 1001',
      'Tom Molnar m@x.example 1002',
    ],
  ],
  [
    'in a list a note and a new address with the old number are the same client’s, and turned names another’s',
    [
      { full_name: 'Olivia Grant' },
      { full_name: 'Emma Clarke', email: 'old@x.example', phone: '555-0301' },
      { full_name: 'Kim Lee' },
    ],
    'Name,Email,Phone\nOlivia Grant (paused),Olivia <o@x.example>; home@x.example,1\nEmma Clarke,new@x.example,(555) 0301\nLee Kim,lk@x.example,2\nKim Lee,kl@x.example,3',
    [
      'Emma Clarke old@x.example 555-0301',
      'Kim Lee kl@x.example 3',
      'Lee Kim lk@x.example 2',
      'Olivia Grant o@x.example 1',
    ],
  ],
  [
    'lists with initials, namesakes and a stranger’s address',
    [{ full_name: 'Tim Rothman' }, { full_name: 'Jon Ray', email: 'jon@x.example' }, { full_name: 'Wendy Adams' }],
    'Name,Email,Phone\nWendy A.,wa@x.example,1\nWendy B.,wb@x.example,2\nTom Rothman,tr@x.example,3\nJon Ray,other@x.example,4\nMaria Pappa,a@x.example,5\nMaria Pappa,b@x.example,6',
    [
      'Jon Ray jon@x.example',
      'Jon Ray other@x.example 4',
      'Maria Pappa a@x.example 5',
      'Maria Pappa b@x.example 6',
      'Tim Rothman',
      'Tom Rothman tr@x.example 3',
      'Wendy A. wa@x.example 1',
      'Wendy Adams',
      'Wendy B. wb@x.example 2',
    ],
  ],
])('%s', async (_, known, file, people) => {
  // The whole list is compared, so a client or weight too many fails like one too few. The file is
  // called "export.csv" because a file's name can itself say whose the rows are, as a later test
  // shows, and here only the contents should.
  expect((await imported(known, 'export.csv', file)).people).toEqual(people)
})

/**
 * A sheet without any name in it, so that only its title can tell whose it is. The value is what
 * identifies the sheet afterwards.
 */
const weighed = (value: number) => [
  ['Date', 'Weight (kg)'],
  ['2026-01-12', value],
]

test('a sheet is that of the client whom it is called after, and the others are asked about', async () => {
  // Anna Berg and Max are also the beginnings of Anna Bergmann and Maximilian Ott, so matching by
  // the first letters would mix them up. Two Toms make "Tom" undecided, and April Stone has the
  // name of a month.
  const known = ['Anna Berg', 'Anna Bergmann', 'Max', 'Maximilian Ott', 'Tom Weber', 'Tom Winter', 'April Stone'].map(
    (full_name) => ({ full_name }),
  )
  // These range from exact names to a turned one among other words, a stranger and titles that are
  // no names. "Anna Berg Cole" has all the words of Anna Berg and one more, so it could be her or
  // somebody else.
  const names = [
    'Anna Bergmann',
    'Weights Berg Anna 2026',
    'Max',
    'Maximilian Ott',
    'Tom',
    'Paula Roth',
    'Overview',
    'Weekly Summary',
    'Anna Berg Cole',
    'April',
  ]
  // The weight less 60 is the position of the sheet, counted from 0: 61 comes from "Weights Berg
  // Anna 2026" and 65 from "Paula Roth".
  const sheets = names.map((name, at) => ({ name, rows: weighed(60 + at) }))
  const { people, asked } = await imported(known, 'all in one.xlsx', toWorkbook(sheets))
  // 64 and 66 to 69 are missing, as those five sheets are asked about. Paula Roth is created,
  // since her title looks like a person's name and resembles no client.
  expect(people).toEqual([
    'Anna Berg 61',
    'Anna Bergmann 60',
    'April Stone',
    'Max 62',
    'Maximilian Ott 63',
    'Paula Roth 65',
    'Tom Weber',
    'Tom Winter',
  ])
  // Exactly two questions, in this order. A name that fits several clients gets one of its own
  // that lists them, and the sheets without such a choice share another.
  expect(asked).toEqual([
    expect.stringContaining('Is "Tom" Tom Weber or Tom Winter?'),
    expect.stringContaining('Whose data is in "Overview", "Weekly Summary", "Anna Berg Cole", "April"?'),
  ])
})

// A result without the 70 means that the file's name settled nothing: "Anna and Tim" is a couple
// to isCouple, and "Anna Berg Cole" may be a different person. "Anna Bergmann" isn't taken for
// Anna Berg but becomes a new client.
test.each([
  ['Anna Bergmann.csv', ['Anna Berg', 'Anna Bergmann 70']],
  ['anna_berg-weights (2).csv', ['Anna Berg 70']],
  ["Anna's log.csv", ['Anna Berg 70']],
  ['Anna and Tim.csv', ['Anna Berg']],
  ['Checks Anna Berg.csv', ['Anna Berg 70']],
  ['Anna Berg Cole.csv', ['Anna Berg']],
  ['Weekly Report.csv', ['Anna Berg']],
])('the file "%s"', async (name, people) => {
  // Has no column for names, so nothing in the rows can make up for a file name that doesn't tell.
  const file = 'Date,Weight (kg)\n2026-01-12,70'
  expect((await imported([{ full_name: 'Anna Berg' }], name, file)).people).toEqual(people)
})

test('a column of clients says whose the rows are, whatever it is called', async () => {
  const known = [{ full_name: 'Anna Berg' }, { full_name: 'Tom Hale' }]
  // The same two rows under a heading that changes, so any difference between the results comes
  // from the heading alone.
  const file = (column: string) => `Date,${column},Weight (kg)\n2026-01-12,Tom,91\n2026-01-13,Anna Berg,61`
  // Lara Voss is no client, and the import is said to be about Anna Berg. Her 59 must neither go
  // to Anna nor create a Lara.
  const strangers = 'Member #,Trainee,Date,Weight (kg)\n7,Lara Voss,2026-01-12,59'
  const about = { client_name: 'Anna Berg' }
  expect((await imported(known, 'a.csv', file('Player'), about)).people).toEqual(['Anna Berg 61', 'Tom Hale 91'])
  expect((await imported(known, 'a.csv', strangers, about)).people).toEqual(['Anna Berg', 'Tom Hale'])
  // Here the names are of those who did the weighing, so the column is no column of clients. Both
  // weights go to the client the import is about, even the 91 beside Tom, which was his under
  // "Player".
  expect((await imported(known, 'a.csv', file('Weighed by'), about)).people).toEqual(['Anna Berg 91 61', 'Tom Hale'])
})

test('in the file of one client other people are asked about, and so are numbers', async () => {
  // "Anna" is short for the client of the file, so 61 is hers. "Jon" and "2" fit nobody known:
  // they share one question, Jon isn't created, and 91 and 80 are not put down to Anna.
  const file = 'User,Date,Weight (kg)\nAnna,2026-01-12,61\nJon,2026-01-13,91\n2,2026-01-14,80'
  const { people, asked } = await imported([{ full_name: 'Anna Berg' }], 'scale.csv', file, {
    client_name: 'Anna Berg',
  })
  expect(people).toEqual(['Anna Berg 61'])
  expect(asked).toEqual([expect.stringContaining('Whose data is in "Jon", "2"?')])
})

test('in the file of one client the sheets called after others are theirs', async () => {
  // "Blood Pressure" has the same shape as "Oskar Lind" and passes isPersonName, so capitals alone
  // can't decide which sheets are called after people.
  const names = ['Anna Berg', 'November', 'Blood Pressure', 'Oskar Lind', 'Kim Falk']
  // Each sheet has a day of its own, from 2026-01-10 with 60 to 2026-01-14 with 64, so the three
  // of Anna Berg don't meet on one date. The date is put together from one digit and holds for ten
  // sheets at most.
  const sheets = names.map((name, at) => ({
    name,
    rows: [
      ['Date', 'Weight (kg)'],
      [`2026-01-1${at}`, 60 + at],
    ],
  }))
  const known = [{ full_name: 'Anna Berg' }, { full_name: 'Oskar Lind' }]
  const { people, asked } = await imported(known, 'all.xlsx', toWorkbook(sheets), { client_name: 'Anna Berg' })
  // A sheet called after another client goes to that client, even though the import is about Anna.
  // A stranger's is asked about here, whereas Paula Roth was created in the test without a
  // client_name.
  expect(people).toEqual(['Anna Berg 60 61 62', 'Oskar Lind 63'])
  expect(asked).toEqual([expect.stringContaining('Whose data is in "Kim Falk"?')])
})

test('the weigh-ins of a workbook find the new people of its list, also by their first names or numbers', async () => {
  // The numbers are text with a leading zero here and plain numbers in the later sheets, so "01"
  // and 1 have to be taken for the same client.
  const rows = [
    ['ID', 'Name', 'Email'],
    ['01', 'Louis Hartwig', 'l@x.example'],
    ['02', 'Louisa Hartwig', 'a@x.example'],
    ['03', 'Nadia Corbin', 'n@x.example'],
  ]
  // "Louis" must find Louis Hartwig and not Louisa. isShortFor compares whole words, so louis is
  // no short form of louisa, although she begins with it.
  const diary = [
    ['Date', 'Name', 'Weight (kg)'],
    ['2026-01-12', 'Louis', 92],
    ['2026-01-12', 'Louisa Hartwig', 58],
    ['2026-01-12', 'Nadia', 61],
  ]
  const byNumber = [
    ['Client ID', 'Date', 'Weight (kg)'],
    [1, '2026-02-12', 91],
    [2, '2026-02-12', 57],
  ]
  // The rows of byNumber again, a month later and under the heading "ID" in place of "Client ID":
  // [1, '2026-02-12', 91] becomes [1, '2026-03-12', 91]. The new dates keep the two sheets from
  // giving the same weigh-in twice.
  const byId = [['ID', ...byNumber[0]!.slice(1)], ...byNumber.slice(1).map(([id, , kg]) => [id!, '2026-03-12', kg!])]
  // A title stands above the real heading, and the people are columns. "Nadia C." fits Nadia
  // Corbin because c begins her last name.
  const board = [
    ['Weigh-ins (Mondays)', '', ''],
    ['Date', 'Louis Hartwig', 'Nadia C.'],
    ['2026-04-13', 89, 60],
  ]
  const { people } = await imported(
    [],
    'all.xlsx',
    toWorkbook([
      { name: 'Clients', rows },
      { name: 'Weigh-ins', rows: diary },
      { name: 'February', rows: byNumber },
      { name: 'March', rows: byId },
      { name: 'April', rows: board },
    ]),
  )
  // The practice starts empty, so three clients mean that no short name or number created a second
  // record. Louis has a weight from each of the four sheets: 92, 91, 91 and 89. Nadia has no rows
  // in the two sheets with numbers and gets two.
  expect(people).toEqual([
    'Louis Hartwig l@x.example 92 91 91 89',
    'Louisa Hartwig a@x.example 58 57 57',
    'Nadia Corbin n@x.example 61 60',
  ])
})

test('among columns that are called after clients the others are people to be matched, and no metrics', async () => {
  // Not through imported(), which would remove the clients that the practice brings and wouldn't
  // hand out the job. Anna and Boris have to be there to be matched.
  const here = practice()
  const { orgId, owner, store } = here
  for (const full_name of ['Celina Wrona', 'Dawid Mazur']) await owner.post('/clients', { org_id: orgId, full_name })
  const { review, confirm } = importer(here)
  const head = 'Date,Anna,Boris,Celina,Dawid,Grzesiek,Marek Nowak,Comments,Weather,Average'
  // Weather and Average hold numbers just as the columns of people do, so their values alone can't
  // show that they are nobody's.
  const job = await review('Weights.csv', `${head}\n2026-01-12,64.9,82,70,88,79,85,fine,12,78`)
  const others = job.preview!.clients_found!.filter(({ match_kind }) => match_kind === 'none')
  // "Skip" is what happens to both when nobody chooses otherwise, also to "Marek Nowak" with his
  // full name. Comments, Weather and Average must not be offered as people at all.
  expect(others.map(({ label, usual }) => [label, usual?.action])).toEqual([
    ['Grzesiek', 'skip'],
    ['Marek Nowak', 'skip'],
  ])
  await confirm(job)
  // 64.9, 82, 70 and 88 are stored. The 79 and 85 are skipped with their columns, and 12 and 78
  // become no entries.
  expect(store.count(metricEntries, {})).toBe(4)
  // Two clients of the practice and the two added above, so the skipped columns have created
  // nobody.
  expect(store.count(clients, {})).toBe(4)
})

test('the weights of a client list are imported from the second file that its review asks for', async () => {
  const here = practice()
  const { review, confirm } = importer(here)
  const list = await review('Clients.csv', 'Name,Gender,Weight (kg),Notes\nKim Vale,female,61,Bad knee')
  // Column C is the weight. The list has no date for it, and the note on the column tells which
  // headings a second file needs.
  const { header, note } = list.mapping!.sheets[0]!.columns!.find(({ column }) => column === 'C')!
  // Has to come before the second file is reviewed, as this creates the Kim Vale whom that file
  // then finds by name.
  await confirm(list)
  // Takes the two headings from the note itself, so the test follows what a coach is told to do.
  // Each must be a single word, and a note in other words makes the destructuring throw.
  const [, ...columns] = /the columns (\w+), (\w+) and this one/.exec(note!)!
  // The values are written as name, day and weight, so the note has to name the heading for the
  // client first and the one for the date second.
  await confirm(await review('Weights.csv', `${columns.join()},${header}\nKim Vale,2026-01-12,61`))
  const kim = here.store.first(clients, { full_name: 'Kim Vale' })!
  expect(kim).toMatchObject({ gender: 'female', notes: 'Bad knee' })
  // Exactly one entry: the list must not have stored its 61 as well, or there would be two.
  expect(here.store.list(metricEntries, {})).toMatchObject([{ client_id: kim.id, metric_key: 'sys-weight', value: 61 }])
})
