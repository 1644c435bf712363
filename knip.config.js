/** With `--production`, what only tests and the bench use counts as unused. */
module.exports = ({ production = false }) => ({
  entry: [
    // Started by their path.
    'backend/{bench/screenLane,testing/queryData,testing/serve}.ts',
    'backend/{checkNode,demoReset,dev,database/generateTypes}.{js,ts}!',
    'jest/*.js',
    // No screen uses these.
    'src/{app/navigators/tabTransition,tracking/{seasonalWatchlist,statusChooser}}.ts!',
    'src/social/{discover/memberFigures,feed/postWriters}.ts!',
  ],
  project: ['**/*.{js,ts,tsx}!', '!{e2e,jest,lint}/**!', '!backend/{bench,testing}/**!'],
  ignoreIssues: { 'src/**/database.types.ts': ['exports', 'types'] },
  ignoreUnresolved: ['./jest/.+'],
  ignoreDependencies: ['@supabase/postgres-meta', 'babel-plugin-react-compiler'],
  // A test may need an export that its own module uses.
  ignoreExportsUsedInFile: production,
  exclude: ['duplicates', ...(production ? ['dependencies'] : [])],
});
