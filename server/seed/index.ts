/*
 * Brings the database up to date and, if it has no users yet, fills it with a whole practice in
 * one transaction. The coach and the organization come first, then the clients and the team, and
 * then each share in the order of the list. All of them work on the same practice object, which
 * carries the store, the ids, the day and the people. Shares read what earlier ones have stored,
 * so moving one in the list can leave another without its records.
 */
import { users } from '../accounts'
import type { Files } from '../files'
import { migrate } from '../migrations'
import { hashPassword } from '../passwords'
import { createCoach } from '../rooms/core/session'
import type { Store } from '../store'
import { seedAssistant } from './assistant'
import { seedChat, seedMissingCheckIns, seedStalledCut } from './chat'
import { seedClientCalendars } from './clientCalendars'
import { seedClientPages } from './clientPages'
import { seedClients, seedTeam } from './clients'
import { seedClientTags } from './clientTags'
import { seedCoachWork } from './coachWork'
import { seedComing } from './coming'
import { seedCommunity } from './community'
import { seedDailyLogs } from './dailyLogs'
import { seedExercises } from './exercises'
import { seedClientFoodPlans } from './food/clientFoodPlans'
import { seedFood } from './food/food'
import { seedNutritionGoals } from './food/nutritionGoals'
import { seedNutritionPlans } from './food/nutritionPlans'
import { seedOwnFoods } from './food/ownFoods'
import { seedRecipes } from './food/recipes'
import { seedSampleProducts } from './food/sampleProducts'
import { seedStrategyMeals } from './food/strategies'
import { seedSupplements } from './food/supplements'
import { seedFormStories } from './forms/formStories'
import { seedForms } from './forms/forms'
import { seedGoals } from './goals'
import { seedImports } from './imports'
import { seedLibrary } from './library'
import { seedMessages } from './messages'
import { seedMetrics } from './metrics'
import { seedNights } from './nights'
import { PEOPLE, type Person } from './people'
import { seedPhases } from './phases'
import { seedPlatform } from './platform'
import type { Practice } from './practice'
import { seedProgramTemplates } from './programTemplates'
import { seedProgressBoards } from './progressBoards'
import { seedProgressPhotos } from './progressPhotos'
import { seedSettings } from './settings'
import { seedTechniqueVideos } from './techniqueVideos'
import { seedTraining } from './training'
import { seedTrainingLogs } from './trainingLogs'

/**
 * The demonstration coach's account is created with this address. Its ending is reserved for
 * examples, so it belongs to no real mailbox.
 */
export const DEMO_EMAIL = 'maria@northside.example'

/** Each room's share, in the order in which they need each other. */
const shares: ((practice: Practice) => void)[] = [
  seedClientTags,
  seedExercises,
  seedTraining,
  seedProgramTemplates,
  seedDailyLogs,
  seedNights,
  seedFood,
  seedOwnFoods,
  seedSampleProducts,
  seedRecipes,
  seedNutritionPlans,
  seedClientFoodPlans,
  seedStrategyMeals,
  seedSupplements,
  seedPhases,
  seedGoals,
  seedForms,
  seedFormStories,
  seedProgressPhotos,
  seedProgressBoards,
  seedTechniqueVideos,
  seedComing,
  seedMissingCheckIns,
  seedStalledCut,
  seedMessages,
  seedNutritionGoals,
  seedTrainingLogs,
  seedMetrics,
  seedChat,
  seedLibrary,
  seedCommunity,
  seedCoachWork,
  seedAssistant,
  seedClientPages,
  seedClientCalendars,
  seedSettings,
  seedPlatform,
  seedImports,
]

/**
 * What a start has to bring along. Without a day and a crowd, the present moment and the standard
 * people are used.
 */
interface FirstStart {
  store: Store
  files: Files
  /**
   * In plain form; it is hashed before anything is stored, and the shares receive only the hash.
   */
  password: string
  /**
   * The moment that the practice takes for now. Passing a fixed one keeps the dates counted from
   * it the same between runs.
   */
  today?: Date
  /** Another crowd of clients, for measuring how a larger practice feels. */
  people?: Person[]
}

/**
 * Fills an empty database with the platform's own records and the demonstration practice.
 * All or nothing: a first start that is broken off begins anew.
 */
export async function seedIfEmpty({ store, files, password, today = new Date(), people = PEOPLE }: FirstStart) {
  // Runs ahead of the check, so a database that is already filled is migrated too.
  migrate(store, files)
  // A single user is enough to count as filled, so a second start adds nothing.
  if (store.count(users) > 0) return
  // Hashing is awaited out here because the transaction's callback is synchronous and cannot wait.
  const passwordHash = await hashPassword(password)
  store.transaction(() => {
    const maria = { name: 'Maria Lenk', email: DEMO_EMAIL, password_hash: passwordHash }
    const { user, organization } = createCoach(store, maria, 'Northside Coaching')
    // The clients can only be made with a practice at hand, so it begins with an empty crowd and
    // gets its people right after.
    const practice: Practice = {
      store,
      files,
      orgId: organization.id,
      ownerId: user.id,
      today,
      passwordHash,
      people: [],
    }
    practice.people = seedClients(practice, people)
    seedTeam(practice, practice.people)
    // Shares return nothing and are not awaited. One that put work off until later would do it
    // outside the transaction.
    for (const share of shares) share(practice)
  })
}
