import type { Page } from './show';

type Load = () => Promise<{ default: Page }>;

/** Every shared component by its exported name. A new one gets a line and its file in the same commit. */
export const pages = {
  BottomSheet: () => import('./pages/BottomSheet'),
  Breadcrumb: () => import('./pages/Breadcrumb'),
  BudgetHeader: () => import('./pages/BudgetHeader'),
  Button: () => import('./pages/Button'),
  Card: () => import('./pages/Card'),
  CheckBox: () => import('./pages/CheckBox'),
  ConfirmBox: () => import('./pages/ConfirmBox'),
  Counter: () => import('./pages/Counter'),
  CounterCircle: () => import('./pages/CounterCircle'),
  CustomTextInput: () => import('./pages/CustomTextInput'),
  Dialog: () => import('./pages/Dialog'),
  Header: () => import('./pages/Header'),
  FormFrame: () => import('./pages/FormFrame'),
  HtmlText: () => import('./pages/HtmlText'),
  IconButton: () => import('./pages/IconButton'),
  KeyboardBottomView: () => import('./pages/KeyboardBottomView'),
  Loader: () => import('./pages/Loader'),
  MainHeader: () => import('./pages/MainHeader'),
  MaterialTouchable: () => import('./pages/MaterialTouchable'),
  NameForm: () => import('./pages/NameForm'),
  Overlay: () => import('./pages/Overlay'),
  PopUpMenu: () => import('./pages/PopUpMenu'),
  TabBudgetHeader: () => import('./pages/TabBudgetHeader'),
  TabHeader: () => import('./pages/TabHeader'),
  TabInput: () => import('./pages/TabInput'),
  TabletFrame: () => import('./pages/TabletFrame'),
  TextField: () => import('./pages/TextField'),
  ToastMessage: () => import('./pages/ToastMessage'),
  useConfirm: () => import('./pages/useConfirm'),
  rows: () => import('./pages/rows'),
} satisfies Record<string, Load>;

export const pageOf = (name: string): Load | undefined =>
  new Map<string, Load>(Object.entries(pages)).get(name);
