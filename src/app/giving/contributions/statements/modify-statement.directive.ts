import { Directive, inject } from '@angular/core';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ModifyStatementComponent } from './modify-statement.component';

@Directive({ selector: '[pnModifyStatement]', host: { '(click)': 'open()' } })
export class ModifyStatementDirective {
  private readonly dialogs = inject(DialogUtilityService);

  protected open(): void {
    this.dialogs.openDialog(ModifyStatementComponent, null, 'lg', '', true);
  }
}
