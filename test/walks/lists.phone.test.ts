import { walkThroughLists } from './listsSteps';

walkThroughLists();
