import { type ComponentProps, useId } from 'react'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'

/** A required field of the sign-in and sign-up forms, with its name above it. */
export function SignInField({ label, ...input }: ComponentProps<'input'> & { label: string }) {
  const id = useId()
  return (
    <div className="grid gap-1.5">
      <Label htmlFor={id}>{label}</Label>
      <Input id={id} required {...input} />
    </div>
  )
}
