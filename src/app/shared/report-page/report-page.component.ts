import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  contentChildren,
  EventEmitter,
  inject,
  input,
  Output,
  output,
  TemplateRef,
  viewChild,
} from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { ScreenWidth } from '@app/core/constants/limits';
import { breakable } from '@app/core/utilities/breakable';
import { WindowWidth } from '@app/core/window/window-width';
import { LabelValuePairComponent } from '../label-value-pair/label-value-pair.component';
import { ListFilter, ListPage } from '../list-page/list-page';
import { MemberInfoComponent } from '../member-info/member-info.component';
import { PageHeaderComponent } from '../page-header/page-header.component';
import { PersonLinkComponent } from '../person-link/person-link.component';
import { PnDatePipe, PnDateTimePipe } from '../pipes/date.pipes';
import { ExportButtonComponent } from '../table/export-button.component';
import { RowMenuButtonComponent } from '../table/row-menu-button.component';
import { TABLE } from '../table/table';
import { TableComponent } from '../table/table.component';
import { SortDescriptor } from '../table/table-records';
import { ReportCellDirective } from './report-cell.directive';
import { ReportColumn } from './report-column';
import { ReportHeaderDirective } from './report-header.directive';

/**
 * A report: its title, whatever the page puts above the rows (its filter, a summary), and the rows of a `ListPage`
 * as a table or as the phone's cards. It has an export button when somebody listens to `export`.
 */
@Component({
  selector: 'pn-report-page',
  imports: [
    ExportButtonComponent,
    LabelValuePairComponent,
    MatMenuModule,
    MemberInfoComponent,
    NgTemplateOutlet,
    PageHeaderComponent,
    PersonLinkComponent,
    PnDatePipe,
    PnDateTimePipe,
    RowMenuButtonComponent,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './report-page.component.html',
  styles: `
    .lines {
      // A long line is cut, and doesn't widen the table.
      contain: inline-size;
      flex: 1;
      min-width: 0;
    }
    .long {
      display: block;
      width: fit-content;
      max-width: min(100%, 28rem);
      overflow: hidden;
      text-align: start;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    pn-label-value-pair.beside-photo,
    .beside-photo ::ng-deep span.label {
      font-size: var(--text-s);
    }
    pn-member-info {
      vertical-align: middle;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ReportPageComponent<Filter extends ListFilter, Row> {
  /** None for a list inside a dialog. */
  readonly titleKey = input('');
  readonly list = input.required<ListPage<Filter, Row>>();
  readonly columns = input.required<readonly ReportColumn<Row>[]>();
  /** The lines of the phone's card, where they aren't the columns in their order. */
  readonly cardColumns = input<readonly ReportColumn<Row>[]>();
  /** The card's first line keeps its label, too. */
  readonly plainCards = input(false, { transform: booleanAttribute });
  readonly idPropName = input('Id');
  /** The order in which the rows arrive. */
  readonly defaultSort = input<SortDescriptor>();
  readonly allowSelection = input(false, { transform: booleanAttribute });
  readonly insideModal = input(false, { transform: booleanAttribute });
  /** Shows the toolbar on narrow screens too, for buttons that have no place in the header. */
  readonly keepsToolbar = input(false, { transform: booleanAttribute });
  /** For a person without the right to export. */
  readonly hideExport = input(false, { transform: booleanAttribute });
  /** The toolbar stays when there are no rows; with `exportsEmpty` its export button does, too. */
  readonly keepsToolbarWhenEmpty = input(false, { transform: booleanAttribute });
  readonly exportsEmpty = input(false, { transform: booleanAttribute });
  @Output() readonly export = new EventEmitter<Filter>();
  readonly personOpened = output<void>();
  readonly table = viewChild.required<TableComponent<Row>>(TableComponent);

  private readonly windowWidth = inject(WindowWidth).pixels;
  protected readonly isNarrow = computed(() => this.windowWidth() < ScreenWidth.desktopView);
  protected readonly cardLines = computed(() =>
    (this.cardColumns() ?? this.columns()).filter(({ headerKey, wideOnly }) => headerKey && !wideOnly),
  );
  protected readonly menus = computed(() => this.columns().filter(({ headerKey }) => !headerKey));
  private readonly cells = contentChildren(ReportCellDirective);
  private readonly headers = contentChildren(ReportHeaderDirective);

  protected get canExport(): boolean {
    return this.export.observed && !this.hideExport() && (this.exportsEmpty() || !!this.list().dataSource?.Data?.length);
  }

  protected templateOf({ field }: ReportColumn<Row>): TemplateRef<unknown> | undefined {
    return this.cells().find((cell) => cell.pnReportCell() === field)?.template;
  }

  protected headerOf({ field }: ReportColumn<Row>): TemplateRef<unknown> | undefined {
    return this.headers().find((header) => header.pnReportHeader() === field)?.template;
  }

  protected isOnCard({ field, text, skipsEmpty }: ReportColumn<Row>, row: Row): boolean {
    return !skipsEmpty || !!(field in (row as object) ? row[field as keyof Row] : text?.(row));
  }

  protected hasTime({ isDateTime }: ReportColumn<Row>, row: Row): boolean {
    return typeof isDateTime === 'function' ? isDateTime(row) : !!isDateTime;
  }

  protected readonly breakable = breakable;

  protected valueIn({ field, text }: ReportColumn<Row>, row: Row): string {
    return String((text ? text(row) : row[field as keyof Row]) ?? '');
  }

  /** Tells the rows' menus apart. */
  protected nameOf(row: Row): string {
    const column = this.columns().find(({ isDate, isDateTime }) => !isDate && !isDateTime);
    return column ? this.valueIn(column, row) : '';
  }
}
