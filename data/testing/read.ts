export { readQuery as read } from '../store/readQuery';
