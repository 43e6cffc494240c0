/*
 * Defines the stored shapes and collections for recipes, favourites and photo runs. The rows build
 * on the types shared with the client, minus what is worked out when they are presented, such as
 * is_favourite and queue_position.
 */
import type { Recipe, RecipeImageJob } from '@/lib/nutrition/recipes'
import { collection, type Row, type Stored } from '../../../store'

/**
 * The shared type's org_id is replaced by a required string, since platform recipes are stored
 * under an organisation too.
 */
export type RecipeRow = Stored<Omit<Recipe, 'org_id' | 'is_system' | 'is_favourite'>> & { org_id: string }

export const recipes = collection<RecipeRow>('recipes', {
  org: 'org_id',
  label: 'Recipe',
  platformOwned: 'This recipe belongs to the platform. Duplicate it to have one of your own.',
})

interface RecipeFavourite extends Row {
  org_id: string
  recipe_id: string
}

export const recipeFavourites = collection<RecipeFavourite>('recipe_favourites', { org: 'org_id', parent: 'recipe_id' })

/** A run that makes pictures for all recipes without one. */
export interface PhotoRun extends Stored<Omit<RecipeImageJob, 'queue_position'>> {
  org_id: string
  status: 'queued' | 'running' | 'cancelled' | 'failed' | 'done'
  /** Recipes still to be photographed. */
  waiting: string[]
  /**
   * Recipes handled so far; a cancelled run ends with done and failed adding up to less than its
   * total.
   */
  done: number
  failed: number
}

export const photoRuns = collection<PhotoRun>('recipe_photo_runs', { org: 'org_id', key: 'status', label: 'Photo run' })
