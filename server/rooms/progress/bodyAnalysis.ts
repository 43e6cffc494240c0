import { z } from 'zod'
import { BODY_MASK_MAX_SIDE } from '@/lib/progress/photos/bodyAnalysis'
import { reachable } from '../../access'
import { route } from '../../app'
import { invalid } from '../../errors'
import { mediaEntries } from './mediaEntries'

const share = z.number().min(-1).max(2)
const pixels = z.number().int().min(0).max(100_000)
const maskSide = z.number().int().min(0).max(BODY_MASK_MAX_SIDE)

/** 160 by 160 pixels of one colour; screens draw it, so it can be nothing but a picture. */
const mask = z
  .string()
  .max(60_000)
  .regex(/^data:image\/png;base64,[A-Za-z0-9+/]+={0,2}$/, 'The mask must be a PNG.')

const analysis = z.object({
  v: z.number().int().min(1).max(1000),
  engine: z.string().max(200),
  ok: z.boolean(),
  w: pixels,
  h: pixels,
  cx: share,
  sh: share,
  hp: share,
  kn: share.nullable(),
  face: z.tuple([share, share]).nullable(),
  faceR: z.number().min(0).max(1),
  bbox: z.tuple([share, share, share, share]).nullable(),
  vis: z.array(z.number().min(0).max(1)).max(6),
  mask: mask.nullable(),
  maskW: maskSide,
  maskH: maskSide,
})

/** What a browser found in a photo is kept with it, so that nobody has to look again. */
route('PUT', '/client-media-entries/:id/body-analysis', 'member', (call) => {
  const entry = reachable(call, mediaEntries, call.params.id!)
  if (entry.media_type !== 'photo') throw invalid('body', 'Only photos can be analysed.')
  const { body } = z.object({ body: analysis }).parse(call.body)
  return call.store.update(mediaEntries, entry.id, { ai_meta_json: { ...entry.ai_meta_json, body } })
})
