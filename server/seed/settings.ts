/*
 * Fills a practice's store with what surrounds its client data: two colleagues, a drawn logo with
 * branding, default forms, tags, one custom metric and a run of judged assistant suggestions. The
 * steps share nothing but the Practice object and its store, and each writes its own kinds of
 * rows. Forms, daily-log templates and people have to be in the store or on the practice before
 * this runs, because the defaults look them up by name or flag and the decisions are spread over
 * the people.
 */
import { memberships, users } from '../accounts'
import { uploads } from '../files'
import type { FeatureKey, Judged } from '../rooms/assistant/features'
import { type SuggestionRow, suggestions } from '../rooms/assistant/records'
import { brandings } from '../rooms/core/branding'
import { dailyLogTemplates } from '../rooms/daily-data/records'
import { forms } from '../rooms/forms/records'
import { orgSettings } from '../rooms/settings/orgSettings'
import { tags } from '../rooms/tags/links'
import { type Colour, makePng } from './madeFiles'
import { seedOwnMetric } from './ownMetric'
import type { Practice } from './practice'

/** How the practice is set up: more of the team, its brand, what new clients get, and a month with the assistant. */
export function seedSettings(practice: Practice) {
  seedColleagues(practice)
  seedBrand(practice)
  seedDefaults(practice)
  seedTags(practice)
  seedPairedMetric(practice)
  seedDecisions(practice)
}

function seedColleagues({ store, orgId, passwordHash }: Practice) {
  // Inserts the user and hands back the new id. It runs while the membership argument is still
  // being built, so the user row exists before the membership that points to it. Both colleagues
  // share the practice's password hash.
  const account = (name: string, email: string) =>
    store.insert(users, { name, email, password_hash: passwordHash, is_super_admin: false }).id
  store.insert(memberships, {
    org_id: orgId,
    user_id: account('Ελένη Παπακωνσταντίνου', 'eleni@northside.example'),
    role: 'admin',
  })
  store.insert(memberships, {
    org_id: orgId,
    user_id: account('Lotte Brink', 'lotte@northside.example'),
    role: 'assistant',
    permissions: { can_edit_nutrition: true, can_view_check_ins: false },
  })
}

/**
 * The same colour as primary_color in seedBrand: 15, 118, 110 is 0f, 76, 6e in hex. Change both
 * together, or the logo no longer matches the brand.
 */
const TEAL: Colour = [15, 118, 110]
const WHITE: Colour = [255, 255, 255]

/** A compass needle that points north. */
function logoAt(x: number, y: number): Colour {
  // Coordinates are measured from the centre of the 128-pixel square, so the picture is
  // symmetrical left to right; down is negative above the centre.
  const [across, down] = [Math.abs(x - 64), y - 64]
  // A diamond whose tips lie 44 pixels above and below the centre. Its half-width is 44 / 2.2 = 20
  // at the middle and shrinks to nothing at the tips.
  const isInNeedle = Math.abs(down) < 44 && across < (44 - Math.abs(down)) / 2.2
  // Cuts a teal hole into the lower half only, which is what makes the solid upper half read as
  // north. At down = 10 the needle reaches across 15 and the hole across 9, leaving a white rim;
  // from down = 32 on there is no hole.
  const isHollow = down > 4 && across < (40 - down) / 2.2 - 4
  return isInNeedle && !isHollow ? WHITE : TEAL
}

function seedBrand({ store, files, orgId, ownerId }: Practice) {
  const picture = { name: 'logo.png', type: 'image/png', bytes: makePng(128, 128, logoAt) }
  // The file is saved first because the branding row needs its public URL, which is made from the
  // upload row found by the new id.
  const logo = files.save(store, picture, { org_id: orgId, uploaded_by: ownerId, folder: 'branding' })
  store.insert(brandings, {
    org_id: orgId,
    brand_name: 'Northside Coaching',
    primary_color: '#0f766e',
    welcome_message: 'Good to see you again.',
    logo_url: files.publicUrl(store.must(uploads, logo.id)),
    favicon_url: null,
    subdomain: 'northside',
    custom_domain: null,
    custom_domain_status: null,
  })
}

