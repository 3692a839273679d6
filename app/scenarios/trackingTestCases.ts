import * as beacon from './beaconScenarios';
import * as beaconSwap from './beaconSwapScenarios';
import * as manual from './manualScenarios';
import * as motion from './motionScenarios';

/** The scenarios in the order of their numbers, from 1. */
export const trackingTestCases = {
  testExplStartExplStop: manual.testExplStartExplStop,
  testBeaconStartExplStop: beacon.testBeaconStartExplStop,
  testBeaconStartBeaconStop: beacon.testBeaconStartBeaconStop,
  testExplStartThenInactive: manual.testExplStartThenInactive,
  testBeaconStartThenInactive: beacon.testBeaconStartThenInactive,
  testBeaconTripNotValidatedOnAppActive: beacon.testBeaconTripNotValidatedOnAppActive,
  testBeaconTripDeletedIfTooShort: beacon.testBeaconTripDeletedIfTooShort,
  testBeaconTripHighSpeedStopPostponed: beacon.testBeaconTripHighSpeedStopPostponed,
  testBeaconSwap1: beaconSwap.testBeaconSwap1,
  testBeaconSwap2: beaconSwap.testBeaconSwap2,
  testBeaconSwap3: beaconSwap.testBeaconSwap3,
  testBeaconSwap4: beaconSwap.testBeaconSwap4,
  testLocationsInvalidatedAfterExitRegion: beacon.testLocationsInvalidatedAfterExitRegion,
  testLocationRecovery: beacon.testLocationRecovery,
  testMotionStartMotionStop: motion.testMotionStartMotionStop,
  testShortcutStartShortcutStop: manual.testShortcutStartShortcutStop,
  testExplStartThenInactiveIgnoredDueToSpeed: manual.testExplStartThenInactiveIgnoredDueToSpeed,
  testBeaconStartThenInactiveIgnoredDueToSpeed: beacon.testBeaconStartThenInactiveIgnoredDueToSpeed,
  testResumeOldTrip: manual.testResumeOldTrip,
  testStopAndFinalizeOldTrip: beacon.testStopAndFinalizeOldTrip,
  testBeaconSwap5: beaconSwap.testBeaconSwap5,
  testBeaconTripStopTimerCancellation: beacon.testBeaconTripStopTimerCancellation,
  testMotionTripStopTimerCancellation: motion.testMotionTripStopTimerCancellation,
};
