/*
 * A labelled time input that passes on complete times only: the browser reports an unfinished one
 * as an empty string, which stops short of `onChange`.
 */
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'

interface TimeSettingProps {
  label: string
  note?: string
  /**
   * In 24-hour form, such as "07:30", however the browser displays it.
   */
  value: string
  onChange: (value: string) => void
}

/** A time of day. Half a time, or none, changes nothing. */
export const TimeSetting = ({ label, note, value, onChange }: TimeSettingProps) => (
  <Field label={label} note={note}>
    {(field) => (
      <Input
        {...field}
        type="time"
        required
        value={value}
        onChange={({ target }) => target.value && onChange(target.value)}
        className="w-32 phone:w-40"
      />
    )}
  </Field>
)
