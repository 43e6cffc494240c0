import { readStored, store } from '@/lib/core/browserStorage'
import { fetchPushSettings, registerPushDevice, unregisterPushDevice } from '@/lib/core/push/api'
import { describeBrowser, type PushDevice } from '@/lib/core/push/records'

const PUSH_ENDPOINT_KEY = 'kalvoro-push-endpoint'

export type PushStatus =
  | 'unsupported'
  /** The person refused notifications in the browser. */
  | 'blocked'
  /** Not asked yet, or allowed but not subscribed. */
  | 'default'
  /** The page has no service worker, as inside the phone shell. */
  | 'no-sw'
  /** The server has no push keys. */
  | 'no-key'
  | 'error'
  | 'registered'

export const pushSupported = () =>
  typeof window !== 'undefined' &&
  'Notification' in window &&
  'serviceWorker' in navigator &&
  Boolean(navigator.serviceWorker) &&
  'PushManager' in window

export async function getPushRegistration(): Promise<ServiceWorkerRegistration | undefined> {
  try {
    return await navigator.serviceWorker.getRegistration()
  } catch {
    return undefined
  }
}

export const pushDeviceLabel = () => describeBrowser(navigator.userAgent)

/**
 * Where this browser stands, without asking the person anything. Its subscription outlives the removal of the device, so
 * it counts only while the server has it among the person's devices.
 */
export async function currentPushStatus(devices: PushDevice[]): Promise<PushStatus> {
  if (!pushSupported()) return 'unsupported'
  if (Notification.permission === 'denied') return 'blocked'
  if (Notification.permission !== 'granted') return 'default'
  const worker = await getPushRegistration()
  if (!worker) return 'no-sw'
  const subscription = await worker.pushManager.getSubscription().catch(() => null)
  return devices.some(({ endpoint }) => endpoint === subscription?.endpoint) ? 'registered' : 'default'
}

/**
 * Asks for permission where needed, subscribes the browser and tells the server. At a start of the application a device
 * that was removed stays so. Never rejects.
 */
export async function ensurePushRegistration({ atStart = false } = {}): Promise<PushStatus> {
  if (!pushSupported()) return 'unsupported'
  try {
    const permission =
      Notification.permission === 'default' ? await Notification.requestPermission() : Notification.permission
    if (permission === 'denied') return 'blocked'
    if (permission !== 'granted') return 'default'

    const worker = await getPushRegistration()
    if (!worker) return 'no-sw'

    const subscription = await subscribe(worker)
    if (!subscription) return 'no-key'

    const { endpoint, keys } = subscription.toJSON()
    if (!endpoint || !keys?.p256dh || !keys.auth) return 'error'
    const device = await registerPushDevice({
      endpoint,
      keys: { p256dh: keys.p256dh, auth: keys.auth },
      platform: 'web',
      transport: 'webpush',
      label: pushDeviceLabel(),
      at_start: atStart,
    })
    if (device === null) return 'default'
    store(PUSH_ENDPOINT_KEY, endpoint)
    return 'registered'
  } catch {
    return 'error'
  }
}

/** The browser's subscription for this server: it takes notices only from the one whose key it was made for. */
async function subscribe({ pushManager }: ServiceWorkerRegistration) {
  const text = (await fetchPushSettings())?.vapid_public_key
  if (!text) return null
  const key = keyBytes(text)
  const existing = await pushManager.getSubscription()
  if (existing && isSameKey(existing.options.applicationServerKey, key)) return existing
  await existing?.unsubscribe()
  return pushManager.subscribe({ userVisibleOnly: true, applicationServerKey: key })
}

const isSameKey = (stored: ArrayBuffer | null, key: Uint8Array) =>
  stored !== null && String(new Uint8Array(stored)) === String(key)

function keyBytes(urlSafeBase64: string) {
  const text = atob(urlSafeBase64.replaceAll('-', '+').replaceAll('_', '/'))
  return Uint8Array.from(text, (character) => character.charCodeAt(0))
}

/** At sign-out: this browser gets no more of the member's notifications. Never rejects. */
export async function forgetPushDevice(): Promise<void> {
  const subscription = await liveSubscription()
  const endpoint = subscription?.endpoint ?? readStored(PUSH_ENDPOINT_KEY)
  try {
    if (endpoint) await unregisterPushDevice(endpoint)
  } catch {
    // The server still believes in this device, so the browser itself must stop listening.
    await subscription?.unsubscribe().catch(() => {})
  }
  store(PUSH_ENDPOINT_KEY, null)
}

async function liveSubscription() {
  if (!pushSupported()) return null
  try {
    return (await (await getPushRegistration())?.pushManager.getSubscription()) ?? null
  } catch {
    return null
  }
}
