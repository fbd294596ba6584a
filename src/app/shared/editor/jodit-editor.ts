import { Dom } from 'jodit/esm/core/dom/index.js';
import { Table } from 'jodit/esm/modules/table/table.js';
import { makeCollection } from 'jodit/esm/modules/toolbar/factory.js';
import { ColorPickerWidget } from 'jodit/esm/modules/widget/index.js';
import type { ButtonsOption, IControlType, IJodit } from 'jodit/esm/types/index';
import { createGuid } from '@app/core/base/values';
import { sanitizeHtml } from '../html/sanitize-html';
import type { ToolbarGroup } from './editor-toolbar';
import { Jodit } from './jodit';
import { MISSING_LANGUAGES } from './missing-languages';
import { pastedHtml } from './pasted-html';
import { wholeAddress } from './whole-address';
import { wholePlaceholders } from './whole-placeholders';

export type { IJodit };

export interface EditorSettings {
  groups: ToolbarGroup[];
  /** In pixels. */
  height: number;
  placeholder: string;
  /** What a screen reader calls the text. */
  label: string;
  language: string;
  textOf(key: string, values?: Record<string, string>): string;
  isRtl: boolean;
  /** Popups open inside it. */
  popupRoot: HTMLElement;
  insertPicture(): void;
}

type Control = IControlType<IJodit>;

/** The library's own controls by the names that screens use. */
const CONTROLS: Readonly<Record<string, string>> = {
  clearFormatting: 'eraser',
  fontFamily: 'font',
  fontSize: 'fontsize',
  alignLeft: 'left',
  alignCenter: 'center',
  alignRight: 'right',
  alignJustify: 'justify',
  formatOL: 'ol',
  formatUL: 'ul',
  paragraphFormat: 'paragraph',
  insertLink: 'link',
  insertTable: 'table',
  html: 'source',
  fullscreen: 'fullsize',
};

/** The library's names of languages that it calls differently. */
const LANGUAGES: Readonly<Record<string, string>> = { pt: 'pt_br', zh: 'zh_cn' };

/** Words of the toolbar that the library has in no language, with the keys of their texts. */
const OWN_WORDS: Readonly<Record<string, string>> = {
  more: 'textEditor.more',
  Style: 'textEditor.style',
  Gray: 'textEditor.gray',
  Bordered: 'textEditor.bordered',
  Spaced: 'textEditor.spaced',
  Uppercase: 'textEditor.uppercase',
  'Table size': 'textEditor.tableSize',
};

/** For a group that shows nothing but its "more" button. */
const FOLDED_ICONS: Readonly<Record<ToolbarGroup['name'], string>> = {
  moreText: 'font',
  moreParagraph: 'paragraph',
  moreRich: 'plus',
  moreMisc: 'dots',
};

/** What lies behind the "more" button of a group, in the library's words. */
const FOLDED_WORDS: Readonly<Record<ToolbarGroup['name'], string>> = {
  moreText: 'Text',
  moreParagraph: 'Paragraph',
  moreRich: 'Insert',
  moreMisc: 'Edit',
};

/** Written into the text itself, so that mails and other programs show them too. */
const PARAGRAPH_STYLES: Readonly<Record<string, Partial<CSSStyleDeclaration>>> = {
  Gray: { color: '#5a646e' },
  Bordered: { borderTop: '1px solid #8a939c', borderBottom: '1px solid #8a939c', padding: '10px 0' },
  Spaced: { letterSpacing: '1px' },
  Uppercase: { textTransform: 'uppercase' },
};

const colorControl = (command: 'forecolor' | 'background', icon: string, tooltip: string): Control => ({
  name: command,
  icon,
  tooltip,
  popup: (editor, _current, close) =>
    ColorPickerWidget(
      editor,
      (color) => {
        editor.execCommand(command, false, color);
        close();
      },
      '',
    ),
});

const paragraphStyle: Control = {
  name: 'paragraphStyle',
  icon: 'pencil',
  tooltip: 'Style',
  list: Object.keys(PARAGRAPH_STYLES),
  childExec: (editor, _current, { control }) => {
    const style = PARAGRAPH_STYLES[control.args?.[0] as string];
    if (!style) return;
    editor.s.eachSelection((node) => {
      const block = (node instanceof Element ? node : node.parentElement)?.closest<HTMLElement>(
        'p,h1,h2,h3,h4,blockquote,pre,li,td,th,div',
      );
      if (block && block !== editor.editor && editor.editor.contains(block)) toggleStyle(block, style);
    });
    editor.synchronizeValues();
  },
};

