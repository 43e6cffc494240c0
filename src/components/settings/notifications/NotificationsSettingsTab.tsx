/*
 * Tells whether this browser receives push notifications, and lists the registered devices with
 * buttons to test and to remove them. The device list comes first: the browser's status is worked
 * out against it, so a device that was removed on the server can count as off although the browser
 * still has its subscription. Enabling and removing both end in a refetch, and a changed list
 * starts the check again, which brings icon, text and buttons back in line.
 */
import { useMutation } from '@tanstack/react-query'
import { Bell, BellOff, BellRing, Monitor, Smartphone, X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { Hint } from '@/components/ui/Tooltip'
import { currentPushStatus, ensurePushRegistration, type PushStatus } from '@/hooks/core/push'
import { usePushDevices } from '@/hooks/core/usePush'
import { toast } from '@/hooks/toast'
import { cn } from '@/lib/base/classes'
import { deletePushDevice, sendTestPush } from '@/lib/core/push/api'
import type { PushDevice } from '@/lib/core/push/records'
import { NoticeKinds } from './NoticeKinds'
import { PUSH_STATUS_TEXTS } from './pushTexts'

/** Whether and where the coach's notifications arrive, and which. */
export const NotificationsSettingsTab = () => (
  <div className="flex flex-col gap-3">
    <BrowserNotifications />
    <NoticeKinds />
  </div>
)

/**
 * Two states have an icon of their own. The rest, including null while the check is running, share
 * the plain bell.
 */
function StatusIcon({ status }: { status: PushStatus | null }) {
  const Icon = status === 'registered' ? BellRing : status === 'blocked' ? BellOff : Bell
  return <Icon className={cn('size-4', status === 'registered' ? 'text-primary' : 'text-muted-foreground')} />
}

function BrowserNotifications() {
  // Null means not checked yet. It stays null when the device list fails to load, and the card
  // then shows neither the enable nor the test button.
  const [status, setStatus] = useState<PushStatus | null>(null)
  const [isEnabling, setIsEnabling] = useState(false)
  const { data: devices, isError, error, refetch, isFetching } = usePushDevices()
  // Waits for the list, because the status depends on it, and runs again when the list changes.
  // This is how removing this browser's own device turns the status off: the removal itself sets
  // no status.
  useEffect(() => {
    if (devices) void currentPushStatus(devices).then(setStatus)
  }, [devices])

  // Shows the answer at once instead of waiting for the list. The refetch then adds the new row
  // and lets the effect check the status once more. Any answer but 'registered' ends early with
  // its text as an error, and the list is left as it was.
  async function enable() {
    setIsEnabling(true)
    const answer = await ensurePushRegistration()
    setStatus(answer)
    setIsEnabling(false)
    if (answer !== 'registered') return toast.error(PUSH_STATUS_TEXTS[answer])
    toast.success('Notifications enabled in this browser')
    void refetch()
  }
  // One request for all devices, not for this browser alone. The button shows only while this
  // browser is registered, but the list can have emptied elsewhere, hence the wording of the
  // failure.
  const test = useMutation({
    mutationFn: sendTestPush,
    meta: { failed: 'No registered devices to send to' },
    onSuccess: () => void toast.success('Test notification sent to your devices'),
  })
  // Shared by all rows: each passes the id of its own device to mutate.
  const remove = useMutation({
    mutationFn: deletePushDevice,
    meta: { failed: 'Failed to remove the device' },
    onSuccess: () => {
      toast.success('Device removed')
      // Returning the promise keeps the mutation pending until the list has been fetched again.
      return refetch()
    },
  })

  // The enable button appears for the four states in which another try can help. 'blocked' gets
  // text alone, since a page cannot ask again once the permission is denied, and so does
  // 'unsupported'. Further down, a failed load shows only while there is no list: if a later
  // refetch fails, the rows already there stay.
  return (
    <Card>
      <CardHeader>
        <CardTitle className="flex items-center gap-2">
          <StatusIcon status={status} />
          Browser notifications
        </CardTitle>
        <CardDescription>{status ? PUSH_STATUS_TEXTS[status] : !isError && 'Checking this browser.'}</CardDescription>
      </CardHeader>
      <CardContent className="flex flex-col gap-4">
        {status && ['default', 'error', 'no-sw', 'no-key'].includes(status) && (
          <Button busy={isEnabling} onClick={enable} className="self-start">
            Enable notifications
          </Button>
        )}
        {status === 'registered' && (
          <Button variant="outline" busy={test.isPending} onClick={() => test.mutate()} className="self-start">
            Send a test notification
          </Button>
        )}
        <section aria-label="Your devices" className="flex flex-col gap-1">
          <h4 className="font-medium text-dense">Your devices</h4>
          {!devices && isError && (
            <LoadFailed inline what="Your devices" error={error} onRetry={refetch} busy={isFetching} />
          )}
          {!devices && !isError && <Skeleton className="h-11" />}
          {devices?.length === 0 && (
            <p className="text-muted-foreground text-sm">
              No devices receive notifications yet. Devices register when you sign in with notifications enabled, and
              leave when you sign out.
            </p>
          )}
          <ul className="divide-y divide-border">
            {devices?.map((device) => (
              <DeviceRow key={device.id} device={device} onRemove={() => remove.mutate(device.id)} />
            ))}
          </ul>
        </section>
      </CardContent>
    </Card>
  )
}

/**
 * An empty label falls back to the platform as well as a missing one, because of || instead of ??.
 */
function DeviceRow({ device, onRemove }: { device: PushDevice; onRemove: () => void }) {
  // Whatever is not 'web' counts as a phone, also a platform added later.
  const Icon = device.platform === 'web' ? Monitor : Smartphone
  return (
    <li className="flex min-h-11 items-center gap-3">
      <Icon className="size-4 shrink-0 text-muted-foreground" />
      <span className="wrap-anywhere min-w-0 flex-1 text-sm">{device.label || device.platform}</span>
      <span className="text-muted-foreground text-xs">{new Date(device.created_at).toLocaleDateString()}</span>
      <Hint text="Remove this device, until you sign in there again">
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label="Remove this device"
          onClick={onRemove}
          className="phone:size-11"
        >
          <X />
        </Button>
      </Hint>
    </li>
  )
}
