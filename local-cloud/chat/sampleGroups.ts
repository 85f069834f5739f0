/** A group of the sample family. Its people are given by their user names. */
export interface SampleGroup {
  name: string
  description: string
  creator: string
  members: string[]
  isForAdministrators: boolean
  /** Number of generated messages before `lastWords`. */
  smallTalk: number
  lastWords: [from: string, text: string][]
}

export const sampleGroups = (neighbours: string[]): SampleGroup[] => [
  {
    name: 'The Bergs',
    description: 'Everybody, cat included',
    creator: 'anna.berg',
    members: ['ben.berg', 'greta.falk', 'mia.berg', 'leo.berg', 'emma.berg', 'noah.berg'],
    isForAdministrators: false,
    smallTalk: 60,
    lastWords: [
      ['greta.falk', 'Who comes to lunch on Sunday?'],
      ['ben.berg', 'All of us, and I bring the cake'],
      ['mia.berg', '@anna.berg can Zoe come too?'],
      ['anna.berg', 'Of course! @mia.berg please tell her parents'],
      ['leo.berg', 'Is there chocolate in the cake?'],
    ],
  },
  {
    name: 'Frogs football',
    description: 'News from the coach. Questions? Call me.',
    creator: 'gus.hale',
    members: ['anna.berg', 'ben.berg', 'carla.stern', 'leo.berg'],
    isForAdministrators: true,
    smallTalk: 0,
    lastWords: [
      ['gus.hale', 'Welcome to the new season, dear parents'],
      ['gus.hale', 'Training is on Tuesday and Thursday at five'],
      ['gus.hale', 'Saturday we play at home. Please bring fruit 🍎'],
    ],
  },
  {
    name: 'Linden Street',
    description: 'For everything that happens between number 1 and number 250',
    creator: 'hana.sato',
    members: ['anna.berg', 'ben.berg', 'carla.stern', 'emil.roth', 'fay.moss', ...neighbours],
    isForAdministrators: false,
    smallTalk: 9_999,
    lastWords: [['hana.sato', 'The street party starts at six 🎈']],
  },
]
