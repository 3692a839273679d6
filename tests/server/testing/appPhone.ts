import { closeDatabases } from '../../../app/database/openDatabases';
import { getConfig } from '../../../app/foundation/config';
import { keyValueStorage } from '../../../app/foundation/keyValueStorage';
import { type ApplicationStore, applicationStore } from '../../../app/launch/applicationStore';
import { keyValueStore } from '../../../app/platform/keyValueStore';
import { resetProcessState } from '../../../app/platform/processState';
import { replaceService } from '../../../app/platform/service';
import { sqlite } from '../../../app/platform/sqlite';
import { createNodeSqlite } from '../../../app/platform/sqliteNode';
import { createMemoryKeyValueStore } from '../../../app/platform/testing/memoryKeyValueStore';
import { installTestPhone } from '../../../app/platform/testing/testPhone';
import type { TestServer } from '../../../server/testing/testServer';

/** A phone with files of its own. The app runs on one at a time, since a test is one process. */
export class AppPhone {
  private readonly files = createNodeSqlite();
  private readonly values = createMemoryKeyValueStore();

  constructor(private readonly server: TestServer) {}

  /** The app begins anew with what lies on this phone; wherever it ran before, its process is gone. */
  async start(): Promise<ApplicationStore> {
    closeDatabases();
    resetProcessState();
    installTestPhone();
    replaceService(sqlite, this.files);
    replaceService(keyValueStore, this.values);
    getConfig().SERVER_URLS.splice(0, 1, `${this.server.address}/`);
    await keyValueStorage.initialize();
    return applicationStore();
  }
}
