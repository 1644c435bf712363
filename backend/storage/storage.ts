import { randomUUID } from 'node:crypto';
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { mimeType } from './mimeType.ts';
import { asCaller, type Caller, type Database } from '../database/database.ts';
import { decodePath } from '../server/decodePath.ts';
import { HttpError } from '../server/httpError.ts';

type Upload = { bytes: Buffer; type: string; cacheControl: string };

const OBJECT = /^\/object\/(public\/)?([\w-]+)\/(.+)$/;

/** Stores uploads: a row under the bucket's policies, and the bytes in the folder. */
export function createStorage(database: Database, folder: string) {
  async function write(request: Request, caller: Caller, bucket: string, name: string) {
    const upload = await readUpload(request);
    await checkBucket(bucket, upload);
    // The file gets a generated name, which rules out path traversal.
    const file = randomUUID();
    const metadata = { file, mimetype: upload.type, cacheControl: upload.cacheControl };
    const values = [bucket, name, { ...metadata, size: upload.bytes.length }];
    const replaces = request.headers.get('x-upsert') === 'true';

    await asCaller(database, caller, async (sql) => {
      const inserted = await sql.query(
        `insert into storage.objects (bucket_id, name, metadata, owner)
         values ($1, $2, $3, auth.uid()) on conflict do nothing`,
        values,
      );
      if (!inserted.affectedRows && !replaces) {
        throw new HttpError(409, 'Duplicate', 'The resource already exists');
      }
      if (!inserted.affectedRows) {
        const updated = await sql.query(
          `update storage.objects set metadata = $3, updated_at = now()
           where bucket_id = $1 and name = $2`,
          values,
        );
        if (!updated.affectedRows) throw accessDenied();
      }
      await mkdir(folder, { recursive: true });
      await writeFile(path.join(folder, file), upload.bytes);
    }).catch((error) => {
      throw error.code === '42501' ? accessDenied() : error;
    });
    return Response.json({ Id: file, Key: `${bucket}/${name}` });
  }

  async function checkBucket(bucket: string, { bytes, type }: Upload): Promise<void> {
    const { rows } = await database.query<{ size: number | null; types: string[] | null }>(
      `select file_size_limit as size, allowed_mime_types as types from storage.buckets where id = $1`,
      [bucket],
    );
    if (!rows[0]) throw new HttpError(404, 'Bucket not found', 'Bucket not found');
    const { size, types } = rows[0];
    if (size !== null && bytes.length > size) {
      const message = 'The object exceeded the maximum allowed size';
      throw new HttpError(413, 'Payload too large', message);
    }
    if (types && !types.includes(type)) {
      throw new HttpError(415, 'invalid_mime_type', `mime type ${type} is not supported`);
    }
  }

  async function read(bucket: string, name: string): Promise<Response> {
    const { rows } = await database.query<{ file: string; cacheControl: string | null }>(
      `select metadata ->> 'file' as file, metadata ->> 'cacheControl' as "cacheControl"
       from storage.objects join storage.buckets on buckets.id = bucket_id
       where public and bucket_id = $1 and objects.name = $2`,
      [bucket, name],
    );
    if (!rows[0]) throw new HttpError(404, 'not_found', 'Object not found');
    const bytes = await readFile(path.join(folder, rows[0].file));
    return new Response(bytes, {
      headers: {
        'content-type': mimeType(bytes),
        'cache-control': rows[0].cacheControl ?? 'no-cache',
        // An SVG may contain scripts, which must not run on the app's origin.
        'content-security-policy': "sandbox; default-src 'none'; style-src 'unsafe-inline'",
        'x-content-type-options': 'nosniff',
      },
    });
  }

  return {
    /** Handles a request; the path is relative to /storage/v1. */
    async handle(request: Request, address: string, identify: () => Caller): Promise<Response> {
      const [, isPublic, bucket = '', encoded = ''] = OBJECT.exec(address) ?? [];
      const name = decodePath(encoded);
      if (isPublic && ['GET', 'HEAD'].includes(request.method)) return read(bucket, name);
      if (!isPublic && bucket && ['POST', 'PUT'].includes(request.method)) {
        return write(request, identify(), bucket, name);
      }
      const message = `${request.method} ${address} is not supported`;
      throw new HttpError(404, 'not_found', message);
    },
  };
}

function accessDenied(): HttpError {
  return new HttpError(403, 'Unauthorized', 'new row violates row-level security policy');
}

/** The body is the raw file, or a form whose file field has no name. */
async function readUpload(request: Request): Promise<Upload> {
  const type = request.headers.get('content-type') ?? 'application/octet-stream';
  if (!type.startsWith('multipart/form-data')) {
    const cacheControl = request.headers.get('cache-control') ?? 'max-age=3600';
    return { bytes: Buffer.from(await request.arrayBuffer()), type, cacheControl };
  }
  const form = (await request.formData().catch(() => [])) as Iterable<[string, string | File]>;
  const fields = new Map(form);
  const file = fields.get('');
  if (!(file instanceof File))
    throw new HttpError(400, 'invalid_request', 'The form holds no file');
  return {
    bytes: Buffer.from(await file.arrayBuffer()),
    type: file.type,
    cacheControl: `max-age=${fields.get('cacheControl') ?? 3600}`,
  };
}
