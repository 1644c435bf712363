const { defineConfig } = require('eslint/config');
const expo = require('eslint-config-expo/flat');
const prettier = require('eslint-config-prettier');

const reactCompiler = require('./lint/reactCompiler');

const features = [
  'library',
  'detail',
  'episodes',
  'home',
  'widget',
  'movies',
  'explore',
  'lists',
  'social',
  'together',
  'profile',
  'gamification',
  'goals',
  'notifications',
  'importers',
  'onboarding',
  'taste',
  'admin',
  'diagnostics',
];
const above = {
  platform: ['core', 'i18n', 'ui', 'auth', 'catalog', 'tracking', 'app', ...features],
  core: ['auth', 'catalog', 'tracking', 'app', ...features],
  i18n: ['auth', 'catalog', 'tracking', 'app', ...features],
  ui: ['auth', 'catalog', 'tracking', 'app', ...features],
  catalog: ['auth', 'tracking', 'app', ...features],
  tracking: ['auth', 'app', ...features],
};
const otherFolder = {
  regex: '^\\.\\./',
  message: 'Imports from another folder go through "@/".',
};

/** Reports `.from('watchlist').update(...)` and the other writes. */
const noLibraryWrites = {
  create: (context) => ({
    "MemberExpression[property.name=/^(insert|update|upsert|delete)$/] > CallExpression[callee.property.name='from'][arguments.0.value='watchlist']":
      (node) =>
        context.report({
          node,
          message: 'Write library rows through tracking/libraryWrites or tracking/progressWrites.',
        }),
  }),
};

module.exports = defineConfig([
  expo,
  prettier,
  { ignores: ['dist/', 'data/', 'android/', 'ios/', 'src/core/database.types.ts'] },
  {
    files: ['**/*.{ts,tsx}'],
    settings: {
      'import/resolver': { typescript: { project: './tsconfig.json' } },
      'import/ignore': ['node_modules'],
    },
    rules: {
      'import/no-cycle': 'error',
      'import/order': [
        'error',
        {
          groups: ['builtin', 'external', 'internal', ['parent', 'sibling', 'index']],
          pathGroups: [{ pattern: '{@,@backend}/**', group: 'internal' }],
          pathGroupsExcludedImportTypes: ['builtin'],
          'newlines-between': 'always',
          alphabetize: { order: 'asc', caseInsensitive: true },
        },
      ],
      '@typescript-eslint/no-explicit-any': 'error',
      'no-console': 'off',
    },
  },
  {
    files: ['src/**/*.{ts,tsx}'],
    rules: { 'no-restricted-imports': ['error', { patterns: [otherFolder] }] },
  },
  {
    files: ['src/**/*.{ts,tsx}'],
    ignores: ['src/core/log.ts', 'src/platform/**', '**/*.test.{ts,tsx}'],
    rules: { 'no-console': ['error', { allow: ['error'] }] },
  },
  {
    files: ['src/**/*.{ts,tsx}'],
    ignores: ['**/*.test.{ts,tsx}'],
    plugins: { local: { rules: { 'react-compiler': reactCompiler } } },
    rules: { 'local/react-compiler': 'error' },
  },
  {
    files: ['src/**/*.{ts,tsx}'],
    ignores: ['**/*.test.{ts,tsx}', 'src/tracking/{library,progress}Writes.ts', 'src/detail/**'],
    plugins: { library: { rules: { 'no-direct-writes': noLibraryWrites } } },
    rules: { 'library/no-direct-writes': 'error' },
  },
  // The lower folders know nothing of those that stand on them.
  ...Object.entries(above).map(([folder, others]) => ({
    files: [`src/${folder}/**/*.{ts,tsx}`],
    ignores: ['**/*.test.{ts,tsx}'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            otherFolder,
            { group: others.map((other) => `@/${other}/*`), message: 'A lower folder.' },
          ],
        },
      ],
    },
  })),
]);
