import { useState } from 'react'
import { toast } from '@/hooks/toast'
import { isSameValue } from '@/lib/base/sameValue'
import { freeMetricName } from '@/lib/daily-data/orgMetrics'
import { isSameMeasure } from '@/lib/daily-data/units'
import type { LinkableMetric } from '@/lib/forms/builder/metricLink'
import {
  allowedMetricKinds,
  matchMetricByLabel,
  measuresSame,
  metricOfSameName,
  metricRangeOfQuestion,
  newMetricFromQuestion,
  newMetricKey,
  questionFitsMetric,
  withDefaultOptionScores,
} from '@/lib/forms/builder/metricLink'
import { kindChange } from '@/lib/forms/builder/questionSettings'
import type { SmartFieldDefinition } from '@/lib/forms/library/smartFields'
import { type FieldKind, fieldKindOfQuestion, questionTypeOfKind } from '@/lib/forms/questionKinds'
import type { FormField, FormFieldOption } from '@/lib/forms/structure'
import type { FormStructureEdits } from './useFormStructureEditor'

export interface QuestionSettingsSource {
  field: FormField
  edits: FormStructureEdits
  /** The question of the library that this one was made from. */
  definition: SmartFieldDefinition | undefined
  /** Clients have answered it: what changes the meaning of their answers makes it a new question. */
  isAnswered: boolean
  onNewColumn: (fieldId: string) => void
  /** The organisation's metrics, and those of the coach's own library. */
  orgMetrics: LinkableMetric[]
  ownMetrics: LinkableMetric[]
}

/** With options that the coach types. */
const isOwnChoice = (kind: FieldKind) => kind === 'single_choice' || kind === 'multiple_choice'

const NEW_COLUMN = 'Now a new question in a new column.'

export type QuestionSettings = ReturnType<typeof useQuestionSettings>

