/*
 * Fills the practice's list of imports with one finished job, one undone job and two that still
 * wait. Small tables are built as text and as cells; the text goes to disk through upload, while
 * importNow takes the cells through proposal, review and writing. The large workbook comes from
 * coachWorkbook, is turned into bytes by toWorkbook and is only uploaded. Dates are counted back
 * from the practice's own day, so the history keeps its distance from it. The code runs without
 * waiting for promises, because the seeding around it happens inside a synchronous transaction.
 */
import { randomBytes } from 'node:crypto'
import { writeFileSync } from 'node:fs'
import { utils, write } from '@e965/xlsx'
import { shiftIsoDate } from '@/lib/base/dates'
import { toTenth } from '@/lib/base/numbers'
import type { Cell } from '@/lib/import/cells'
import { initialResolutions } from '@/lib/import/jobs/mapping'
import { users } from '../accounts'
import type { Call } from '../app'
import type { SheetCells } from '../rooms/import/analysis/tables'
import { writeImport } from '../rooms/import/confirm'
import { propose } from '../rooms/import/job'
import { type ImportContext, type ImportRow, imports, readFiles } from '../rooms/import/records'
import { atOnce } from '../rooms/import/steps'
import { undoImport } from '../rooms/import/undo'
import type { Practice } from './practice'

type Rows = (Cell | Date)[][]

const DAY_MS = 86_400_000

