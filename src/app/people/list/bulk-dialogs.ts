/** The dialogs that ask what to do with the people of a list; each is loaded when it first opens. */
export const bulkDialogs = {
  groups: async () => (await import('../groups/add-remove-to-groups.component')).AddRemoveToGroupsComponent,
  copyOrMove: async () =>
    (await import('../copy-move/add-members-to-ministry-dialog.component')).AddMembersToMinistryDialogComponent,
};
