import { CONDITIONING_EXERCISES } from './conditioning'
import { CORE_EXERCISES } from './core'
import type { SeedExercise } from './family'
import { LEG_EXERCISES } from './legs'
import { MOVEMENT_EXERCISES } from './movement'
import { PULL_EXERCISES } from './pull'
import { PUSH_EXERCISES } from './push'

/** The exercises that every organisation starts with. */
export const PLATFORM_EXERCISES: SeedExercise[] = [
  PUSH_EXERCISES,
  PULL_EXERCISES,
  LEG_EXERCISES,
  CORE_EXERCISES,
  CONDITIONING_EXERCISES,
  MOVEMENT_EXERCISES,
].flat(2)
