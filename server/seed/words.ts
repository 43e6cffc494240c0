/*
 * Holds the sentences that clients and their coach write in the seeded data. It contains no logic,
 * only constants. A story leads to moods, and a mood leads to three pools of text: what went well,
 * what was hard and what the coach answers. The talks and troubles at the end do not depend on a
 * mood; a talk is a pair with the client's line first, and a trouble is a group of lines that
 * belong to one problem. The texts are plain strings, so quotes and emoji appear just as they
 * stand.
 */
import type { Story } from './people'

/** How a week went, in the words of clients. */
export type Mood = 'good' | 'fair' | 'hard'

/**
 * A mood that is named more than once weighs more: an even draw for a thriving client gives good
 * three times out of four, and for a slipping one hard two times out of three. Thriving, steady
 * and new clients have no hard weeks here, and slipping ones no good weeks. The type asks for an
 * entry for each story, so a new story does not compile until it has its moods. Keep at least one
 * mood in each list, or there is nothing to draw from.
 */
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

/**
 * What a client names as the best of the week. Even the hard weeks have an answer, only a smaller
 * one. The lists differ in length, nine, seven and five, so an index has to be kept within the
 * list of its own mood. A sentence should fit its mood alone, without relying on the numbers of a
 * particular client.
 */
export const HIGHLIGHTS: Record<Mood, string[]> = {
  good: [
    'Hit every session and the last sets finally felt easy.',
    'New best on the squat! And I cooked on five evenings.',
    'Slept well all week, and it showed in the gym.',
    'My trousers are loose. Small thing, big smile.',
    'Walked to work every day without thinking about it.',
    'First unbroken set of ten pull-ups. I counted twice.',
    'My daughter came along to the gym on Saturday, we both loved it.',
    'Cooked twice and ate well all week. That was all the magic.',
    'The long run felt short for once.',
  ],
  fair: [
    'Training was fine, nothing special. The routine holds.',
    'Got three sessions in although work was busy.',
    'Meal prep on Sunday saved me again.',
    'Kept the protein up even while eating out twice.',
    'Two good sessions and one I would rather forget.',
    'Finally found a breakfast that keeps me full until noon.',
    'Steps were low, but I did the mobility work every evening.',
  ],
  hard: [
    'Honestly not much. I made it to the gym once.',
    'I did not give up, that is something.',
    'The walk on Sunday was good.',
    'I cooked once and had lunch from it for two days.',
    'At least I went to bed before eleven.',
  ],
}

/**
 * The counterpart to the highlights, with the same moods as keys. The lists are not paired by
 * position: a fair week has seven highlights but six challenges. A new sentence should therefore
 * make sense beside any highlight of its mood, and a good week may well say that there was
 * nothing.
 */
export const CHALLENGES: Record<Mood, string[]> = {
  good: [
    'Friday dinner with friends, but I planned for it.',
    'Nothing big this time.',
    'Early meetings on two days.',
    'The gym was full, so I trained at six in the morning.',
    'Saying no to cake at the office. Twice.',
  ],
  fair: [
    'Cravings in the evening, mostly when I am tired.',
    'A deadline on Thursday, so one workout moved to the weekend.',
    'Late nights. I need to get off the screen earlier.',
    'Drinking enough water. I notice it too late.',
    'The weekend. Weekdays run by themselves.',
    'The last exercise, every time. I am out of steam by then.',
  ],
  hard: [
    'Stress at work, I ate whatever was around.',
    'The kids were ill and I slept badly all week.',
    'No motivation after the second missed session.',
    'Travelled for three days and lost the rhythm.',
  ],
}

/**
 * The name in braces is ordinary text in a plain string and stays there until the user of the
 * reply replaces it. Some replies have no such place and must pass through unchanged; none has
 * more than one, so replacing the first is enough as long as that holds. The hard weeks have only
 * two replies, so these repeat soonest. Some replies speak of a squat, of cravings or of three
 * sessions, whatever the client wrote.
 */
export const REPLIES: Record<Mood, string[]> = {
  good: [
    'What a week, {name}! Keep the weights where they are and add one rep to the first set of each lift.',
    'This is what consistency looks like. Same plan next week, you have earned the easy choice.',
    'Love it. I raised your squat by 2.5 kg for Monday.',
    'Read your first check-in again tonight, {name}. You will smile.',
    'Great week. Take the rest day seriously, that is where it sets in.',
  ],
  fair: [
    'Solid, {name}. Three sessions in a busy week is exactly how this works.',
    'For the evenings: move 30 g of protein to dinner and see whether the cravings calm down.',
    'Good. Let us keep the plan and look at your sleep: screens off at ten, for five nights.',
    'A steady week counts more than a perfect one. Put the hardest session on your calmest day.',
    'Nicely held, {name}. Cook one thing twice as big on Sunday and see what it does to your week.',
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
  ['Which shoes for deadlifts? Mine feel like cushions.', 'Flat ones. Socks are fine too if your gym allows it.'],
  ['Can I move Thursday to Friday this week?', 'Of course. Only keep a day between that one and the next.'],
  ['Do the vegetables in the curry count?', 'Every single one. Two handfuls and you are done for the day.'],
  ['I filmed the hinge, it is in the folder.', 'Saw it. Hips further back, and the bar stays on your legs.'],
  [
    'Is it normal that the scale jumps up a kilo overnight?',
    'Completely. Salt, sleep, a late dinner. We look at the week.',
  ],
  ['Wedding on Saturday! Any rules?', 'One: dance a lot. The week around it carries you.'],
  ['The rower is broken. What instead?', 'The bike, same minutes, same effort.'],
  ['I like the short sessions more than I expected.', 'Good to know. I will build the next block around them.'],
  ['Coffee before training, yes or no?', 'Yes, but not after four in the afternoon.'],
  ['My grip gives out before my back does.', 'Use straps for the last two sets. We train the grip on Fridays.'],
  ['Two weeks without sweets 🎉', 'Proud of you. Keep one planned treat, it makes it last.'],
  ['Can you look at my lunch photo?', 'Looks great. A bit more of the chicken and it is perfect.'],
]

/** What slows somebody down, in their own words and the newest first: one after the other for those who slip. */
export const TROUBLES: string[][] = [
  ['Knee is still sore after the run. I left out the last set.', 'My knee hurts a little when I go down the stairs.'],
  ['Three nights in hotels again. I only did half of a session.', 'My lower back is tight from all the driving.'],
  [
    'My father has moved in with us. I don’t have the head for training right now.',
    'Can we make it two short sessions this week?',
  ],
  ['Exams until Friday. After that I am back, promise.', 'My shoulder clicks on the bench press. Should I worry?'],
  ['Night shifts. I sleep at noon and eat at midnight.', 'Missed both sessions, sorry. How do I start again?'],
]
