/*
 * Values one past each limit go through a real zod schema, and the reply must name the field in
 * plain words and write the limit with its thousands separator.
 */
import { expect, it } from 'vitest'
import { z } from 'zod'
import { errorResponse } from './errors'

it('says in a sentence what is too long or too much', async () => {
  const schema = z.object({
    general_notes: z.string().max(10_000),
    rows: z.array(z.object({ sets: z.number().max(20) })),
  })
  const { error } = schema.safeParse({ general_notes: 'ω'.repeat(10_001), rows: [{ sets: 21 }] })
  expect((await errorResponse(error).json()).errors).toEqual({
    general_notes: ['General notes can have at most 10,000 characters.'],
    'rows.0.sets': ['Sets can be at most 20.'],
  })
})
