export { default } from '../backend/testing/stop';
