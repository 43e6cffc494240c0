import { CFB } from '@e965/xlsx'
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { COLUMN_CREATE, mapColumn } from '@/lib/import/jobs/mapping'
import { clients } from '../../accounts'
import { toWorkbook } from '../../seed/imports'
import type { Row } from '../../store'
import { practice } from '../../testing'
import { asShown, importer } from '../../testing/imports'
import { orgMetrics } from '../daily-data/records'
import { formSubmissions } from '../forms/records'
import { metricEntries } from '../metrics/entries'

const anna = { client_name: 'Anna Berg' }

/** Dates as East Asian versions of spreadsheet programs format them. */
function withFormat58(bytes: Uint8Array): Uint8Array {
  const zip = CFB.read(bytes, { type: 'array' })
  const styles = CFB.find(zip, '/xl/styles.xml')!
  const text = new TextDecoder().decode(styles.content as Uint8Array).replaceAll('numFmtId="14"', 'numFmtId="58"')
  styles.content = new TextEncoder().encode(text) as never
  return new Uint8Array(CFB.write(zip, { fileType: 'zip', type: 'array' }) as never)
}

test.each<[title: string, file: string | Uint8Array, expected: Record<string, number>]>([
  [
    'a food diary with a row for each meal is added up',
    'Date,Meal,Calories,Fat (g),Carbohydrates (g),Weight\n12/1/2026,Breakfast,420.5,12,50,82\n12/1/2026,Lunch,650,20,70,82\n12/1/2026,Dinner,800,30,80,82\n12/1/2026,Total,1870.5,62,200,\n13/1/2026,Breakfast,400,10,45,',
    {
      'sys-calories 2026-01-12': 1870.5,
      'sys-fats 2026-01-12': 62,
      'sys-carbs 2026-01-12': 200,
      'sys-weight 2026-01-12': 82,
      'sys-calories 2026-01-13': 400,
      'sys-fats 2026-01-13': 10,
      'sys-carbs 2026-01-13': 45,
    },
  ],
  [
    'a day with nothing but a glass of water has no macros',
    'Date,Meal,Calories,Carbs\n12/1/2026,Lunch,520,52\n13/1/2026,Water,0,0',
    { 'sys-calories 2026-01-12': 520, 'sys-carbs 2026-01-12': 52 },
  ],
  [
    'the same glass at another time of the day is a second one, and no day’s amount',
    'Date,Time,Water (ml)\n12/1/2026,09:00,330\n12/1/2026,15:00,330\n13/1/2026,09:00,1500',
    { 'sys-water 2026-01-13': 1.5 },
  ],
  [
    'fat between the weight and a girth was not eaten',
    'Date,Weight,Fat,Waist,kcal,Protein,Carbs\n12/1/2026,82,28.9,90,2000,150,200',
    {
      'sys-weight 2026-01-12': 82,
      'sys-bodyfat 2026-01-12': 28.9,
      'sys-waist 2026-01-12': 90,
      'sys-calories 2026-01-12': 2000,
      'sys-protein 2026-01-12': 150,
      'sys-carbs 2026-01-12': 200,
    },
  ],
  [
    'fat between muscle and protein may be either, so it is left out',
    'Date,Muscle mass (kg),Fat,Protein,Carbs\n12/1/2026,38,28.9,150,200',
    { 'sys-muscle-mass 2026-01-12': 38, 'sys-protein 2026-01-12': 150, 'sys-carbs 2026-01-12': 200 },
  ],
  [
    'a diary whose days stand once above their foods',
    'Date;Food;Kcal\n12/1/2026;Oats;300\n;Eggs;200\n;Toast;100\n13/1/2026;Oats;310',
    { 'sys-calories 2026-01-12': 600, 'sys-calories 2026-01-13': 310 },
  ],
  [
    'several sums for one day, of which nobody knows which is the whole day, are left out',
    'Date,Weight,Calories\n12/1/2026,82,900\n12/1/2026,82,1100\n13/1/2026,81.9,2000',
    { 'sys-weight 2026-01-12': 82, 'sys-weight 2026-01-13': 81.9, 'sys-calories 2026-01-13': 2000 },
  ],
  [
    'each row says its units in a word for all of them; those that nobody knows are taken for no kilograms',
    'Date,Weight,Waist,Unit system\n12/1/2026,185.2,35,imperial\n13/1/2026,84,89,Metric\n14/1/2026,84.1,89,SI/kg\n15/1/2026,84.2,89,constructor',
    {
      'sys-weight 2026-01-12': 84.005,
      'sys-waist 2026-01-12': 88.9,
      'sys-weight 2026-01-13': 84,
      'sys-waist 2026-01-13': 89,
    },
  ],
  [
    'ticks and the days of a week on which something was done are no amounts',
    'Date,Weight,Steps,Sleep,Protein,Water\n12/1/2026,82,1,0,1,1\n13/1/2026,81.9,0,1,1,0',
    { 'sys-weight 2026-01-12': 82, 'sys-weight 2026-01-13': 81.9 },
  ],
  [
    'two titles above the headings, each with a name beside it',
    'Progress sheet,Anna Berg,\nCoach,Maria,\nDate,Weight (kg),Waist\n12/1/2026,82,90',
    { 'sys-weight 2026-01-12': 82, 'sys-waist 2026-01-12': 90 },
  ],
  [
    'skinfolds beside kilograms look like inches: the coach is asked',
    'Date,Weight,Triceps,Thigh,Calf\n12/1/2026,64,17,22,15\n13/1/2026,63.9,16,21,15',
    { 'sys-weight 2026-01-12': 64, 'sys-weight 2026-01-13': 63.9 },
  ],
  [
    'beside other sums of a week, steps that a day may have are one too',
    'Week of,Weight,Steps,Fibre\n5/1/2026,82,18200,175\n12/1/2026,81.8,15100,160',
    { 'sys-weight 2026-01-05': 82, 'sys-weight 2026-01-12': 81.8 },
  ],
  [
    'macros that add up to 100 may be shares of the energy',
    'Date,Calories,Carbs,Protein,Fat\n12/1/2026,1820,45,30,25\n13/1/2026,1755,40,35,25',
    { 'sys-calories 2026-01-12': 1820, 'sys-calories 2026-01-13': 1755 },
  ],
  [
    'a title of two cells above a group’s names',
    'Weigh-ins,,Coach Maria\nName,Date,Weight (kg)\nAnna Berg,12/1/2026,82',
    { 'sys-weight 2026-01-12': 82 },
  ],
  [
    'a client’s targets above what was measured',
    'Target,,\nDate,Weight,Steps\n12/1/2026,80,10000\n\nActual,,\nDate,Weight,Steps\n12/1/2026,82,9120',
    { 'sys-weight 2026-01-12': 82, 'sys-steps 2026-01-12': 9120 },
  ],
  [
    'headings of several words that hold their day',
    'Client,Body fat 12/1/2026,Weight 12/1/2026,Body fat 13/1/2026\nAnna Berg,27.1,,26.4',
    { 'sys-bodyfat 2026-01-12': 27.1, 'sys-bodyfat 2026-01-13': 26.4 },
  ],
  [
    'a scale whose best is the 1, and workouts at half past six in the evening',
    '"1 = great, 5 = terrible"\nDate,Mood,Workout time,Steps\n12/1/2026,4,18:30,10k+\n13/1/2026,5,07:15,9120',
    { 'sys-steps 2026-01-12': 10_000, 'sys-steps 2026-01-13': 9120 },
  ],
  [
    'a number before the day, whose heading says what it is the day of',
    'ID,Score,Scan date,Weight (kg)\n14,7,2026-01-12,82\n15,8,2026-01-13,81.9',
    { 'sys-weight 2026-01-12': 82, 'sys-weight 2026-01-13': 81.9 },
  ],
  [
    'the month first beside pounds, where a date can be read both ways',
    'Date,Weight (lbs)\n12/5/2025,181',
    { 'sys-weight 2025-12-05': 82.1 },
  ],
  [
    'headings with dots, a scale without brackets, the day’s aim and what adds nothing',
    'Date,B.P.,hunger_1_to_10,Calories (1800),Steps (goal 10k),protein_consumed,Weight (2025),Deep sleep\n12/1/2026,132/80,4,1790,9120,118,82,1.5',
    {
      'sys-bp-systolic 2026-01-12': 132,
      'sys-bp-diastolic 2026-01-12': 80,
      'sys-hunger 2026-01-12': 4,
      'sys-calories 2026-01-12': 1790,
      'sys-steps 2026-01-12': 9120,
      'sys-protein 2026-01-12': 118,
    },
  ],
  [
    'the minutes beside the sums of a week are a sum too',
    'Week start,Total steps,Workout minutes,Weight\n5/1/2026,64210,210,82\n12/1/2026,70118,240,81.8',
    { 'sys-weight 2026-01-05': 82, 'sys-weight 2026-01-12': 81.8 },
  ],
  [
    'children whose height only fits inches: their pounds are asked for',
    'Date,Height,Weight\n13/1/2026,56,78',
    { 'sys-height 2026-01-13': 142.24 },
  ],
  [
    'days across the top',
    'Metric,12/1/2026,13/1/2026\nWeight,82,81.9\nSteps,9000,',
    { 'sys-weight 2026-01-12': 82, 'sys-weight 2026-01-13': 81.9, 'sys-steps 2026-01-12': 9000 },
  ],
  [
    'weekdays below the day of their week',
    'Week of,12/1/2026\nDay,Weight\nMon,82\nTue,81.9\nWed,\nThu,\nFri,\nSat,\nSun,81.5\n\nWeek of,19/1/2026\nDay,Weight\nMon,81\nTue,',
    {
      'sys-weight 2026-01-12': 82,
      'sys-weight 2026-01-13': 81.9,
      'sys-weight 2026-01-18': 81.5,
      'sys-weight 2026-01-19': 81,
    },
  ],
  [
    'weekdays below a week that goes over the new year',
    '22 - 28 December 2025\nDay,Weight\nMon,82\nTue,81.9\nWed,\nThu,\nFri,\nSat,\nSun,81.5\n\n29 December - 4 January 2026\nDay,Weight\nMon,81\nTue,\nWed,\nThu,80.5',
    {
      'sys-weight 2025-12-22': 82,
      'sys-weight 2025-12-23': 81.9,
      'sys-weight 2025-12-28': 81.5,
      'sys-weight 2025-12-29': 81,
      'sys-weight 2026-01-01': 80.5,
    },
  ],
  [
    'weekdays below a week without a year are not those of the week before',
    'Week of 5 January 2026\nDay,Weight\nMon,82\nTue,81.9\nWed,\nThu,\nFri,\nSat,\nSun,81.5\n\nWeek of 12 January\nDay,Weight\nMon,81\nTue,\nWed,80.9',
    { 'sys-weight 2026-01-05': 82, 'sys-weight 2026-01-06': 81.9, 'sys-weight 2026-01-11': 81.5 },
  ],
  [
    'one week below another, each with its weekdays across the top',
    'Week of 22/12/2025\nMetric,Mon,Tue,Wed,Thu,Fri,Sat,Sun\nWeight,82,,,,,,81\nMood 8/10\nSteps,9000,,,,,,\n\n29 December - 4 January 2026\nMetric,Mon,Tue,Wed,Thu,Fri,Sat,Sun\nWeight,81.5,81.4,,,,,80\n\nWeek of 5 January\nMetric,Mon,Tue,Wed,Thu,Fri,Sat,Sun\nWeight,,,79,,,,',
    {
      'sys-weight 2025-12-22': 82,
      'sys-steps 2025-12-22': 9000,
      'sys-weight 2025-12-28': 81,
      'sys-weight 2025-12-29': 81.5,
      'sys-weight 2025-12-30': 81.4,
      'sys-weight 2026-01-04': 80,
    },
  ],
  [
    'a second week below the title of the first has no days: its values are not those missing in the first',
    'Start,22/12/2025\n\nWeek 1\nDay,Weight\nMon,82\nTue,\nWed,\nThu,81.5\nFri,\nSat,\nSun,\n\nWeek 2\nDay,Weight\nMon,81\nTue,\nWed,80.9',
    { 'sys-weight 2025-12-22': 82, 'sys-weight 2025-12-25': 81.5 },
  ],
  [
    'nor has one whose weekdays stand across the top',
    'Week of 29/12/2025\nMetric,Mon,Tue,Wed,Thu,Fri,Sat,Sun\nWeight,82,,,81,,,\nWeek 2\nMetric,Mon,Tue,Wed,Thu,Fri,Sat,Sun\nWeight,80.5,80.4,,,,,',
    { 'sys-weight 2025-12-29': 82, 'sys-weight 2026-01-01': 81 },
  ],
  [
    'a client who began on a Wednesday',
    'Week of 22/12/2025\nDay,Weight\nWed,82\nThu,\nFri,\nSat,\nSun,81.6\nWeek of 29/12/2025\nMon,81\nTue,\nWed,\nThu,80.7',
    {
      'sys-weight 2025-12-24': 82,
      'sys-weight 2025-12-28': 81.6,
      'sys-weight 2025-12-29': 81,
      'sys-weight 2026-01-01': 80.7,
    },
  ],
  [
    'a week of the year beside its own day',
    'Weight\nWeek,Week of,Mon,Tue,Wed,Thu,Fri,Sat,Sun\n52,22/12/2025,82,,,,,,\n1,29/12/2025,81,,,80,,,\n2,5/1/2026,79,,,,,,',
    {
      'sys-weight 2025-12-22': 82,
      'sys-weight 2025-12-29': 81,
      'sys-weight 2026-01-01': 80,
      'sys-weight 2026-01-05': 79,
    },
  ],
  [
    'the first week of a year is not the first below a title',
    'Start 22/12/2025,,\nWeek,Day,Weight\n52,Sat,82\n52,Sun,82\n1,Mon,81\n1,Tue,81\n1,Wed,81\n1,Thu,81\n1,Fri,81',
    {},
  ],
  [
    'weekdays beside the day of their week',
    'Week of,Day,Weight\n22/12/2025,Mon,82\n,Fri,81\n29/12/2025,Mon,80\n29/12/2025,Fri,79',
    {
      'sys-weight 2025-12-22': 82,
      'sys-weight 2025-12-26': 81,
      'sys-weight 2025-12-29': 80,
      'sys-weight 2026-01-02': 79,
    },
  ],
  [
    'weekdays beside their own day',
    'Date,Day,Weight\n29/12/2025,Mon,82\n30/12/2025,Tue,\n31/12/2025,Wed,\n1/1/2026,Thu,81\n2/1/2026,Fri,\n3/1/2026,Sat,\n4/1/2026,Sun,80',
    { 'sys-weight 2025-12-29': 82, 'sys-weight 2026-01-01': 81, 'sys-weight 2026-01-04': 80 },
  ],
  [
    'what has a column of days of its own is of those days',
    'Date,Weight,Date,Waist\n29/12/2025,82,31/12/2025,90\n2/1/2026,81,,',
    { 'sys-weight 2025-12-29': 82, 'sys-waist 2025-12-31': 90, 'sys-weight 2026-01-02': 81 },
  ],
  [
    'a gym is no client',
    'Date,Gym name,Weight\n12/1/2026,City Gym,82\n13/1/2026,Home,81.5',
    { 'sys-weight 2026-01-12': 82, 'sys-weight 2026-01-13': 81.5 },
  ],
  [
    'names of nobody give way to the client whom the coach has named',
    'Date,Name,Weight\n12/1/2026,City Gym,82\n13/1/2026,Home,81.5',
    { 'sys-weight 2026-01-12': 82, 'sys-weight 2026-01-13': 81.5 },
  ],
  [
    'other columns of dates are no numbers',
    'Next weigh-in,Date,Weight,Started\n19/1/2026,12/1/2026,82,1/9/2025\n26/1/2026,19/1/2026,81.5,1/9/2025',
    { 'sys-weight 2026-01-12': 82, 'sys-weight 2026-01-19': 81.5 },
  ],
  [
    'what stands behind an empty column is another table',
    'Date,,Weight,,Week of,Average\n12/1/2026,,82,,12/1/2026,81.9\n13/1/2026,,81.8,,19/1/2026,81',
    { 'sys-weight 2026-01-12': 82, 'sys-weight 2026-01-13': 81.8 },
  ],
  [
    'a German heading',
    'Datum;Gewicht\n12.01.2026;82,5\n13.01.2026;82',
    { 'sys-weight 2026-01-12': 82.5, 'sys-weight 2026-01-13': 82 },
  ],
  ['a Portuguese heading', 'data;peso\n12/01/2026;82,5', { 'sys-weight 2026-01-12': 82.5 }],
  [
    'dates in an East Asian format',
    withFormat58(
      toWorkbook([
        {
          name: 'Log',
          rows: [
            ['date', 'weight'],
            [new Date(Date.UTC(2026, 0, 12)), 82],
            [new Date(Date.UTC(2026, 0, 13)), 81],
          ],
        },
      ]),
    ),
    { 'sys-weight 2026-01-12': 82, 'sys-weight 2026-01-13': 81 },
  ],
])('%s', async (_, file, expected) => {
  const here = practice()
  const { review, confirm, values } = importer(here)
  const job = await review(typeof file === 'string' ? 'log.csv' : 'log.xlsx', file, anna)
  await confirm(job)
  expect(values(here.anna.id)).toEqual(expected)
  expect(values()).toEqual(expected)
  expect(here.store.count(clients, {})).toBe(2)
})

