import type { ComponentType } from 'react'

/** Loads the module of a page when it is first opened; a page that isn't built yet has none. */
export interface Route {
  page: string
  load?: () => Promise<Record<string, ComponentType>>
  /** Comes from below, and goes there again. */
  rises?: true
  /** Doesn't travel over the screen. */
  appears?: true
}

/** Every page of the app by the name under which others open it. Names are compared letter by letter. */
export const routes = {
  '/landingPage': { page: 'LandingPage', load: () => import('./LandingPage') },
  '/createKidPage': { page: 'CreateKidPage' },
  '/quiroMomentsPage': { page: 'QuiroMomentsView' },
  '/quiroMomentsSinglePage': { page: 'QuiroMomentsSinglePostView' },
  '/loginPage': { page: 'LoginPage', load: () => import('@/features/sign-in/LoginPage') },
  '/signinPage': { page: 'SignInPage', load: () => import('@/features/sign-in/SignInPage') },
  '/registerAdultPage': { page: 'RegisterAdultPage' },
  '/registerChildPage': {
    page: 'RegisterChildPage',
    load: () => import('@/features/sign-in/sign-up/RegisterChildPage'),
  },
  '/verifyOtpPage': {
    page: 'VerifyOtpPage',
    load: () => import('@/features/sign-in/proof/VerifyOtpPage'),
  },
  '/settingsScreen': {
    page: 'SettingsPage',
    load: () => import('@/features/settings/SettingsPage'),
  },
  '/watchControl': {
    page: 'WatchControl',
    load: () => import('@/features/watch-control/hub/WatchControl'),
  },
  '/qrScannerPage': {
    page: 'QrScannerUi',
    load: () => import('@/features/sign-in/scanner/QrScannerUi'),
  },
  '/contactListPage': {
    page: 'ContactListPage',
    load: () => import('@/features/contacts/list/ContactListPage'),
  },
  '/mobileAuthPage': {
    page: 'MobileAuthPage',
    load: () => import('@/features/sign-in/proof/MobileAuthPage'),
  },
  '/countryListPage': {
    page: 'CountryListPage',
    load: () => import('@/features/sign-in/CountryListPage'),
  },
  '/childDetailsPage': {
    page: 'RegisterChildDetails',
    load: () => import('@/features/children/profile/RegisterChildDetails'),
  },
  '/educationDetailPage': {
    page: 'EducationDetailPage',
    load: () => import('@/features/children/profile/EducationDetailPage'),
  },
  '/childSucess': {
    page: 'ChildSuccess',
    load: () => import('@/features/children/linking/ChildSuccess'),
  },
  '/addFriendsPage': { page: 'AddFriendsPage' },
  '/sendRequestPage': { page: 'SendRequestPage' },
  '/searchUserPage': { page: 'SearchUserPage' },
  '/acceptRequestPage': { page: 'AcceptRequestPage' },
  '/verifyDeviceOtp': {
    page: 'VerifyDeviceOtpPage',
    load: () => import('@/features/children/linking/VerifyDeviceOtpPage'),
  },
  '/registerParentsEmail': {
    page: 'RegisterParentsEmailPage',
    load: () => import('@/features/sign-in/proof/RegisterParentsEmailPage'),
  },
  '/childContactPage': {
    page: 'ChildContactPage',
    load: () => import('@/features/children/contacts/ChildContactPage'),
  },
  '/frequencySetupPage': {
    page: 'FrequencySetupPage',
    load: () => import('@/features/watch-control/tracking-mode/FrequencySetupPage'),
  },
  '/trackingModePage': {
    page: 'TrackingModePage',
    load: () => import('@/features/watch-control/tracking-mode/TrackingModePage'),
  },
  '/classModePage': {
    page: 'ClassModePage',
    load: () => import('@/features/watch-control/class-mode/ClassModePage'),
  },
  '/alarmPage': {
    page: 'AlarmPage',
    load: () => import('@/features/watch-control/alarms/AlarmPage'),
  },
  '/fullscreenvideoquiromoment': { page: 'FullScreenVideoQuiroMoment' },
  '/addAlarmPage': {
    page: 'AddAlarmPage',
    load: () => import('@/features/watch-control/time-slots/ControlSetupPage'),
  },
  '/addClassPage': {
    page: 'AddClassPage',
    load: () => import('@/features/watch-control/time-slots/ControlSetupPage'),
  },
  '/addTrackingPage': {
    page: 'AddTrackingPage',
    load: () => import('@/features/watch-control/time-slots/ControlSetupPage'),
  },
  '/addSafeZonePage': {
    page: 'AddSafeZonePage',
    load: () => import('@/features/watch-control/time-slots/ControlSetupPage'),
  },
  '/newSafeZonePage': {
    page: 'NewSafeZonePage',
    load: () => import('@/features/watch-control/safe-zones/NewSafeZonePage'),
  },
  '/safeZonePage': {
    page: 'SafeZonePage',
    load: () => import('@/features/watch-control/safe-zones/SafeZonePage'),
  },
  '/watchInfoPage': {
    page: 'WatchInfoPage',
    load: () => import('@/features/watch-control/device-info/DeviceInfoPage'),
  },
  '/phoneInfoPage': {
    page: 'PhoneInfoPage',
    load: () => import('@/features/watch-control/device-info/DeviceInfoPage'),
  },
  '/contactWhiteListPage': {
    page: 'ContactWhiteListPage',
    load: () => import('@/features/watch-control/whitelist/ContactWhiteListPage'),
  },
  '/addWhiteListPage': {
    page: 'AddWhiteListPage',
    load: () => import('@/features/watch-control/whitelist/AddWhiteListPage'),
  },
  '/LocationPage': {
    page: 'LocationPage',
    load: () => import('@/features/location/LocationPage'),
    rises: true,
  },
  '/bindSuccessPage': {
    page: 'BindSuccessPage',
    load: () => import('@/features/children/linking/BindSuccessPage'),
  },
  '/aboutPage': { page: 'AboutPage' },
  '/confirmLoginPage': {
    page: 'ConfirmLoginPage',
    load: () => import('@/features/sign-in/child-phone/ConfirmLoginPage'),
  },
  '/linkDevicePage': {
    page: 'LinkDevicePage',
    load: () => import('@/features/children/linking/LinkDevicePage'),
  },
  '/editAdultProfilePage': {
    page: 'EditAdultProfile',
    load: () => import('@/features/account/EditAdultProfile'),
  },
  '/contactDetailPage': { page: 'ContactDetailPage' },
  '/childDetailPage': {
    page: 'ChildDetailPage',
    load: () => import('@/features/children/profile/ChildDetailPage'),
  },
  '/editContactPage': { page: 'EditContactPage' },
  '/liveLocationPage': {
    page: 'LiveLocationPage',
    load: () => import('@/features/location/live/LiveLocationPage'),
  },
  '/addPostPage': { page: 'QuiroMomentsNewPostView' },
  '/notificationsPage': {
    page: 'NotificationPage',
    load: () => import('@/features/notifications/NotificationPage'),
  },
  '/webViewPage': {
    page: 'WebViewPage',
    load: () => import('@/features/settings/WebViewPage'),
  },
  '/acceptFBRequestPage': { page: 'AcceptFBRequestPage' },
  '/transferAdminPage': {
    page: 'TransferAdminPage',
    load: () => import('@/features/children/transfer/TransferAdminPage'),
  },
  '/locationSharing': {
    page: 'LocationSharing',
    load: () => import('@/features/location/sharing/LocationSharing'),
  },
  '/contactSelectionPage': {
    page: 'ContactSelectionPage',
    load: () => import('@/features/contacts/list/ContactSelectionPage'),
  },
  '/myFamilyPage': { page: 'MyFamilyPage' },
  '/addFamilyMembersPage': { page: 'AddFamilyMembersPage' },
  '/setPhonePage': {
    page: 'SetPhonePage',
    load: () => import('@/features/children/linking/SetPhonePage'),
  },
  '/activityPage': {
    page: 'ActivityPage',
    load: () => import('@/features/activity/ActivityPage'),
  },
  '/myAchievementPage': {
    page: 'MyAchievementPage',
    load: () => import('@/features/activity/achievements/MyAchievementPage'),
    rises: true,
  },
  '/forgotPasswordPage': {
    page: 'ForgotPasswordPage',
    load: () => import('@/features/sign-in/password/ForgotPasswordPage'),
  },
  '/locationHistory': {
    page: 'LocationHistoryPage',
    load: () => import('@/features/location/history/LocationHistoryPage'),
  },
  '/acceptNuclearFamRequest': { page: 'AcceptNuclearFamRequestPage' },
  '/imeiResultPage': {
    page: 'ImeiResultPage',
    load: () => import('@/features/children/linking/ImeiResultPage'),
  },
  '/upgradeToNuboOSUploadPage': {
    page: 'UpgradeNuboOSPage',
    load: () => import('@/features/children/linking/UpgradeNuboOSPage'),
  },
  '/acceptChildTransferPage': {
    page: 'AcceptChildTransferPage',
    load: () => import('@/features/children/transfer/AcceptChildTransferPage'),
  },
  '/manageAccountPage': {
    page: 'AccountPage',
    load: () => import('@/features/account/AccountPage'),
  },
  '/changePasswordPage': { page: 'ChangePasswordPage' },
  '/deleteAccountPage': {
    page: 'DeleteAccountPage',
    load: () => import('@/features/account/deletion/DeleteAccountPage'),
  },
  '/enterPhoneNumPage': {
    page: 'EnterPhonePage',
    load: () => import('@/features/sign-in/proof/EnterPhonePage'),
  },
  '/locationCorrectionPage': {
    page: 'LocationCorrectionPage',
    load: () => import('@/features/location/correction/LocationCorrectionPage'),
  },
  '/alarmSound': {
    page: 'AlarmSound',
    load: () => import('@/features/watch-control/alarms/AlarmSoundPage'),
  },
  '/languagesPage': {
    page: 'LanguagesPage',
    load: () => import('@/features/language/LanguagesPage'),
  },
  '/chooseLanguagePage': {
    page: 'ChooseLanguagePage',
    load: () => import('@/features/language/ChooseLanguagePage'),
  },
  '/viewNewRequests': { page: 'ViewNewRequests' },
  '/childAccountPage': {
    page: 'ChildAccountPage',
    load: () => import('@/features/children/profile/ChildAccountPage'),
  },
  '/deleteChildAccountPage': {
    page: 'DeleteChildAccountPage',
    load: () => import('@/features/account/deletion/DeleteChildAccountPage'),
  },
  '/enterEmailPage': {
    page: 'VerifyParentsEmailPage',
    load: () => import('@/features/sign-in/proof/VerifyParentsEmailPage'),
  },
  '/videoEditorPage': {
    page: 'VideoEditor',
    load: () => import('@/features/media/film/VideoEditor'),
  },
  '/strangerContactProfilePage': { page: 'StrangerContactProfile' },
  '/softwareUpdatePage': {
    page: 'SoftwareUpdatePage',
    load: () => import('@/features/watch-control/software-update/SoftwareUpdatePage'),
  },
  '/smartLocationPage': {
    page: 'SmartLocationPage',
    load: () => import('@/features/location/places/SmartLocationPage'),
  },
  '/viewEditAddLocationPage': {
    page: 'ViewEditAddLocationPage',
    load: () => import('@/features/location/places/ViewEditAddLocationPage'),
  },
  '/congratsFramePage': {
    page: 'CongratsFramePage',
    load: () => import('@/features/children/other-devices/CongratsFramePage'),
  },
  '/deviceInformationPage': {
    page: 'DeviceInformationPage',
    load: () => import('@/features/children/other-devices/DeviceInformationPage'),
  },
  '/presetTextSettings': { page: 'PresetTextSettings' },
  '/linkedAccountsPage': { page: 'LinkedAccountsPage' },
  '/createIdPage': {
    page: 'CreateZorvanIDPage',
    load: () => import('@/features/sign-in/sign-up/CreateZorvanIDPage'),
  },
  '/welcomePage': {
    page: 'WelcomePage',
    load: () => import('@/features/sign-in/welcome/WelcomePage'),
  },
  '/subscriptionPage': { page: 'SubscriptionView' },
  '/subscribePlanPage': { page: 'NewSubscriptionScreen' },
  '/singPassVerificationScreen': { page: 'SingPassVerificationScreen' },
  '/subscribeDetailPage': { page: 'ExistingSubscriptionEditScreen' },
  '/subscribeDetailPageConfirm': { page: 'ExistingSubscriptionConfirmationScreen' },
  '/cancelPlanPage': { page: 'CancelPlanPage' },
  '/scanCreateChildPage': { page: 'ScanCreateChildPage' },
  '/scanCreateChildProfile': { page: 'ScanCreateChildProfile' },
  '/congratsScanCreateChildPage': { page: 'CongratsScanCreateChildPage' },
  '/generalPage': { page: 'GeneralPage' },
  '/dateTimePage': { page: 'DateTimePage' },
  '/changelogsDetailsPage': { page: 'ChangelogsDetailPage' },
  '/permissionsPage': { page: 'PermissionsPage' },
  '/quiroFeedPage': { page: 'QuiroFeedPage' },
  '/audioCallPage': { page: 'AudioCall' },
  '/AllinOneCameraGalleryImageVideoPicker': {
    page: 'AllinOneCameraGalleryImageVideoPicker',
    load: () => import('@/features/media/AllinOneCameraGalleryImageVideoPicker'),
  },
  '/SingleImagePicker': {
    page: 'SingleImagePicker',
    load: () => import('@/features/media/SingleImagePicker'),
  },
  '/ChatPage': { page: 'ChatPage', load: () => import('@/features/chat/private/ChatPage') },
  '/SelectContactsToForward': {
    page: 'SelectContactsToForward',
    load: () => import('@/features/chat/forward/SelectContactsToForward'),
  },
  '/KnockMediaView': {
    page: 'KnockMediaView',
    load: () => import('@/features/chat/private/knocks/KnockMediaView'),
  },
  '/SharingChatScreen': {
    page: 'SharingChatScreen',
    load: () => import('@/features/chat/sharing/SharingChatScreen'),
    rises: true,
  },
  '/ChatGalleryViewer': {
    page: 'ChatGalleryViewer',
    load: () => import('@/features/chat/gallery/ChatGalleryViewer'),
    appears: true,
  },
  '/GalleryViewerPage': {
    page: 'GalleryViewerPage',
    load: () => import('@/features/media/players/GalleryViewerPage'),
  },
  '/GroupChatMainPage': {
    page: 'GroupChatMainPage',
    load: () => import('@/features/chat/group/GroupChatMainPage'),
  },
  '/GroupDetails': {
    page: 'GroupDetails',
    load: () => import('@/features/groups/details/GroupDetails'),
  },
  '/EditGroupDetails': {
    page: 'EditGroupDetails',
    load: () => import('@/features/groups/details/EditGroupDetails'),
  },
  '/addContactsToGroup': {
    page: 'AddContactsToGroup',
    load: () => import('@/features/groups/AddContactsToGroup'),
  },
  '/videoCallPage': { page: 'VideoCallPage' },
} satisfies Record<string, Route>

export type RouteName = keyof typeof routes
