import { inSlices } from './inSlices';

/** A row's fields by header name. Columns that the file lacks read as undefined. */
export type CsvRow = Record<string, string | undefined>;

/** The rows after these would exhaust a phone's memory; ten years of history have a twentieth of them. */
const MAX_ROWS = 1_000_000;

/** The fields of the row that begins at `start`, and where the next one begins. */
function readQuotedRow(text: string, start: number): { fields: string[]; end: number } {
  const fields: string[] = [];
  let field = '';
  let isQuoted = false;
  let runStart = start;
  let index = start;
  for (; index < text.length; index += 1) {
    const char = text[index];
    if (char !== '"' && (isQuoted || (char !== ',' && char !== '\n' && char !== '\r'))) continue;
    field += text.slice(runStart, index);
    runStart = index + 1;
    if (char === '"') {
      // Of two quotes, the second begins the next run.
      if (isQuoted && text[index + 1] === '"') index += 1;
      else isQuoted = !isQuoted;
    } else if (char === ',') {
      fields.push(field);
      field = '';
    } else if (char === '\n') break;
  }
  return { fields: [...fields, field + text.slice(runStart, index)], end: index + 1 };
}

/** Splits text into rows of fields. Rows without quotes are split whole, which is much faster on Hermes. */
function* readRows(text: string): Generator<string[]> {
  for (let start = 0; start < text.length;) {
    const lineEnd = text.indexOf('\n', start);
    const line = text.slice(start, lineEnd < 0 ? text.length : lineEnd);
    if (line.includes('"')) {
      const { fields, end } = readQuotedRow(text, start);
      yield fields;
      start = end;
    } else {
      yield line.replaceAll('\r', '').split(',');
      start += line.length + 1;
    }
  }
}

function rowReader(header: string[]): (fields: string[]) => CsvRow {
  const description = header.findIndex((name) => name.toLowerCase() === 'description');
  return (fields) => {
    const surplus = fields.length - header.length;
    // Some exports leave the commas in a description unquoted.
    if (surplus > 0 && description >= 0) {
      fields[description] += `,${fields.splice(description + 1, surplus).join(',')}`;
    }
    const row: CsvRow = {};
    header.forEach((name, column) => (row[name] = fields[column] ?? ''));
    return row;
  };
}

/**
 * Parses CSV text with a header line. Ragged rows are padded, folded or cut. Rejects only a file with too
 * many rows.
 */
export async function parseCsv(text: string): Promise<CsvRow[]> {
  const rows: CsvRow[] = [];
  let toRow: ReturnType<typeof rowReader> | undefined;
  await inSlices(readRows(text), (fields) => {
    if (!toRow) toRow = rowReader(fields.map((name) => name.trim()));
    else if (fields.some((field) => field.trim())) rows.push(toRow(fields));
    if (rows.length > MAX_ROWS) throw new Error('file is too large');
  });
  return rows;
}

/** Whether the text's first line contains all these lower-case words. */
export function headerContains(text: string, words: string[]): boolean {
  const line = (text.split('\n', 1)[0] ?? '').toLowerCase();
  return words.every((word) => line.includes(word));
}