/** A workbook as coaches keep theirs: titles above the tables, units left out, a few cells that hold nonsense. */
export function coachWorkbook(today: Date): { name: string; rows: Rows }[] {
  // Cuts the moment down to midnight UTC, so that a date cell carries no time of day; toWorkbook
  // reads the dates as UTC to match.
  const day = (ago: number) => new Date(Math.floor((today.getTime() - ago * DAY_MS) / DAY_MS) * DAY_MS)
  const weighIns: Rows = [
    ['Weigh-ins before we changed apps'],
    [],
    ['Date', 'Client', 'Weight', 'Body fat %', 'Sleep', 'Mood', 'Grip strength'],
    ...[0, 1, 2, 3, 4, 5].flatMap((week): Rows => {
      // Week 0 lies 420 days back and week 5 lies 385 days back, so the rows run from old to new.
      const on = day(420 - 7 * week)
      return [
        [on, 'Felix Brandner', 189.6 - week, 21.5 - week / 4, '7:30', 'Great', 44 + week],
        [on, 'Stavros M.', 231.2 - 1.5 * week, 31 - week / 3, 6.5, week === 2 ? 'Tired' : 'Good', 51],
        [on, 'Paula Winter', 148.8 - week / 2, week === 1 ? 'n/a' : 27.4, 8, 'Good', 29],
      ]
    }),
    ['sometime in May', 'Paula Winter', 147, null, 7, 'Good', null],
    [day(300), 'Felix Brandner', 18_600, 20, 7, 'OK', 48],
    ['Average', null, 187, 26],
  ]
  const clients: Rows = [
    ['Name', 'E-mail', 'Phone', 'Date of birth', 'Height (cm)'],
    ['Paula Winter', 'paula.winter@mail.example', '+49 30 5550142', new Date(Date.UTC(1991, 4, 17)), 169],
    ['Felix Brandner', null, '+49 30 5550199', null, 176],
  ]
  // The program that this was typed in took "8-12" for a day in December.
  const asDay = (month: number, date: number) => new Date(Date.UTC(2026, month - 1, date))
  // A repetition range that became a date keeps its first number as the day and its second as the
  // month: asDay(12, 8) is 8 December and stands for 8-12, asDay(8, 6) is 6 August and stands for
  // 6-8. Ranges such as 12-15 stayed text, since there is no fifteenth month.
  const program: Rows = [
    ['Push'],
    ['Exercise', 'Sets', 'Reps', 'RIR', 'Rest', 'Notes'],
    ['Barbell Bench Press', 4, asDay(8, 6), 2, '2 min', 'Pause on the chest'],
    ['Incline Dumbbell Press', 3, asDay(12, 8), 2, '90 s', null],
    ['Triceps Pushdown', 3, '12-15', 1, '60 s', null],
    ['Pull'],
    ['Pull Up', 4, '6', 2, '2 min', null],
    ['Seated Cable Row', 3, asDay(12, 10), 2, '90 s', null],
    ['Sandbag Carry over the Hill', 3, '40 m', null, '2 min', 'Only when it is dry'],
    ['Legs'],
    ['Barbell Back Squat', 4, asDay(8, 5), 2, '3 min', null],
    ['Romanian Deadlift', 3, '8', 2, '2 min', null],
  ]
  // Day and meal are written only in the row where they change, so Blueberries stands under
  // Training day, Breakfast, Option 1 although its first three cells are empty.
  const plan: Rows = [
    ['Day', 'Meal', 'Option', 'Food', 'Quantity', 'Calories', 'Protein', 'Carbs', 'Fat'],
    ['Training day', 'Breakfast', 'Option 1', 'Oats', '80 g', 303, 10.6, 54, 5.2],
    [null, null, null, 'Blueberries', '100 g', 57, 0.7, 14.5, 0.3],
    [null, null, 'Option 2', 'Eggs', '3', 215, 18.9, 1.1, 14.3],
    [null, 'Lunch', null, 'Chicken breast', '180 g', 297, 55.8, 0, 6.5],
    [null, null, null, 'Rice', '200 g', 260, 5.4, 56, 0.6],
    ['Rest day', 'Breakfast', null, "Grandma's protein pancakes", '2', 340, 31, 28, 11],
    [null, 'Dinner', null, 'Salmon', '170 g', 354, 34.7, 0, 22.8],
  ]
  const supplements: Rows = [
    ['Supplement', 'Dose', 'Timing', 'Notes'],
    ['Creatine', '5 g', 'Any time', 'Every day'],
    ['Vitamin D3', '2000 IU', 'With breakfast', null],
    ['Magnesium', '300 mg', 'Before bed', null],
  ]
  const checkIns: Rows = [
    ['Date', 'Name', 'How did your week go?', 'Did you hit your steps?', 'How hungry were you from 1 to 10?'],
    [day(401), 'Felix Brandner', 'Busy, but all sessions done', 'Yes', 4],
    [day(394), 'Felix Brandner', 'Two dinners out, the rest on plan', 'No', 6],
    [day(394), 'Paula Winter', 'First week, still finding my feet', 'Yes', 7],
  ]
  // The pancakes belong to the meal plan above: two of them at 170 calories and 15.5 g of protein
  // give the 340 and 31 written there. Change both places together.
  const foods: Rows = [
    ['Food', 'Category', 'Calories', 'Protein', 'Carbs', 'Fat', 'Fiber'],
    ["Grandma's protein pancakes", 'Breakfast', 170, 15.5, 14, 5.5, 1.2],
    ['Barley rusk from the corner bakery', 'Bread', 358, 11, 68, 3.4, 12],
  ]
  return [
    { name: 'Weigh-ins', rows: weighIns },
    { name: 'Clients', rows: clients },
    { name: 'Push Pull Legs', rows: program },
    { name: 'Two-day meal plan', rows: plan },
    { name: 'Supplements', rows: supplements },
    { name: 'Weekly check-in', rows: checkIns },
    { name: 'My foods', rows: foods },
    { name: 'To do', rows: [['Call the gym about the new rack'], ['Order bands'], ['Ask Felix about his knee']] },
  ]
}

/**
 * Sheets keep the order of the list, and their names must differ, as a workbook cannot hold the
 * same name twice. The UTC option keeps a date at midnight UTC from slipping to the day before on
 * a machine in another time zone.
 */
export function toWorkbook(sheets: { name: string; rows: Rows }[]): Uint8Array {
  const book = utils.book_new()
  for (const { name, rows } of sheets) utils.book_append_sheet(book, utils.aoa_to_sheet(rows, { UTC: true }), name)
  return new Uint8Array(write(book, { type: 'array', bookType: 'xlsx' }))
}

