import './overlay-settings';
import { MatDialog } from '@angular/material/dialog';
import { loadedDialogs } from './loaded-dialogs';

/* Each area that has dialogs imports this file, and one that has only menus and lists `overlay-settings`. */
loadedDialogs.kit = MatDialog;
