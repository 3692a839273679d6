import { VehicleDAO } from '../database/userDatabase';
import { getLatestOdometerReading } from '../domain/odometerQueries';
import { getReimbursementDisplayString } from '../domain/reimbursementTexts';
import { sendEmailBouncedNotification } from '../notifications/debugNotifications';
import { sendOdometerReadingReminderNotification } from '../notifications/localNotifications';
import {
  type StoppedTripTexts,
  sendAutoTrackingDisabledDueToInsufficientPermissionsNotification,
  sendBluetoothOffNotification,
  sendDeviceStartedTripNotification,
  sendInactivityNotification,
  sendMotionStartedTripNotification,
  sendTripStopped,
} from '../notifications/tripNotifications';

/** No trip has this id. */
const TRIP_ID = 'DebugScreenTest';
const KRONER = { unit: 'kr.', unit_first: false, precision: 2, currencyCode: 'DKK', delimiter: '.', separator: ',' };
const getSampleAmount = () => getReimbursementDisplayString(120_000, KRONER);

const TRIPS: readonly (StoppedTripTexts & { name: string; reimbursement?: string })[] = [
  { name: '2 locations set', distance: '100', unit: 'km', startLocationName: 'Home', stopLocationName: 'Office' },
  {
    name: '0 locations set',
    distance: '99,6',
    unit: 'km',
    startLocationName: '“77 Avenue Marceau“',
    stopLocationName: '“Bd de Parc“',
  },
  {
    name: '1 location set',
    distance: '7,12',
    unit: 'km',
    startLocationName: '“77 Avenue Marceau“',
    stopLocationName: 'Office',
  },
  {
    name: '2 locations set + multiple vehicles',
    distance: '1.235',
    unit: 'km',
    startLocationName: 'Home',
    stopLocationName: 'Office',
  },
  {
    name: 'Long values for all fields',
    distance: '1,235',
    unit: 'mi',
    startLocationName: '“123 Sunset Boulevard“',
    stopLocationName: '“The Road Of No Return“',
    reimbursement: '$ 1,234',
  },
];

interface Sample {
  name: string;
  /** `tripTypeId` is the type of the sample trip. Only samples of trips that have ended use it. */
  send: (tripTypeId: number) => void;
  isTripStopped?: boolean;
}

export const debugNotificationSamples: readonly { heading: string; samples: readonly Sample[] }[] = [
  {
    heading: 'Auto-tracking',
    samples: [
      {
        name: 'Odometer reading reminder',
        send() {
          const vehicle = VehicleDAO().getAllActive()[0];
          if (vehicle) {
            sendOdometerReadingReminderNotification(vehicle, getLatestOdometerReading(vehicle.id));
          }
        },
      },
      { name: 'iBeacon trip started', send: () => sendDeviceStartedTripNotification(TRIP_ID) },
      { name: 'iBeacon Bluetooth off', send: sendBluetoothOffNotification },
      { name: 'Auto-tracking disabled', send: sendAutoTrackingDisabledDueToInsufficientPermissionsNotification },
      { name: 'Motion trip started', send: () => sendMotionStartedTripNotification(TRIP_ID) },
    ],
  },
  {
    heading: 'Manual start',
    samples: [{ name: 'Manual trip inactivity', send: () => sendInactivityNotification({ id: TRIP_ID }, 3_200_000) }],
  },
  {
    heading: 'Trip Stopped',
    samples: TRIPS.map(({ name, reimbursement, ...texts }) => ({
      name,
      isTripStopped: true,
      send: (tripTypeId) => sendTripStopped(TRIP_ID, tripTypeId, reimbursement ?? getSampleAmount(), texts),
    })),
  },
  {
    heading: 'Misc',
    samples: [
      {
        name: 'Email bounced on registration',
        send: () =>
          sendEmailBouncedNotification(
            'Wrong email?',
            "We can't reach you at ann@example.com, tap here to update your email.",
          ),
      },
    ],
  },
];
