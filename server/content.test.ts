import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { runTestServer } from './testing/testServer';

const server = runTestServer();

async function ask(query: string) {
  const answer = await fetch(`${server.address}/jv-services/graphql`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ query }),
  });
  const { data, errors } = await answer.json();
  expect(errors).toBeUndefined();
  return data;
}

test('a feature is on until the rollout says otherwise, and an unknown one is off', async () => {
  const query =
    'query FeatureFlips { featureFlips(features: ["trip_tagging","toString"]) { featureName isEnabled variant } }';
  const getStates = async () => (await ask(query)).featureFlips.map((flip: { isEnabled: boolean }) => flip.isEnabled);
  expect(await getStates()).toEqual([true, false]);
  writeFileSync(join(server.folder, 'data/rollout.json'), '{"features":{"trip_tagging":false}}');
  expect(await getStates()).toEqual([false, false]);
});

test('an experiment reaches its share of the phones, and each phone keeps its variant', async () => {
  const getVariants = () =>
    Promise.all(
      Array.from({ length: 200 }, async (_, phone) => {
        const { experiments } = await ask(`{ experiments(keys: ["welcome"], visitorId: "${phone}") { variant } }`);
        return experiments[0].variant;
      }),
    );
  expect(new Set(await getVariants())).toEqual(new Set(['control']));
  writeFileSync(join(server.folder, 'data/rollout.json'), '{"experiments":{"welcome":{"new":30}}}');
  const variants = await getVariants();
  expect(await getVariants()).toEqual(variants);
  const share = variants.filter((variant) => variant === 'new').length / variants.length;
  expect(share).toBeGreaterThan(0.2);
  expect(share).toBeLessThan(0.4);
});

test('platforms tell their latest version, and the default tags come with their groups', async () => {
  const data = await ask(`{
    appPlatforms { name currentVersion { launchedAt version } }
    tagCategoriesDefault { edges { node {
      id name organisationId createdAt updatedAt tags { edges { node { id name createdAt updatedAt tagCategoryId } } }
    } } }
  }`);
  expect(data.appPlatforms.map((platform: { name: string }) => platform.name)).toEqual(['android', 'ios']);
  expect(data.appPlatforms[0].currentVersion.version).toBeGreaterThan(40_000);
  const [category] = data.tagCategoriesDefault.edges;
  expect(category.node.tags.edges[0].node.tagCategoryId).toBe(category.node.id);
});
