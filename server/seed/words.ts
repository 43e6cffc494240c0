import type { Story } from './people'

/** How a week went, in the words of clients. */
export type Mood = 'good' | 'fair' | 'hard'

export const MOODS: Record<Story, Mood[]> = {
  thriving: ['good', 'good', 'good', 'fair'],
  steady: ['good', 'fair', 'fair'],
  slipping: ['fair', 'hard', 'hard'],
  quiet: ['fair', 'good', 'hard'],
  new: ['good', 'fair'],
  paused: ['fair', 'good'],
  archived: ['fair', 'good'],
  lead: ['fair'],
}

export const HIGHLIGHTS: Record<Mood, string[]> = {
  good: [
    'Hit every session and the last sets finally felt easy.',
    'New best on the squat! And I cooked on five evenings.',
    'Slept well all week, and it showed in the gym.',
    'My trousers are loose. Small thing, big smile.',
    'Walked to work every day without thinking about it.',
  ],
  fair: [
    'Training was fine, nothing special. The routine holds.',
    'Got three sessions in although work was busy.',
    'Meal prep on Sunday saved me again.',
    'Kept the protein up even while eating out twice.',
  ],
  hard: [
    'Honestly not much. I made it to the gym once.',
    'I did not give up, that is something.',
    'The walk on Sunday was good.',
  ],
}

export const CHALLENGES: Record<Mood, string[]> = {
  good: ['Friday dinner with friends, but I planned for it.', 'Nothing big this time.', 'Early meetings on two days.'],
  fair: [
    'Cravings in the evening, mostly when I am tired.',
    'A deadline on Thursday, so one workout moved to the weekend.',
    'Late nights. I need to get off the screen earlier.',
  ],
  hard: [
    'Stress at work, I ate whatever was around.',
    'The kids were ill and I slept badly all week.',
    'No motivation after the second missed session.',
    'Travelled for three days and lost the rhythm.',
  ],
}

export const REPLIES: Record<Mood, string[]> = {
  good: [
    'What a week, {name}! Keep the weights where they are and add one rep to the first set of each lift.',
    'This is what consistency looks like. Same plan next week, you have earned the easy choice.',
    'Love it. I raised your squat by 2.5 kg for Monday.',
  ],
  fair: [
    'Solid, {name}. Three sessions in a busy week is exactly how this works.',
    'For the evenings: move 30 g of protein to dinner and see whether the cravings calm down.',
    'Good. Let us keep the plan and look at your sleep: screens off at ten, for five nights.',
  ],
  hard: [
    'Thank you for being honest, {name}. Two short sessions this week, nothing more. I moved the rest.',
    'That happens. One thing only for the next days: a walk after lunch. We build from there.',
  ],
}

/** Small talk between check-ins: what the client writes, and what the coach answers. */
export const TALKS: [client: string, coach: string][] = [
  [
    'Can I swap the lunges for split squats? The gym is packed.',
    'Sure, same sets and reps. Keep the front knee over the foot.',
  ],
  ['Is Greek yoghurt fine instead of skyr?', 'Yes, take the 2 % one and you are there.'],
  ['I will be travelling from Thursday. Hotel gym only.', 'Got it. I will send you a dumbbell version tonight.'],
  ['The new program is tough, in a good way 😅', 'Wait for week three 😄 How do the shoulders feel?'],
  ['Forgot to log yesterday, I had the usual breakfast and the curry.', 'No problem, I have added it.'],
  ['How long should I rest between the heavy sets?', 'Three minutes. If you are still out of breath, take four.'],
  ['Slept five hours. Train or skip?', 'Train, but leave two reps in the tank on everything.'],
  ['My watch says 12 000 steps!', 'Look at you. That is the highest this month.'],
]

export const SORE_KNEE: string[] = [
  'My knee hurts a little when I go down the stairs since Tuesday.',
  'Knee is still sore after the run. I left out the last set.',
]
