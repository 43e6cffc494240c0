/*
 * Checks how whole training programs are read from small sheets written as comma-separated text.
 * Each case goes through the table reader and then the program reader, and the result is flattened
 * into one line per exercise, followed by what could not be placed. Expected values are therefore
 * short texts, in which order counts as much as content.
 */
import { expect, test } from 'vitest'
import { readProgram } from './program'
import { readTable } from './tables'

/**
 * Gives one line per exercise, with its parts joined by "|", and then a line starting with
 * "unread" for each text the reader gave back as not understood.
 */
function reading(text: string) {
  // Cells are split at each comma with no quoting, so a case can't hold a comma inside a cell.
  // Empty cells become null, and rows may differ in length.
  const sheet = { name: 'Plan', rows: text.split('\n').map((line) => line.split(',').map((cell) => cell || null)) }
  const { workouts, unread } = readProgram(sheet, readTable(sheet)!)
  // Empty parts vanish from the line, so a missing load or rest leaves no gap. Sets and reps are
  // joined first and always show: "x10" has no sets and "2x" no reps. Both must be empty text when
  // missing, since null would be printed as a word.
  const lines = workouts.flatMap(({ name: workout, exercises }) =>
    exercises.map(({ name, sets, reps, load, rest, notes, group }) =>
      [workout, group, name, `${sets}x${reps}`, load, rest, notes].filter(Boolean).join('|'),
    ),
  )
  return [...lines, ...unread.map((text) => `unread ${text}`)]
}

