import { version } from '@supabase/supabase-js/package.json';

import { imports } from '../../supabase/functions/deno.json';

test('deployed functions get the client version that they are tested with', () => {
  expect(imports['@supabase/supabase-js']).toBe(`npm:@supabase/supabase-js@${version}`);
});
