import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { AccountOwner } from '@/features/account/AccountOwner'
import { ProfilePicture } from '@/features/account/ProfilePicture'
import { SignInForm } from '@/features/sign-in/SignInForm'
import { CustomButton } from '@/ui/form/CustomButton'
import { CustomTextField } from '@/ui/form/CustomTextField'
import { useOnce } from '@/ui/form/useOnce'
import { CustomAppBar } from '@/ui/page/CustomAppBar'

/** Asks for the profile of a new child, and creates the account. */
export const ScanCreateChildProfile = observer(function ScanCreateChildProfile() {
  const [controller] = useState(() => find('ScanCreateChildController'))
  const signUp = useOnce(() => controller.createChildProfileAccount())
  return (
    <>
      <CustomAppBar />
      <SignInForm isCentered title={t('scan_child_profile')}>
        <AccountOwner picture={<ProfilePicture isNew picked={controller.pickedImage} />} />
        <CustomTextField
          controller={controller.controllerName}
          hintText={t('name')}
          autoCapitalize="words"
          prefixImage="user"
        />
        <CustomTextField
          controller={controller.controllerBirthDate}
          hintText={t('scan_birthday')}
          type="date"
          dates={{ dob: true }}
          prefixImage="calendar"
        />
        <CustomTextField
          controller={controller.controllerGender}
          hintText={t('scan_gender')}
          prefixImage="ic_scan_gender"
          onTap={() => controller.onGenderTap()}
        />
        <CustomTextField
          controller={controller.controllerWeight}
          hintText={t('scan_weight')}
          prefixImage="ic_scan_weight"
          unit={t('kg')}
        />
        <CustomTextField
          controller={controller.controllerHeight}
          hintText={t('scan_height')}
          prefixImage="ic_scan_height"
          unit={t('cm')}
          onDone={signUp}
        />
        <CustomButton isWide isWaiting={!controller.isProfileValid} onClick={signUp}>
          {t('sign_up')}
        </CustomButton>
      </SignInForm>
    </>
  )
})