test.each<[title: string, file: string, anna: Record<string, number | null>, boris?: Record<string, number>]>([
  [
    'two heading rows',
    ',,Arm,,Sleep,\nDate,Weight,L,R,Hours,Quality\n12/1/2026,82,34,33,7,8\n13/1/2026,81,,,7.5,',
    {
      'sys-weight 2026-01-12': 82,
      'sys-arms 2026-01-12': null,
      'sys-sleep 2026-01-12': 7,
      'sys-sleep-quality 2026-01-12': 8,
      'sys-weight 2026-01-13': 81,
      'sys-sleep 2026-01-13': 7.5,
    },
  ],
  [
    'units below the headings',
    'Date,Weight,Waist\n,lbs,in\n13/1/2026,125,30',
    { 'sys-weight 2026-01-13': 56.699, 'sys-waist 2026-01-13': 76.2 },
  ],
  [
    'sums at the foot, and spaces between thousands',
    'Date;Weight;Steps\n13/1/2026;82,5;10 250\nMin;82;9 000\nMax;83;11 000\nChange;-1;\nWeekly average: 82;;',
    { 'sys-weight 2026-01-13': 82.5, 'sys-steps 2026-01-13': 10_250 },
  ],
  [
    'notes between the rows, and ranges in them',
    'Date,Weight,Steps,Notes\n13/1/2026,82,n/a,\nHoliday from here on!,,,\n20/1/2026,81-82,900,2 pizzas on 14/1\n21/1/2026,82.5kg,901,',
    {
      'sys-weight 2026-01-13': 82,
      'sys-steps 2026-01-20': 900,
      'sys-weight 2026-01-21': 82.5,
      'sys-steps 2026-01-21': 901,
    },
  ],
  [
    'another table below',
    'Date,Weight,Steps\n13/1/2026,82,8000\n\nDate,Waist,Hips\n13/1/2026,90,100',
    {
      'sys-weight 2026-01-13': 82,
      'sys-steps 2026-01-13': 8000,
      'sys-waist 2026-01-13': 90,
      'sys-hips 2026-01-13': 100,
    },
  ],
  [
    'a block for each client',
    'Anna Berg\nDate,Weight\n13/1/2026,70\n14/1/2026,69.9\n\nBoris Dahl\nDate,Weight\n13/1/2026,90',
    { 'sys-weight 2026-01-13': 70, 'sys-weight 2026-01-14': 69.9 },
    { 'sys-weight 2026-01-13': 90 },
  ],
  [
    'the day once above its clients',
    'Date,Client,Weight\n13/1/2026,Anna Berg,70\n,Boris Dahl,90\n14/1/2026,Anna Berg,69\n,Boris Dahl,89',
    { 'sys-weight 2026-01-13': 70, 'sys-weight 2026-01-14': 69 },
    { 'sys-weight 2026-01-13': 90, 'sys-weight 2026-01-14': 89 },
  ],
  [
    'a second column of days for all clients',
    'Name,Date,Weight,Date,Waist\nAnna Berg,12/1/2026,70,13/1/2026,80\nBoris Dahl,12/1/2026,90,14/1/2026,100',
    { 'sys-weight 2026-01-12': 70, 'sys-waist 2026-01-13': 80 },
    { 'sys-weight 2026-01-12': 90, 'sys-waist 2026-01-14': 100 },
  ],
  [
    'trainings noted beside the days',
    'Date,Weight,Steps,Workout,RPE\n13/1/2026,82,8000,Legs,7\n14/1/2026,81.9,9000,Arms,8',
    {
      'sys-weight 2026-01-13': 82,
      'sys-steps 2026-01-13': 8000,
      'sys-training-rpe 2026-01-13': 7,
      'sys-weight 2026-01-14': 81.9,
      'sys-steps 2026-01-14': 9000,
      'sys-training-rpe 2026-01-14': 8,
    },
  ],
  [
    'a title, the client and a legend above the table',
    'Weekly check-ins 2026,,Green: on track\nClient:,Boris Dahl\nkg and cm\n\nDate,Weight,Waist,Hips\n13/1/2026,90,100,104',
    {},
    { 'sys-weight 2026-01-13': 90, 'sys-waist 2026-01-13': 100, 'sys-hips 2026-01-13': 104 },
  ],
  [
    'goals and changes beside the values, and the client’s data at the left',
    'Client:,Anna Berg,,Check-in #,Date,Calories target,Calories,Weight PM,Weight,Weight change\nHeight:,170,,1,13/1/2026,2000,1900,83,82,-1\n,,,2,14/1/2026,2000,1950,83,82,0',
    {
      'sys-calories 2026-01-13': 1900,
      'sys-weight 2026-01-13': 82,
      'sys-calories 2026-01-14': 1950,
      'sys-weight 2026-01-14': 82,
    },
  ],
  [
    'numbered weeks with a column for each weekday, and their start above',
    'Start,5/1/2026,,,,,,,\nWeek,,Mon,Tue,Wed,Thu,Fri,Sat,Sun\n1,Weight,82.4,,,,,,82\n,Calories,1900,,,,,,2250\n2,Weight,81.9,,,,,,\n,Calories,1850,,,,,,',
    {
      'sys-weight 2026-01-05': 82.4,
      'sys-weight 2026-01-11': 82,
      'sys-calories 2026-01-05': 1900,
      'sys-calories 2026-01-11': 2250,
      'sys-weight 2026-01-12': 81.9,
      'sys-calories 2026-01-12': 1850,
    },
  ],
  [
    'a column for each meal beside the day’s total',
    'Date,Breakfast kcal,Lunch (kcal),Snacks,Weight before breakfast,Total kcal\n13/1/2026,420,650,180,82,1250\n14/1/2026,400,700,120,81.9,1220',
    {
      'sys-weight 2026-01-13': 82,
      'sys-calories 2026-01-13': 1250,
      'sys-weight 2026-01-14': 81.9,
      'sys-calories 2026-01-14': 1220,
    },
  ],
  [
    'two heading rows of which the first names the date',
    'Date,Body,,Food,\n,Weight,Hip,Kcal,Protein\n13/1/2026,82,100,2000,150',
    {
      'sys-weight 2026-01-13': 82,
      'sys-hips 2026-01-13': 100,
      'sys-calories 2026-01-13': 2000,
      'sys-protein 2026-01-13': 150,
    },
  ],
  [
    'energy that was eaten, and one girth of each',
    'Date,Energy kJ,Energy,Hip,Thigh circumference (cm)\n13/1/2026,8368,7,100,60',
    {
      'sys-calories 2026-01-13': 2000,
      'sys-energy 2026-01-13': 7,
      'sys-hips 2026-01-13': 100,
      'sys-thighs 2026-01-13': 60,
    },
  ],
  [
    'one value in two columns, and two in one',
    'Date,Weight (st),Weight (lb),BP,Neck (in),Sleep (h),Sleep (min)\n13/1/2026,12,7.5,128/82,13½,7,30',
    {
      'sys-weight 2026-01-13': 79.605,
      'sys-bp-systolic 2026-01-13': 128,
      'sys-bp-diastolic 2026-01-13': 82,
      'sys-neck 2026-01-13': 34.29,
      'sys-sleep 2026-01-13': 7.5,
    },
  ],
  [
    'minutes and seconds of cardio, hours and minutes of sleep',
    'Date,Cardio,Sleep\n13/1/2026,22:30,7:30\n14/1/2026,45:00,8:15',
    {
      'sys-cardio-duration 2026-01-13': 22.5,
      'sys-sleep 2026-01-13': 7.5,
      'sys-cardio-duration 2026-01-14': 45,
      'sys-sleep 2026-01-14': 8.25,
    },
  ],
  [
    'a number without a unit is in the one of its person',
    'Date,Name,Weight\n13/1/2026,Anna Berg,138 lb\n13/1/2026,Boris Dahl,90 kg\n20/1/2026,Anna Berg,137\n20/1/2026,Boris Dahl,89',
    { 'sys-weight 2026-01-13': 62.596, 'sys-weight 2026-01-20': 62.142 },
    { 'sys-weight 2026-01-13': 90, 'sys-weight 2026-01-20': 89 },
  ],
  [
    'the sums of a week are no day, and those of an empty diary no fast',
    'Week ending,Weight,Calories,Protein,Total calories,Total steps\n11/1/2026,82,2000,120,14000,21000\n18/1/2026,81.8,0,0,0,0',
    {
      'sys-weight 2026-01-11': 82,
      'sys-calories 2026-01-11': 2000,
      'sys-protein 2026-01-11': 120,
      'sys-weight 2026-01-18': 81.8,
    },
  ],
  ['sets for each muscle', 'Date,Weight,Chest,Arms,Total sets\n13/1/2026,82,12,16,28', { 'sys-weight 2026-01-13': 82 }],
  [
    'American days that a European spreadsheet program has read half',
    'Date,Weight\n2026-09-01,82\n2026-12-01,81.9\n01/14/2026,81.8\n01/16/2026,81.7',
    {
      'sys-weight 2026-01-09': 82,
      'sys-weight 2026-01-12': 81.9,
      'sys-weight 2026-01-14': 81.8,
      'sys-weight 2026-01-16': 81.7,
    },
  ],
  [
    'parts behind a dot, a row of units, and what was only planned',
    'Date,Type,Weight,Slept,Steps\n(mm/dd/yy),,(stone),(h),\n01/13/26,Actual,12.8,7.30,10’243\n01/14/26,Actual,12.10,6.45,9’000\n01/15/26,Actual,12.11,7.00,9’100\n01/16/26,Target,11.13,8.00,12’000',
    {
      'sys-weight 2026-01-13': 79.832,
      'sys-sleep 2026-01-13': 7.5,
      'sys-steps 2026-01-13': 10243,
      'sys-weight 2026-01-14': 80.739,
      'sys-sleep 2026-01-14': 6.75,
      'sys-steps 2026-01-14': 9000,
      'sys-weight 2026-01-15': 81.193,
      'sys-sleep 2026-01-15': 7,
      'sys-steps 2026-01-15': 9100,
    },
  ],
  [
    'a printed food diary, with its days between the meals',
    '13 January 2026\nFOODS,Calories,Carbs,Fat,Protein\nBreakfast\nOats,300,50,6,10\nTOTAL,300,50,6,10\nGoal,2000,200,60,120\n14 January 2026\nLunch\nPasta,700,100,15,30\nTOTAL,700,100,15,30',
    {
      'sys-calories 2026-01-13': 300,
      'sys-carbs 2026-01-13': 50,
      'sys-fats 2026-01-13': 6,
      'sys-protein 2026-01-13': 10,
      'sys-calories 2026-01-14': 700,
      'sys-carbs 2026-01-14': 100,
      'sys-fats 2026-01-14': 15,
      'sys-protein 2026-01-14': 30,
    },
  ],
  [
    'names in rows between the days',
    'Date,Weight\nAnna Berg\n13/1/2026,60\nBoris Dahl\n13/1/2026,90',
    { 'sys-weight 2026-01-13': 60 },
    { 'sys-weight 2026-01-13': 90 },
  ],
  [
    'days that were written down later, and a weight that is often missing',
    'created_at,Next check-in,Date,Weight\n25/1/2026,1/2/2026,13/1/2026,82\n25/1/2026,1/2/2026,14/1/2026,away\n25/1/2026,1/2/2026,15/1/2026,forgot\n25/1/2026,1/2/2026,16/1/2026,away',
    { 'sys-weight 2026-01-13': 82 },
  ],
  [
    'what may be miles and kilojoules, and nobody has said so',
    'Date,Weight (lb),Distance,Calories\n13/1/2026,181,3.1,8700\n14/1/2026,180,4,8368',
    { 'sys-weight 2026-01-13': 82.1, 'sys-weight 2026-01-14': 81.647 },
  ],
  [
    'half past midnight among the bedtimes of a late bird',
    'Date,Bedtime,Wake time\n13/1/2026,00:30,8:30\n14/1/2026,12:30,8:00',
    {
      'sys-sleep-bedtime 2026-01-13': 30,
      'sys-sleep-waketime 2026-01-13': 510,
      'sys-sleep-bedtime 2026-01-14': 30,
      'sys-sleep-waketime 2026-01-14': 480,
    },
  ],
  [
    'bedtimes of a clock that knows no evening',
    'Date,Went to bed,Woke up\n13/1/2026,10:45,6:30\n14/1/2026,12:15,7:00',
    {
      'sys-sleep-bedtime 2026-01-13': 1365,
      'sys-sleep-waketime 2026-01-13': 390,
      'sys-sleep-bedtime 2026-01-14': 15,
      'sys-sleep-waketime 2026-01-14': 420,
    },
  ],
  [
    'values as people type them on a phone',
    'Date,Cardio,Steps\n13/1/2026,45,9.5k\n14/1/2026,1:10,12300\n15/1/2026,5 km run,5k walk',
    {
      'sys-cardio-duration 2026-01-13': 45,
      'sys-steps 2026-01-13': 9500,
      'sys-cardio-duration 2026-01-14': 70,
      'sys-steps 2026-01-14': 12300,
    },
  ],
  [
    'units in a column of their own',
    'Date,Name,Weight,Unit\n13/1/2026,Anna Berg,138,lb\n13/1/2026,Boris Dahl,90,kg',
    { 'sys-weight 2026-01-13': 62.596 },
    { 'sys-weight 2026-01-13': 90 },
  ],
  [
    'several columns of units, each for the values before it',
    'Date,Name,Weight,Unit,Waist,Hips,Unit\n13/1/2026,Anna Berg,138,lb,74,98,cm\n13/1/2026,Boris Dahl,90,kg,36,40,in',
    { 'sys-weight 2026-01-13': 62.596, 'sys-waist 2026-01-13': 74, 'sys-hips 2026-01-13': 98 },
    { 'sys-weight 2026-01-13': 90, 'sys-waist 2026-01-13': 91.44, 'sys-hips 2026-01-13': 101.6 },
  ],
  [
    'a unit that is left to whoever answers',
    'Date,Name,Weight (kg or lbs)\n13/1/2026,Anna Berg,62\n13/1/2026,Boris Dahl,201 lbs\n20/1/2026,Boris Dahl,200',
    { 'sys-weight 2026-01-13': 62 },
    { 'sys-weight 2026-01-13': 91.172, 'sys-weight 2026-01-20': 90.718 },
  ],
  [
    'fat beside what was eaten',
    'Date,Weight,kcal,Protein,Carbs,Fat\n13/1/2026,82,2000,120,200,13',
    {
      'sys-weight 2026-01-13': 82,
      'sys-calories 2026-01-13': 2000,
      'sys-protein 2026-01-13': 120,
      'sys-carbs 2026-01-13': 200,
      'sys-fats 2026-01-13': 13,
    },
  ],
  [
    'hours and ratings of sleep, each as what it is',
    'Date,Hours of sleep,Sleep rating,Hydration rating,Weight\n13/1/2026,7,8,3,82\n14/1/2026,6.5,5,2,82',
    {
      'sys-sleep 2026-01-13': 7,
      'sys-sleep-quality 2026-01-13': 8,
      'sys-weight 2026-01-13': 82,
      'sys-sleep 2026-01-14': 6.5,
      'sys-sleep-quality 2026-01-14': 5,
      'sys-weight 2026-01-14': 82,
    },
  ],
  [
    'sums of weeks, whatever they are called',
    'Week of,Weight,Steps,Cardio (min),Calories,Sleep,Avg protein\n12/1/2026,82,38200,150,13020,49.5,120',
    { 'sys-weight 2026-01-12': 82, 'sys-protein 2026-01-12': 120 },
  ],
  [
    'what a body burns at rest, from a scale',
    'Date,Weight (kg),Protein,Visceral fat,Calories (kcal)\n13/1/2026,82,16.4,4,1388',
    { 'sys-weight 2026-01-13': 82 },
  ],
  [
    'a title of two cells right above the headings',
    'Weight log,,Coach Maria\nDate,Weight (kg),Steps\n13/1/2026,82,8100',
    { 'sys-weight 2026-01-13': 82, 'sys-steps 2026-01-13': 8100 },
  ],
  [
    'a metric and a day in each heading, of which one has no value',
    'Client,Weight 12/1/2026,Waist 12/1/2026,Squat 13/1/2026\nAnna Berg,,71,80\nBoris Dahl,91,93,120',
    { 'sys-waist 2026-01-12': 71 },
    { 'sys-weight 2026-01-12': 91, 'sys-waist 2026-01-12': 93 },
  ],
  [
    'a day that only the title says',
    'Squad testing 12 January 2026\nName,Weight\nAnna Berg,82\nBoris Dahl,91',
    { 'sys-weight 2026-01-12': 82 },
    { 'sys-weight 2026-01-12': 91 },
  ],
  [
    'a meal that can’t be read makes no day',
    'Date,Meal,Calories,Protein\n13/1/2026,Breakfast,400,20\n13/1/2026,Lunch,a lot,30\n14/1/2026,Lunch,500,30\n14/1/2026,Water,0,0',
    { 'sys-protein 2026-01-13': 50, 'sys-calories 2026-01-14': 500, 'sys-protein 2026-01-14': 30 },
  ],
])('untidy, and read as it is meant: %s', async (_, file, ofAnna, ofBoris = {}) => {
  const here = practice()
  const { review, confirm, values } = importer(here)
  await confirm(await review('Anna Berg.csv', file))
  expect(values(here.anna.id)).toEqual(ofAnna)
  expect(values(here.boris.id)).toEqual(ofBoris)
  expect([here.store.count(clients, {}), here.store.count(orgMetrics, {})]).toEqual([2, 0])
})

