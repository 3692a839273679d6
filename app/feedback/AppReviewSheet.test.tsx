// @vitest-environment jsdom
import { act } from 'react';
import { expect, it, vi } from 'vitest';
import { keyboard } from '../platform/keyboard';
import { replaceService } from '../platform/service';
import { draw } from '../ui/testing/draw';
import { AppReviewSheet } from './AppReviewSheet';

it('keeps what is written above the keyboard', async () => {
  let showKeyboard = (_: { height: number; duration: number }) => {};
  replaceService(keyboard, {
    addListener(name, listener) {
      if (name === 'keyboardDidShow') {
        showKeyboard = listener;
      }
      return () => {};
    },
  });
  const ignore = vi.fn();
  const { find, press } = await draw(
    <AppReviewSheet
      visible
      onQualifyingQuestionAnswered={ignore}
      onAcceptReview={ignore}
      onSubmitFeedback={ignore}
      onClosePress={ignore}
      onDismiss={ignore}
    />,
  );
  await press('It needs work');
  await act(async () => showKeyboard({ height: 300, duration: 0 }));
  expect(find('What can we do better?').closest('[style*="margin-bottom: 300px"]')).not.toBeNull();
});