// Each case has a title, the sheet and the expected lines. Some values change on the way: a rep
// time of "1:30" becomes "90 sec", and "10-Aug" becomes "8-10", from the day and the number of the
// month with the smaller first. Weeks that stand side by side come out week by week, so all
// exercises of "Week 1" precede those of "Week 2".
test.each([
  [
    'units of the headings, and a rest of minutes',
    'Exercise,Sets,Reps,Load (lb),Rest (min)\nSquat,3,8,135,2\nPlank,2,1:30,,1.5',
    ['Workout 1|Squat|3x8|135 lb|2 min', 'Workout 1|Plank|2x90 sec|1.5 min'],
  ],
  [
    'the same days each week',
    'Week,Day,Exercise,Sets,Reps\n1,1,Squat,3,8\n1,2,Row,3,8\n2,1,Squat,4,8',
    ['Week 1 - Day 1|Squat|3x8', 'Week 1 - Day 2|Row|3x8', 'Week 2 - Day 1|Squat|4x8'],
  ],
  [
    'one workout on two days, and a day of rest',
    'Day,Workout,Exercise,Sets,Reps\nMon,Upper,Row,3,8\nTue,,Rest,,\nWed,Lower,Squat,3,8\nThu,Upper,Row,4,8',
    ['Mon - Upper|Row|3x8', 'Wed - Lower|Squat|3x8', 'Thu - Upper|Row|4x8'],
  ],
  [
    'two people',
    'Client,Day,Exercise,Sets,Reps\nAnna Berg,1,Squat,3,8\nBo Dahl,1,Row,3,8',
    ['Anna Berg|Squat|3x8', 'Bo Dahl|Row|3x8'],
  ],
  [
    'weeks side by side',
    'Exercise,Week 1,Week 2\nSquat,3x8,3 sets of 6 @ 80%',
    ['Week 1|Squat|3x8', 'Week 2|Squat|3x6|80%'],
  ],
  [
    'weeks side by side that say what they are for',
    'Exercise,Week 1,Week 2 (deload),W3 - Test,Deload\nSquat,3x8,2x6,1x1,2x5',
    ['Week 1|Squat|3x8', 'Week 2 (deload)|Squat|2x6', 'W3 - Test|Squat|1x1', 'Deload|Squat|2x5'],
  ],
  [
    'exercises that are not done in each week',
    'Exercise,Week 1,Week 2,Week 3\nSquat,3x8,3x6,3x4\nLunge,3x10,off,',
    ['Week 1|Squat|3x8', 'Week 1|Lunge|3x10', 'Week 2|Squat|3x6', 'Week 3|Squat|3x4', 'unread Lunge in Week 3'],
  ],
  [
    'the loads of each week beside sets for all of them',
    'Exercise,Sets,Reps,Week 1,Week 2 (lb),Deload (lb),Week 3\nSquat,4,6,100,105,80,',
    ['Week 1|Squat|4x6|100', 'Week 2|Squat|4x6|105 lb', 'Deload|Squat|4x6|80 lb'],
  ],
  [
    'weeks that have several columns each',
    'Exercise,Week 1 Sets,Week 1 Reps,Week 1 kg,Week 2 (deload) Sets,Week 2 (deload) Reps,Week 2 (deload) kg\nSquat,4,6,100,2,5,80',
    ['Week 1|Squat|4x6|100 kg', 'Week 2 deload|Squat|2x5|80 kg'],
  ],
  [
    'the sets and loads of each week below it',
    'Exercise,Week 1,,,Week 2 - Deload,,\n,Sets,Reps,Load,Sets,Reps,Load\nSquat,5,5,100 kg,2,5,70 kg',
    ['Week 1|Squat|5x5|100 kg', 'Week 2 - Deload|Squat|2x5|70 kg'],
  ],
  [
    'days and exercises beside the weeks, and percentages below them',
    'Day,Exercise,Week 1,,,Week 2,,\n,,Sets,Reps,%1RM,Sets,Reps,%1RM\nMon,Squat,5,5,75%,2,5,60%\nWed,Row,3,8,,2,8,',
    ['Week 1 - Mon|Squat|5x5|75%', 'Week 1 - Wed|Row|3x8', 'Week 2 - Mon|Squat|2x5|60%', 'Week 2 - Wed|Row|2x8'],
  ],
  [
    'weeks above each other that say what they are for',
    'Exercise,Sets,Reps\nWEEK 1,,\nDay 1,,\nSquat,4,6\nWEEK 2 - DELOAD,,\nDay 1,,\nSquat,2,5',
    ['WEEK 1 - Day 1|Squat|4x6', 'WEEK 2 - DELOAD - Day 1|Squat|2x5'],
  ],
  ['what was done in each set', 'Exercise,Set 1,Set 2\nBench,8 x 60,7 x 60', ['Workout 1|Bench|2x|8 x 60, 7 x 60']],
  [
    'ranges that a spreadsheet program has taken for days, and labels in their own column',
    'Order,Exercise,Sets,Reps\nA1,Squat,3,10-Aug\nA2,Row,3,5-Mar',
    ['Workout 1|A|Squat|3x8-10', 'Workout 1|A|Row|3x3-5'],
  ],
  [
    'how often and how long each exercise is done',
    'Exercise,Sets,Reps,Hold,Per week\nWall sit,3,,30 s,daily\nBridge,3,10,5 s,3x',
    ['Workout 1|Wall sit|3x30 s|Per week: daily', 'Workout 1|Bridge|3x10|Hold: 5 s · Per week: 3x'],
  ],
  [
    'weeks above the days, and the same days in another phase',
    'Phase,Day,Exercise,Sets,Reps\nWEEK 1,,,,\nBase,1,Squat,3,8\nPeak,1,Squat,5,3\nWEEK 2,,,,\nBase,1,Squat,4,8',
    ['WEEK 1 - Base|Squat|3x8', 'WEEK 1 - Peak|Squat|5x3', 'WEEK 2 - Base|Squat|4x8'],
  ],
  [
    'several weeks at once',
    'Weeks,Workout,Exercise,Sets,Reps\n4-Jan,A,Squat,3,12\n5-8,A,Squat,4,8',
    ['Weeks 1-4 - A|Squat|3x12', 'Weeks 5-8 - A|Squat|4x8'],
  ],
  [
    'days that come again without their week',
    'Day,Exercise,Sets,Reps\n1,Squat,3,8\n2,Row,3,8\n1,Squat,4,8',
    ['Day 1|Squat|3x8', 'Day 2|Row|3x8', 'Day 1 (2)|Squat|4x8'],
  ],
  [
    'headings that say how often',
    'Exercise,Reps\nCircuit 1 - 3 rounds,\nBurpee,10\nCircuit 2 - 4 rounds,\nLunge,12',
    ['Circuit 1 - 3 rounds|Burpee|x10', 'Circuit 2 - 4 rounds|Lunge|x12'],
  ],
  [
    'other headings above a later workout',
    'Monday,,,\nExercise,Sets,Reps,Load\nSquat,3,8,50 kg\nSaturday,,,\nExercise,Time,Video,\nEasy run,30 min,a.example,\nSunday,,,\nExercise,Sets,Reps,Load\nLunge,4,10,20 kg',
    ['Monday|Squat|3x8|50 kg', 'Saturday|Easy run|1x30 min', 'Sunday|Lunge|4x10|20 kg', 'unread Video'],
  ],
  [
    'what is no exercise is named',
    'Day,Exercise,Sets,Reps,Video\n1,Squat,3,8,a.example\nStop if it hurts!,,,\n,Row,3,8\nSleep well,,,',
    ['Day 1|Squat|3x8', 'Day 1|Row|3x8', 'unread Video', 'unread Stop if it hurts!', 'unread Sleep well'],
  ],
])('a program with %s', (_, text, lines) => {
  // The comparison is exact, so an extra exercise, another order or an additional unread text
  // fails the case. The title only serves the name of the test.
  expect(reading(text)).toEqual(lines)
})
