import { useDispatch } from 'react-redux';
import { navigateBack } from '../../navigation/navigation';
import { setActiveServerIndex } from '../../store/configActions';
import { ServerPicker } from './ServerPicker';

export function ServerPickerContainer() {
  const dispatch = useDispatch();
  return <ServerPicker setActiveServerIndex={(index) => dispatch(setActiveServerIndex(index))} goBack={navigateBack} />;
}
