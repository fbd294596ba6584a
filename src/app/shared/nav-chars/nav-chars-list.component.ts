import { ChangeDetectionStrategy, Component, EventEmitter, Input, OnChanges, Output, SimpleChanges } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { ScreenWidth } from '@app/core/constants/limits';
import { KeyValue } from '@app/core/data/key-value';

/** An initial in upper case and its character code. */
type Letter = KeyValue<string, number>;
type NamedRecord = Record<string, any> & { AsciiCode?: number };

export interface NavCharsSelection<T = any> {
  data: T[];
  /** A person chose; else the records or the window changed. */
  buttonClicked: boolean;
}

const ALL: Letter[] = [new KeyValue('', -1)];

/** A bar of initials that narrows a list to the records that begin with one; on narrow screens two initials share a button. */
@Component({
  selector: 'pn-nav-char-list',
  imports: [TranslatePipe],
  templateUrl: './nav-chars-list.component.html',
  styleUrl: './nav-chars-list.component.scss',
  host: { '(window:resize)': 'resize()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NavCharsListComponent extends BaseComponent implements OnChanges {
  /** The field whose first character counts. */
  @Input({ required: true }) columnFilterName!: string;
  @Input() dataSource?: NamedRecord[] | null;
  @Output() readonly selectionChange = new EventEmitter<NavCharsSelection>();
  model = this.initModel();

  initModel() {
    return { activeAsciiList: ALL, isMobile: isNarrow(), dataSource: [] as NamedRecord[], navList: [] as Letter[][] };
  }

  get isAll(): boolean {
    return this.model.activeAsciiList === ALL;
  }

  ngOnChanges(changes: SimpleChanges): void {
    if (changes['dataSource']) this.show(this.dataSource);
  }

  resize(): void {
    this.model.isMobile = isNarrow();
    if (this.dataSource) this.show(this.model.dataSource);
  }

  refresh(): void {
    this.choose(ALL, false);
  }

  click(letters: Letter[]): void {
    if (!this.isActive(letters)) this.choose(letters, true);
  }

  chooseAll(): void {
    this.choose(ALL, true);
  }

  isActive(letters: Letter[]): boolean {
    return letters[0].Value === this.model.activeAsciiList[0].Value;
  }

  getLengthOfDataSourceBySelectedChar(list: NamedRecord[]): number {
    return this.recordsOf(this.model.activeAsciiList, list).length;
  }

  private show(records?: NamedRecord[] | null): void {
    if (!records) return;
    this.model.dataSource = records;
    this.model.navList = this.buttonsFor(records);
    const stays = this.recordsOf(this.model.activeAsciiList, records).length > 0;
    // A turned tablet has other buttons.
    const marked = this.model.navList.find((letters) => this.isActive(letters));
    this.choose((stays && marked) || ALL, false);
  }

  private choose(letters: Letter[], buttonClicked: boolean): void {
    this.model.activeAsciiList = letters;
    this.selectionChange.emit({ data: this.recordsOf(letters, this.model.dataSource), buttonClicked });
  }

  private recordsOf(letters: Letter[], list: NamedRecord[]): NamedRecord[] {
    if (letters === ALL) return list;
    const buttons = list === this.model.dataSource ? this.model.navList : this.buttonsFor(list);
    const isOffered = buttons.some((button) =>
      button.every(({ Value }, place) => Value === (letters[place] ?? button[place]).Value),
    );
    return isOffered ? list.filter(({ AsciiCode }) => letters.some(({ Value }) => Value === AsciiCode)) : [];
  }

  /** Marks each record with the code of its initial, and gives the initials that occur, as many to a button as the window needs. */
  private buttonsFor(records: NamedRecord[]): Letter[][] {
    // Thousands of records pass here with each letter of a search, so a first character is looked at only once.
    const codes = new Map<number, number>();
    const field = this.columnFilterName;
    let before: number | undefined;
    let code: number | undefined;
    for (const record of records) {
      const first = `${record[field] ?? ''}`.charCodeAt(0);
      if (first !== before) {
        if (first && !codes.has(first)) codes.set(first, String.fromCharCode(first).toUpperCase().charCodeAt(0));
        code = codes.get(first);
        before = first;
      }
      record.AsciiCode = code;
    }
    const sorted = [...new Set(codes.values())]
      .sort((a, b) => a - b)
      .map((code) => new KeyValue(String.fromCharCode(code), code));
    return this.convertlistToMatrix(sorted, this.model.isMobile ? 2 : 1);
  }
}

function isNarrow(): boolean {
  return window.innerWidth < ScreenWidth.tabletView;
}