test('a check-in keeps its answers as they were written, and its weight is a measured value too', async () => {
  const here = practice()
  const { review, confirm, values } = importer(here)
  const head =
    'Timestamp,Name,What did you weigh (kg)?,How was your sleep? (1 = bad; 5 = great),How many workouts did you do?,Best of the week?,Your phone?'
  const rows = [
    '13/1/2026,Anna Berg,60.5,4,3,"10 pull ups, first time",+49 171 5550101',
    '20/1/2026,Anna Berg,60,5,2,5 km,30',
  ]
  await confirm(await review('check-in.csv', [head, ...rows].join('\n')))
  expect(values(here.anna.id)).toEqual({ 'sys-weight 2026-01-13': 60.5, 'sys-weight 2026-01-20': 60 })
  const [{ form_fields_json: fields, responses_json: answers }] = here.store.list(
    formSubmissions,
    {},
    { order: 'submitted_at' },
  ) as any
  expect(fields.map(({ type, validation }: any) => [type, validation?.max])).toEqual([
    ['number', undefined],
    ['scale', 5],
    ['number', undefined],
    ['textarea', undefined],
    ['textarea', undefined],
  ])
  expect(fields.map(({ id }: any) => answers[id])).toEqual([60.5, 4, 3, '10 pull ups, first time', '+49 171 5550101'])
})

