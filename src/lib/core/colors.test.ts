/*
 * Pins both colour helpers to worked values: conversion takes six hexadecimal digits, with or
 * without `#` and outer spaces, and gives null for the rest.
 */
import { expect, test } from 'vitest'
import { hexToHslString, textColorOn } from './colors'

test('a colour becomes what the style variables hold', () => {
  const cases: [string, string | null][] = [
    ['#d12e15', '8 82% 45%'],
    [' 0EA5E9 ', '199 89% 48%'],
    ['#ffffff', '0 0% 100%'],
    ['#000000', '0 0% 0%'],
    ['#ff00ff', '300 100% 50%'],
    ['#fff', null],
    ['tomato', null],
    ['#12345g', null],
  ]
  for (const [hex, hsl] of cases) expect(hexToHslString(hex)).toBe(hsl)
})

test('a button in a light brand colour has dark words', () => {
  // White on `#f59e0b` reaches a contrast of about 2.1, under the 3 required; on `#3b82f6` about
  // 3.7.
  for (const light of ['#ffee88', 'FFEE88', '#f59e0b'])
    expect([light, textColorOn(light)]).toEqual([light, '24 14% 12%'])
  for (const dark of ['#d12e15', '0f766e', '#3b82f6']) expect([dark, textColorOn(dark)]).toEqual([dark, '0 0% 100%'])
})
