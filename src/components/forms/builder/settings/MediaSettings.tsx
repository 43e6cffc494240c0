/*
 * Renders the settings blocks of three kinds of media question: progress photos, video and voice
 * note. Each block reads its config from settings.field and hands a complete new config to
 * settings.change, so the only state held here is whether the pose dialog is open. Video and voice
 * note lay their defaults under the stored config, and their numbers are rounded and clamped
 * before they are stored.
 */
import { Camera } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import type { QuestionSettings } from '@/hooks/forms/builder/useQuestionSettings'
import { useDialog } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { formatDurationSeconds } from '@/lib/forms/builder/questionSettings'
import { progressPhotoPoses } from '@/lib/forms/questionKinds'
import { PhotoPosePicker } from './PhotoPosePicker'
import { SettingNumber, SettingPair, SettingsBlock, SettingText } from './SettingsParts'

/**
 * Without an orgId only the count of poses is shown, because the picker needs an organisation to
 * load its poses for.
 */
export function PoseSettings({ settings, orgId }: { settings: QuestionSettings; orgId?: string }) {
  const picker = useDialog()
  // The same poseIds feed the count and the picker's starting choice, so both follow the field as
  // soon as a save changes it.
  const { poseIds } = progressPhotoPoses(settings.field.progressPhotosConfig)
  return (
    <SettingsBlock title="Poses">
      <p className="text-dense text-muted-foreground">
        {poseIds.length
          ? `${pluralize(poseIds.length, 'pose')} selected`
          : 'No poses configured. Pick the poses clients should capture.'}
      </p>
      {orgId && (
        <>
          <Button variant="outline" size="sm" onClick={() => picker.show()}>
            <Camera /> Configure Poses
          </Button>
          <PhotoPosePicker
            {...picker.props}
            orgId={orgId}
            currentConfig={{ poseIds }}
            onSave={(config) => settings.change({ progressPhotosConfig: config })}
          />
        </>
      )}
    </SettingsBlock>
  )
}

/** An emptied or zero entry gives the usual number. */
const within = (min: number, max: number, value: number | null, usual: number) =>
  Math.min(max, Math.max(min, Math.round(value || usual)))

export function VideoSettings({ settings }: { settings: QuestionSettings }) {
  // The stored config is spread last, so its values win over 3 and 60, which count only for keys
  // it lacks.
  const config = { maxVideos: 3, maxDurationSeconds: 60, ...settings.field.videoConfig }
  // The merged config is written, so the first edit of one setting stores the defaults of the
  // others too. Numbers are clamped first: for the videos 12 becomes 10 and an emptied entry 1,
  // for the seconds 400 becomes 300 and an emptied entry 60.
  const change = (changes: Partial<typeof config>) => settings.change({ videoConfig: { ...config, ...changes } })
  return (
    <SettingsBlock title="Video">
      <SettingPair className="items-end">
        <SettingNumber
          label="Max Videos"
          value={config.maxVideos}
          onChange={(value) => change({ maxVideos: within(1, 10, value, 1) })}
        />
        <SettingNumber
          label={`Max Duration (${formatDurationSeconds(config.maxDurationSeconds)})`}
          step={15}
          unit="s"
          value={config.maxDurationSeconds}
          onChange={(value) => change({ maxDurationSeconds: within(15, 300, value, 60) })}
        />
      </SettingPair>
      <SettingText
        label="Instructions for Client"
        rows={2}
        placeholder="Describe what to record, angles to capture..."
        value={config.instructions}
        onChange={(text) => change({ instructions: text || undefined })}
      />
    </SettingsBlock>
  )
}

export function VoiceNoteSettings({ settings }: { settings: QuestionSettings }) {
  const config = { maxDurationMinutes: 2, ...settings.field.voiceNoteConfig }
  // The limit is in whole minutes here, not seconds: 0.4 rounds to 0 and is raised to 1, and an
  // emptied entry gives 2.
  const change = (changes: Partial<typeof config>) => settings.change({ voiceNoteConfig: { ...config, ...changes } })
  return (
    <SettingsBlock title="Voice Note">
      <SettingNumber
        label="Max Duration (minutes)"
        value={config.maxDurationMinutes}
        onChange={(value) => change({ maxDurationMinutes: within(1, 10, value, 2) })}
      />
      <SettingText
        label="Instructions for Client"
        rows={2}
        placeholder="Describe what to record..."
        value={config.instructions}
        onChange={(text) => change({ instructions: text || undefined })}
      />
    </SettingsBlock>
  )
}