test('what a column measures in another way than a metric of its name stays apart from it', async () => {
  const here = practice()
  const { review, confirm, values } = importer(here)
  const file =
    'Date,Body fat %,Protein %,Fat %,Thigh (mm),Chest press (kg),Active energy (kcal),Glucose (mmol/L)\n13/1/2026,15,30,25,18,60,500,5'
  await confirm(await review('Anna Berg.csv', file))
  expect(values(here.anna.id)).toEqual({
    'sys-bodyfat 2026-01-13': 15,
    'sys-blood-sugar 2026-01-13': 90.08,
    'sys-active-calories 2026-01-13': 500,
  })
  expect(here.store.count(orgMetrics, {})).toBe(0)
})

test.each([
  [
    'finished workouts, a row for each set',
    'Date,Exercise,Set,Weight (kg),Reps\n12/1/2026,Bench Press,1,60,8\n12/1/2026,Bench Press,2,60,8\n19/1/2026,Bench Press,1,62.5,8',
    /log of workouts/,
  ],
  [
    'the same with a slip in its heading, and the set in words',
    'date,excercise_name,set_order,weight,reps\n2026-01-12,Chin Up,1,10,8\n2026-01-12,Chin Up,2,10,7',
    /log of workouts/,
  ],
  ['a table without dates', 'Weight,Waist\n82,90\n81,89', /"Date"/],
  ['months for days', 'Date,Weight\nNov 2025,82\nDec 2025,81', /below "Date", but "Nov 2025"/],
  ['weeks without a day', 'Week,Weight\n12/1 - 18/1/2026,82\n26 Jan - 1 Feb 2026,81', /"Date"/],
])('%s: nothing is proposed, and the reason says what to do', async (_, file, reason) => {
  const { review } = importer(practice())
  for (const contains of [[], ['training program'], ['daily log of one client']]) {
    const job = await review('history.csv', file, { contains })
    expect(job.mapping!.sheets).toMatchObject([{ action: 'skip', skip_reason: expect.stringMatching(reason) }])
    expect(job.preview!.clients_found).toEqual([])
  }
})

