import { useState } from 'react';
import { View } from 'react-native';
import { Icon } from '../../app/images/icons';
import { segmentedControlStyle } from '../../app/ui/componentStyles';
import { FilterInput } from '../../app/ui/FilterInput';
import { FormContainer } from '../../app/ui/FormContainer';
import { FormField } from '../../app/ui/FormField';
import { RadioButton } from '../../app/ui/RadioButton';
import { RadioButtonGroup } from '../../app/ui/RadioButtonGroup';
import { SearchInput } from '../../app/ui/SearchInput';
import { SegmentedControl } from '../../app/ui/SegmentedControl';
import { Switch } from '../../app/ui/Switch';
import { Spacing } from '../../app/ui/sizes';
import { Text } from '../../app/ui/Text';

const ignore = () => {};
const row = { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.s05 } as const;

function LiveSwitch({ size }: { size: 'small' | 'medium' | 'large' }) {
  const [value, setValue] = useState(false);
  return <Switch size={size} value={value} onValueChange={setValue} label={`Auto tracking, ${size}`} />;
}

function LiveSegments() {
  const [index, setIndex] = useState(0);
  return (
    <SegmentedControl
      values={[
        { text: 'Active', countText: '4' },
        { text: 'Archived', countText: '12' },
      ]}
      selectedIndex={index}
      showBadge
      onChange={({ selectedSegmentIndex }) => setIndex(selectedSegmentIndex)}
    />
  );
}

export const forms = {
  fields: {
    states: (
      <FormContainer type="wide">
        <FormField labelText="Name" value="Anna" />
        <FormField labelText="Licence plate" placeholder="AB 12 345" infoText="Shown in your reports" />
        <FormField labelText="Email" value="anna@" hasError errorText="This is no email address" />
        <FormField labelText="Country" hasError />
        <FormField labelText="Account" value="anna@example.org" disabled />
        <FormField labelText="Note" value="Visited two customers on the way" multiline />
      </FormContainer>
    ),
    dropdowns: (
      <>
        <FormField type="dropdown" labelText="Vehicle" value="Blue van" icon={Icon.edit} onPress={ignore} />
        <FormField type="dropdown" labelText="Workplace" placeholder="Choose a workplace" onPress={ignore} />
        <FormField type="dropdown" value="Blue van" disabled hideErrorAndInfoText />
      </>
    ),
    search: (
      <>
        <SearchInput value="" placeholder="Search for an address" onChangeText={ignore} />
        <SearchInput value="Main Street" clearable onChangeText={ignore} />
        <SearchInput value="Main Street" loading onChangeText={ignore} />
        <FilterInput onChangeText={ignore} />
        <FilterInput value="Main" spinner onChangeText={ignore} />
      </>
    ),
  },
  choices: {
    switches: (
      <View style={row}>
        {(['small', 'medium', 'large'] as const).map((size) => (
          <LiveSwitch key={size} size={size} />
        ))}
        <Switch value onValueChange={ignore} label="On" />
        <Switch value={false} paused onValueChange={ignore} label="Paused" />
      </View>
    ),
    segments: (
      <>
        <LiveSegments />
        <SegmentedControl
          values={[{ text: 'Map' }, { text: 'Sat' }]}
          selectedIndex={1}
          showIcon={false}
          customStyle={segmentedControlStyle.primarySegmentedControl}
        />
      </>
    ),
    'radio group': (
      <RadioButtonGroup
        selectedOptionKey="previous"
        onTap={ignore}
        buttonData={[
          { text: 'Always business', optionKey: 'business' },
          {
            text: 'As the trip before',
            optionKey: 'previous',
            additionalData: <Text text="  More about this choice" />,
          },
          { text: 'By work hours, which takes a text that goes over more than one line', optionKey: 'hours' },
        ]}
      />
    ),
    'radio buttons': (
      <View style={row}>
        <RadioButton isSelected label="Fastest" />
        <RadioButton isSelected={false} label="Shortest" />
      </View>
    ),
  },
};
