import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrg } from '@/hooks/core/useOrg'
import { useOrgId } from '@/hooks/core/useOrgId'
import { NAMED } from '@/hooks/core/useOrgSwitch'
import { messagesChanged, messagingSyncQuery } from '@/lib/chat/shell/cache'
import { UNSENT_PREFIX } from '@/lib/chat/shell/unsent'
import { ApiError } from '@/lib/core/apiError'
import { storedKeys } from '@/lib/core/browserStorage'

const CHAT_NOTIFICATION_TAG = 'msg-'

/** Keeps chats, notifications and the application badge up to date. Mounted once, by the shell. */
export function useMessagingSync() {
  const orgId = useOrgId()
  const userId = String(useAuth().user?.id ?? '')
  const { refreshOrgs } = useOrg()
  const { data: state, error } = useQuery(messagingSyncQuery(orgId, true))
  const unreadTotal = state?.unread_total

  // Every member may ask for this, so whoever is refused has just been removed from the team.
  useEffect(() => {
    if (error instanceof ApiError && error.status === 403) refreshOrgs()
  }, [error, refreshOrgs])

  useEffect(() => {
    if (!state) return
    messagesChanged(orgId, state.changed)
    closeReadNotifications(orgId, state.unread)
  }, [state, orgId])

  const isConnected = state !== undefined && !error
  useEffect(() => {
    if (!isConnected) return
    const send = () => sendUnanswered(userId)
    send()
    window.addEventListener('online', send)
    return () => window.removeEventListener('online', send)
  }, [isConnected, userId])

  useEffect(() => {
    if (unreadTotal !== undefined) showAppBadge(unreadTotal)
  }, [unreadTotal])

  // Whoever signs out leaves no number on the application's icon.
  useEffect(() => () => void showAppBadge(0), [])
}

/** Unread messages of the current organisation; 0 until the first response. */
export function useUnreadMessagesTotal(): number {
  const orgId = useOrgId()
  return useQuery(messagingSyncQuery(orgId)).data?.unread_total ?? 0
}

/** The outbox loads only when something is left in it. */
async function sendUnanswered(userId: string) {
  if (!storedKeys().some((key) => key.startsWith(UNSENT_PREFIX))) return
  const outbox = await import('./outbox').catch(() => null)
  await outbox?.sendUnanswered(userId)
}

/** A thread read on another device needs no notification here any more. Of other practices nothing is known here. */
async function closeReadNotifications(orgId: string, unread: Record<string, number>) {
  try {
    const registration = await navigator.serviceWorker?.getRegistration()
    const notifications = (await registration?.getNotifications?.()) ?? []
    for (const notification of notifications) {
      if (!notification.tag.startsWith(CHAT_NOTIFICATION_TAG)) continue
      const practice = new URL(notification.data?.url ?? '/', location.origin).searchParams.get(NAMED)
      if (practice && practice !== orgId) continue
      const conversationId = notification.tag.slice(CHAT_NOTIFICATION_TAG.length)
      if (!unread[conversationId]) notification.close()
    }
  } catch {
    // Notifications are a courtesy; a browser that refuses to list them keeps them.
  }
}

async function showAppBadge(count: number) {
  try {
    await (count > 0 ? navigator.setAppBadge?.(count) : navigator.clearAppBadge?.())
  } catch {
    // Not every system shows badges.
  }
}
