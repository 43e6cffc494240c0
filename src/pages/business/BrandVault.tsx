import { InPreparation } from '@/components/core/InPreparation'

export default function BrandVault() {
  return <InPreparation title="Brand vault" />
}
