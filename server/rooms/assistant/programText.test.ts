/*
 * Runs pasted programs through `readProgramText` and pins what becomes a workout, an exercise or
 * an unclear line. Whole programs come first, then tables of single lines, headings and letters,
 * and last the columns told by a heading and the lines that belong to no exercise. The table of
 * single lines goes through `asRead`, which puts a "Day 1" above the line and flattens each
 * exercise into one string. The tests share no state, so their order doesn't matter.
 */
import { expect, test } from 'vitest'
import { readProgramText } from './programText'

test('a pasted program: titles, supersets, ranges, effort, load and rest; the rest is named as unclear', () => {
  // "Winter block" becomes the title because it is the first of several lines, names no workout or
  // day and doesn't mention reps. The empty line is dropped before reading and ends nothing.
  const text = `Winter block

Upper A:
A1 Bench press 4x6 @ RPE 8, rest 2 min
A2. Chest supported row 3 x 8-12 60 kg (90s)
B. Lateral raises 3x15
C Face pull 3x12
D B stance deadlift 3x8
Plank 3 x 45 sec
Day 2
- Back squat: 3 sets of 5 RIR 2
remember the thing with the blue band
10 min easy bike`
  const { name, workouts, unclear } = readProgramText(text)
  // `toEqual` makes the unclear list exact, so a line that is wrongly refused fails here as well
  // as one that is lost. "RPE 8" below is expected as two repetitions in reserve, 10 − 8.
  expect([name, unclear]).toEqual(['Winter block', ['remember the thing with the blue band', '10 min easy bike']])
  // `toMatchObject` ignores fields that aren't listed, such as the group of a single exercise, but
  // the number of workouts and exercises must agree. In "D B stance deadlift" only the D goes, as
  // the B belongs to the name.
  expect(workouts).toMatchObject([
    {
      name: 'Upper A',
      exercises: [
        { name: 'Bench press', sets: '4', reps: '6', rir: '2', rest: '2 min', group: 'A' },
        { name: 'Chest supported row', sets: '3', reps: '8-12', load: '60 kg', rest: '90s', notes: '', group: 'A' },
        { name: 'Lateral raises', sets: '3', reps: '15' },
        { name: 'Face pull', sets: '3', reps: '12' },
        { name: 'B stance deadlift', sets: '3', reps: '8' },
        { name: 'Plank', sets: '3', reps: '45 sec', notes: '' },
      ],
    },
    { name: 'Day 2', exercises: [{ name: 'Back squat', sets: '3', reps: '5', rir: '2' }] },
  ])
})

test('a Greek program has its days, loads, rests and held seconds', () => {
  const { workouts, unclear } = readProgramText(
    'Δευτέρα\nΠιέσεις πάγκου 4x8-10 62,5 κιλά, διάλειμμα 90"\nΣανίδα 3x45 δευτ\n\nΤετάρτη\nΆρσεις 3 σετ των 8 επαναλήψεων\nDips 3 sets x 8-12 reps - 90 sec rest',
  )
  // The weekdays head the workouts as "Day 1" would, so neither they nor the Greek units may be
  // left over.
  expect(unclear).toEqual([])
  expect(workouts).toMatchObject([
    {
      name: 'Δευτέρα',
      exercises: [
        { name: 'Πιέσεις πάγκου', sets: '4', reps: '8-10', load: '62,5 κιλά', rest: '90 sec', notes: '' },
        { name: 'Σανίδα', sets: '3', reps: '45 sec' },
      ],
    },
    {
      name: 'Τετάρτη',
      exercises: [
        { name: 'Άρσεις', sets: '3', reps: '8', notes: '' },
        { name: 'Dips', sets: '3', reps: '8-12', rest: '90 sec', notes: '' },
      ],
    },
  ])
})

/** What one line becomes: its name, sets and repetitions, and what else is said; nothing where it is unclear. */
const asRead = (line: string) =>
  readProgramText(`Day 1\n${line}`).workouts[0]?.exercises.map(({ name, sets, reps, load, rir, rest, notes }) =>
    [name, sets, reps, load, rir && `RIR ${rir}`, rest, notes].join('|').replace(/\|+$/, ''),
  )

