import { http } from '../http';
import { replaceService } from '../service';

/** Each GraphQL request gets these data, or fails while there are none. Gives the documents that were sent. */
export function answerQueries(getData: () => object | undefined): string[] {
  const documents: string[] = [];
  replaceService(http, {
    fetch: async (_, request) => {
      documents.push(JSON.parse(String(request?.body)).query);
      const data = getData();
      return data ? Response.json({ data }) : new Response('', { status: 503 });
    },
  });
  return documents;
}
