import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { TRIP_TYPES, TRIP_TYPES_USA, type TripTypeId } from '../database/tripCodes';
import { t } from '../localization/translations';
import { Button } from '../ui/Button';
import { ButtonRow } from '../ui/ButtonRow';
import { Divider } from '../ui/Divider';
import { hasLargeText } from '../ui/fontScaling';
import { Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';
import { CheckBox } from './CheckBox';
import { ListSheet } from './ListSheet';
import { TripTypeItem } from './TripTypeItem';

interface Choice {
  tripTypes: readonly number[];
  organisationIds: readonly string[];
  vehicleIds: readonly string[];
}

interface TripListFilterProps {
  showModal: boolean;
  selectedTripTypes: readonly number[];
  selectedVehicleIds: readonly string[];
  selectedOrganisationIds: readonly string[];
  vehicles: readonly { id: string; name: string; archived: boolean }[];
  organisations: readonly { id: string; name: string }[];
  countryId: string;
  getTripTypeName: (tripType: TripTypeId) => string | undefined;
  close: () => void;
  reset: () => void;
  onFilterOptionsSelected: (
    tripTypes: readonly number[],
    organisationIds: readonly string[],
    vehicleIds: readonly string[],
  ) => void;
}

/** Filters the trip list. Choices take effect only when the user applies them, but a reset takes effect immediately. */
export function TripListFilter({ showModal, close, ...props }: TripListFilterProps) {
  const { selectedTripTypes, selectedOrganisationIds, selectedVehicleIds } = props;
  const appliedFilter = [selectedTripTypes, selectedOrganisationIds, selectedVehicleIds];
  const [openingCount, setOpeningCount] = useState(0);
  return (
    <ListSheet
      visible={showModal}
      title={t('trips.list.filters_title')}
      onClose={() => {
        setOpeningCount(openingCount + 1);
        close();
      }}
    >
      {/* The new key creates a new form, which forgets the choices that the user didn't apply. */}
      <FilterForm key={`${openingCount} ${JSON.stringify(appliedFilter)}`} {...props} />
    </ListSheet>
  );
}

function FilterForm({
  selectedTripTypes,
  selectedVehicleIds,
  selectedOrganisationIds,
  vehicles,
  organisations,
  countryId,
  getTripTypeName,
  reset,
  onFilterOptionsSelected,
}: Omit<TripListFilterProps, 'showModal' | 'close'>) {
  const [choice, setChoice] = useState<Choice>({
    tripTypes: selectedTripTypes,
    organisationIds: selectedOrganisationIds,
    vehicleIds: selectedVehicleIds,
  });
  const { tripTypes, organisationIds, vehicleIds } = choice;
  const isEmpty = tripTypes.length + organisationIds.length + vehicleIds.length === 0;
  const types = countryId === 'US' ? TRIP_TYPES_USA : TRIP_TYPES;
  return (
    <>
      <Divider marginStyle={null} />
      <ScrollView style={styles.choices} contentContainerStyle={styles.content}>
        <Section title={t('models.trip_type.one')}>
          {(hasLargeText() ? types.map((type) => [type]) : [types.slice(0, 2), types.slice(2)]).map(
            (row) =>
              row.length > 0 && (
                <View key={row[0]} style={styles.tiles}>
                  {row.map((tripType) => (
                    <TripTypeItem
                      key={tripType}
                      tripType={tripType}
                      selected={tripTypes.includes(tripType)}
                      getTripTypeName={getTripTypeName}
                      onPress={() => setChoice({ ...choice, tripTypes: toggle(tripTypes, tripType) })}
                    />
                  ))}
                </View>
              ),
          )}
        </Section>
        <Divider />
        <Section title={t('models.vehicle.other')}>
          {vehicles.map(({ id, name, archived }) => (
            <CheckBox
              key={id}
              title={archived ? t('trips.list.filter_vehicle_archived', { vehicleName: name }) : name}
              checked={vehicleIds.includes(id)}
              onPress={() => setChoice({ ...choice, vehicleIds: toggle(vehicleIds, id) })}
            />
          ))}
        </Section>
        <Divider />
        <Section title={t('models.organisation.other')}>
          {organisations.map(({ id, name }) => (
            <CheckBox
              key={id}
              title={name}
              checked={organisationIds.includes(id)}
              onPress={() => setChoice({ ...choice, organisationIds: toggle(organisationIds, id) })}
            />
          ))}
        </Section>
      </ScrollView>
      <ButtonRow style={styles.buttons}>
        <Button
          type="secondary"
          text={t('buttons.clear_all')}
          disabled={isEmpty}
          onPress={() => {
            setChoice({ tripTypes: [], organisationIds: [], vehicleIds: [] });
            reset();
          }}
        />
        <Button
          text={t('buttons.apply')}
          onPress={() => onFilterOptionsSelected(tripTypes, organisationIds, vehicleIds)}
        />
      </ButtonRow>
    </>
  );
}

const toggle = <T,>(values: readonly T[], value: T): T[] =>
  values.includes(value) ? values.filter((other) => other !== value) : [...values, value];

function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View role="group" aria-label={title}>
      <Text role="heading" aria-level={3} size="subtitle" emphasis text={title} marginStyle={styles.title} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  choices: { flexGrow: 0, flexShrink: 1 },
  content: { padding: Spacing.s05 },
  title: { marginBottom: Spacing.s03 },
  tiles: { flexDirection: 'row', gap: Spacing.s03, marginBottom: Spacing.s03 },
  buttons: { padding: Spacing.s05 },
});
