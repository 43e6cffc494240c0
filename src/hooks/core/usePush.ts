import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { fetchPushDevices, fetchPushSettings, updatePushSettings } from '@/lib/core/push/api'
import type { WebPushSettings } from '@/lib/core/push/records'
import { useAuth } from './useAuth'
import { useOrg } from './useOrg'

/** Both belong to the signed-in person, whatever the organisation. */
const PUSH_SETTINGS_KEY = ['push-settings']
const PUSH_DEVICES_KEY = ['push-devices']

export const usePushSettings = () => useQuery({ queryKey: PUSH_SETTINGS_KEY, queryFn: fetchPushSettings })

export const usePushDevices = () => useQuery({ queryKey: PUSH_DEVICES_KEY, queryFn: fetchPushDevices })

export function useUpdatePushSettings() {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: updatePushSettings,
    meta: { failed: 'Failed to save the notification settings' },
    onSuccess: (settings) =>
      cache.setQueryData<WebPushSettings>(PUSH_SETTINGS_KEY, (cached) => cached && { ...cached, ...settings }),
  })
}

/** Registers this browser for a coach who has signed in, and opens the page that a chosen notification names. */
export function usePushRegistration() {
  const { user } = useAuth()
  const { currentRole, isClient } = useOrg()
  const navigate = useNavigate()
  const hasRun = useRef(false)
  const isCoach = Boolean(user) && currentRole !== null && !isClient

  useEffect(() => {
    if (!isCoach || hasRun.current) return
    hasRun.current = true
    const register = ({ ensurePushRegistration }: typeof import('./push')) => {
      const isUnasked = 'Notification' in window && Notification.permission === 'default'
      if (!isUnasked) return ensurePushRegistration({ atStart: true })
      // Firefox and Safari show the question only as the answer to a click.
      addEventListener('click', () => void ensurePushRegistration({ atStart: true }), { once: true, capture: true })
    }
    // The first screen needn't wait for this. Without a connection, the next visit registers.
    import('./push').then(register).catch(() => {})
  }, [isCoach])

  useEffect(() => {
    if (!('serviceWorker' in navigator)) return
    const openPage = ({ data }: MessageEvent) => {
      if (data?.type === 'push-navigate' && typeof data.url === 'string') navigate(pathWithin(data.url))
    }
    navigator.serviceWorker.addEventListener('message', openPage)
    return () => navigator.serviceWorker.removeEventListener('message', openPage)
  }, [navigate])
}

/** Only ever a page of this application, whatever URL the message carries. */
export function pathWithin(url: string) {
  try {
    const { origin, pathname, search, hash } = new URL(url, window.location.origin)
    const base = import.meta.env.BASE_URL.replace(/\/$/, '')
    const path = base && pathname.startsWith(`${base}/`) ? pathname.slice(base.length) : pathname
    return origin === window.location.origin ? `${path || '/'}${search}${hash}` : '/'
  } catch {
    return '/'
  }
}
