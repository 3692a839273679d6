import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import Svg, { Polyline } from 'react-native-svg';
import { layOutMap } from './mapPicture';
import type { MapViewProps } from './mapView.types';

/**
 * A map that consists only of images. A list may show many at once, and Google's lite maps can show only Google's
 * tiles.
 */
export function StaticMap({ area, initialArea, insets, lines = [], markers = [] }: MapViewProps) {
  const [size, setSize] = useState({ width: 0, height: 0 });
  const shown = area ?? initialArea;
  const layout =
    shown && size.width > 0 && size.height > 0 && layOutMap({ area: shown, insets, ...size, isDense: true });
  return (
    <View style={StyleSheet.absoluteFill} onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)}>
      {layout && (
        <>
          {layout.tiles.map(({ url, ...box }) => (
            <Image key={url} source={{ uri: url }} style={[styles.placed, box]} />
          ))}
          <Svg width={size.width} height={size.height} style={styles.placed}>
            {lines.map(({ key, points, color, width, dashes }) => (
              <Polyline
                key={key}
                points={layout.toPoints(points)}
                fill="none"
                stroke={color}
                strokeWidth={width}
                strokeLinejoin="round"
                strokeLinecap="round"
                strokeDasharray={dashes && [...dashes]}
              />
            ))}
          </Svg>
          {markers.map((marker) => {
            const { x, y } = layout.toMapPoint(marker);
            const transform = [
              { translateX: `${-100 * marker.anchor.x}%` as const },
              { translateY: `${-100 * marker.anchor.y}%` as const },
            ];
            return (
              <View key={marker.key} style={[styles.placed, { left: x, top: y, transform }]}>
                {marker.picture}
              </View>
            );
          })}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ placed: { position: 'absolute' } });
