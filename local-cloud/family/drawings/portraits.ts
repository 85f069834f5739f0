import type { LocalCloud } from '../../LocalCloud'
import { writeProfile } from '../documents'

interface Looks {
  skin: string
  hair: string
  cut: keyof typeof cuts
  shirt: string
  wall: string
  hasGlasses?: boolean
}

const cuts = {
  short: {
    front: 'M-23 1c-3-18 8-27 22-27 16 0 27 10 24 27-2-6-4-9-7-12-14 1-24-3-28-7 0 8-6 13-11 19z',
  },
  parted: { front: 'M-23 3c-3-19 8-27 23-27s26 8 23 27C20-6 11-11 1-15c-5 8-14 12-24 18z' },
  long: {
    back: 'M-26 2c0-20 10-29 26-29s26 9 26 29v34h-52z',
    front: 'M-23 4c-4-20 8-29 23-29s27 9 23 29C20-7 12-12 2-16-4-8-14-4-23 4z',
  },
  bun: {
    back: 'M-10-30a10 9 0 1 1 20 0a10 9 0 1 1-20 0z',
    front: 'M-23 2c-3-18 8-26 23-26s26 8 23 26C18-8 9-12 0-12S-18-8-23 2z',
  },
  curly: {
    back: 'M-27-2a11 11 0 0 1 6-17a12 12 0 0 1 21-8a12 12 0 0 1 21 8a11 11 0 0 1 6 17a9 9 0 0 1-4 14h-46a9 9 0 0 1-4-14z',
    front: 'M-22 0c-2-16 9-22 22-22s24 6 22 22c-5-8-10-10-14-8-4-6-12-6-16 0-5-3-10 0-14 8z',
  },
  pigtails: {
    back: 'M-36 6a9 9 0 1 1 18 0a9 9 0 1 1-18 0zM18 6a9 9 0 1 1 18 0a9 9 0 1 1-18 0z',
    front: 'M-23 3c-3-19 8-27 23-27s26 8 23 27C20-6 11-11 1-15c-5 8-14 12-24 18z',
  },
} satisfies Record<string, { back?: string; front: string }>

const looks: Record<string, Looks> = {
  'anna.berg': { skin: '#F6CFB0', hair: '#8A4B2A', cut: 'long', shirt: '#6F35A5', wall: '#E3CCF6' },
  'ben.berg': {
    skin: '#E8B48C',
    hair: '#3A2B26',
    cut: 'short',
    shirt: '#4C8DAE',
    wall: '#D5E9F2',
    hasGlasses: true,
  },
  'carla.stern': {
    skin: '#D39A70',
    hair: '#2B2B33',
    cut: 'bun',
    shirt: '#E58A4E',
    wall: '#FBE3D0',
  },
  'greta.falk': {
    skin: '#F6CFB0',
    hair: '#D9D4DC',
    cut: 'curly',
    shirt: '#A85BE3',
    wall: '#F1E4FB',
    hasGlasses: true,
  },
  'dora.lind': { skin: '#F6CFB0', hair: '#E2B15B', cut: 'bun', shirt: '#5BB5A2', wall: '#D8F1EB' },
  'emil.roth': {
    skin: '#E8B48C',
    hair: '#5A3A2C',
    cut: 'short',
    shirt: '#FFB71B',
    wall: '#FFF0CC',
  },
  'fay.moss': { skin: '#B97A4F', hair: '#2B2326', cut: 'long', shirt: '#FF7A85', wall: '#FFE1E4' },
  'gus.hale': {
    skin: '#F2C29B',
    hair: '#9A9499',
    cut: 'short',
    shirt: '#5D6B7A',
    wall: '#E4E9EE',
    hasGlasses: true,
  },
  'hana.sato': { skin: '#F6D7B8', hair: '#26222B', cut: 'long', shirt: '#4C8DAE', wall: '#D5E9F2' },
  'mei.tan': { skin: '#F6D7B8', hair: '#26222B', cut: 'bun', shirt: '#FF7A85', wall: '#FFE1E4' },
  'kai.tan': { skin: '#F2C29B', hair: '#26222B', cut: 'short', shirt: '#4C8DAE', wall: '#D5E9F2' },
  'lin.tan': {
    skin: '#F6D7B8',
    hair: '#26222B',
    cut: 'pigtails',
    shirt: '#78BE20',
    wall: '#E5F3D3',
  },
  'jun.tan': {
    skin: '#F2C29B',
    hair: '#3A2B26',
    cut: 'curly',
    shirt: '#FFB71B',
    wall: '#FFF0CC',
  },
  'mia.berg': {
    skin: '#F6CFB0',
    hair: '#8A4B2A',
    cut: 'pigtails',
    shirt: '#FF7A85',
    wall: '#FFE1E4',
  },
  'leo.berg': {
    skin: '#F2C29B',
    hair: '#C9803B',
    cut: 'parted',
    shirt: '#78BE20',
    wall: '#E5F3D3',
  },
  'emma.berg': { skin: '#E8B48C', hair: '#3A2B26', cut: 'bun', shirt: '#FFB71B', wall: '#FFF0CC' },
  'noah.berg': {
    skin: '#E8B48C',
    hair: '#3A2B26',
    cut: 'curly',
    shirt: '#4C8DAE',
    wall: '#D5E9F2',
  },
}

/** Gives every sample account a profile picture, as if it had been uploaded. */
export function hangPortraits({ family, files, documents, url }: LocalCloud): void {
  const { host } = new URL(url)
  for (const account of family.accounts) {
    const look = looks[account.username]
    if (!look) continue
    const path = `portraits/${account.username}.svg`
    const picture = Buffer.from(portrait(look))
    files.put(path, picture, { contentType: 'image/svg+xml' })
    account.avatar = files.downloadAddress(path, host) ?? ''
    writeProfile(documents, account)
  }
}

function portrait({ skin, hair, cut, shirt, wall, hasGlasses }: Looks): string {
  const { front, back }: { front: string; back?: string } = cuts[cut]
  const line = 'fill="none" stroke="#333" stroke-width="2.4" stroke-linecap="round"'
  return `<svg xmlns="http://www.w3.org/2000/svg" width="192" height="192" viewBox="0 0 96 96">
<rect width="96" height="96" fill="${wall}"/>
<g transform="translate(48 44) scale(1.05)">
${back ? `<path d="${back}" fill="${hair}"/>` : ''}
<path d="M-38 90V57c0-18 12-28 28-28h20c16 0 28 10 28 28V90z" fill="${shirt}"/>
<path d="M-9 14h18v16a9 9 0 0 1-18 0z" fill="${skin}"/>
<circle cx="-22" cy="3" r="4.5" fill="${skin}"/><circle cx="22" cy="3" r="4.5" fill="${skin}"/>
<circle r="22" fill="${skin}"/>
<path d="${front}" fill="${hair}"/>
<circle cx="-13" cy="8" r="3.6" fill="#FF4757" opacity=".25"/><circle cx="13" cy="8" r="3.6" fill="#FF4757" opacity=".25"/>
<circle cx="-7.5" cy="1" r="2.3" fill="#333"/><circle cx="7.5" cy="1" r="2.3" fill="#333"/>
${hasGlasses ? `<g fill="none" stroke="#333" stroke-width="1.6"><circle cx="-7.5" cy="1" r="6"/><circle cx="7.5" cy="1" r="6"/><path d="M-1.5 1h3"/></g>` : ''}
<path d="M-6 11q6 5 12 0" ${line}/>
</g>
</svg>`
}
