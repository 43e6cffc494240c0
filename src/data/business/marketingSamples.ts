/*
 * Supplies the starting content of the marketing pages: pillars, ideas, planned posts, hooks, copy
 * texts, brand basics and assistant settings. The collections come from functions that run their
 * literals through dated, so each call gives new objects stamped with the time of that call. Brand
 * and settings carry no time and are plain constants shared by their importers. Ideas, post slots
 * and the pillar weighting refer to pillars by the ids set in samplePillars, so those ids must
 * change together.
 */
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import type {
  BrandBasics,
  CopyAsset,
  MarketingAiSettings,
  MarketingHook,
  MarketingIdea,
  MarketingPillar,
  PostSlot,
} from '@/lib/business/marketing'

/** What the marketing pages show until the first change of each collection. */
const dated = <Item extends object>(items: Item[]) => {
  // Read once before the loop, so that all items of one call carry the very same time and none
  // looks newer than its neighbour.
  const createdAt = new Date().toISOString()
  // The time is spread in last and wins over a createdAt that an item might already hold. The
  // items passed in are copied one level deep, not changed.
  return items.map((item) => ({ ...item, createdAt }))
}

export const samplePillars = (): MarketingPillar[] =>
  dated([
    { id: 'p1', name: 'Education', color: '#3B82F6', description: 'Teaching fitness concepts and techniques' },
    { id: 'p2', name: 'Motivation', color: '#10B981', description: 'Inspiring and encouraging content' },
    { id: 'p3', name: 'Behind the Scenes', color: '#F59E0B', description: 'Personal stories and day-in-the-life' },
    { id: 'p4', name: 'Client Results', color: '#8B5CF6', description: 'Transformations and testimonials' },
    { id: 'p5', name: 'Entertainment', color: '#EC4899', description: 'Fun, relatable, trending content' },
  ])

/**
 * Both times are left out of the type argument because neither exists yet: dated adds createdAt
 * first, then the map at the end copies it to updatedAt, so the two are equal on every sample
 * idea.
 */
export const sampleIdeas = (): MarketingIdea[] =>
  dated<Omit<MarketingIdea, 'createdAt' | 'updatedAt'>>([
    {
      id: 'i1',
      title: "5 Exercises You're Doing Wrong",
      description: 'Common form mistakes and how to fix them',
      pillarId: 'p1',
      format: 'carousel',
      status: 'ready',
      platform: 'instagram',
    },
    {
      id: 'i2',
      title: 'My Morning Routine',
      description: 'A day in the life as a fitness coach',
      pillarId: 'p3',
      format: 'reel',
      status: 'developing',
      platform: 'tiktok',
    },
    {
      id: 'i3',
      title: "Amelia's Transformation",
      description: '12 week transformation journey',
      pillarId: 'p4',
      format: 'carousel',
      status: 'posted',
      platform: 'instagram',
    },
    {
      id: 'i4',
      title: 'Stop Making Excuses',
      description: 'Tough love motivation reel',
      pillarId: 'p2',
      format: 'reel',
      status: 'new',
      platform: 'all',
    },
  ]).map((idea) => ({ ...idea, updatedAt: idea.createdAt }))

export function samplePostSlots(): PostSlot[] {
  // Taken once so that both slots count from the same day, even when the call runs over midnight:
  // the first falls on it, the second is shifted by 1.
  const today = toIsoDate(new Date())
  return dated<Omit<PostSlot, 'createdAt'>>([
    {
      id: 'ps1',
      date: today,
      time: '09:00',
      platform: 'instagram',
      format: 'reel',
      pillarId: 'p1',
      title: 'Morning workout tip',
      status: 'scheduled',
      linkedIdeaId: null,
    },
    {
      id: 'ps2',
      date: shiftIsoDate(today, 1),
      time: '12:00',
      platform: 'tiktok',
      format: 'reel',
      pillarId: 'p2',
      title: 'Motivation Monday',
      status: 'draft',
      linkedIdeaId: null,
    },
  ])
}

export const sampleHooks = (): MarketingHook[] =>
  dated<Omit<MarketingHook, 'createdAt'>>([
    { id: 'h1', text: 'Stop scrolling if you want to finally...', category: 'Scroll stopper' },
    { id: 'h2', text: "Here's what nobody tells you about...", category: 'Curiosity' },
    { id: 'h3', text: 'I was today years old when I learned...', category: 'Relatable' },
    { id: 'h4', text: 'POV: You finally commit to your goals', category: 'POV' },
  ])

/**
 * The type argument checks the literals against CopyAsset without its createdAt, which dated
 * supplies.
 */
export const sampleCopyAssets = (): CopyAsset[] =>
  dated<Omit<CopyAsset, 'createdAt'>>([
    {
      id: 'ca1',
      type: 'cta',
      content: 'Send me the word STRONG in a direct message, and I will reply with your first week.',
      tags: ['dms', 'action'],
    },
    { id: 'ca2', type: 'bio', content: 'Helping busy people get strong without living in the gym 💪', tags: ['bio'] },
  ])

export const SAMPLE_BRAND: BrandBasics = {
  brandName: 'Vantiqo Fitness',
  tagline: 'Transform Your Body, Transform Your Life',
  mission:
    'To empower individuals to achieve their fitness goals through personalized coaching and sustainable habits.',
  colors: ['#3B82F6', '#10B981', '#1F2937'],
  fonts: ['DM Sans', 'Inter'],
  logoDescription: 'Modern, minimalist logo with the monogram "VF"',
}

/**
 * The pillarWeighting is keyed by pillar id, and its shares add up to 100: 30 + 20 + 20 + 20 + 10.
 * A pillar added to samplePillars needs a share here, taken from the others, to keep that sum.
 */
export const SAMPLE_AI_SETTINGS: MarketingAiSettings = {
  brandVoice: {
    tone: 'Friendly, motivational, knowledgeable',
    wordsToUse: ['transform', 'empower', 'sustainable', 'results'],
    wordsToAvoid: ['quick fix', 'easy', 'guaranteed'],
    ctaStyle: 'Direct but not pushy - focus on value',
    language: 'English',
  },
  idealClient: {
    level: 'Intermediate - some gym experience',
    goals: ['Lose body fat', 'Build muscle', 'Improve energy'],
    painPoints: ['Lack of time', 'Inconsistency', 'Confusion about nutrition'],
    objections: ['Too expensive', 'Tried before and failed', "Don't have equipment"],
  },
  contentFocus: {
    platforms: ['instagram', 'tiktok'],
    frequency: '5-7 posts per week',
    preferredFormats: ['reel', 'carousel'],
    pillarWeighting: { p1: 30, p2: 20, p3: 20, p4: 20, p5: 10 },
  },
  coachingConstraints: {
    trainingStyle: 'Progressive overload, compound movements focus',
    nutritionStance: 'Flexible dieting, no extreme restrictions',
    disclaimerTemplate: 'Consult with a healthcare professional before starting any exercise program.',
  },
}
