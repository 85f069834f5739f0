import { newChild, type Child } from '../../family/people/Child'
import { writeProfile } from '../../family/documents'
import { checkName, spokenFor } from '../accounts'
import type { Fields } from '../Fields'
import { keepFile } from '../keepFile'
import { tellOfDeletion } from '../app/notifications'
import { ownChild } from '../reach'
import { refuse } from '../Refusal'
import { Reply, type Routes } from '../Routes'
import { childRecord, childUser } from './childRecord'

export const children: Routes = {
  'GET /api/user/child': ({ user, query, cloud }) => {
    const all = cloud.family.childrenOf(user)
    const size = query.number('pageSize', 10)
    const start = (query.number('pageNum', 1) - 1) * size
    return {
      listItem: all
        .slice(start, start + size)
        .map((child) => childRecord(child, user, cloud.family)),
      totalItem: all.length,
    }
  },

  /** Users who may not see the child, such as its friends, get only its public profile. */
  'GET /api/user/child/detail': ({ user, query, cloud: { family } }) => {
    const child = family.child(query.text('token'))
    if (!child) throw refuse('Unknown child')
    const record = childRecord(child, user, family)
    if (family.childrenOf(user).includes(child)) return record
    const { id, token, username, name, avatar, about, interest, education, childadmin } = record
    return { id, token, username, name, avatar, about, interest, education, childadmin }
  },

  'GET /api/user/child/verify': ({ query, cloud }) =>
    checkName(cloud.family, query.text('username')),

  'POST /api/user/child/': async ({ user, body, files, cloud }) => {
    const username = body.text('username')
    checkName(cloud.family, username)
    const child = {
      ...newChild({
        id: cloud.family.nextId,
        username,
        ...profileIn(body),
        birthdate: body.text('birthdate'),
        gendershort: genderIn(body),
        interest: '',
        admin: user.username,
        parents: [user.username],
        sharedWith: [],
      }),
      gender: body.text('gender'),
      avatar: files.img ? await keepFile(cloud, files.img) : '',
    }
    body.text('password')
    cloud.family.children.push(child)
    cloud.family.relations.relate(username, user.username, 1)
    writeProfile(cloud.documents, child)
    const { id, name, avatar, token } = child
    return new Reply('The account has been made', { id, name, username, avatar, token })
  },

  /**
   * The app sends both the child's profile and its push token here. A request with a push token changes
   * nothing else.
   */
  'PUT /api/user/child/': async (request) => {
    const { user, body, files, cloud } = request
    const child = spokenFor(request, body.text('token', user.token))
    if (child.kind !== 'child') throw refuse('Unknown child')
    if (body.has('notificationToken')) child.notificationToken = body.text('notificationToken')
    else {
      Object.assign(child, profileIn(body), { interest: body.text('interest') })
      child.birthdate = body.text('birthdate', child.birthdate)
      child.gender = body.text('gender', child.gender)
      if (body.has('gendershort')) child.gendershort = genderIn(body)
      for (const line of body.texts('education')) keepSchool(child, line)
      if (files.img) child.avatar = await keepFile(cloud, files.img)
    }
    writeProfile(cloud.documents, child)
    return childUser(child)
  },

  /** Sets the phone number of the child's watch or phone. */
  'POST /api/user/child/setphone': (request) => {
    const { body } = request
    const { watches, phone } = ownChild(request, body.text('token'))
    const number = body.text('phone')
    if (!/^\+\d[\d ()-]{4,20}$/.test(number)) throw refuse('This is no phone number')
    const imei = body.text('imei')
    const watch = watches.find((one) => one.imei === imei)
    if (body.text('deviceType') === 'WATCH' && watch) watch.phonenumber = number
    else if (body.text('deviceType') === 'PHONE' && phone?.imei === imei) phone.phoneNumber = number
    else throw refuse('Unknown device')
    return new Reply('The phone number has been saved')
  },

  /** Only for the administrator. The child's watches can then be linked to another child. */
  'DELETE /api/user/child/': (request) => {
    const { user, body, cloud } = request
    const child = ownChild(request, body.text('token'))
    if (child.admin !== user.username) throw refuse('Only the administrator can do this')
    if (!['', child.username].includes(body.text('username'))) throw refuse('Unknown child')
    tellOfDeletion(request, child)
    for (const watch of child.watches) cloud.family.unlink(child, watch)
    cloud.family.children = cloud.family.children.filter((one) => one !== child)
    cloud.family.forget(child)
    return new Reply('The account has been deleted')
  },
}

const profileIn = (body: Fields) => ({
  name: body.text('name'),
  weight: body.number('weight'),
  height: body.number('height'),
  about: body.text('about'),
})

function genderIn(body: Fields): 'M' | 'F' {
  const gender = body.text('gendershort')
  if (gender !== 'M' && gender !== 'F') throw refuse('"gendershort" is M or F')
  return gender
}

/**
 * Each line describes a school. With a "-" in front the school is deleted, and the id 0 adds a new one.
 */
function keepSchool(child: Child, line: string): void {
  const [first = '', ...rest] = line.replace(/^-/, '').split(';')
  const [country, city, schoolname, startdate, enddate, startfrom, classname] = rest.map((part) =>
    part === 'null' ? '' : part,
  )
  const id = Number(first) || Math.max(0, ...child.education.map((school) => school.id)) + 1
  const others = child.education.filter((school) => school.id !== id)
  if (line.startsWith('-')) child.education = others
  else {
    const school = { country, city, schoolname, startdate, startfrom, classname }
    const texts = Object.fromEntries(Object.entries(school).map(([key, text]) => [key, text ?? '']))
    child.education = [
      ...others,
      { id, childid: child.id, enddate: enddate || 'now', ...texts } as Child['education'][number],
    ].toSorted((a, b) => a.id - b.id)
  }
}
