// The screens of signed-in users, in one file of the web app. They share many parts: with several files, the browser
// would load these parts before the first screen.

export { AppReviewSheetContainer } from '../feedback/AppReviewSheetContainer';
export { UserOnboardingStepAutoTrackingContainer, UserOnboardingStepTripContainer } from '../firstSteps/explanations';
export {
  UserOnboardingStepLocationSelectContainer,
  UserOnboardingStepLocationsContainer,
  UserOnboardingStepReimbursementContainer,
  UserOnboardingStepVehicleContainer,
} from '../firstSteps/setupScreens';
export { PauseAutoTrackingSheetContainer } from '../home/PauseAutoTrackingSheetContainer';
export { UserOnboardingStepsContainer } from '../home/UserOnboardingSteps';
export { CreateLocationContainer } from '../locations/CreateLocation';
export { SelectLocationContainer } from '../locations/SelectLocationContainer';
export { ManualTripModalNavigator, ManualTripNavigator } from '../manualTrip/ManualTripNavigator';
export { LogoutScreenContainer } from '../onboarding/LogoutScreen';
export { SetupStepCountryContainer } from '../onboarding/setup/SetupStepCountry';
export { SetupStepMotionTrackingContainer } from '../onboarding/setup/SetupStepMotionTrackingContainer';
export { SetupStepPasswordContainer } from '../onboarding/setup/SetupStepPassword';
export { SetupStepReimbursementContainer } from '../onboarding/setup/SetupStepReimbursementContainer';
export { SetupStepVehicleContainer } from '../onboarding/setup/SetupStepVehicleContainer';
export {
  SetupStepLocationSelectContainer,
  SetupStepLocationsContainer,
  SetupStepLocationsCreateContainer,
} from '../onboarding/setup/setupLocationContainers';
export { InitialSyncingContainer } from '../onboarding/sync/InitialSyncingContainer';
export { PermissionSheets } from '../permissions/PermissionSheets';
export { PermissionViewContainer } from '../permissions/PermissionViewContainer';
export { OdometerReadingModalContainer } from '../recording/OdometerReadingModalContainer';
export { TrackingContainer } from '../recording/TrackingContainer';
export { TripQuestionSheet } from '../recording/TripQuestionSheet';
export { WorkHoursPromotionSheetContainer } from '../recording/WorkHoursPromotionSheetContainer';
export { ReportContainer } from '../reports/ReportScreen';
export { AutoTrackingContainer } from '../settings/autoTracking/AutoTrackingContainer';
export { AddBeaconContainer } from '../settings/beacons/AddBeaconContainer';
export { SettingsNavigator } from '../settings/SettingsNavigator';
export { WorkHoursContainer } from '../settings/workHours/WorkHoursContainer';
export { TripTagsModalContainer } from '../tags/TripTagsModal';
export { TrackingHealthConfigurationContainer } from '../trackingHealth/TrackingHealthConfigurationContainer';
export { TripModalNavigator } from '../tripDetail/TripModalNavigator';
export { PeriodSelectionContainer } from '../tripList/PeriodSelectionContainer';
export { TripListFilterContainer } from '../tripList/TripListFilterContainer';
export { SelectExtensionContainer } from '../tripRoute/SelectExtensionContainer';
export { SelectExtensionListContainer } from '../tripRoute/SelectExtensionListContainer';
export { SplitTripContainer } from '../tripRoute/SplitTripContainer';
export { HelpPage } from '../webPages/HelpPage';
export { TripListNavigator } from './TripListNavigator';
