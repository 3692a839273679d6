import { View } from 'react-native';
import { Icon } from '../../app/images/icons';
import * as pictures from '../../app/images/pictures';
import { Button } from '../../app/ui/Button';
import type { ButtonTypeStyle } from '../../app/ui/buttonStyles';
import { Color } from '../../app/ui/colors';
import { Headline } from '../../app/ui/Headline';
import { LinkButton } from '../../app/ui/LinkButton';
import { Loader, LoadingView } from '../../app/ui/Loader';
import { Picture } from '../../app/ui/Picture';
import { Spacing } from '../../app/ui/sizes';
import { Text } from '../../app/ui/Text';
import { TextTypeStyle } from '../../app/ui/textStyles';

const BUTTON_TYPES = ['primary', 'secondary', 'danger', 'surfaceVariant'] as (keyof typeof ButtonTypeStyle)[];
const wrapping = { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.s05 } as const;

export const basics = {
  texts: {
    display: (
      <>
        <Headline display size={1} text="Mileage made easy." />
        <Headline display size={2} text="Well done!" />
      </>
    ),
    headlines: (
      <>
        {([1, 2, 3, 4, 5, 6] as const).map((size) => (
          <Headline key={size} size={size} text={`Headline ${size}`} />
        ))}
      </>
    ),
    sizes: (
      <>
        <Text size="subtitle" text="Subtitle: 12.4 km from Main Street" />
        <Text text="Body: 12.4 km from Main Street" />
        <Text emphasis text="Emphasised body" />
        <Text size="caption" text="Caption: 12.4 km from Main Street" />
        <Text size="label" text="Label: 12.4 km from Main Street" />
      </>
    ),
    types: (
      <View style={[wrapping, { backgroundColor: Color.borderControl }]}>
        {Object.keys(TextTypeStyle).map((type) => (
          <Text key={type} type={type as keyof typeof TextTypeStyle} text={type} />
        ))}
      </View>
    ),
    'cut and linked': (
      <>
        <Text ellipsis text="One line that is far too long to fit into the width of a phone, and so it is cut" />
        <Text size="caption">
          Read our <LinkButton type="embedded" text="terms of service" onPress={() => {}} /> before you go on.
        </Text>
      </>
    ),
  },
  buttons: {
    types: (
      <>
        {BUTTON_TYPES.map((type) => (
          <Button key={type} type={type} text={type} />
        ))}
      </>
    ),
    disabled: (
      <>
        {BUTTON_TYPES.map((type) => (
          <Button key={type} type={type} text={type} disabled />
        ))}
      </>
    ),
    busy: (
      <>
        <Button text="Save" isLoading />
        <Button text="Save" isLoading size="small" type="secondary" fitTextWidth />
      </>
    ),
    'with icon': (
      <>
        <Button text="Add vehicle" icon={Icon.add} iconAlign="left" />
        <Button text="Continue" icon={Icon.chevronRight} type="secondary" />
        <Button text="A label that needs more than a single line on every phone there is" icon={Icon.add} />
      </>
    ),
    'as wide as its text': (
      <View style={wrapping}>
        <Button text="Small" size="small" fitTextWidth />
        <Button text="Medium" fitTextWidth type="secondary" />
        <Button text="Large" size="large" fitTextWidth />
      </View>
    ),
    links: (
      <View style={wrapping}>
        <LinkButton text="Primary" onPress={() => {}} />
        <LinkButton text="Placeholder" type="placeholder" onPress={() => {}} />
        <LinkButton text="Disabled" disabled />
      </View>
    ),
    loaders: (
      <View style={{ height: 260 }}>
        <Loader />
        <LoadingView />
      </View>
    ),
  },
  pictures: {
    all: (
      <>
        {Object.entries(pictures).map(([name, picture]) => (
          <Picture key={name} source={picture} />
        ))}
      </>
    ),
  },
  icons: {
    all: (
      <View style={wrapping}>
        {Object.entries(Icon).map(([name, icon]) => (
          <View key={name} style={{ alignItems: 'center', width: 64 }}>
            <Picture source={icon} />
            <Text size="label" text={name} />
          </View>
        ))}
      </View>
    ),
  },
};
