// The screens of watch groups, as one script.
export { TogetherScreen } from '@/together/home/TogetherScreen';
export { CreateGroupScreen } from '@/together/setup/CreateGroupScreen';
export { CustomizeGroupScreen } from '@/together/setup/CustomizeGroupScreen';
export { GroupDetailScreen } from '@/together/group/GroupDetailScreen';
export { GroupInviteQrScreen } from '@/together/invites/GroupInviteQrScreen';
export { JoinInviteScreen } from '@/together/invites/JoinInviteScreen';
export { CreatePollScreen } from '@/together/polls/CreatePollScreen';
export { GroupPollScreen } from '@/together/polls/GroupPollScreen';