// The expected strings have the places name, sets, reps, load, RIR, rest and notes, with empty
// ones at the end cut off. In "Hip 90/90|2|10||||each side" load, RIR and rest are empty and the
// last place is the note. A case may expect several exercises from one line; one with no
// expectation must be refused.
test.each([
  ['Pull ups to failure', 'Pull ups|1|to failure'],
  ['Dips AMRAP x 3 sets', 'Dips|3|AMRAP'],
  ['Push ups 3 x max reps', 'Push ups|3|max'],
  ['Leg press 12,10,8', 'Leg press|3|12,10,8'],
  ['Row 4 x 12/10/8/8', 'Row|4|12/10/8/8'],
  ['Leg Curl 10 x 3 sets', 'Leg Curl|3|10'],
  ['Push ups 8 - 10 reps, 3 sets', 'Push ups|3|8-10'],
  ['1) Squat: 5 sets of 5', 'Squat|5|5'],
  ['**Squat** 4 Sets × 8 Reps', 'Squat|4|8'],
  ['Face pull 3 sets', 'Face pull|3'],
  ['Burpees x20', 'Burpees|1|20'],
  ['Plank 3x30s', 'Plank|3|30s'],
  ['Plank 60"', 'Plank|1|60 sec'],
  ['Plank 3 x 1:30', 'Plank|3|90 sec'],
  ['Farmer carry 3x40m', 'Farmer carry|3|40m'],
  ['Wall sit 45s x 3', 'Wall sit|3|45s'],
  ['Leg raise AMRAP x 3', 'Leg raise|3|AMRAP'],
  ['Pushdown 12-15 reps x 3', 'Pushdown|3|12-15'],
  ['Lunges 20 steps x 3', 'Lunges|3|20 steps'],
  ['Burpees 3 γύροι x 10', 'Burpees|3|10'],
  ['✅ Squat 3x12/leg', 'Squat|3|12||||/leg'],
  ['1️⃣ Chin-ups +10kg 3x5', 'Chin-ups|3|5|+10kg'],
  ['Row\t4\t10\t50 kg', 'Row|4|10|50 kg'],
  ['Pushdown | 3 sets | 12 reps', 'Pushdown|3|12'],
  ['1. Goblet squat – 3 sets – 10 reps – 60 sec rest', 'Goblet squat|3|10|||60 sec'],
  ['[28/12/26, 10:33:20] Maria: Squat 4x8', 'Squat|4|8'],
  ['12/28/26, 10:33 PM - Maria: Squat 4x8', 'Squat|4|8'],
  ['Β. Έλξεις 3x8', 'Έλξεις|3|8'],
  ['Hip thrust 4x12, 60/70/80/80 kg', 'Hip thrust|4|12|60/70/80/80 kg'],
  ['DB press 2x12kg 3x10', 'DB press|3|10|2x12kg'],
  ['Squat 100kg 5x5', 'Squat|5|5|100kg'],
  ['Squat 3x5x100 kg', 'Squat|3|5|100 kg'],
  ['Curl 3x8, 2-3 min rest, RPE 7-8', 'Curl|3|8||RIR 2-3|2-3 min'],
  ['Hip 90/90 2x10 each side', 'Hip 90/90|2|10||||each side'],
  ['Pause squat 3x5-8, last set to failure', 'Pause squat|3|5-8||||last set to failure'],
  ['Leg curl 3 sets 8 to 12, slow (4s)', 'Leg curl|3|8-12||||slow (4s)'],
  ['Ski 500m x 4, 1:30 rest — easy', 'Ski|4|500m|||90 sec|easy'],
  ['3 sets of 10 push ups', 'push ups|3|10'],
  ['Squat 5x5, Bench press 3x8', 'Squat|5|5', 'Bench press|3|8'],
  ['Bench press\n3x10', 'Bench press|3|10'],
  ['Έλξεις 3 σετ μέχρι αποτυχία', 'Έλξεις|3|μέχρι αποτυχία'],
  ['Κάμψεις 3 σετ x 10 επαναλήψεις', 'Κάμψεις|3|10'],
  ['Kniebeuge 4 Sätze, 8 Wiederholungen, Pause 2', 'Kniebeuge|4|8|||2 min'],
  ['Plank 3x45 Sek.', 'Plank|3|45 sec'],
  ['Bench press (3 sets of 8)', 'Bench press|3|8'],
  ['Split squat\n3 x 8 each side', 'Split squat|3|8||||each side'],
  ['Deadlift 1x5, Chin-ups 3xF', 'Deadlift|1|5', 'Chin-ups|3|F'],
  // Either may be the sets.
  ['Push ups 20 x 3'],
  ['Squat 60kg x 5 x 3'],
  // Weights, and sets that differ
  ['Bench press 60x10, 70x8'],
  ['Bench press 60x10'],
  ['Press 3 x 8 / 3 x 6'],
  ['Squat 4 8 90s'],
  ['Hip thrust 1x12, 2x8'],
  ['Keep it slow and stop at 10 reps'],
  ['Last set to failure'],
  ['Rest 60-90 sec between sets'],
  ['Leg press'],
  ['For Max'],
  ['Coach Max'],
])('the line "%s"', (line, ...exercises) => {
  // When nothing is read, the empty "Day 1" turns into the title, no workout is left and `asRead`
  // gives undefined, which stands for an empty list here.
  expect(asRead(line) ?? []).toEqual(exercises)
  // A refused line must come back word for word, so that guessing wrong and dropping it both fail.
  if (exercises.length === 0) expect(readProgramText(`Day 1\n${line}`).unclear).toContain(line)
})

