import { useRef } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import type { TagRecord } from '../database/schemas/tag';
import type { CategoryEntry } from '../domain/tagQueries';
import { t } from '../localization/translations';
import { TagsInput, type TagsInputHandle } from '../tripViews/TagsInput';
import { Color, DEPRECATED_Opacity } from '../ui/colors';
import { PLATFORM_PROPS } from '../ui/headerHeights';
import { LinkButton } from '../ui/LinkButton';
import { CornerRadius, Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';
import { useInsets } from '../ui/useInsets';
import { TagList } from './TagList';

interface SelectTagContentProps {
  /** The typed text. It filters the list, and can become the name of a new tag. */
  tagText: string;
  onTagTextChanged: (text: string) => void;
  selectedTags: readonly TagRecord[];
  categoriesAndTags: CategoryEntry[];
  canCreate: boolean;
  canEditTags: boolean;
  onAddTagPress: (tagId: string) => void;
  onRemoveTagPress: (tagId: string) => void;
  onSubmit: () => void;
  onCreatePress: () => void;
  navigateToTagsSettings?: () => void;
}

export function SelectTagContent({
  tagText,
  onTagTextChanged,
  selectedTags,
  categoriesAndTags,
  canCreate,
  canEditTags,
  onAddTagPress,
  onRemoveTagPress,
  onSubmit,
  onCreatePress,
  navigateToTagsSettings,
}: SelectTagContentProps) {
  const input = useRef<TagsInputHandle>(null);
  const { bottom } = useInsets();
  const selectedTagIds = selectedTags.map(({ id }) => id);
  return (
    <View style={styles.page}>
      <View style={styles.top}>
        <TagsInput
          ref={input}
          showBorder
          textInputAllowed
          tags={selectedTags}
          placeholder={t(canCreate ? 'tags.tag_modal.placeholder' : 'tags.tag_modal.placeholder_no_edit')}
          tagText={tagText}
          onTagTextChanged={onTagTextChanged}
          onSubmit={onSubmit}
          onRemoveTagPress={onRemoveTagPress}
          platformProps={PLATFORM_PROPS}
        />
        {canCreate && tagText.trim() !== '' && (
          <View style={styles.create}>
            <Text text={t('tags.tag_modal.create')} />
            <Pressable
              role="button"
              onPress={onCreatePress}
              style={({ pressed }) => [styles.chip, pressed && styles.pressed]}
            >
              <Text emphasis ellipsis text={tagText} />
            </Pressable>
          </View>
        )}
      </View>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={{ paddingBottom: bottom }}>
        <TagList
          input={input}
          categoriesAndTags={categoriesAndTags}
          filter={tagText}
          selectedTagIds={selectedTagIds}
          onTagPress={(tagId) => (selectedTagIds.includes(tagId) ? onRemoveTagPress(tagId) : onAddTagPress(tagId))}
          style={styles.list}
        >
          {!canEditTags && <Text size="caption" type="placeholder" align="center" text={t('tags.edit_restricted')} />}
          {canEditTags && navigateToTagsSettings && (
            <Text size="caption" type="placeholder" align="center">
              {t('tags.edit_in_settings')}{' '}
              <LinkButton
                type="embedded"
                text={t('tags.edit_in_settings_link_text')}
                onPress={navigateToTagsSettings}
              />
            </Text>
          )}
        </TagList>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, width: '100%', backgroundColor: Color.backgroundScreenPrimary },
  top: { gap: Spacing.s04, padding: Spacing.s05 },
  create: { flexDirection: 'row', alignItems: 'center', gap: Spacing.s04 },
  chip: {
    flexShrink: 1,
    justifyContent: 'center',
    minHeight: 44,
    paddingHorizontal: Spacing.s05,
    borderRadius: CornerRadius.pill,
    backgroundColor: Color.backgroundElevated,
  },
  pressed: { opacity: DEPRECATED_Opacity.DEPRECATED_buttonActive },
  list: { gap: Spacing.s06, padding: Spacing.s05, paddingTop: 0, cursor: 'auto' },
});