/** Only what the setup wizard doesn't ask: it is to open as for a new coach. */
function seedDefaults({ store, orgId }: Practice) {
  // Takes the first form with exactly this name that belongs to no client. Without a match the
  // default becomes null and no error is raised, so renaming a seeded form silently empties its
  // setting.
  const formCalled = (name: string) =>
    store.list(forms, { org_id: orgId }).find((form) => form.name === name && !form.client_id)?.id ?? null
  const dailyLog = store.list(dailyLogTemplates, { org_id: orgId }).find((template) => template.is_default)
  // The row's id is the organisation's own id, so there is one settings row for each organisation.
  store.put(orgSettings, {
    id: orgId,
    org_id: orgId,
    settings_json: {
      defaultDailyLogTemplateId: dailyLog?.id ?? null,
      defaultCheckInFormId: formCalled('Weekly Check-in'),
      defaultIntakeFormId: formCalled('Before We Start'),
      defaultLeadFormId: formCalled('Free Consultation'),
      defaultFeedbackFormId: formCalled('How Are We Doing?'),
    },
  })
}

function seedTags({ store, orgId }: Practice) {
  const made = [
    { name: 'Fat loss', color: 'bg-green-500', category: 'nutrition' },
    { name: 'Travel days', color: 'bg-amber-500', category: 'nutrition' },
    { name: 'Meal prep', color: 'bg-lime-500', category: 'recipe' },
    { name: 'Νηστίσιμα', color: 'bg-violet-500', category: 'recipe' },
    { name: 'Needs a second look', color: 'bg-slate-500', category: 'general' },
    { name: 'Featured', color: 'bg-indigo-500', category: 'general', is_system: true },
  ] as const
  // The order of the spreads matters: is_system is false unless the tag itself says otherwise, as
  // "Featured" does.
  for (const tag of made) store.insert(tags, { is_system: false, ...tag, org_id: orgId })
}

function seedPairedMetric(practice: Practice) {
  seedOwnMetric(practice, {
    key: 'custom-forearm',
    name: 'Forearm',
    category: 'body_measurements',
    unit: 'cm',
    is_bilateral: true,
    description: 'At its widest, with the fist closed',
    decimal_places: 1,
  })
}

/** What Maria made of the assistant's suggestions, newest first: a = taken, e = shortened and taken, r = binned. */
const DECISIONS: Partial<Record<FeatureKey, string>> = {
  onboarding_digest: 'aaeaa',
  checkin_preread: 'aaaar',
  periodization: 'aeaa',
  template_learning: 'rrarrararr',
  recipe_macros: 'aa',
}

/**
 * Each letter used in DECISIONS needs an entry here; the lookup below asserts that it finds one.
 */
const FATES: Record<string, Judged['status']> = { a: 'approved', e: 'approved_with_edit', r: 'rejected' }

function seedDecisions({ store, orgId, ownerId, today, people }: Practice) {
  // Runs on across all features and is never reset, so no two decisions share a time. The first is
  // 28 hours old and the 26th 5 + 26 * 23 = 603 hours, about 25 days.
  let hoursAgo = 5
  for (const [feature, fates] of Object.entries(DECISIONS)) {
    for (const [index, fate] of [...fates].entries()) {
      hoursAgo += 23
      const judged_at = new Date(today.getTime() - hoursAgo * 3_600_000).toISOString()
      const draft = 'I have looked at your week, and there are a few things that I would like to talk about with you.'
      // Steps of seven spread neighbouring decisions over different clients: with ten people the
      // indexes go 0, 7, 4, 1, 8. At least one person is required, since a remainder by zero finds
      // nobody. Only an "e" gets edited_fields; for other letters the spread adds no key.
      const suggestion: Omit<SuggestionRow, 'id'> = {
        org_id: orgId,
        client_id: people[(index * 7) % people.length]!.clientId,
        feature: feature as FeatureKey,
        payload: { draft },
        in_queue: false,
        status: FATES[fate]!,
        applied: fate !== 'r',
        judged_by: ownerId,
        judged_at,
        created_at: judged_at,
        ...(fate === 'e' && { edited_fields: { draft: 'Shall we talk about your week?' } }),
      }
      store.insert(suggestions, suggestion)
    }
  }
}
