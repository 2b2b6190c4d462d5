/*
 * Builds the lint configuration as one ordered list: the recommended TypeScript and Vue sets, the
 * project's own rules, the formatting rules, and last the limits on imports between folders. Order
 * counts, because a later entry replaces an earlier setting of the same rule for the files both
 * match. The limits come from `closed`, which turns a set of folders and forbidden import patterns
 * into one entry.
 */
import stylistic from '@stylistic/eslint-plugin'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

/**
 * Folder names below `src/pages`. Each gets an entry that forbids imports from the other eleven,
 * so code in `plus` may not import a path containing `/bms-task/`. A new area has to be added
 * here, or it is neither limited itself nor closed to the others.
 */
const areas = [
  'main-platform', 'plus', 'bms-performance', 'bms-project', 'bms-task', 'bms-train', 'bms-quality',
  'bms-construction', 'iot-energy', 'iot-facility', 'iot-mechatronicssd', 'ko-middle',
]

/** Who may not import what: each layer knows only those below it. */
const closed = (files, group, message) => ({
  files,
  rules: { 'no-restricted-imports': ['error', { patterns: [{ group, message }] }] },
})
/**
 * The second pattern also catches relative paths, such as `../pages/plus/list`.
 */
const pages = ['@/pages/**', '**/pages/**']
/**
 * Forbidden to the layers below components and hooks. Those two are closed only to pages, so they
 * may import each other.
 */
const shared = ['@/components/**', '@/hooks/**']

/**
 * An entry with nothing but `ignores` takes those folders out of linting altogether; beside other
 * keys it would narrow only its own entry. The class rule reports any `fs-` name whose ending is
 * not a listed size: `fs-28` passes, `fs-30` fails.
 */
export default ts.config(
  { ignores: ['dist', 'node_modules', 'phone/**', 'public', 'tools'] },
  ts.configs.recommended,
  vue.configs['flat/essential'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    linterOptions: { reportUnusedDisableDirectives: 'error' },
    rules: {
      'no-undef': 'off',
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
      // Writing has the sizes 24, 28, 32, 36 and 44; an icon that stands alone takes `icon-*`.
      'vue/no-restricted-class': ['error', '/^fs-(?!(24|28|32|36|44)$)/'],
      'vue/no-restricted-syntax': ['error', {
        selector: 'VElement:not([rawName="van-icon"]) > VStartTag > VAttribute[key.argument.name="style"] '
          + 'Property[key.name="color"]:not([value.type="Literal"]):not(:has(CallExpression[callee.name="legible"]))',
        message: 'A colour that comes from data may be too pale to read: `legible()` sees to it.',
      }],
      'no-restricted-syntax': ['error', {
        selector: 'CallExpression[callee.name="useLoad"] > :function.arguments:first-child AssignmentExpression'
          + '[left.property.name="value"]',
        message: 'A late answer would assign, too: let it follow from the loaded value, or assign in `after`.',
      }],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      '@typescript-eslint/no-unused-expressions': ['error', { allowShortCircuit: true, allowTernary: true }],
    },
  },
  {
    plugins: { '@stylistic': stylistic },
    rules: {
      '@stylistic/indent': [
        'error',
        2,
        {
          ignoredNodes: ['ConditionalExpression *', 'LogicalExpression *', 'TSTypeAliasDeclaration *', 'TSUnionType *'],
          SwitchCase: 1,
          offsetTernaryExpressions: true,
        },
      ],
      '@stylistic/semi': ['error', 'never'],
      '@stylistic/quotes': ['error', 'single', { avoidEscape: true }],
      '@stylistic/comma-dangle': ['error', 'only-multiline'],
      '@stylistic/arrow-parens': ['error', 'as-needed'],
      '@stylistic/max-len': ['error', { code: 120, ignoreUrls: true, ignoreTemplateLiterals: true }],
      '@stylistic/no-trailing-spaces': 'error',
      '@stylistic/eol-last': 'error',
    },
  },
  closed(
    ['src/runtime/**'],
    [...pages, ...shared, '@/api/**', '@/catalogue/**', '@/utils', '@/utils/**'],
    'The runtime stands below everything else.',
  ),
  closed(['src/utils/**'], [...pages, ...shared, '@/api/**', '@/catalogue/**'], 'Utilities know only the runtime.'),
  closed(['src/catalogue/**'], [...pages, ...shared, '@/api/**'], 'What is known of the trade asks no server.'),
  closed(['src/api/**'], [...pages, ...shared], 'Requests know no screens.'),
  closed(['src/components/**', 'src/hooks/**'], pages, 'Shared blocks know no pages.'),
  ...areas.map(area => closed(
    [`src/pages/**/${area}/**`],
    areas.filter(other => other !== area).map(other => `**/${other}/**`),
    'What two areas use belongs to components, hooks, catalogue or utils.',
  )),
)
