import { Pressable, StyleSheet, Text, View } from 'react-native';
import { Color } from './colors';
import { CornerRadius, Font, Spacing } from './sizes';
import { type StandingProblem, useStorageProblems } from './storageProblems';

/** Tells, above whatever screen is shown, when the phone cannot keep the log safe. Nothing while all is well. */
export function StorageNotices() {
  const { problems, dismiss } = useStorageProblems();
  return (
    <View role="alert" style={styles.notices}>
      {problems.map((problem) => (
        <View key={problem} style={styles.notice}>
          <Text style={styles.title}>{TEXTS[problem].title}</Text>
          <Text style={styles.text}>{TEXTS[problem].text}</Text>
          {problem === 'damaged' && (
            <Pressable role="button" style={styles.button} onPress={() => dismiss(problem)}>
              <Text style={styles.buttonText}>OK</Text>
            </Pressable>
          )}
        </View>
      ))}
    </View>
  );
}

const TEXTS: Record<StandingProblem, { title: string; text: string }> = {
  blocked: {
    title: 'Nothing is being saved',
    text: 'Your browser doesn’t let Jorvela store anything. Allow it to store data for this page, or your trips are gone when you close it.',
  },
  full: {
    title: 'Your device is full',
    text: 'Keep Jorvela open and free up some space. Your latest changes are saved as soon as there is room.',
  },
  failed: {
    title: 'Your latest changes aren’t saved yet',
    text: 'Please keep Jorvela open. It keeps trying.',
  },
  openElsewhere: {
    title: 'Jorvela is open in another tab',
    text: 'Close the other tab to go on here.',
  },
  notLoaded: {
    title: 'Your log couldn’t be opened',
    text: 'Please check your connection and reload the page.',
  },
  damaged: {
    title: 'Your log couldn’t be read',
    text: 'We’ve kept the damaged file and started a new log on this device.',
  },
};

const styles = StyleSheet.create({
  notices: { alignItems: 'center', gap: Spacing.s03, margin: Spacing.s03 },
  notice: {
    width: '100%',
    maxWidth: 480,
    padding: Spacing.s05,
    gap: Spacing.s02,
    borderRadius: CornerRadius.large,
    backgroundColor: Color.backgroundSentimentWarning,
    boxShadow: '0 2px 8px rgba(0,0,0,0.15)',
  },
  title: { ...Font.bodyEmphasis, color: Color.contentPrimary },
  text: { ...Font.body, color: Color.contentPrimary },
  button: {
    alignSelf: 'flex-end',
    marginBottom: -Spacing.s03,
    paddingHorizontal: Spacing.s05,
    paddingVertical: Spacing.s04,
  },
  buttonText: { ...Font.bodyEmphasis, color: Color.interactivePrimary },
});
