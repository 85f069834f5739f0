import { randomUUID } from 'node:crypto'
import { writeProfile } from '../family/documents'
import { newChild, type Child } from '../family/kids'
import { newAdult, type Adult } from '../family/people'
import type { LocalCloud } from '../LocalCloud'
import { spokenFor } from './accounts'
import type { Fields } from './Fields'
import { keepFile } from './keepFile'
import { refuse } from './Refusal'
import { open, Reply, type Routes } from './Routes'
import { adultRecord, phoneOf } from './signIn'

/** New accounts, other ways in, and the proofs that they need. */
export const registration: Routes = {
  /** Says yes when the name or number is free. */
  'GET /api/user/verify': open(({ query, cloud }) => {
    if (query.has('username')) checkName(cloud, query.text('username'))
    if (query.has('phone')) checkNumber(cloud, query.text('phone'))
  }),

  'GET /api/user/child/verify': ({ query, cloud }) => checkName(cloud, query.text('username')),

  'POST /api/user/register': open(({ body, cloud }) => {
    const username = body.text('username')
    const phoneNumber = body.text('phoneNumber')
    checkName(cloud, username)
    checkNumber(cloud, phoneNumber)
    const adult: Adult = {
      ...newAdult({
        id: nextId(cloud),
        username,
        fullname: body.text('fullname'),
        phoneNumber,
        password: body.text('password'),
        country: body.text('country', ''),
        birthdate: body.text('birthdate', ''),
        about: '',
      }),
      token: `adult-${randomUUID()}`,
      familyToken: `family-${username}`,
      email: body.text('email'),
      notificationToken: body.text('notificationToken', ''),
      isemailverified: false,
      phone: phoneOf(body),
    }
    cloud.family.adults.push(adult)
    if (body.has('linkedaccountid')) {
      cloud.family.linkedAccounts.push({
        username,
        type: body.text('linkedaccounttype'),
        id: body.text('linkedaccountid'),
        email: adult.email,
        at: new Date(),
      })
    }
    writeProfile(cloud.documents, adult)
    return { token: adult.token, data: adultRecord(adult) }
  }),

  'POST /api/user/loginacc': open(({ body, cloud }) => {
    const linked = cloud.family.linkedAccounts.find(
      ({ type, id }) => type === body.text('accounttype') && id === body.text('accountid'),
    )
    const adult = cloud.family.adults.find(({ username }) => username === linked?.username)
    if (!adult) throw refuse('This account is linked to nobody')
    adult.isloggedin = true
    adult.phone = phoneOf(body)
    return { token: adult.token, data: adultRecord(adult) }
  }),

  'GET /api/user/linkedacc': ({ user, cloud }) =>
    cloud.family.linkedAccounts
      .filter(({ username }) => username === user.username)
      .map(({ type, id, email, at }, index) => ({
        ID: index + 1,
        CreatedAt: at.toISOString(),
        UpdatedAt: at.toISOString(),
        DeletedAt: null,
        usertoken: user.token,
        usertype: 'PARENT',
        accounttype: type,
        accountid: id,
        accountemail: email,
        accountavatar: '',
      })),

  'POST /api/user/linkedacc': ({ user, body, cloud: { family } }) => {
    const [type, id] = [body.text('accounttype'), body.text('accountid')]
    if (family.linkedAccounts.some((one) => one.type === type && one.id === id))
      throw refuse('This account is linked already')
    const email = body.text('accountemail')
    family.linkedAccounts.push({ username: user.username, type, id, email, at: new Date() })
    return new Reply('The account is linked')
  },

  'DELETE /api/user/linkedacc': ({ user, body, cloud: { family } }) => {
    const [type, id] = [body.text('accounttype'), body.text('accountid')]
    const index = family.linkedAccounts.findIndex(
      (one) => one.username === user.username && one.type === type && one.id === id,
    )
    if (index < 0) throw refuse('This account is not linked')
    family.linkedAccounts.splice(index, 1)
    return new Reply('The account is no longer linked')
  },

  /** The phone's code has been checked before. */
  'PUT /api/user/password': open(({ body, cloud }) => {
    const phone = body.text('phone')
    const adult = cloud.family.adults.find(({ phoneNumber }) => phoneNumber === phone)
    if (!adult) throw refuse('Nobody has this number')
    if (!cloud.family.codes.delete(`proven ${phone}`)) throw refuse('Please ask for a code first')
    adult.password = body.text('newpassword')
    return new Reply('The password has been changed')
  }),

  'PUT /api/user/updatepassword': ({ user, body }) => {
    if (user.kind !== 'adult' || user.password !== body.text('oldpassword'))
      throw refuse('The old password is wrong')
    user.password = body.text('newpassword')
    return new Reply('The password has been changed')
  },

  'POST /api/user/otpemail': ({ body, cloud }) => {
    const email = body.text('email')
    keepCode(cloud, email, email, body.number('otplength'))
    return new Reply('The code is on its way')
  },

  'POST /api/user/otpverify': ({ user, body, cloud }) => {
    const email = body.text('email')
    if (cloud.family.codes.get(email) !== body.text('otp')) throw refuse('Wrong code')
    cloud.family.codes.delete(email)
    if (user.kind === 'adult') Object.assign(user, { email, isemailverified: true })
    return new Reply('The e-mail address is yours')
  },

  /** The data is the id under which the code is checked. */
  'POST /api/etc/sendotp': open(({ query, cloud }) => {
    if (![1, 2, 3].includes(query.number('mode'))) throw refuse('Unknown way to send a code')
    const sid = randomUUID()
    const phone = query.text('phonenum')
    keepCode(cloud, phone, `${phone} ${sid}`)
    return sid
  }),

  'GET /api/etc/sendotp': open(({ query, cloud: { family } }) => {
    const phone = query.text('phonenum')
    const request = `${phone} ${query.text('sid')}`
    if (family.codes.get(request) !== query.text('otpcode')) throw refuse('Wrong code')
    family.codes.delete(request)
    family.codes.set(`proven ${phone}`, '')
  }),

  'DELETE /api/user/deactivate': ({ user, cloud: { family } }) => {
    if (user.kind !== 'adult') throw refuse('Ask your parents')
    if (family.children.some(({ admin }) => admin === user.username))
      throw refuse('You still administer a child')
    family.adults.splice(family.adults.indexOf(user), 1)
    family.forget(user.username)
    return new Reply('The account has been deleted')
  },

  'POST /api/user/child/': async ({ user, body, files, cloud }) => {
    const username = body.text('username')
    checkName(cloud, username)
    const child = {
      ...newChild({
        id: nextId(cloud),
        username,
        ...profileIn(body),
        birthdate: body.text('birthdate'),
        gendershort: genderIn(body),
        interest: '',
        admin: user.username,
        parents: [user.username],
        sharedWith: [user.username],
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

  /** Both the child's profile and its push token arrive here; each changes what it names. */
  'PUT /api/user/child/': async (call) => {
    const { user, body, files, cloud } = call
    const child = spokenFor(call, body.text('token', user.token))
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

  /** A parent has scanned the code of a child's phone, which then gets a key by push. */
  'GET /api/user/child/keys': (call) => {
    const { query, cloud } = call
    const child = spokenFor(call, query.text('token'))
    if (child.kind !== 'child') throw refuse('Unknown child')
    const imei = query.text('imei')
    const [os, osversion] = [query.text('os', 'android'), query.text('osversion', '')]
    const [manufacture, devicemodel] = [query.text('manufacture', ''), query.text('model', '')]
    child.phone = { imei, os, osversion, manufacture, devicemodel, btmac: imei, phoneNumber: '' }
    const key = randomUUID()
    cloud.family.codes.set(`${imei} ${key}`, child.username)
    cloud.push.send(query.text('notificationToken', ''), {
      notification: { title: 'Login Key', body: 'Login Key' },
      data: { action_type: 'CHILD_LOGIN', key },
    })
    return new Reply('The phone signs in now')
  },

  'POST /api/user/child/login': open(({ body, cloud: { family } }) => {
    const proof = `${body.text('imei')} ${body.text('key')}`
    const child = family.children.find(({ username }) => username === family.codes.get(proof))
    if (!child) throw refuse('This key opens nothing')
    family.codes.delete(proof)
    child.isloggedin = true
    return childUser(child)
  }),
}

function checkName(cloud: LocalCloud, username: string): void {
  const isTaken = cloud.family.accounts.some(
    (account) => account.username.toLowerCase() === username.toLowerCase(),
  )
  if (isTaken || !username) throw refuse('This user name is taken')
}

function checkNumber(cloud: LocalCloud, phone: string): void {
  if (cloud.family.adults.some(({ phoneNumber }) => phoneNumber === phone))
    throw refuse('This phone number is taken')
}

const nextId = ({ family }: LocalCloud) => Math.max(...family.accounts.map(({ id }) => id)) + 1

/** The last digits of the number, so that somebody who tries the app by hand knows them, too. */
function keepCode(cloud: LocalCloud, to: string, request: string, length = 6): void {
  const digits = to.replace(/\D/g, '').padStart(length, '0')
  cloud.family.codes.set(request, digits.slice(-length))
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

/** One line a school; a "-" in front deletes it, the id 0 makes a new one. */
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

/** A child as the signed-in user. */
function childUser(child: Child) {
  const { id, token, username, name, avatar, notificationToken, isloggedin, phone } = child
  const { weight, height, about } = child
  return {
    id,
    token,
    username,
    email: '',
    fullname: name,
    phoneNumber: phone?.phoneNumber ?? '',
    avatar,
    notificationToken,
    os: phone?.os ?? '',
    osversion: phone?.osversion ?? '',
    devicemodel: phone?.devicemodel ?? '',
    manufacture: phone?.manufacture ?? '',
    imei: phone?.imei ?? '',
    isloggedin,
    isemailverified: false,
    issingpassverified: false,
    name,
    weight,
    height,
    phone,
    familyToken: '',
    about,
  }
}