test('a program with a row for each set has a line for each exercise, without its label', async () => {
  const { review } = importer(practice())
  const rows = [
    'A1 Squat,1,100,8',
    'A1 Squat,2,100,8',
    'A1 Squat,3,105,6',
    'A2 Row,1,60,10',
    'A2 Row,2,60,10',
    'B Curl,1,,12',
  ]
  const job = await review('legs.csv', ['Exercise,Set,Weight,Reps', ...rows].join('\n'))
  expect(job.preview!.programs![0]!.sample!.exercises).toMatchObject([
    { name: 'Squat', sets: 3, reps: '8-8-6' },
    { name: 'Row', sets: 2, reps: '10' },
    { name: 'Curl', sets: 1, reps: '12' },
  ])
})

test('a sheet of targets and one of the practice’s coaches stay off until they are turned on', async () => {
  const { review } = importer(practice())
  const book = toWorkbook([
    {
      name: 'Targets',
      rows: [
        ['Client', 'From', 'Calories'],
        ['Anna Berg', '2026-01-13', 1900],
      ],
    },
    {
      name: 'Coaches',
      rows: [
        ['Name', 'Email'],
        ['Nick Ferris', 'nick@ferris.example'],
      ],
    },
  ])
  const job = await review('practice.xlsx', book)
  expect(job.mapping!.sheets).toMatchObject([
    { action: 'skip', target: 'metric_entries' },
    { action: 'skip', target: 'clients' },
  ])
})