function toggleStyle(block: HTMLElement, style: Partial<CSSStyleDeclaration>): void {
  const isOn = Object.keys(style).every((rule) => block.style[rule as 'color']);
  for (const [rule, value] of Object.entries(style)) block.style[rule as 'color'] = isOn ? '' : (value as string);
  if (!block.getAttribute('style')) block.removeAttribute('style');
}

/** "Flyer.pdf" is none, and stays when it becomes a link. */
const isWebAddress = (text = '') => /^(https?:\/\/|www\.)\S+$/i.test(text.trim());

/** Turns the text area into an editor. */
export function createEditor(area: HTMLTextAreaElement, settings: EditorSettings): IJodit {
  const insertPicture: Control = {
    name: 'insertPicture',
    icon: 'image',
    tooltip: 'Insert Image',
    exec: () => settings.insertPicture(),
  };
  const ownControls: Readonly<Record<string, Control>> = {
    textColor: colorControl('forecolor', 'brush', 'Text'),
    backgroundColor: colorControl('background', 'palette', 'Background'),
    paragraphStyle,
    insertImage: insertPicture,
    nativeInsertImage: insertPicture,
  };
  const controlOf = (name: string) => ownControls[name] ?? CONTROLS[name] ?? name;
  const language = LANGUAGES[settings.language] ?? settings.language;
  const ownWords = Object.fromEntries(Object.entries(OWN_WORDS).map(([word, key]) => [word, settings.textOf(key)]));
  /** Until a key that isn't meant for it. */
  let pressed: HTMLElement | undefined;
  /** Where the cursor was before a pressed picture was marked to be copied. */
  let cursor: Range | undefined;

  const editor = Jodit.make(area, {
    buttons: settings.groups.flatMap(({ name, buttons, shown }, at) => {
      const controls = buttons.map(controlOf);
      const folded = controls.slice(shown);
      const border = name === 'moreMisc' ? ['---'] : at ? ['|'] : [];
      return [
        ...border,
        ...controls.slice(0, shown),
        ...(folded.length ? [moreControl(name, shown ? 'dots' : FOLDED_ICONS[name], folded, settings)] : []),
      ];
    }),
    height: settings.height,
    placeholder: settings.placeholder,
    showPlaceholder: !!settings.placeholder,
    language,
    i18n: { [language]: { ...MISSING_LANGUAGES[language], ...ownWords } },
    direction: settings.isRtl ? 'rtl' : 'ltr',
    // The component tells of changes itself.
    triggerChangeEvent: false,
    // The library's types would unfold every member of an element.
    popupRoot: settings.popupRoot as never,
    toolbarAdaptive: false,
    toolbarSticky: false,
    allowTabNavigation: true,
    tabIndex: 0,
    statusbar: false,
    globalFullSize: false,
    hidePoweredByJodit: true,
    imageDefaultWidth: 200,
    // A step is a second of typing, and holds the whole text with its pictures.
    history: { maxHistoryLength: 200 },
    // The room around its words is the editor's own: in a mail and on paper they would touch.
    createAttributes: { table: { cellpadding: '6', style: 'border-collapse: collapse; width: 100%' } },
    // Pictures are the caller's, wherever they come from.
    enableDragAndDropFileToEditor: false,
    askBeforePasteHTML: false,
    link: { modeClassName: undefined, noFollowCheckbox: false, processVideoLink: false },
    // The library's own would come from another company's server.
    sourceEditor: 'area',
    beautifyHTML: false,
    cleanHTML: {
      sanitizer: sanitizeHtml,
      // Only what a person changes may change the text.
      denyTags: false,
      removeEmptyElements: false,
      fillEmptyParagraph: false,
      replaceNBSP: false,
      safeLinksTarget: false,
      sandboxIframesInContent: false,
      convertUnsafeEmbeds: false,
      collapseEmptyValueToEmptyString: true,
    },
    events: {
      keydown: ({ key, code, shiftKey, ctrlKey, metaKey }: KeyboardEvent) => {
        // By its place on the keyboard: in other scripts, the key types another letter.
        const shortcut = ctrlKey || metaKey ? code : '';
        const isMeant = shortcut === 'KeyC' || shortcut === 'KeyX' || key === 'Delete' || key === 'Backspace';
        const before = isMeant ? selectFramed(editor, pressed) : undefined;
        cursor = shortcut === 'KeyC' ? before : undefined;
        if (!isMeant && !['Control', 'Meta', 'Shift'].includes(key)) pressed = undefined;
        return key === 'Tab' ? goToNextCell(editor, shiftKey) : undefined;
      },
      // Below a table that ends the text, the browser puts the cursor above it.
      click: ({ target, clientY }: MouseEvent) => {
        pressed = target as HTMLElement;
        const { editor: text, s } = editor;
        const table = text.lastElementChild;
        if (target === text && table?.matches('table') && clientY > table.getBoundingClientRect().bottom && s.isCollapsed())
          s.sel?.collapse(text, text.childNodes.length);
      },
      // Checked without the table around them, the cells of a new one would be lost where it is inserted outside a paragraph.
      safeHTML: (node: Node) => {
        if (node.nodeName === 'TABLE') editor.e.stopPropagation('safeHTML');
      },
      beforePasteInsert: (html: unknown) => (typeof html === 'string' ? pastedHtml(html) : undefined),
      // For its HTML view, the library marks the cursor's place with formats of its own, and removes these with what they hold.
      afterGetValueFromEditor: (text: { value: string }, reader?: string) => {
        if (!reader) text.value = wholePlaceholders(text.value);
      },
      // The form opens by a press without the cursor: an address would be typed over the words that it is for.
      afterLinkOpenPopup: (form: HTMLElement) => {
        const [address, words] = ['url', 'content'].map((name) => form.querySelector<HTMLInputElement>(`[name=${name}]`)!);
        // Their labels are plain text to the library: the address would be heard as "http://".
        for (const box of [address, words]) {
          const label = box.closest('.jodit-ui-input')!.querySelector('.jodit-ui-input__label')!;
          label.id = createGuid();
          box.setAttribute('aria-labelledby', label.id);
        }
        address.focus();
        // The box shows only the end of an old one, behind which another would be pasted.
        address.select();
        // A letter that shows the address itself would go on showing the old one.
        let shown = words.value;
        if (isWebAddress(shown))
          address.addEventListener('input', () => words.value === shown && (words.value = shown = address.value));
        insertWhenLeft(address, editor);
      },
      // For the same reason: over other words, it becomes their link.
      beforePaste: ({ clipboardData }: ClipboardEvent) => {
        const [pasted, marked] = [clipboardData?.getData('text/plain'), editor.s.sel?.toString()];
        if (isWebAddress(pasted) && isWebAddress(marked)) editor.execCommand('Delete');
      },
      afterCopy: () => {
        const { s } = editor;
        // What is typed next would replace a copied picture.
        if (cursor) {
          s.selectRange(cursor);
          cursor = undefined;
          return;
        }
        // Cut words can leave a line without height: what is typed next would go into another one.
        const { startContainer: place, startOffset } = s.range;
        const line = Dom.closest(place.childNodes[startOffset] ?? place, Dom.isBlock, editor.editor);
        if (!line || line.offsetHeight || !s.isCollapsed()) return;
        line.append(document.createElement('br'));
        s.sel?.collapse(line, 0);
      },
      // Marked words over which an address is pasted become its link. What is typed next would replace them, or belong to it.
      afterPaste: ({ clipboardData }: ClipboardEvent) => {
        const { s } = editor;
        if (s.isCollapsed() || !clipboardData?.getData('text/plain')) return;
        s.sel?.collapseToEnd();
        const made = Dom.closest(s.range.endContainer, 'a', editor.editor);
        if (made) s.setCursorAfter(made);
      },
      applyLink: ({ s }: IJodit, made: HTMLElement) => {
        made.setAttribute('href', wholeAddress(made.getAttribute('href') ?? ''));
        // Words that became a link would stay selected, and be replaced by what is typed next. A pasted link isn't in the text yet.
        if (made.isConnected) s.setCursorAfter(made);
      },
      // A picture's link is typed into a form of its own, which leaves the address as it is.
      change: () => {
        for (const link of editor.editor.querySelectorAll('a[href]:has(> img)')) {
          const typed = link.getAttribute('href')!;
          if (wholeAddress(typed) !== typed) link.setAttribute('href', wholeAddress(typed));
        }
      },
    },
  });
  nameEditor(editor, settings.label);
  readTextOnce(editor);
  return editor;
}

