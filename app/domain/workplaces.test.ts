import { beforeEach, expect, it } from 'vitest';
import { ChangeDAO, initRealm, OrganisationDAO, resetRealm } from '../database/userDatabase';
import { keyValueStorage } from '../foundation/keyValueStorage';
import { http } from '../platform/http';
import { replaceService } from '../platform/service';
import { backfillOrganisationCanEdit, isOrganisationActive } from './workplaces';

beforeEach(async () => {
  await keyValueStorage.initialize();
  initRealm('anna');
  OrganisationDAO().updateAll([
    { id: 'old', name: 'Old', archivedAt: new Date(0) },
    { id: 'gone', name: 'Gone', deletedAt: new Date(0) },
    { id: 'work', name: 'Work' },
    { id: 'club', name: 'Club', canUpdate: false },
  ]);
});

it('counts neither archived nor deleted workplaces as active', () => {
  expect(['old', 'gone', 'work', 'club', 'unknown', undefined].filter(isOrganisationActive)).toEqual(['work', 'club']);
  resetRealm();
  expect(isOrganisationActive('work')).toBe(false);
});

it('asks whether the user may edit their workplaces until the server has answered for every one', async () => {
  const answers: Record<string, () => Response> = {
    work: () => Response.json({ data: { organisation: { id: 'work', permissions: ['READ', 'UPDATE'] } } }),
    old: () => new Response('', { status: 503 }),
  };
  let asked: string[] = [];
  replaceService(http, {
    fetch: async (_, request) => {
      const { organisationId } = JSON.parse(String(request?.body)).variables;
      asked.push(organisationId);
      return answers[organisationId]?.() ?? expect.unreachable();
    },
  });
  const backfill = async () => {
    asked = [];
    await backfillOrganisationCanEdit();
    return asked;
  };

  expect(await backfill()).toEqual(['old', 'work']);
  expect(OrganisationDAO().get('work')?.canUpdate).toBe(true);
  expect(OrganisationDAO().get('old')?.canUpdate).toBeNull();

  answers.old = () => Response.json({ data: { organisation: { id: 'old', permissions: ['READ'] } } });
  expect(await backfill()).toEqual(['old']);
  expect(OrganisationDAO().get('old')?.canUpdate).toBe(false);

  OrganisationDAO().update({ id: 'new', name: 'New' });
  expect(await backfill()).toEqual([]);
  expect(ChangeDAO().getAll()).toHaveLength(0);
});
