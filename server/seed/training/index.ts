import type { Practice } from '../practice'
import { seedCardio } from './cardio'
import { seedHistory } from './history'
import { seedPrograms } from './programs'
import { seedSectionTemplates } from './sectionTemplates'

/** Programs and workouts of the library, and months of training of every client. */
export function seedTraining(practice: Practice) {
  seedHistory(practice, seedPrograms(practice))
  seedCardio(practice)
  seedSectionTemplates(practice)
}
