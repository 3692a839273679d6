import { fileSystem } from './fileSystem';
import { http } from './http';
import { defineService } from './service';

export interface CloudStorage {
  /** Signs in anonymously, anew each time, and puts a file of the phone into the bucket under `storagePath`. */
  upload(bucketUrl: string, storagePath: string, localPath: string): Promise<void>;
}

export const cloudStorage = defineService<CloudStorage>(() => ({
  async upload(bucketUrl, storagePath, localPath) {
    const signedIn = await request(`${bucketUrl}/sign-in`, { method: 'POST' });
    const { token } = (await signedIn.json()) as { token: string };
    const path = storagePath.split('/').map(encodeURIComponent).join('/');
    await request(`${bucketUrl}/${path}`, {
      method: 'PUT',
      headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'text/plain; charset=utf-8' },
      body: await fileSystem().readText(localPath),
    });
  },
}));

async function request(url: string, init: RequestInit): Promise<Response> {
  const response = await http().fetch(url, init);
  if (!response.ok) {
    throw new Error(`The cloud storage answered ${response.status}`);
  }
  return response;
}
