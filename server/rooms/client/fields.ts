import { z } from 'zod'
import { isTimeZone } from '@/lib/base/timeZones'
import { isEmailAddress } from '@/lib/client/profile'
import { parseCoreVitals } from '@/lib/goals/coreVitals'
import type { CoreVitals } from '@/lib/settings/orgSettings'
import type { ClientRow } from '../../accounts'
import { type EveryKeyOf, freeForm, isoMoment, keyed, typedNumber, weekdayName } from '../../fields'
import type { Row } from '../../store'
import { coreVitals } from '../settings/orgSettings'

const textOrNull = z
  .string()
  .max(1000)
  .trim()
  .transform((text) => text || null)
  .nullish()
const weeklyTarget = z.number().min(0).max(10_080).nullish()

const height = z.number('Please give the height in centimetres.')
const HEIGHT_RANGE = 'Please give a height between 30 and 300 cm.'

/** Either end may be open: "at least 13,000 steps". */
const bound = typedNumber.min(0, 'A target cannot be negative.').nullable()
const targetRange = z
  .object({ min: bound, max: bound })
  .refine(({ min, max }) => min === null || max === null || min <= max, 'The lower number of a range comes first.')
const ownVitals = z
  .object({
    enabled: coreVitals.shape.enabled,
    targets: keyed(500, z.string().max(200), targetRange),
  } satisfies EveryKeyOf<CoreVitals>)
  .partial()

const settings = freeForm(100, z.looseObject({})).nullish()

/** A request may set whatever a client has. The type check names a field that is missing here: it would not be saved. */
export const clientFields = z.object({
  full_name: z.string().trim().min(1, 'Please give a name.').max(200),
  email: textOrNull.refine(
    (text) => !text || (text.length <= 254 && isEmailAddress(text)),
    'This is no email address.',
  ),
  phone: textOrNull.refine((text) => !text || text.length <= 200, 'This is no phone number.'),
  avatar_url: z.string().max(2000).nullish(),
  notes: z.string().max(100_000).nullish(),
  activity_level: z.string().max(40).nullish(),
  status: z.enum(['active', 'paused', 'lead', 'archived']).default('active'),
  client_type: z.enum(['coaching', 'program']).nullish(),
  messaging_mode: z.enum(['two_way', 'one_way']).nullish(),
  gender: z.enum(['male', 'female', 'other']).nullish(),
  date_of_birth: z.iso.date('Please give the date of birth.').nullish(),
  height_cm: height.min(30, HEIGHT_RANGE).max(300, HEIGHT_RANGE).nullish(),
  unit_system: z.enum(['metric', 'imperial']).nullish(),
  timezone: z.string().max(100).refine(isTimeZone, 'This time zone is unknown.').nullish(),
  week_display: z.enum(['monday_sunday', 'checkin_to_checkin']).nullish(),
  check_in_day: weekdayName,
  check_in_mode: z.enum(['on', 'none']).nullish(),
  cardio_target_minutes_per_week: weeklyTarget,
  cardio_target_minutes_max_per_week: weeklyTarget,
  cardio_target_sessions_per_week: weeklyTarget,
  can_program_workouts: z.boolean().nullish(),
  core_vitals_json: z.preprocess(parseCoreVitals, ownVitals.nullable()).optional(),
  core_vitals_updated_at: isoMoment.nullish(),
  setup_json: settings,
  nutrition_visibility_json: settings,
  progress_tracking_visibility_json: settings,
  notification_prefs_json: settings,
  access_settings_json: settings,
} satisfies Record<Exclude<keyof ClientRow, keyof Row | 'org_id' | 'created_by' | 'has_begun'>, z.ZodType>)
