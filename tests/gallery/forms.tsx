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
import { row } from './Board';
import { InState } from './InState';

const ignore = () => {};
const LONG_NAME = 'The blue van that belongs to the workshop in the second yard behind the station';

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
        <InState state="focused">
          <FormField labelText="Focused" value="Anna" />
        </InState>
        <FormField labelText="Licence plate" placeholder="AB 12 345" infoText="Shown in your reports" />
        <FormField labelText="Email" value="anna@" hasError errorText="This is no email address" />
        <FormField labelText="Country" hasError />
        <FormField labelText="Account" value="anna@example.org" disabled />
        <FormField labelText="Note" value="Visited two customers on the way" multiline />
      </FormContainer>
    ),
  },
  dropdowns: {
    states: (
      <>
        <FormField type="dropdown" labelText="Vehicle" value="Blue van" icon={Icon.vehicle} onPress={ignore} />
        <InState state="focused">
          <FormField type="dropdown" labelText="Focused" value="Blue van" onPress={ignore} />
        </InState>
        <FormField type="dropdown" labelText="Workplace" placeholder="Choose a workplace" onPress={ignore} />
        <FormField type="dropdown" labelText="Country" hasError onPress={ignore} />
        <FormField type="dropdown" labelText="Long text" value={LONG_NAME} onPress={ignore} />
        <FormField type="dropdown" labelText="Disabled" value="Blue van" disabled />
      </>
    ),
    search: (
      <>
        <SearchInput value="" placeholder="Search for an address" onChangeText={ignore} />
        <InState state="focused">
          <SearchInput value="Main" placeholder="Search for an address" onChangeText={ignore} />
        </InState>
        <SearchInput value="Main Street" clearable onChangeText={ignore} />
        <SearchInput value="Main Street" loading onChangeText={ignore} />
      </>
    ),
    filter: (
      <>
        <FilterInput onChangeText={ignore} />
        <InState state="focused">
          <FilterInput value="Main" onChangeText={ignore} />
        </InState>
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
    'switches, focused and disabled': (
      <View style={row}>
        <InState state="focused">
          <Switch value onValueChange={ignore} label="Focused" />
        </InState>
        <Switch value disabled onValueChange={ignore} label="On and disabled" />
        <Switch value={false} disabled onValueChange={ignore} label="Off and disabled" />
      </View>
    ),
    segments: (
      <>
        <LiveSegments />
        <SegmentedControl
          values={[{ text: 'Map' }, { text: 'Satellite' }]}
          selectedIndex={1}
          showIcon={false}
          customStyle={segmentedControlStyle.primarySegmentedControl}
        />
        <SegmentedControl values={[{ text: 'Days' }, { text: 'Weeks' }, { text: 'Months' }]} />
        <InState state="focused">
          <SegmentedControl values={[{ text: 'Focused' }]} selectedIndex={0} />
          <SegmentedControl
            values={[{ text: 'Focused' }]}
            selectedIndex={0}
            customStyle={segmentedControlStyle.primarySegmentedControl}
          />
        </InState>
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
            additionalData: (
              <Text
                type="onSecondary"
                text="More about this choice"
                style={{ marginHorizontal: Spacing.s05, marginBottom: Spacing.s05 }}
              />
            ),
          },
          { text: 'By work hours, which takes a text that goes over more than one line', optionKey: 'hours' },
        ]}
      />
    ),
    'radio group, text last': (
      <RadioButtonGroup
        textAfterCheckBox
        hideDivider
        selectedOptionKey="a"
        onTap={ignore}
        buttonData={[
          { text: 'Blue van', optionKey: 'a' },
          { text: 'Family car', optionKey: 'b' },
        ]}
      />
    ),
    'radio buttons': (
      <View style={row}>
        <RadioButton isSelected label="Fastest" />
        <RadioButton isSelected={false} label="Shortest" />
        <RadioButton isSelected size={24} label="Large" />
        <InState state="focused">
          <RadioButton isSelected={false} label="Focused" />
        </InState>
      </View>
    ),
  },
};
