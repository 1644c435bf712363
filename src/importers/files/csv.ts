/** A row's fields by header name. Columns that the file lacks read as undefined. */
export type CsvRow = Record<string, string | undefined>;

/** Splits text into rows of fields. Plain text is copied in runs, which is much faster on Hermes. */
function tokenize(text: string, onRow: (fields: string[]) => void): void {
  let row: string[] = [];
  let field = '';
  let isQuoted = false;
  let runStart = 0;
  for (let index = 0; index < text.length; index += 1) {
    const char = text[index];
    if (char !== '"' && (isQuoted || (char !== ',' && char !== '\n' && char !== '\r'))) continue;
    field += text.slice(runStart, index);
    runStart = index + 1;
    if (char === '"') {
      // Of two quotes, the second begins the next run.
      if (isQuoted && text[index + 1] === '"') index += 1;
      else isQuoted = !isQuoted;
    } else if (char !== '\r') {
      row.push(field);
      field = '';
      if (char === ',') continue;
      onRow(row);
      row = [];
    }
  }
  field += text.slice(runStart);
  if (field || row.length) onRow([...row, field]);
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

/** Parses CSV text with a header line. Never fails: ragged rows are padded, folded or cut. */
export function parseCsv(text: string): CsvRow[] {
  const rows: CsvRow[] = [];
  let toRow: ReturnType<typeof rowReader> | undefined;
  tokenize(text, (fields) => {
    if (!toRow) toRow = rowReader(fields.map((name) => name.trim()));
    else if (fields.some((field) => field.trim())) rows.push(toRow(fields));
  });
  return rows;
}

/** Whether the text's first line contains all these lower-case words. */
export function headerContains(text: string, words: string[]): boolean {
  const line = (text.split('\n', 1)[0] ?? '').toLowerCase();
  return words.every((word) => line.includes(word));
}
