/*
 * Replaces a page that failed with an explanation and a way to try again. The router supplies the
 * error, which is logged, and a check whether the site answers chooses between two explanations.
 * Retrying repeats that check before it reloads.
 */
import { useEffect, useState } from 'react'
import { useRouteError } from 'react-router'
import { Button } from '@/components/ui/Button'
import { isSiteReachable } from '@/lib/core/request'

/** Stands in place of a page that could not be loaded or rendered. */
export function RouteFailure() {
  const failure = useRouteError()
  // Starts as false, so the general explanation shows until the first check has answered.
  const [isOffline, setIsOffline] = useState(false)
  useEffect(() => {
    console.error('The page could not be shown:', failure)
    isSiteReachable().then((answers) => setIsOffline(!answers))
  }, [failure])

  const handleRetry = async () => {
    const answers = await isSiteReachable()
    setIsOffline(!answers)
    // Reloads only when the site answers; otherwise the browser's own error page would take the
    // place of this one. The link to Home is hidden while offline, as it is a full load too.
    if (answers) window.location.reload()
  }

  return (
    <div
      role="alert"
      className="mx-auto grid min-h-[70vh] max-w-sm place-content-center justify-items-center text-center"
    >
      <h1 className="font-semibold text-title">This page could not be shown</h1>
      <p className="mt-2 text-muted-foreground">
        {isOffline
          ? 'The server can’t be reached. Check your connection and try again; everything saved is still there.'
          : 'Something went wrong while opening it. Trying again often helps; everything saved is still there.'}
      </p>
      <div className="mt-5 flex gap-2">
        <Button onClick={handleRetry}>Try again</Button>
        {!isOffline && (
          <Button variant="outline" asChild>
            {/* A full load: after a failure nothing half-built should live on. */}
            <a href="/">Return to Home</a>
          </Button>
        )}
      </div>
    </div>
  )
}
