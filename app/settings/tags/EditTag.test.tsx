// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest';
import { initRealm, OrganisationDAO, TagCategoryDAO, TagDAO } from '../../database/userDatabase';
import { TagUtil } from '../../edits/tagEdits';
import { showScreen } from '../../onboarding/testing/showScreen';
import { navigateBackPress } from '../../store/pressSignals';
import { getOpenToasts } from '../../ui/toasts';
import { EditTagContainer } from './EditTag';

const goBack = vi.fn();

beforeEach(() => {
  goBack.mockClear();
  initRealm('ann');
  OrganisationDAO().update({ id: 'work', name: 'Work', canUpdate: true });
  // Shared by all workplaces, until one changes them.
  TagCategoryDAO().update({ id: 'purpose', name: 'Purpose' });
  TagDAO().update({ id: 'visit', name: 'Visit', tagCategoryId: 'purpose' });
});

const open = (tagId?: string) =>
  showScreen(<EditTagContainer navigation={{ goBack }} route={{ params: { organisationId: 'work', tagId } }} />);
const getNames = () => TagUtil.getAllCategoriesAndTags('work').flatMap(({ tags }) => tags.map(({ name }) => name));

it('renames the copy of a shared tag on the way back, and takes that back', async () => {
  const { fill, tell } = await open('visit');
  await fill('edit-tag-name-testID', 'Site visit');
  await tell(navigateBackPress() as never);
  expect([getNames(), TagDAO().get('visit')?.name]).toEqual([['Site visit'], 'Visit']);
  expect(goBack).toHaveBeenCalledOnce();
  getOpenToasts()[0]?.data?.onButtonPress?.();
  expect(getNames()).toEqual(['Visit']);
});

it('renames a tag also when a press on the tab closes the screen', async () => {
  const { fill, remove } = await open('visit');
  await fill('edit-tag-name-testID', 'Site visit');
  await remove();
  expect(getNames()).toEqual(['Site visit']);
});

it('makes no tag of what was left half way', async () => {
  const { fill, tell } = await open();
  await fill('edit-tag-name-testID', 'Fair');
  await tell(navigateBackPress() as never);
  expect([goBack.mock.calls.length, getNames()]).toEqual([1, []]);
});