// Each text must give exactly these workout names. A day directly followed by a name is joined
// with it, as in "Thursday - Upper A", and a new week clears the day before it. "Push Pull Legs"
// stays without exercises on the first line and so becomes the title instead of a workout.
test.each([
  ['Day 1 - Push\nDips 3x8\nDAY TWO\nRow 3x8', ['Day 1 - Push', 'DAY TWO']],
  ['Push Pull Legs\nPush\nDips 3x8\nPull:\nRow 3x8\nLeg day\nSquat 3x8', ['Push', 'Pull', 'Leg day']],
  ['Monday: Legs\nSquat 3x8\nThursday\nUpper A\nRow 3x8', ['Monday: Legs', 'Thursday - Upper A']],
  ['Mon 4/1\nSquat 3x8\nThu: Pull\nRow 3x8\nTraining B\nDips 3x8', ['Mon 4/1', 'Thu: Pull', 'Training B']],
  ['Monday: Squat 3x8\nTuesday: Row 3x8', ['Monday', 'Tuesday']],
  ['Week 1\nDay 1\nSquat 3x8\nWeek 2\nDay 1\nSquat 3x6', ['Week 1 - Day 1', 'Week 2 - Day 1']],
  ['GLUTE BURNER\nHip thrust 3x8\nChest & triceps\nDips 3x8', ['GLUTE BURNER', 'Chest & triceps']],
  ['Mo\nRudern 3x8\nMittwoch: Beine\nBeinpresse 3x8', ['Mo', 'Mittwoch: Beine']],
  ['ΔΕΥΤΕΡΑ\nΠιέσεις 3x8\nΠέμπτη: Πόδια\nΚαθίσματα 3x8', ['ΔΕΥΤΕΡΑ', 'Πέμπτη: Πόδια']],
])('the headings of %j', (text, names) => {
  const { workouts, unclear } = readProgramText(text)
  // The empty list proves that no heading was also reported as unclear, the one that became the
  // title included.
  expect([workouts.map(({ name }) => name), unclear]).toEqual([names, []])
})

// Letters go where they run on from A without a gap, in Latin or Greek. They stay with a gap (A,
// C), a start at B, a repeated A or a single line, and in "A skip, B skip", where both names would
// end up the same.
test.each([
  ['A Back squat, B Romanian deadlift, C Leg curl', 'Back squat, Romanian deadlift, Leg curl'],
  ['Α Καθίσματα, Β Άρσεις', 'Καθίσματα, Άρσεις'],
  [
    'A Dip, B Row, C Fly, D Curl, E Lunge, F Press, G Plank, H Swing, I Squat',
    'Dip, Row, Fly, Curl, Lunge, Press, Plank, Swing, Squat',
  ],
  ['A skip, B skip, C bound', 'A skip, B skip, C bound'],
  ['A Row, C Curl', 'A Row, C Curl'],
  ['B Row, C Curl', 'B Row, C Curl'],
  ['A Row, A-frame hold', 'A Row, A-frame hold'],
  ['A march', 'A march'],
])('the letters before the exercises of a workout: %s', (written, names) => {
  // Each name gets "3x8" to be read as an exercise. All of them go into one workout, because the
  // letters can only be judged from the workout's lines together.
  const lines = written.split(', ').map((name) => `${name} 3x8`)
  const [workout] = readProgramText(`Day 1\n${lines.join('\n')}`).workouts
  expect(workout!.exercises.map(({ name }) => name).join(', ')).toBe(names)
})

test('columns that were copied with spaces are told by their heading', () => {
  // "Sets Reps" in the heading switches to columns parted by spaces, so "Back Squat 4 8 90s" is
  // read as "4 x 8". Without a heading, "Squat 4 8 90s" is refused above.
  const { workouts, unclear } = readProgramText('Exercise Sets Reps Rest\nBack Squat 4 8 90s\nPlank 3 45s 30s')
  // The heading only tells sets from repetitions. What stands under "Rest" is kept as a note and
  // not as the rest.
  expect(workouts[0]!.exercises).toMatchObject([
    { name: 'Back Squat', sets: '4', reps: '8', notes: '90s' },
    { name: 'Plank', sets: '3', reps: '45s', notes: '30s' },
  ])
  // As it mentions reps, the first line isn't taken for the title.
  expect(unclear).toEqual(['Exercise Sets Reps Rest'])
})

test('no line disappears: parts of a day, days of rest and advice are unclear', () => {
  const { workouts, unclear } = readProgramText(
    'Day 1\nWarm-up:\nBand pull apart 2x15\nTriceps:\nDips 3x8\nDrink water.\n4 sets\n12 reps\nDay 2 - rest\nNotes:\nSleep well',
  )
  // "Triceps:" could name a workout, but amid the exercises of a day it opens none, so the dips
  // stay in "Day 1".
  expect(workouts).toMatchObject([{ name: 'Day 1', exercises: [{ name: 'Band pull apart' }, { name: 'Dips' }] }])
  // "Day 2 - rest" comes last although "Notes:" was written after it: workouts without exercises
  // are added once all lines are read.
  expect(unclear).toEqual([
    'Warm-up:',
    'Triceps:',
    'Drink water.',
    '4 sets',
    '12 reps',
    'Notes:',
    'Sleep well',
    'Day 2 - rest',
  ])
})
