import type { PartOf } from '../../translationTable';
import type * as en from '../en/records';

export const vehicles = { create: { header: 'Opret køretøj' } } satisfies PartOf<typeof en.vehicles>;

export const organisations = { create: { header: 'Opret arbejdsplads' } } satisfies PartOf<typeof en.organisations>;

export const odometerReading = {
  create: {
    header: 'Tilføj kilometerstand',
    overlap_warning: {
      title: 'Er det rigtigt?',
      text: 'Vi havde ventet en højere kilometerstand. Tjek, at oplysningerne herunder er rigtige.',
      text_high: 'Det er meget højere end den forrige kilometerstand. Tjek, at oplysningerne herunder er rigtige.',
    },
  },
} satisfies PartOf<typeof en.odometerReading>;

export const tripTypes = {
  name: {
    all: 'Alle turtyper',
    '1': 'Erhverv',
    '2': 'Privat',
    '3': 'Læge',
    '4': 'Frivilligt',
    private: 'Privat',
    business: 'Erhverv',
    charitable: 'Frivilligt',
    medical_or_moving: 'Læge',
  },
} satisfies PartOf<typeof en.tripTypes>;

export const vehicleTypes = { car: 'Bil' } satisfies PartOf<typeof en.vehicleTypes>;

export const models = {
  user: { one: 'Bruger', other: 'Brugere' },
  vehicle: { one: 'Køretøj', other: 'Køretøjer' },
  location: { one: 'Sted', other: 'Steder' },
  organisation: { one: 'Arbejdsplads', other: 'Arbejdspladser' },
  trip: { one: 'Tur', other: 'Ture' },
  trip_type: { one: 'Turtype', other: 'Turtyper' },
  rate: { one: 'Sats', other: 'Satser' },
  odometer_reading: { one: 'Kilometerstand', other: 'Kilometerstande' },
  device: { one: 'iBeacon', other: 'iBeacons' },
  tag: { one: 'Etiket', other: 'Etiketter' },
  tag_category: { one: 'Gruppe', other: 'Grupper' },
} satisfies PartOf<typeof en.models>;

export const attributes = {
  user: {
    name: 'Navn',
    email: 'E-mail',
    country: 'Land',
    locale: 'Sprog',
    time_zone: 'Tidszone',
    password: 'Adgangskode',
    address: 'Adresse',
    registration_no: 'CPR-nummer',
  },
  vehicle: {
    name: 'Køretøjets navn',
    license_plate: 'Nummerplade',
    country_id: 'Land',
    vehicle_type: 'Køretøjstype',
    odometer_usage: 'Påmindelse om kilometerstand',
    reimbursement_method: 'Godtgørelse',
  },
  location: {
    name: 'Navn',
    address: 'Adresse',
    postal_district_string: 'Postnummer og by',
    country_id: 'Land',
    trip_type: 'Turtype',
  },
  organisation: {
    name: 'Arbejdspladsens navn',
    address: 'Adresse',
  },
  odometer_reading: {
    read_at: 'Dato',
    reading: 'Kilometerstand',
    vehicle_id: 'Køretøj',
  },
  rate: {
    date_period: 'Periode',
    trip_type_id: 'Turtype',
  },
  device: {
    alias: 'iBeacon-id',
    vehicle: 'Køretøj',
    battery_level: 'Batteriniveau',
  },
  tag: { name: 'Etikettens navn' },
  tag_category: { name: 'Gruppens navn' },
} satisfies PartOf<typeof en.attributes>;

export const recordActions = {
  edit: { vehicle: 'Rediger køretøj', organisation: 'Rediger arbejdsplads', location: 'Rediger sted' },
  archive: { vehicle: 'Arkiver køretøj', organisation: 'Arkiver arbejdsplads' },
  restore: { vehicle: 'Gendan køretøj', organisation: 'Gendan arbejdsplads' },
  delete: { vehicle: 'Slet køretøj', organisation: 'Slet arbejdsplads', device: 'Slet iBeacon', tag: 'Slet etiket' },
  permanently_delete: { vehicle: 'Slet køretøj permanent', organisation: 'Slet arbejdsplads permanent' },
  archived: { vehicle: 'Arkiveret køretøj', organisation: 'Arkiveret arbejdsplads' },
} satisfies PartOf<typeof en.recordActions>;
