import type { IsoDay } from '@/lib/base/dates'
import { LAST_WINS, withoutEmpty } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPost, apiPut, path } from '@/lib/core/request'
import type { ClientCycleSettings } from './cycleSettings'
import type { ProgressLayout } from './layout'
import type { MediaEntry, NewMediaEntry } from './media'
import type { BodyAnalysis } from './photos/bodyAnalysis'
import type { ProgressPhotoContext, ProgressPhotoMark } from './photos/marks'
import { type TechniqueVideo, techniqueVideosOf } from './videos'

/** Null for a client whose cycle was never set up. */
export async function fetchClientCycleSettings(clientId: string): Promise<ClientCycleSettings | null> {
  return (await apiGet<ClientCycleSettings | null>(path`/clients/${clientId}/cycle-settings`)).data
}

export async function saveClientCycleSettings(
  clientId: string,
  settings: Partial<Omit<ClientCycleSettings, 'client_id'>>,
): Promise<ClientCycleSettings> {
  return (await apiPut<ClientCycleSettings>(path`/clients/${clientId}/cycle-settings`, settings)).data
}

/** A client's photos and videos, newest first. */
export async function fetchClientMediaEntries(
  clientId: string,
  { mediaType }: { mediaType?: MediaEntry['media_type'] } = {},
): Promise<MediaEntry[]> {
  const query = withoutEmpty({ media_type: mediaType })
  return (await apiGet<MediaEntry[]>(path`/clients/${clientId}/media-entries`, query)).data
}

/** The newest first. */
export const fetchTechniqueVideos = async (clientId: string): Promise<TechniqueVideo[]> =>
  techniqueVideosOf(await fetchClientMediaEntries(clientId, { mediaType: 'video' }))

export async function createClientMediaEntry(entry: NewMediaEntry): Promise<MediaEntry> {
  return (await apiPost<MediaEntry>('/client-media-entries', entry)).data
}

/** The signed-in coach's own default board; null when they have none. */
export async function fetchDefaultProgressLayout(): Promise<unknown> {
  return (await apiGet<{ widgets: unknown }>('/progress-layout')).data.widgets
}

/** The board that was arranged for this client; null when there is none. */
export async function fetchProgressLayout(clientId: string): Promise<unknown> {
  return (await apiGet<{ widgets: unknown }>(path`/clients/${clientId}/progress-layout`)).data.widgets
}

/** Returns it as it is stored: what the client isn't shown stays hidden when its card was taken off and put back. */
export async function saveProgressLayout(clientId: string, widgets: ProgressLayout): Promise<ProgressLayout> {
  const reply = await apiPut<{ widgets: ProgressLayout }>(path`/clients/${clientId}/progress-layout`, { widgets })
  return reply.data.widgets
}

/** The client shows the coach's default again, without what is hidden from them. */
export async function deleteProgressLayout(clientId: string): Promise<void> {
  await apiDelete(path`/clients/${clientId}/progress-layout`)
}

/** Makes a client's board the coach's default, which this client then shows like all others, if nothing is hidden from them. */
export async function promoteProgressLayout(clientId: string): Promise<void> {
  await apiPost(path`/clients/${clientId}/progress-layout/promote`)
}

export async function fetchProgressPhotoContext(clientId: string): Promise<ProgressPhotoContext> {
  return (await apiGet<ProgressPhotoContext>(path`/clients/${clientId}/progress-photos/context`)).data
}

/** Returns all marks of the client. */
export async function setProgressPhotoMark(
  clientId: string,
  date: IsoDay,
  kind: ProgressPhotoMark['kind'],
  on: boolean,
): Promise<ProgressPhotoMark[]> {
  const change = { recorded_date: date, kind, on }
  const url = path`/clients/${clientId}/progress-photos/marks`
  return (await apiPut<Pick<ProgressPhotoContext, 'marks'>>(url, change)).data.marks
}

export async function saveBodyAnalysis(mediaId: string, body: BodyAnalysis): Promise<void> {
  await apiPut(path`/client-media-entries/${mediaId}/body-analysis`, { body, was: LAST_WINS })
}
