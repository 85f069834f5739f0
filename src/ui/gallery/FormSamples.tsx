import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { CodeField } from '../form/CodeField'
import { CustomButton } from '../form/CustomButton'
import { CustomRadio } from '../form/CustomRadio'
import { CustomSwitch } from '../form/CustomSwitch'
import { CustomTextField } from '../form/CustomTextField'
import { LabelTextField } from '../form/LabelTextField'
import { LinkInText } from '../form/LinkInText'
import { SearchTextField } from '../form/SearchTextField'
import { TextInput } from '../form/TextInput'
import styles from './GalleryPage.module.css'
import { Section } from './Section'

const LOOKS = ['raised', 'light', 'quiet', 'soft', 'destructive', 'flat', 'plain'] as const

function makeFields() {
  const empty = new TextInput({ checkEmpty: true })
  empty.validate()
  return {
    name: new TextInput(),
    phone: new TextInput({ text: '151 2345678' }),
    empty,
    birthday: new TextInput({ text: '2018-05-14' }),
    email: new TextInput({ text: 'anna@example.com' }),
    school: new TextInput({ text: 'Rosenberg' }),
    note: new TextInput(),
    code: new TextInput({ text: '123' }),
  }
}

export function FormSamples() {
  const [fields] = useState(makeFields)
  const [isOn, setOn] = useState(true)
  const [choice, setChoice] = useState(1)
  return (
    <>
      <Section title="CustomTextField">
        <CustomTextField controller={fields.name} hintText={t('name')} />
        <CustomTextField
          controller={fields.phone}
          hintText={t('mobile_phone_number')}
          type="tel"
          prefixImage="mobile"
          prefix="+49"
        />
        <CustomTextField
          controller={fields.empty}
          hintText={t('password')}
          type="password"
          prefixImage="lock-alt"
        />
        <CustomTextField
          controller={fields.birthday}
          hintText={t('birth_date')}
          type="date"
          dates={{ dob: true }}
        />
        <CustomTextField controller={fields.email} hintText={t('email_address')} isDisabled />
        <CustomTextField controller={fields.note} hintText={t('name')} look="filled" lines={3} />
        <LabelTextField label={t('school')} controller={fields.school} />
        <SearchTextField onChange={() => {}} />
        <CodeField controller={fields.code} label={t('verification_code')} onComplete={() => {}} />
      </Section>
      <Section title="CustomButton">
        <CustomButton isWide onClick={() => {}}>
          {t('continue_')}
        </CustomButton>
        <CustomButton isWide>{t('continue_')}</CustomButton>
        <div className={styles.row}>
          {LOOKS.map((look) => (
            <CustomButton key={look} look={look} onClick={() => {}}>
              {t('confirm')}
            </CustomButton>
          ))}
          <CustomButton look="quiet" isSmall onClick={() => {}}>
            {t('cancel')}
          </CustomButton>
        </div>
      </Section>
      <Section title="LinkInText">
        <p>
          {t('location_desc')} <LinkInText onClick={() => {}}>{t('school')}</LinkInText>
        </p>
      </Section>
      <Section title="CustomSwitch, CustomRadio">
        <div className={styles.row}>
          <CustomSwitch value={isOn} onToggle={setOn} label={t('activity')} />
          <CustomSwitch value={!isOn} onToggle={(next) => setOn(!next)} label={t('activity')} />
        </div>
        <div role="radiogroup">
          <CustomRadio value={1} groupValue={choice} onChange={setChoice}>
            {t('location_desc')}
          </CustomRadio>
          <CustomRadio value={2} groupValue={choice} onChange={setChoice}>
            {t('school')}
          </CustomRadio>
        </div>
      </Section>
    </>
  )
}
