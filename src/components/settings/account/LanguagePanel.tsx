/*
 * Lets the user note a language from a fixed list. A press on a name goes straight to
 * `usePersistedState`, and the highlighted button follows from that value. The save button stores
 * nothing further: it looks busy for a moment and then confirms the choice.
 */
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { SETTINGS_LANGUAGES } from '@/data/settings/languages'
import { toast } from '@/hooks/toast'
import { usePersistedState } from '@/hooks/usePersistedState'

/** Only remembered: the language of the pages themselves is chosen elsewhere. */
export function LanguagePanel() {
  const [language, setLanguage] = usePersistedState<string>('settings-language', 'English')
  const [isSaving, setIsSaving] = useState(false)

  function save() {
    setIsSaving(true)
    // The message names the language that was chosen when the button was pressed, even if another
    // is picked during the 300 ms.
    setTimeout(() => {
      setIsSaving(false)
      toast.success(`Language set to ${language}`, { description: 'It is only noted: these pages stay in English.' })
    }, 300)
  }

  return (
    <Card>
      <CardHeader>
        <CardTitle>Language Settings</CardTitle>
      </CardHeader>
      <CardContent className="flex flex-col gap-4">
        <div className="grid grid-cols-3 gap-2 phone:grid-cols-2">
          {SETTINGS_LANGUAGES.map((name) => (
            <Button
              key={name}
              variant={name === language ? 'default' : 'outline'}
              aria-pressed={name === language}
              onClick={() => setLanguage(name)}
            >
              {name}
            </Button>
          ))}
        </div>
        <Button busy={isSaving} onClick={save} className="self-start phone:h-11 phone:self-stretch">
          Save Language
        </Button>
      </CardContent>
    </Card>
  )
}
