import { mkdirSync, writeFileSync } from 'node:fs'

// Makes the app's sounds. Run it after a change here: npx tsx scripts/makeSounds.ts

const usualRate = 22_050
const folder = new URL('../public/assets/sounds/', import.meta.url)

/** Loudness of each overtone, from the lowest up, and how fast a tone fades (1/s). */
interface Voice {
  overtones: Record<number, number>
  decay: number
}

const bell: Voice = { overtones: { 1: 1, 2: 0.35, 3.01: 0.2, 5.4: 0.08 }, decay: 4 }
const marimba: Voice = { overtones: { 1: 1, 4: 0.25, 9.2: 0.06 }, decay: 9 }
const flute: Voice = { overtones: { 1: 1, 2: 0.2, 3: 0.08 }, decay: 2.5 }
const beep: Voice = { overtones: { 1: 1, 3: 0.25, 5: 0.1 }, decay: 6 }

/** A tune is read in steps: a note, several notes at once ("C5+E5"), or "." for silence. */
interface Tune {
  voice: Voice
  step: number
  notes: string
  /** Samples per second; a low rate keeps long tones small. */
  rate?: number
}

const tunes: Record<string, Tune> = {
  apex: { voice: marimba, step: 0.13, notes: 'C5 E5 G5 C6 . G5 C6 E6 . . C5 E5 G5 C6 . G6' },
  beacon: { voice: beep, step: 0.16, notes: 'A5 . A5 . E6 . . . A5 . A5 . E6' },
  bulletin: { voice: beep, step: 0.1, notes: 'G5 G5 G5 . D6 . B5 . G5 G5 G5 . D6 . G6' },
  by_the_seaside: { voice: flute, step: 0.24, notes: 'E5 G5 A5 . B5 A5 G5 . E5 D5+G4' },
  chimes: { voice: bell, step: 0.28, notes: 'E5 C5 D5 G4 . G4 D5 E5 C5+E4' },
  circuit: { voice: beep, step: 0.09, notes: 'D5 A5 D6 A5 F5 A5 D6 . C5 G5 C6 G5 E5 G5 C6 . D6' },
  constellation: { voice: bell, step: 0.18, notes: 'B5 E6 . G#5 . F#6 B5 . E6 . C#6 . G#6+E5' },
  cosmic: { voice: flute, step: 0.2, notes: 'D4+A4 . F5 A5 . E5+C4 . G5 C6 . D4+A5+D6' },
  crystals: { voice: bell, step: 0.11, notes: 'G6 E6 C6 . A6 F6 D6 . B6 G6 D6 . C7 . G6+E6' },
  // The tone doesn't loop, so it lasts as long as a call rings.
  callingtone: {
    voice: flute,
    step: 0.4,
    notes: 'A4+C#5 A4+C#5 . . . '.repeat(15).trim(),
    rate: 8000,
  },
}

const semitones: Record<string, number> = { C: -9, D: -7, E: -5, F: -4, G: -2, A: 0, B: 2 }

function pitch(note: string) {
  const [, letter = '', sharp, octave] = /^([A-G])(#?)(\d)$/.exec(note) ?? []
  const steps = semitones[letter]
  if (steps === undefined) throw new Error(`"${note}" is no note`)
  return 440 * 2 ** ((steps + (sharp ? 1 : 0)) / 12 + Number(octave) - 4)
}

function play({ voice, step, notes, rate = usualRate }: Tune) {
  const steps = notes.split(' ')
  const samples = new Float64Array(Math.round((steps.length * step + 0.6) * rate))
  steps.forEach((chord, index) => {
    if (chord === '.') return
    for (const note of chord.split('+'))
      addTone(samples, { rate, start: Math.round(index * step * rate) }, pitch(note), voice)
  })
  return samples
}

function addTone(
  samples: Float64Array,
  { rate, start }: { rate: number; start: number },
  hertz: number,
  { overtones, decay }: Voice,
) {
  for (let at = start; at < samples.length; at++) {
    const time = (at - start) / rate
    const attack = Math.min(1, time / 0.006)
    for (const [overtone, loudness] of Object.entries(overtones)) {
      const frequency = hertz * Number(overtone)
      if (frequency > rate / 2) continue
      const fading = Math.exp(-time * decay * Math.sqrt(Number(overtone)))
      samples[at]! += attack * loudness * fading * Math.sin(2 * Math.PI * frequency * time)
    }
  }
}

/** A drop that rises from 380 to 1,100 Hz within a tenth of a second. */
function pop() {
  let phase = 0
  return Float64Array.from({ length: Math.round(0.12 * usualRate) }, (_, at) => {
    const time = at / usualRate
    phase += (2 * Math.PI * (380 + 720 * Math.min(1, time / 0.07) ** 2)) / usualRate
    return Math.min(1, time / 0.002) * Math.exp(-time * 32) * Math.sin(phase)
  })
}

/** 16-bit mono WAV, as loud as it goes without clipping, its end faded out. */
function wav(samples: Float64Array, rate = usualRate) {
  const peak = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0)
  const fade = 0.05 * rate
  const file = Buffer.alloc(44 + samples.length * 2)
  file.write('RIFF', 0)
  file.writeUInt32LE(file.length - 8, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(rate, 24)
  file.writeUInt32LE(rate * 2, 28)
  file.writeUInt16LE(2, 32)
  file.writeUInt16LE(16, 34)
  file.write('data', 36)
  file.writeUInt32LE(samples.length * 2, 40)
  samples.forEach((sample, at) => {
    const end = Math.min(1, (samples.length - 1 - at) / fade)
    file.writeInt16LE(Math.round((sample / peak) * end * 0.8 * 32_767), 44 + at * 2)
  })
  return file
}

mkdirSync(folder, { recursive: true })
for (const [name, tune] of Object.entries(tunes))
  writeFileSync(new URL(`${name}.wav`, folder), wav(play(tune), tune.rate))
writeFileSync(new URL('pop-sound.wav', folder), wav(pop()))