/** What the settings of one question may change, and how: in place, or as a new question beside its past answers. */
export function useQuestionSettings({
  field,
  edits,
  definition,
  isAnswered,
  onNewColumn,
  ...metrics
}: QuestionSettingsSource) {
  const [asksAboutCorrection, setAsksAboutCorrection] = useState(false)
  const [isCorrection, setCorrection] = useState(false)
  const [suggested, setSuggestion] = useState<LinkableMetric | null>(null)
  /** The key of a metric that the coach wants besides the one of the same name. */
  const [ownKey, setOwnKey] = useState<string>()
  const [wasLinked, setWasLinked] = useState(false)
  /** The metric that the question was just taken off. */
  const [leftMetric, setLeftMetric] = useState<LinkableMetric>()

  /** The options that went when the question became no choice. */
  const [typedOptions, setTypedOptions] = useState<FormFieldOption[]>()

  const kind = fieldKindOfQuestion(field)
  const isLinked = Boolean(field.metricId)
  const isPending = Boolean(field._newMetric)
  const hasMetric = isLinked && !isPending
  const metric = metrics.orgMetrics.find((one) => one.key === field.metricId)
  const newName = field._newMetric?.name
  /** Also one whose name was typed after the switch. */
  const suggestion =
    suggested ??
    (newName && field.metricId !== ownKey ? metricOfSameName(field, metrics.orgMetrics, newName) : undefined)
  const isDefinitionMetric = isLinked && definition?.metricId === field.metricId
  /** The library's own options bring their scores; those that come from another answer type are the coach's. */
  const hasLibraryScores =
    isDefinitionMetric && [definition?.configJson, ...(field.alternatives ?? [])].some((one) => one?.options?.length)
  const isScored = isLinked && (kind === 'single_choice' || kind === 'yes_no')

  /** Also what a field hands over within the very event that adds an option. */
  const latestOptions = () => edits.current().fields.find((one) => one.id === field.id)?.options ?? []

  const change = (changes: Partial<FormField>) => edits.updateField(field.id, changes)

  function makeNew(changes?: Partial<FormField>, message = NEW_COLUMN) {
    onNewColumn(edits.reidentifyField(field.id, changes))
    toast.info(message)
  }

  /** For changes after which past answers would mean something else. */
  const changeMeaning = (changes: Partial<FormField>) => (isAnswered ? makeNew(changes) : change(changes))

  /** For changes that may be a correction: they apply at once, and an answered question then asks. */
  function reword(changes: Partial<FormField>) {
    changeWithMetric(changes)
    if (isAnswered && !isCorrection) setAsksAboutCorrection(true)
  }

  /** A metric to be made is called as the question is, until it has got a name of its own. */
  function renameQuestion(label: string) {
    const pending = field._newMetric
    const follows = pending && pending.name === newMetricFromQuestion(field).name
    reword({ label, ...(follows && { _newMetric: newMetricFromQuestion({ ...field, label }) }) })
  }

  function answerCorrection(isNewQuestion: boolean) {
    setAsksAboutCorrection(false)
    if (isNewQuestion) makeNew(undefined, 'A new question in a new column. Past answers stay in their own column.')
    else setCorrection(true)
  }

  /** Scored options must still cover the scale that a linked question has. */
  function fitsRange(options: FormFieldOption[], next: FieldKind): boolean {
    const asChoice = { ...field, type: questionTypeOfKind(next, field.type), options }
    return !isLinked || isSameValue(metricRangeOfQuestion(asChoice), metricRangeOfQuestion(field))
  }

  function changeKind(next: FieldKind) {
    if (!kind || next === kind) return
    setLeftMetric(undefined)
    const changes = kindChange(field, next)
    if ('options' in changes) {
      if (isOwnChoice(kind)) setTypedOptions(field.options)
      // Back to a choice, as after a slip in the list of types.
      else if (isOwnChoice(next) && typedOptions && fitsRange(typedOptions, next)) changes.options = typedOptions
    }
    if (isLinked && allowedMetricKinds(kind).includes(next)) changeWithMetric(changes)
    else changeMeaning(changes)
  }

  /** A metric that is still to be made follows the question's unit, range and scores. */
  const metricFollowing = (changes: Partial<FormField>): Partial<FormField> =>
    field._newMetric ? { _newMetric: newMetricFromQuestion({ ...field, ...changes }, field._newMetric.name) } : {}
  const changeWithMetric = (changes: Partial<FormField>) => change({ ...metricFollowing(changes), ...changes })

  function linkTo(target: LinkableMetric, fits = questionFitsMetric(field, target)) {
    setSuggestion(null)
    const { min_value, max_value } = target
    const range = {
      ...(min_value != null && { min: Number(min_value) }),
      ...(max_value != null && { max: Number(max_value) }),
    }
    const link: Partial<FormField> = {
      metricId: target.key,
      // Answers in pounds count for a metric in kilograms: they are converted.
      unit: isSameMeasure(field.unit, target.unit) ? field.unit : target.unit || field.unit,
      _newMetric: undefined,
      ...(kind === 'single_choice' && { options: withDefaultOptionScores(field.options ?? []) }),
      // From now on the scale belongs to the metric.
      ...(kind === 'scale' &&
        Object.keys(range).length > 0 && { validation: { ...metricRangeOfQuestion(field), ...range } }),
    }
    if (isAnswered && !fits) makeNew(link)
    else {
      change(link)
      setWasLinked(true)
    }
  }

  function linkToNewMetric() {
    setSuggestion(null)
    const options = kind === 'single_choice' ? withDefaultOptionScores(field.options ?? []) : field.options
    const scored = { ...field, options }
    const metricId = newMetricKey()
    setOwnKey(suggestion ? metricId : undefined)
    change({ options, metricId, _newMetric: newMetricFromQuestion(scored) })
    setWasLinked(true)
  }

  function link() {
    // Switched off by mistake: a second metric of the same name would split the client's chart.
    if (leftMetric && questionFitsMetric(field, leftMetric)) return linkTo(leftMetric, true)
    const taken = new Set(edits.current().fields.flatMap((one) => (one.id !== field.id && one.metricId) || []))
    if (definition?.metricId && !taken.has(definition.metricId)) {
      const known = metrics.orgMetrics.find((one) => one.key === definition.metricId)
      const { metricId: key, defaultLabel: name } = definition
      const own = { ...known, key, name, unit: definition.unit ?? known?.unit ?? field.unit }
      // Its own metric has had these answers before, in whichever unit: only another scale changes what they mean.
      return linkTo(own, questionFitsMetric({ ...field, unit: own.unit ?? undefined }, own))
    }
    const isFree = (one: LinkableMetric) => !taken.has(one.key)
    const match = matchMetricByLabel(field.label, metrics.ownMetrics.filter(isFree))
    const namesake = metricOfSameName(field, metrics.orgMetrics.filter(isFree))
    /** "Body weight this morning" asks for the weight. */
    const alike = matchMetricByLabel(
      field.label,
      metrics.orgMetrics.filter((one) => isFree(one) && measuresSame(field, one)),
    )
    if (match) setSuggestion(match)
    else if (namesake) linkTo(namesake)
    else if (alike) setSuggestion(alike)
    else linkToNewMetric()
  }

  function unlink() {
    setSuggestion(null)
    setWasLinked(false)
    setLeftMetric(metric)
    change({ metricId: undefined, _newMetric: undefined })
  }

  /** New scores for an answered choice whose scores are fixed: a new question with a new metric. */
  function renewScores() {
    makeNew(
      { metricId: newMetricKey(), _newMetric: newMetricFromQuestion(field, `${field.label} (new scores)`) },
      'Now a new question in a new column, with a new metric. The old metric keeps its chart.',
    )
  }

  return {
    field,
    edits,
    definition,
    kind,
    isAnswered,
    isLocked: Boolean(definition?.configJson.locked),
    isLinked,
    isPending,
    hasMetric,
    metric,
    /** What a metric still to be made will be called. */
    newName: newName && freeMetricName(newName, metrics.orgMetrics),
    isDefinitionMetric,
    isScored,
    hasFixedScores: kind === 'yes_no' || hasLibraryScores || (hasMetric && isAnswered),
    latestOptions,
    change,
    changeMeaning,
    changeWithMetric,
    metricFollowing,
    changeKind,
    reword,
    renameQuestion,
    asksAboutCorrection,
    answerCorrection,
    link,
    unlink,
    linkTo,
    linkToNewMetric,
    renewScores,
    suggestion,
    tellsOfPastAnswers: isAnswered && isLinked && wasLinked,
  }
}