test('each sheet has its own order of dates, and a day its own value before the average of its week', async () => {
  const here = practice()
  const { review, confirm, values } = importer(here)
  const book = toWorkbook([
    {
      name: 'Weekly',
      rows: [
        ['Week starting', 'Average weight'],
        ['12/1/2026', 81],
        ['19/1/2026', 80.5],
      ],
    },
    {
      name: 'Daily',
      rows: [
        ['Date', 'Weight'],
        ['12/1/2026', 82],
        ['13/1/2026', 81.5],
      ],
    },
    {
      name: 'Steps',
      rows: [
        ['Date', 'Steps'],
        ['01/12/2026', 9000],
        ['01/13/2026', 8000],
      ],
    },
  ])
  await confirm(await review('Anna Berg.xlsx', book))
  expect(values(here.anna.id)).toEqual({
    'sys-weight 2026-01-12': 82,
    'sys-weight 2026-01-13': 81.5,
    'sys-weight 2026-01-19': 80.5,
    'sys-steps 2026-01-12': 9000,
    'sys-steps 2026-01-13': 8000,
  })
})

test('an empty sheet holds up no other', async () => {
  const { review } = importer(practice())
  const rows = [
    ['Date', 'Weight'],
    ['2026-01-13', 82],
  ]
  const book = toWorkbook([
    { name: 'Chart1', rows: [] },
    { name: 'Log', rows },
  ])
  const job = await review('log.xlsx', book, anna)
  expect(job.mapping!.sheets).toMatchObject([{ skip_reason: 'This sheet holds no table.' }, { action: 'import' }])
  expect(job.mapping!.summary).toContain('1 of 2 sheets can be imported: ')
  const alone = await review('log.xlsx', toWorkbook([{ name: 'Log', rows }]), anna)
  expect(alone.mapping!.summary).toBe('This file was read by rules, not by an AI.')
})

