/*
 * Keeps each kind of marketing record as one list under its own key, and the AI settings and the
 * brand as one object each. Every change to a list reads it afresh, builds a new list, turns that
 * into a pending write with `to` and hands it to `save`. The exported functions are mostly the
 * methods of these collections under the names that pages use. Only ideas and referral logs add a
 * step when they are saved, and only the two objects are filled up with defaults when they are
 * read.
 */
import {
  SAMPLE_AI_SETTINGS,
  SAMPLE_BRAND,
  sampleCopyAssets,
  sampleHooks,
  sampleIdeas,
  samplePillars,
  samplePostSlots,
} from '@/data/business/marketingSamples'
import { refreshedValues } from '@/lib/base/refreshedValues'
import type {
  BrandBasics,
  CopyAsset,
  MarketingAiSettings,
  MarketingHook,
  MarketingIdea,
  MarketingPillar,
  PostSlot,
  ReferralCode,
  ReferralLog,
  ReferralOffer,
  SwipeItem,
} from './marketing'
import { isRecordList, save, storedValue } from './storedRecords'

/*
 * The records of the marketing pages, in this browser only. Pages make the ids. A save or delete throws a `Refusal`,
 * and changes nothing, when the browser doesn't store it.
 */

function collection<Item extends { id: string }>(key: string, samples: () => Item[] = () => []) {
  const { read, to } = storedValue<Item[]>(key, samples, isRecordList)
  /** In the place of the one with its id, else at the end. */
  function withItem(item: Item) {
    const items = read()
    // The index is -1 for an unknown id, which appends the item. Otherwise `with` returns a copy
    // with the item in the same place, so the list that was read isn't changed.
    const at = items.findIndex(({ id }) => id === item.id)
    return to(at < 0 ? [...items, item] : items.with(at, item))
  }
  return {
    read,
    withItem,
    /** `before` is the record that was edited: what another tab has changed in it since stays. */
    put(item: Item, before?: Item) {
      // Looked up again at the moment of saving, because the page's copy may be old. Without
      // `before`, or when the record has been deleted meanwhile, the item is written as it is; a
      // deleted one thereby returns at the end of the list.
      const newest = read().find(({ id }) => id === item.id)
      save(withItem(before && newest ? refreshedValues(item, before, newest) : item))
    },
    remove: (id: string) => save(to(read().filter((item) => item.id !== id))),
  }
}

/**
 * `typeof` also says 'object' for null and for arrays, so both are ruled out separately.
 */
const isObject = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * The keys name what is already in people's browsers: records saved under a key that is renamed
 * here are no longer found. Collections without samples get an empty list instead.
 */
const pillars = collection<MarketingPillar>('marketing_pillars', samplePillars)
const ideas = collection<MarketingIdea>('marketing_ideas', sampleIdeas)
const postSlots = collection<PostSlot>('marketing_post_slots', samplePostSlots)
const hooks = collection<MarketingHook>('marketing_hooks', sampleHooks)
const copyAssets = collection<CopyAsset>('marketing_copy_assets', sampleCopyAssets)
const swipeFile = collection<SwipeItem>('marketing_swipe_file')
const referralOffers = collection<ReferralOffer>('marketing_referral_offers')
const referralCodes = collection<ReferralCode>('marketing_referral_codes')
const referralLogs = collection<ReferralLog>('marketing_referral_logs')
const aiSettings = storedValue('marketing_ai_settings', () => SAMPLE_AI_SETTINGS, isObject)
const brandBasics = storedValue('marketing_brand_basics', () => SAMPLE_BRAND, isObject)

export const getPillars = pillars.read
export const savePillar = pillars.put
export const deletePillar = pillars.remove

export const getIdeas = ideas.read
export const saveIdea = (idea: MarketingIdea, before?: MarketingIdea) => {
  // Only an idea that is already stored gets a new `updatedAt`; a first save keeps the idea's own
  // time.
  const isKnown = ideas.read().some(({ id }) => id === idea.id)
  ideas.put(isKnown ? { ...idea, updatedAt: new Date().toISOString() } : idea, before)
}
export const deleteIdea = ideas.remove

export const getPostSlots = postSlots.read
export const savePostSlot = postSlots.put
export const deletePostSlot = postSlots.remove

export const getHooks = hooks.read
export const saveHook = hooks.put
export const deleteHook = hooks.remove

export const getCopyAssets = copyAssets.read
export const saveCopyAsset = copyAssets.put
export const deleteCopyAsset = copyAssets.remove

export const getSwipeFile = swipeFile.read
export const saveSwipeItem = swipeFile.put
export const deleteSwipeItem = swipeFile.remove

export const getReferralOffers = referralOffers.read
export const saveReferralOffer = referralOffers.put
export const deleteReferralOffer = referralOffers.remove

export const getReferralCodes = referralCodes.read
export const saveReferralCode = referralCodes.put
export const deleteReferralCode = referralCodes.remove

export const getReferralLogs = referralLogs.read
/** A new one also counts as a use of its code. */
export function saveReferralLog(log: ReferralLog) {
  // Undefined when the code has been deleted; the log is then saved alone.
  const code = referralCodes.read().find(({ id }) => id === log.codeId)
  const isNew = !referralLogs.read().some(({ id }) => id === log.id)
  // `withItem` only prepares the write, so that one `save` takes the log and the count together
  // and a refusal leaves both unchanged. A first save moves a count of 2 to 3; saving the same log
  // again, for instance as converted, leaves it at 3.
  const use = isNew && code ? [referralCodes.withItem({ ...code, usageCount: code.usageCount + 1 })] : []
  save(referralLogs.withItem(log), ...use)
}
export const deleteReferralLog = referralLogs.remove

/** A damaged record may lack groups or fields: those are empty. */
const NO_AI_SETTINGS: MarketingAiSettings = {
  brandVoice: { tone: '', wordsToUse: [], wordsToAvoid: [], ctaStyle: '', language: 'English' },
  idealClient: { level: '', goals: [], painPoints: [], objections: [] },
  contentFocus: { platforms: [], frequency: '', preferredFormats: [], pillarWeighting: {} },
  coachingConstraints: { trainingStyle: '', nutritionStance: '', disclaimerTemplate: '' },
}
/**
 * Fields that are missing in storage share these very arrays with every caller, so the results
 * must be copied, not changed in place.
 */
const NO_BRAND: BrandBasics = { brandName: '', tagline: '', mission: '', colors: [], fonts: [], logoDescription: '' }

export function getAiSettings(): MarketingAiSettings {
  const stored: Partial<MarketingAiSettings> = aiSettings.read()
  // Merges within each group, since a stored group that has only a `tone` would otherwise replace
  // the whole default and lose its lists. Spreading a group that is missing adds nothing, which
  // leaves the defaults.
  const group = <Name extends keyof MarketingAiSettings>(name: Name) => ({ ...NO_AI_SETTINGS[name], ...stored[name] })
  return {
    brandVoice: group('brandVoice'),
    idealClient: group('idealClient'),
    contentFocus: group('contentFocus'),
    coachingConstraints: group('coachingConstraints'),
  }
}
/**
 * Replaces all groups at once; unlike `put`, it merges in nothing that another tab has saved
 * since.
 */
export const saveMarketingAiSettings = (settings: MarketingAiSettings) => save(aiSettings.to(settings))

export const getBrandBasics = (): BrandBasics => ({ ...NO_BRAND, ...brandBasics.read() })
export const saveBrandBasics = (basics: BrandBasics) => save(brandBasics.to(basics))
