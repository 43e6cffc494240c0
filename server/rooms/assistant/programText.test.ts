import { expect, test } from 'vitest'
import { readProgramText } from './programText'

test('a pasted program: titles, supersets, ranges, effort, load and rest; the rest is named as unclear', () => {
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
  expect([name, unclear]).toEqual(['Winter block', ['remember the thing with the blue band', '10 min easy bike']])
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
  expect(unclear).toEqual([])
  expect(workouts).toMatchObject([
    {
      name: 'Δευτέρα',
      exercises: [
        { name: 'Πιέσεις πάγκου', sets: '4', reps: '8-10', load: '62,5 κιλά', rest: '90"', notes: '' },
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
