import { getListItemsFromRealmResults } from '../domain/pickerItems';
import { logButtonPressedEvent } from '../telemetry/analytics';
import { Menu } from '../ui/Menu';
import type { PictureSource } from '../ui/Picture';
import { useMenuVisibility } from '../ui/screenHooks';
import { TripPropertyButton } from './TripPropertyButton';

interface ChoiceMenuProps<Option> {
  /** What is chosen, for analytics. */
  kind: 'organisation' | 'vehicle';
  options: readonly Option[];
  chosen?: Option;
  onChoose: (option: Option) => void;
  /** On cards of the inbox. */
  icon?: PictureSource;
  /** While the trip is recorded. */
  isActiveTrip?: boolean;
  /** Stands there as long as nothing is chosen. */
  placeholder?: string;
  /** Stays closed. */
  disabled?: boolean;
}

/** The trip's workplace or vehicle, and the others there are. */
export function ChoiceMenu<Option extends { id: string; name: string }>({
  kind,
  options,
  chosen,
  onChoose,
  icon,
  isActiveTrip = false,
  placeholder = '-',
  disabled = false,
}: ChoiceMenuProps<Option>) {
  const [isOpen, setOpen] = useMenuVisibility();
  const turn = (opens: boolean) => {
    setOpen(opens);
    if (!isActiveTrip) {
      logButtonPressedEvent(`${opens ? 'open' : 'close'}_${kind}_selector`, icon ? 'trip_inbox' : 'trip_detail');
    }
  };
  return (
    <Menu
      visible={isOpen}
      // Cards have little room beside each other.
      liteMode={icon !== undefined}
      onDismiss={() => turn(false)}
      items={getListItemsFromRealmResults(options, chosen?.id)}
      onItemPress={(id) => {
        turn(false);
        const option = options.find((candidate) => candidate.id === id);
        if (option) {
          onChoose(option);
        }
      }}
      anchorButton={
        <TripPropertyButton
          context={isActiveTrip ? 'tracking' : icon ? 'card' : 'detail'}
          icon={icon}
          text={chosen?.name ?? placeholder}
          onPress={() => !disabled && turn(true)}
          setTestID={`trip-detail-${kind}-testID`}
        />
      }
    />
  );
}