/** For each key the library writes out the whole text again and again: with ten photos in it, nobody could go on typing. */
function readTextOnce({ e, editor }: IJodit): void {
  let html: string | undefined;
  const changes = new MutationObserver(() => (html = undefined));
  changes.observe(editor, { subtree: true, childList: true, characterData: true, attributes: true });
  e.on('beforeGetNativeEditorValue', () => {
    if (changes.takeRecords().length) html = undefined;
    return (html ??= editor.innerHTML);
  });
}

/**
 * A pressed picture has a frame, but the cursor stays where it was: the key would take a letter, or marked words, from there.
 * Gives that place.
 */
function selectFramed({ s, editor, container }: IJodit, pressed?: HTMLElement): Range | undefined {
  if (!pressed?.matches('img') || !editor.contains(pressed) || !container.querySelector('.jodit-resizer')) return undefined;
  const before = s.range.cloneRange();
  s.select(pressed);
  return before;
}

/**
 * Whoever fills a table presses Tab after each word: the next ones would land on the buttons behind the letter, "Send" among them.
 * Behind the last row another begins, unless that one is empty: the keyboard needs a way out.
 */
function goToNextCell(editor: IJodit, isBack: boolean): false | void {
  const cell = Dom.closest(editor.s.range.startContainer, Dom.isCell, editor.editor);
  if (!cell) return;
  const [row, table] = [cell.closest('tr')!, cell.closest('table')!];
  const find = () => (isBack ? Dom.prev : Dom.next)(cell, Dom.isCell, table);
  // A letter from a mail program may stand in a single cell, or in a frame without lines, as a whole.
  if (!isBack && !find() && row.cells.length > 1 && table.border !== '0' && !Dom.isEmpty(row))
    editor.getInstance<Table>(Table).appendRow(table, row, true);
  const next = find();
  if (!next) return;
  editor.s.setCursorIn(next);
  // The library would go on there, and make the last entry of a list a part of the one above it.
  editor.e.stopPropagation('keydown');
  return false;
}

