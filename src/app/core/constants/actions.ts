export const Actions = { Member: { getMemberDashboardUrl: '/MemberDashboard' } };
