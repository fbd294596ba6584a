import angular from 'angular-eslint';
import importSort from 'eslint-plugin-simple-import-sort';
import tseslint from 'typescript-eslint';
import house from './tools/lint-rules.mjs';

export default tseslint.config(
  { ignores: ['dist', 'dist-*', 'generated', 'node_modules', '.angular', 'public', 'test-results'] },
  {
    files: ['**/*.ts'],
    extends: [...tseslint.configs.recommended, ...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    plugins: { house, 'import-sort': importSort },
    rules: {
      // One block: packages, then the program's own folders, then the neighbours.
      'import-sort/imports': ['error', { groups: [['^\\u0000', '^node:', '^@?\\w', '^@app/', '^\\.']] }],
      'house/own-folder': 'error',
      'house/no-screen-in-index': 'error',
      'house/state-change-detection': 'error',
      '@typescript-eslint/no-explicit-any': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      '@typescript-eslint/no-empty-function': 'off',
      '@angular-eslint/prefer-inject': 'off',
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/directive-selector': 'off',
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/no-input-rename': 'off',
      '@angular-eslint/no-output-native': 'off',
      '@angular-eslint/no-output-on-prefix': 'off',
      '@angular-eslint/prefer-on-push-component-change-detection': 'off',
    },
  },
  {
    files: ['service/**/*.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector:
            "NewExpression[callee.name='Date'][arguments.length=0], CallExpression[callee.object.name='Date'][callee.property.name='now']",
          message: "The time comes from the service's clock: call.now, call.today or store.clock.now.",
        },
      ],
    },
  },
  {
    // A feature names its records; only the general pieces of core and shared take anything.
    files: ['src/app/*/**/*.ts'],
    ignores: ['src/app/core/**', 'src/app/shared/**'],
    rules: { '@typescript-eslint/no-explicit-any': 'error' },
  },
  {
    // Whoever doesn't wait for a promise says so with `void`. The rule has to know types, which takes time: the program only.
    files: ['src/app/**/*.ts', 'service/**/*.ts'],
    ignores: ['**/*.test.ts', 'src/app/core/testing/**'],
    languageOptions: {
      parserOptions: { project: ['./tsconfig.app.json', './tsconfig.service.json'], tsconfigRootDir: import.meta.dirname },
    },
    rules: { '@typescript-eslint/no-floating-promises': 'error' },
  },
  {
    files: ['**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
    plugins: { house },
    rules: {
      'house/template-class': 'error',
      'house/stored-text': 'error',
      '@angular-eslint/template/prefer-control-flow': 'error',
      'no-restricted-syntax': [
        'error',
        {
          selector: 'DeferredBlock:not([triggers.when])',
          message: 'Say `@defer (when has…())` with `isLoaded`: otherwise a file that is lost once never comes.',
        },
      ],
      '@angular-eslint/template/eqeqeq': ['error', { allowNullOrUndefined: true }],
    },
  },
);