/** Whoever has typed a link's address and presses "Send", or writes on, wouldn't notice that the letter goes without it. */
function insertWhenLeft(address: HTMLInputElement, editor: IJodit): void {
  const before = address.value;
  const hear = ({ target }: Event): void => {
    const isOpen = address.isConnected;
    if (isOpen && (address.value === before || address.closest('.jodit-popup')!.contains(target as Node))) return;
    document.removeEventListener('pointerdown', hear, true);
    if (!isOpen) return;
    address.form!.requestSubmit();
    // The library would tell of it a moment later.
    editor.setEditorValue();
  };
  document.addEventListener('pointerdown', hear, true);
}

/** The name is an element of its own: the library hangs an `aria-label` under the text as a tooltip. */
function nameEditor({ container, editor }: IJodit, label: string): void {
  const name = Object.assign(container.ownerDocument.createElement('span'), {
    id: createGuid(),
    hidden: true,
    textContent: label,
  });
  container.append(name);
  // A browser that translates the page would also translate what is written, and that would be saved.
  Object.assign(editor, { role: 'textbox', ariaMultiLine: 'true', translate: false });
  editor.setAttribute('aria-labelledby', name.id);
}

/** Opens a small toolbar with the buttons that have no room in the large one. */
function moreControl(
  name: ToolbarGroup['name'],
  icon: string,
  controls: (string | Control)[],
  { textOf }: EditorSettings,
): Control {
  return {
    name,
    icon,
    tooltip: (editor) => textOf('common.labelled', { label: editor.i18n('more'), value: editor.i18n(FOLDED_WORDS[name]) }),
    popup: (editor) => {
      const toolbar = makeCollection(editor);
      toolbar.build(controls as ButtonsOption);
      return toolbar;
    },
  };
}
