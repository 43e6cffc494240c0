import { InPreparation } from '@/components/core/InPreparation'

/** All progress photos of a client, day by day. */
export function ProgressPhotosList(_props: { clientId: string }) {
  return <InPreparation title="Progress Photos" />
}