test('a second table beside the first is reviewed by itself', async () => {
  const { review } = importer(practice())
  const job = await review('log.csv', 'Date,Weight,,Week of,Average\n12/1/2026,82,,12/1/2026,81.9', anna)
  expect(job.mapping!.sheets).toMatchObject([
    { sheet_name: 'log · column A', action: 'import', columns: [{ column: 'A' }, { column: 'B' }] },
    { sheet_name: 'log · column D', action: 'skip', columns: [{ column: 'D' }, { column: 'E' }] },
  ])
})

test('a list of clients that the coach calls one is one, in French too', async () => {
  const here = practice()
  const { review, confirm } = importer(here)
  const file =
    'Nom;Prénom;Date naissance;Téléphone;Height\nDupont;Marie;13/04/1990;0612345678;1m78\nMartin;Luc;01/02/1985;0698765432;1m7'
  for (const contains of [[], ['list of many clients']]) {
    const job = await review('clients.csv', file, { contains })
    expect(job.mapping!.sheets[0]!.target).toBe('clients')
    await confirm(job)
    if (contains.length > 0) expect(job.preview!.intent).toEqual(['Nothing new about 2 clients of the list.'])
  }
  const [marie, ...others] = here.store.list(clients, { full_name: 'Marie Dupont' })
  expect(marie).toMatchObject({ date_of_birth: '1990-04-13', phone: '0612345678', height_cm: 178 })
  expect(others).toEqual([])
  expect(here.store.first(clients, { full_name: 'Luc Martin' })!.height_cm).toBe(170)

  const german = 'Name;Vorname;Telefon privat;Mobil\nKraus;Eva;0401234567;\nKraus;Jan;0401234567;01701234567'
  await confirm(await review('kunden.csv', german))
  expect(here.store.first(clients, { full_name: 'Eva Kraus' })!.phone).toBe('0401234567')
  expect(here.store.first(clients, { full_name: 'Jan Kraus' })!.phone).toBe('01701234567')

  const since = await review('since.csv', 'Client;Start date;Weight now\nPaul Meier;1.9.2025;88\nAda Roth;15.9.2025;69')
  expect(since.mapping!.sheets[0]!.target).toBe('clients')

  const job = await review(
    'list.csv',
    'Client list\nClient name,E-mail,D.O.B.\nOtto Klein,otto@mail.example,13.4.1990\nPaused clients:,,\nMia Brandt,m@mail.example,',
  )
  await confirm(job)
  expect(job.preview!.clients_found!.map(({ label }) => label)).toEqual(['Otto Klein', 'Mia Brandt'])
  expect(here.store.first(clients, { full_name: 'Otto Klein' })!.date_of_birth).toBe('1990-04-13')
})