/** A history of imports, each made by the same steps as a coach's. The waiting ones are read when the server starts. */
export function seedImports({ store, files, orgId, ownerId, today }: Practice) {
  // The practice's day serves as the present moment, so the import steps work with the same clock
  // as the other seeds.
  const caller = { store, files, user: store.must(users, ownerId), now: today }
  // The import steps expect a request, so one is put together by hand with empty parts. The cast
  // turns off the type check: a field that those steps come to read has to be added here without
  // help from the compiler.
  const call = {
    ...caller,
    params: {},
    query: {},
    body: {},
    origin: '',
    token: null,
    undeclared: new Set(),
  } as unknown as Call
  // Leaves a job as pending with its file on disk. The given context is laid over the empty
  // defaults, so a caller names only what differs.
  const upload = (
    original_filename: string,
    bytes: Uint8Array,
    daysAgo: number,
    context: Partial<ImportContext> = {},
  ) => {
    const disk_name = randomBytes(16).toString('hex')
    // The file is written before the record is inserted, so a failed write leaves no job that
    // points to nothing.
    writeFileSync(files.pathOf({ disk_name }), bytes)
    return store.insert(imports, {
      org_id: orgId,
      created_by: ownerId,
      original_filename,
      file_size: bytes.length,
      disk_name,
      context: { contains: [], client_name: '', notes: '', ...context },
      status: 'pending',
      created_at: new Date(today.getTime() - daysAgo * DAY_MS).toISOString(),
    })
  }
  // Takes the sheets as already read and never opens the uploaded file, so the caller must pass
  // cells that match the bytes. Returns the job as it stands after writing, which the undo further
  // down needs.
  const importNow = (job: ImportRow, sheets: SheetCells[]) => {
    // The reading is stored under the job's own id, which ties the two together.
    store.put(readFiles, { id: job.id, org_id: orgId, sheets })
    const found = atOnce(propose(call, job, sheets))
    // The proposal is saved on the job before anything is written, and the updated record is the
    // one handed on.
    const reviewed = store.update(imports, job.id, { status: 'ready_for_review', ...found })
    // Nobody is there to answer which client a name means, so the first suggestions are taken as
    // the answers.
    const client_resolutions = initialResolutions(found.mapping, found.preview)
    return atOnce(writeImport(call, reviewed, { ...found.mapping, client_resolutions }))
  }

  const lines = ['Date', 'Name', 'Weight (kg)'].join(';')
  // Eight weeks with three people give 24 rows, from 300 days back to 251. Within a week the order
  // is fixed as Felix, Stavros, Nora, and the step table below relies on that.
  const rows = [0, 1, 2, 3, 4, 5, 6, 7].flatMap((week) => {
    const date = shiftIsoDate(today.toISOString().slice(0, 10), 7 * week - 300)
    return [
      [date, 'Felix Brandner', 85.9 - week / 5],
      [date, 'Stavros Manis', 104.8 - week / 4],
      [date, 'Nora Whelan', 76.1 - week / 6],
    ].map(([day, name, weight]): Cell[] => [day!, name!, toTenth(Number(weight))])
  })
  // The decimal comma is why the columns are parted by semicolons: 85.7 becomes 85,7. The
  // replacement touches whole rows, so a name with a dot would be changed as well.
  const text = [lines, ...rows.map((row) => row.join(';').replace(/\./g, ','))].join('\r\n')
  const cells: SheetCells[] = [{ name: 'old weigh-ins', rows: [lines.split(';'), ...rows] }]
  importNow(upload('old weigh-ins.csv', Buffer.from(text), 12), cells)

  // Every third row is one of Felix's, which yields each of the eight dates once. The steps rise
  // from 8000 to 10100. No column names a client; only the sheet and the file do.
  const steps: SheetCells[] = [
    {
      name: 'Nora Whelan',
      rows: [
        ['Date', 'Steps'],
        ...rows.filter((_, at) => at % 3 === 0).map(([day], at): Cell[] => [day!, 8000 + 300 * at]),
      ],
    },
  ]
  const stepsText = steps[0]!.rows.map((row) => row.join(',')).join('\r\n')
  const wrong = importNow(upload('Nora Whelan steps.csv', Buffer.from(stepsText), 9), steps)
  // The undoing runs while the arguments are put together, so the job is marked as undone only if
  // it went through. Its outcome is added beside the result of the import.
  store.update(imports, wrong.id, {
    status: 'undone',
    result: { ...wrong.result!, undone: atOnce(undoImport(call, wrong)) },
  })

  // The name promises a workbook, but the bytes begin like a PDF, so the name alone does not tell
  // what is inside.
  upload('Gym contract.xlsx', Buffer.from('%PDF-1.4\n% A contract that was renamed\n'), 4)
  const contains = ['list of many clients', 'training program']
  // The context names one client although the workbook holds rows about several people, which
  // leaves the reader hints that do not fully agree.
  upload('Everything from my old folder.xlsx', toWorkbook(coachWorkbook(today)), 1, {
    contains,
    client_name: 'Nora Whelan',
  })
}
