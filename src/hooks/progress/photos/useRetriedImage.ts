import { useState } from 'react'
import { retriedUrl } from '@/lib/progress/photos/texts'

/** The image at a URL. When it doesn't load there is a `retry`, which asks for it anew. */
export function useRetriedImage(url: string) {
  const [retries, setRetries] = useState(0)
  const [hasFailed, setHasFailed] = useState(false)
  const retry = () => {
    setHasFailed(false)
    setRetries(retries + 1)
  }
  return {
    image: { src: retriedUrl(url, retries), onError: () => setHasFailed(true) },
    retry: hasFailed ? retry : undefined,
  }
}
