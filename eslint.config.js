const { defineConfig } = require('eslint/config');
const expo = require('eslint-config-expo/flat');
const prettier = require('eslint-config-prettier');

const importCycles = require('./lint/importCycles');
const keyCounts = require('./lint/keyCounts');

/** The folders of src/, lowest first: each may import from those before it. */
const folders = [
  'platform',
  ['core', 'i18n', 'ui'],
  'catalog',
  'tracking',
  'feedback',
  'playback',
  'auth',
  // Other areas build parts of these into their screens.
  'notifications',
  'taste',
  'goals',
  'gamification',
  'lists',
  'playlists',
  'episodes',
  'widget',
  // Explore and people.
  'explore',
  'social',
  'together',
  'profile',
  // The library, and a title's page.
  'library',
  'movies',
  'detail',
  'home',
  // Setting up and looking after the app.
  'importers',
  'onboarding',
  'admin',
  'diagnostics',
  'app',
];
const otherFolder = {
  regex: '^\\.\\./',
  message: 'Imports from another folder go through "@/".',
};
const noBackend = { group: ['@backend/**'], message: 'Only tests run the embedded backend.' };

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

/** Reports `void supabase.from(...)...`, which satisfies `no-floating-promises`. */
const noVoidQueries = {
  create: ({ report, sourceCode }) => ({
    "UnaryExpression[operator='void']"(node) {
      const type = sourceCode.parserServices.getTypeAtLocation(node.argument);
      if (type.getProperty('throwOnError'))
        report({ node, message: 'A query is only sent once it is awaited.' });
    },
  }),
};

const noLookbehind = {
  selector: 'Literal[regex.pattern=/\\(\\?<[=!]/]',
  message: 'With a lookbehind, Safari before 16.4 would not even start the app.',
};

const notInHermes = "Hermes, the phone's JavaScript engine, lacks this.";
const iteratorHelpers = 'map|filter|flatMap|reduce|forEach|some|every|find|take|drop|toArray';
/** Jest and browsers have all of these, so no test would fail. */
const phoneRules = {
  'no-restricted-properties': [
    'error',
    { property: 'toSorted', message: notInHermes },
    { property: 'localeCompare', message: 'Slow in Hermes: use core/values/compareTexts.' },
    ...['Object.groupBy', 'Map.groupBy', 'Array.fromAsync', 'Promise.withResolvers'].map((name) => {
      const [object, property] = name.split('.');
      return { object, property, message: notInHermes };
    }),
    // platform/webCrypto supplies this one.
    { object: 'crypto', allowProperties: ['getRandomValues'], message: notInHermes },
    {
      object: 'Intl',
      allowProperties: ['Collator', 'DateTimeFormat', 'NumberFormat'],
      message: notInHermes,
    },
  ],
  'no-restricted-syntax': [
    'error',
    ...[
      'Literal[regex.flags=/v/]',
      'Literal[value=/^fa.*-ca-/]',
      "NewExpression[callee.name='RegExp'][arguments.1.value=/v/]",
      `MemberExpression[property.name=/^(${iteratorHelpers})$/] > CallExpression.object[callee.property.name=/^(keys|values|entries|matchAll)$/][callee.object.name!='Object']`,
    ].map((selector) => ({ selector, message: notInHermes })),
    noLookbehind,
  ],
  'no-restricted-globals': [
    'error',
    { name: 'Iterator', message: notInHermes },
    ...`window document navigator location history localStorage sessionStorage indexedDB matchMedia
      getComputedStyle addEventListener removeEventListener DOMParser HTMLElement Image
      IntersectionObserver MutationObserver ResizeObserver alert confirm prompt`
      .split(/\s+/)
      .map((name) => ({ name, message: 'Only a browser has this: use a twin in platform/.' })),
  ],
};

module.exports = defineConfig([
  expo,
  prettier,
  { ignores: ['dist/', 'data/', 'android/', 'ios/'] },
  {
    files: ['**/*.{ts,tsx}'],
    settings: {
      'import/resolver': { typescript: { project: './tsconfig.json' } },
      'import/ignore': ['node_modules'],
    },
    languageOptions: { parserOptions: { projectService: true } },
    plugins: {
      local: {
        rules: {
          'no-import-cycles': importCycles,
          'no-key-counts': keyCounts,
          'no-library-writes': noLibraryWrites,
          'no-void-queries': noVoidQueries,
        },
      },
    },
    rules: {
      'local/no-import-cycles': 'error',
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
      // The compiler checks these too, and faster.
      'import/export': 'off',
      'import/namespace': 'off',
      'import/no-unresolved': 'off',
      '@typescript-eslint/no-redeclare': 'off',
      '@typescript-eslint/no-explicit-any': 'error',
      // A Supabase query is a thenable, and only sent once it is awaited.
      '@typescript-eslint/no-floating-promises': ['error', { checkThenables: true }],
      'local/no-void-queries': 'error',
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
    // The React Compiler silently leaves a function unoptimised for these, and for a disabled rule.
    rules: {
      'react-hooks/invariant': 'error',
      'react-hooks/syntax': 'error',
      'react-hooks/todo': 'error',
      'no-warning-comments': [
        'error',
        { terms: ['eslint-disable react-hooks', 'eslint-disable-next-line react-hooks'] },
      ],
    },
  },
  {
    files: ['src/**/*.{ts,tsx}'],
    ignores: ['**/*.test.{ts,tsx}', 'src/tracking/{library,progress}Writes.ts'],
    rules: { 'local/no-library-writes': 'error' },
  },
  {
    files: ['src/**/*.{ts,tsx}'],
    ignores: ['**/*.test.{ts,tsx}', 'src/catalog/episodeKeys.ts'],
    rules: { 'local/no-key-counts': 'error' },
  },
  {
    files: ['src/**/*.{ts,tsx}'],
    ignores: ['src/{ui,platform}/**', '**/*.test.{ts,tsx}'],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          name: 'react-native',
          importNames: ['Text', 'ActivityIndicator'],
          message: 'Use Text and Spinner from ui/.',
        },
      ],
    },
  },
  {
    files: ['src/**/*.web.{ts,tsx}'],
    rules: { 'no-restricted-syntax': ['error', noLookbehind] },
  },
  {
    files: ['src/**/*.{ts,tsx}', 'index.ts'],
    ignores: ['**/*.web.{ts,tsx}', '**/*.test.{ts,tsx}'],
    rules: phoneRules,
  },
  // Replaces the same rule above, so it repeats `otherFolder`.
  ...folders.map((folder, index) => {
    const usable = folders.slice(0, index + 1).flat();
    const higherFolder = {
      regex: `^@/(?!(${usable.join('|')})/)`,
      message: 'Imports point down, in the order of the folders in eslint.config.js.',
    };
    return {
      files: [folder].flat().map((name) => `src/${name}/**/*.{ts,tsx}`),
      ignores: ['**/*.test.{ts,tsx}'],
      rules: {
        'no-restricted-imports': ['error', { patterns: [otherFolder, higherFolder, noBackend] }],
      },
    };
  }),
]);
