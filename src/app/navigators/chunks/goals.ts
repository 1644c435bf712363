// The screens of weekly goals, as one script.
export { GoalHomeScreen } from '@/goals/home/GoalHomeScreen';
export { CreateGoalTypeScreen } from '@/goals/wizard/CreateGoalTypeScreen';
export { ConfigureGoalScreen } from '@/goals/wizard/ConfigureGoalScreen';
export { GoalCreateSettingsScreen } from '@/goals/wizard/GoalCreateSettingsScreen';
export { AddGoalProgressScreen } from '@/goals/AddGoalProgressScreen';
export { GoalHistoryScreen } from '@/goals/history/GoalHistoryScreen';
export { GoalStatsScreen } from '@/goals/history/GoalStatsScreen';
