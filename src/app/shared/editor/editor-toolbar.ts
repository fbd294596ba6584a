import { pressCount } from '@app/core/layers/press-count';

/** Buttons that belong together; those beyond `shown` fold behind the group's own "more" button. */
export interface ToolbarGroup {
  name: 'moreText' | 'moreParagraph' | 'moreRich' | 'moreMisc';
  buttons: string[];
  shown: number;
}

interface Place {
  /** The window is narrower than an upright tablet: every button is folded away. */
  isNarrow: boolean;
  isNative: boolean;
}

export function toolbarGroups(excluded: readonly string[], { isNarrow, isNative }: Place): ToolbarGroup[] {
  const groups: ToolbarGroup[] = [
    {
      name: 'moreText',
      buttons: ['bold', 'italic', 'underline', 'clearFormatting', 'fontFamily', 'fontSize', 'textColor', 'backgroundColor'],
      shown: 3,
    },
    {
      name: 'moreParagraph',
      buttons: [
        'alignLeft',
        'alignCenter',
        'alignRight',
        'alignJustify',
        'formatOL',
        'formatUL',
        'paragraphFormat',
        'paragraphStyle',
      ],
      shown: 3,
    },
    { name: 'moreRich', buttons: ['insertLink', 'insertTable', isNative ? 'nativeInsertImage' : 'insertImage'], shown: 3 },
    { name: 'moreMisc', buttons: ['html', 'undo', 'redo', ...(isNative ? [] : ['fullscreen'])], shown: 4 },
  ];
  return groups.map(({ name, buttons, shown }) => ({
    name,
    buttons: buttons.filter((button) => !excluded.includes(button)),
    shown: isNarrow ? 0 : shown,
  }));
}

/** The buttons that open something below themselves. */
const OPENERS = ['[data-ref^=more]', ...['forecolor', 'background', 'link', 'table'].map((name) => `[data-ref=${name}]`)].join();

/** The second half of a double press would close it again. */
export function keepOpened(press: MouseEvent): void {
  if (pressCount(press) === 2 && (press.target as Element).closest(OPENERS)) press.stopPropagation();
}

/** A colour, or the size of a table, closes its list at the first touch: the press that follows would go to what lies below. */
export function touchOnlyPicker(touch: TouchEvent): void {
  if ((touch.target as Element).closest('.jodit-popup :is([data-color], [data-index])')) touch.preventDefault();
}
