/*
 * Wraps the requests for work pings, notification settings and registered devices. Reads hand out
 * the `data` of the answer, and a failed request is passed on to the caller.
 */
import { apiDelete, apiGet, apiPost, apiPut, path } from '../request'
import type { PushDevice, PushRegistration, WebPushChanges, WebPushSettings } from './records'

export async function sendWorkPing(source: 'app' | 'web'): Promise<void> {
  await apiPost('/work-ping', { source })
}

export const fetchPushSettings = async () => (await apiGet<WebPushSettings>('/push/settings')).data

/**
 * Gives back the whole settings, not just the changed part.
 */
export const updatePushSettings = async (changes: WebPushChanges) =>
  (await apiPut<WebPushSettings>('/push/settings', changes)).data

export const fetchPushDevices = async () => (await apiGet<PushDevice[]>('/push/devices')).data

/** Nothing at a start of the application when the device was removed. */
export const registerPushDevice = async (registration: PushRegistration & { at_start: boolean }) =>
  (await apiPost<PushDevice | null>('/push/devices', registration)).data

/**
 * Finds the device by its endpoint, for which no id is needed; it travels in the body.
 */
export async function unregisterPushDevice(endpoint: string): Promise<void> {
  await apiPost('/push/devices/unregister', { endpoint })
}

/**
 * Takes the id that fetchPushDevices lists.
 */
export async function deletePushDevice(id: string): Promise<void> {
  await apiDelete(path`/push/devices/${id}`)
}

/** Fails when there is no device to send to. */
export async function sendTestPush(): Promise<void> {
  await apiPost('/push/test', {})
}
