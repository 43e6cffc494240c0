/*
 * Holds ready-made text for a content assistant: a list of post ideas, one script outline and a
 * list of ways to reuse a post. The three constants are plain data, built once when the module
 * loads and shared by whoever imports them, so a change made to one of the arrays in place would
 * be seen everywhere.
 */
import type { ContentFormat } from '@/lib/business/marketing'

/** The fixed answers of the content assistant, which asks no provider yet. */
export interface SampleIdea {
  id: string
  title: string
  description: string
  format: ContentFormat
}

export const SAMPLE_CONTENT_IDEAS: SampleIdea[] = [
  {
    id: '1',
    title: '5 Morning Habits for More Energy',
    description: 'Share small changes before breakfast that carry people through the whole day.',
    format: 'carousel',
  },
  {
    id: '2',
    title: 'When You Finally Hit Your Protein Goal',
    description: 'A short, funny clip about the last bite that gets the day over the line.',
    format: 'reel',
  },
  {
    id: '3',
    title: 'Myth vs. Fact: Does Cardio Kill Muscle?',
    description: 'Put the popular claim beside what training practice and research really show.',
    format: 'carousel',
  },
  {
    id: '4',
    title: 'Client Transformation: Before and After',
    description: "Tell one client's story, with the habits that made the difference.",
    format: 'carousel',
  },
]

/**
 * The five parts become one string with a blank line between them. The square brackets mark words
 * to be filled in by hand, since nothing here replaces them.
 */
export const SCRIPT_TEMPLATE = [
  '**HOOK:** Are you still doing [exercise] like this?',
  '**PROBLEM:** Most people rush through it, and that leads to [negative outcome].',
  '**SOLUTION:** Try this instead: [correct technique].',
  '**PROOF:** My clients feel the difference within their first two weeks.',
  '**CTA:** Save this post for your next workout, and follow for more tips.',
].join('\n\n')

export const REPURPOSE_SUGGESTIONS = [
  'Turn the key points into a carousel of 5-7 slides',
  'Film a short video with the main takeaway as a quick tip',
  'Ask your followers about their own experience in a story poll',
  'Make a "Part 2" that goes deeper into one aspect',
  'Write a longer article for a professional network, in a more professional tone',
]
