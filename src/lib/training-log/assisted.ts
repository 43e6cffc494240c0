const ASSISTED = /(?<!non[- ]?)\bassist(?:ed)?\b|υποβο[ηή]θ/i

/** Whether the load of an exercise is what a machine or band takes off the client: a higher one is easier. */
export const isAssistedExercise = (name: string | null | undefined) => ASSISTED.test(name ?? '')