test('of a sheet that grows from month to month only the new rows are announced, and only they come in', async () => {
  const here = practice()
  const { review, confirm, values } = importer(here)
  const row = (at: number) => `${at}/1/2026,Anna Berg,${80 - at / 10},90`
  const rows = Array.from({ length: 12 }, (_, at) => row(at + 1))
  const written: unknown[] = []
  for (const length of [4, 8, 12, 12]) {
    const job = await review('log.csv', ['Date,Name,Weight,Waist', ...rows.slice(0, length)].join('\n'))
    const { result } = await confirm(job)
    written.push([job.preview!.intent![0], result!.entries_written])
  }
  expect(written).toEqual([
    ['8 measured values will be added.', 8],
    ['8 measured values will be added; 8 are already recorded and stay.', 8],
    ['8 measured values will be added; 16 are already recorded and stay.', 8],
    ['Nothing new: all 24 measured values are already recorded.', 0],
  ])
  expect(Object.keys(values(here.anna.id))).toHaveLength(24)
})

test('a file that has grown can be undone in any order: what both imports hold goes with the last one', async () => {
  for (const order of [
    [0, 1],
    [1, 0],
  ]) {
    const here = practice()
    const { review, confirm } = importer(here)
    const rows = ['12/1/2026,Mia Brandt,70,30', '13/1/2026,Mia Brandt,69,31', '14/1/2026,Mia Brandt,68,32']
    const jobs = []
    for (const length of [2, 3]) {
      const job = await review('log.csv', ['Date,Name,Weight,Grip', ...rows.slice(0, length)].join('\n'))
      const grip = job.mapping!.sheets[0]!.columns!.find(({ header }) => header === 'Grip')!
      const mapping = asShown(job)
      mapping.sheets[0]!.columns = mapping.sheets[0]!.columns!.map((one) =>
        one.column === grip.column ? mapColumn(one, one.new_metric?.key ?? one.target ?? COLUMN_CREATE) : one,
      )
      jobs.push(await confirm(job, mapping))
    }
    const left = []
    for (const at of order) {
      expect((await here.owner.post(`/imports/${jobs[at]!.id}/undo`)).status).toBe(200)
      left.push([metricEntries, clients, orgMetrics].map((of) => here.store.count<Row>(of as never, {})))
    }
    expect(left).toEqual([order[0] === 0 ? [6, 3, 1] : [4, 3, 1], [0, 2, 0]])
  }
})

test('a column of yes and no becomes a metric of that kind', async () => {
  const { review, confirm, values } = importer(practice())
  const job = await review(
    'log.csv',
    'Date,Name,Weight,No alcohol\n12/1/2026,Mia Brandt,70,TRUE\n13/1/2026,Mia Brandt,69,FALSE',
  )
  const mapping = asShown(job)
  mapping.sheets[0]!.columns = mapping.sheets[0]!.columns!.map((one) =>
    one.header === 'No alcohol' ? mapColumn(one, one.new_metric!.key) : one,
  )
  expect((await confirm(job, mapping)).result!.entries_written).toBe(4)
  expect(Object.values(values())).toEqual(expect.arrayContaining([1, 0]))
})

test('a table of foods names what it has and the library does not take', async () => {
  const { review } = importer(practice())
  const job = await review(
    'foods.csv',
    'Food,Salt,kcal,Protein,Carbs,Fat,Portion\nOwn quark,0.1,68,12,4,0.2,150 g\nOwn bar,0.6,352,33,34,12,60 g',
  )
  expect(job.mapping!.sheets).toMatchObject([{ warnings: ['Not taken over: Salt, Portion.'] }])
})

test('a January day that seems to say the old year is pointed out before it is imported', async () => {
  const { review } = importer(practice())
  const job = await review('Anna Berg.csv', 'Date,Weight\n30/12/2025,70\n31/12/2025,70\n1/1/2025,71')
  const warnings = [expect.stringMatching(/^1 Jan 2025 stands next to December 2025\./)]
  expect(job.mapping!.sheets).toMatchObject([{ action: 'import', warnings }])
})

test('the weigh-in of today arrives on its day, also without its year', async () => {
  const today = clientLocalDate('Pacific/Kiritimati', new Date())
  const written = formatDayMonthYear(today)
  for (const day of [written, written.replace(/,? \d{4}$/, '')]) {
    const here = practice()
    const { review, confirm, values } = importer(here)
    await confirm(await review('Anna Berg.csv', `Date,Weight\n"${day}",70`))
    expect(values(here.anna.id), day).toEqual({ [`sys-weight ${today}`]: 70 })
  }
})

test.each([
  ['Week ending', '15/11/2026'],
  ['Week commencing', '9/11/2026'],
])('below "%s" each weekday has its own date', async (heading, day) => {
  const here = practice()
  const { review, confirm, values } = importer(here)
  await confirm(await review('Anna Berg weights.csv', `${heading},Mon,Tue,Wed,Thu,Fri,Sat,Sun\n${day},82,,,,,,81`))
  expect(values(here.anna.id)).toEqual({ 'sys-weight 2026-11-09': 82, 'sys-weight 2026-11-15': 81 })
})
