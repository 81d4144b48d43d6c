import * as Archive from 'lucide-react-native/icons/archive';
import * as ArrowDown from 'lucide-react-native/icons/arrow-down';
import * as ArrowLeft from 'lucide-react-native/icons/arrow-left';
import * as ArrowUp from 'lucide-react-native/icons/arrow-up';
import * as Ban from 'lucide-react-native/icons/ban';
import * as Banknote from 'lucide-react-native/icons/banknote';
import * as Barcode from 'lucide-react-native/icons/barcode';
import * as BookOpen from 'lucide-react-native/icons/book-open';
import * as Boxes from 'lucide-react-native/icons/boxes';
import * as BuildingComplex from 'lucide-react-native/icons/building-complex';
import * as Calendar from 'lucide-react-native/icons/calendar';
import * as Camera from 'lucide-react-native/icons/camera';
import * as ChartColumn from 'lucide-react-native/icons/chart-column';
import * as Check from 'lucide-react-native/icons/check';
import * as ChevronDown from 'lucide-react-native/icons/chevron-down';
import * as ChevronLeft from 'lucide-react-native/icons/chevron-left';
import * as ChevronRight from 'lucide-react-native/icons/chevron-right';
import * as ChevronUp from 'lucide-react-native/icons/chevron-up';
import * as CircleDot from 'lucide-react-native/icons/circle-dot';
import * as CirclePlus from 'lucide-react-native/icons/circle-plus';
import * as CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import * as Clock from 'lucide-react-native/icons/clock';
import * as Cloud from 'lucide-react-native/icons/cloud';
import * as CloudOff from 'lucide-react-native/icons/cloud-off';
import * as Command from 'lucide-react-native/icons/command';
import * as Contact from 'lucide-react-native/icons/contact';
import * as Copy from 'lucide-react-native/icons/copy';
import * as CreditCard from 'lucide-react-native/icons/credit-card';
import * as Ellipsis from 'lucide-react-native/icons/ellipsis';
import * as Eye from 'lucide-react-native/icons/eye';
import * as EyeOff from 'lucide-react-native/icons/eye-off';
import * as FileText from 'lucide-react-native/icons/file-text';
import * as Flashlight from 'lucide-react-native/icons/flashlight';
import * as FlashlightOff from 'lucide-react-native/icons/flashlight-off';
import * as Forward from 'lucide-react-native/icons/forward';
import * as Funnel from 'lucide-react-native/icons/funnel';
import * as Gift from 'lucide-react-native/icons/gift';
import * as GitBranch from 'lucide-react-native/icons/git-branch';
import * as GripVertical from 'lucide-react-native/icons/grip-vertical';
import * as House from 'lucide-react-native/icons/house';
import * as Picture from 'lucide-react-native/icons/image';
import * as Inbox from 'lucide-react-native/icons/inbox';
import * as Info from 'lucide-react-native/icons/info';
import * as Keyboard from 'lucide-react-native/icons/keyboard';
import * as Landmark from 'lucide-react-native/icons/landmark';
import * as Languages from 'lucide-react-native/icons/languages';
import * as Layers from 'lucide-react-native/icons/layers';
import * as LinkBroken from 'lucide-react-native/icons/link-broken';
import * as LinkHorizontal from 'lucide-react-native/icons/link-horizontal';
import * as Lock from 'lucide-react-native/icons/lock';
import * as LogOut from 'lucide-react-native/icons/log-out';
import * as Mail from 'lucide-react-native/icons/mail';
import * as MapPin from 'lucide-react-native/icons/map-pin';
import * as Maximize2 from 'lucide-react-native/icons/maximize-2';
import * as Menu from 'lucide-react-native/icons/menu';
import * as Mic from 'lucide-react-native/icons/mic';
import * as Minimize2 from 'lucide-react-native/icons/minimize-2';
import * as Minus from 'lucide-react-native/icons/minus';
import * as Monitor from 'lucide-react-native/icons/monitor';
import * as Moon from 'lucide-react-native/icons/moon';
import * as Package from 'lucide-react-native/icons/package';
import * as Palette from 'lucide-react-native/icons/palette';
import * as Pencil from 'lucide-react-native/icons/pencil';
import * as Percent from 'lucide-react-native/icons/percent';
import * as Phone from 'lucide-react-native/icons/phone';
import * as Plus from 'lucide-react-native/icons/plus';
import * as Printer from 'lucide-react-native/icons/printer';
import * as ReceiptIndianRupee from 'lucide-react-native/icons/receipt-indian-rupee';
import * as RefreshCw from 'lucide-react-native/icons/refresh-cw';
import * as Repeat from 'lucide-react-native/icons/repeat';
import * as RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import * as RotateCcwClock from 'lucide-react-native/icons/rotate-ccw-clock';
import * as Ruler from 'lucide-react-native/icons/ruler';
import * as Save from 'lucide-react-native/icons/save';
import * as Search from 'lucide-react-native/icons/search';
import * as Send from 'lucide-react-native/icons/send';
import * as Settings from 'lucide-react-native/icons/settings';
import * as ShoppingCart from 'lucide-react-native/icons/shopping-cart';
import * as SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import * as Smartphone from 'lucide-react-native/icons/smartphone';
import * as Sparkles from 'lucide-react-native/icons/sparkles';
import * as Star from 'lucide-react-native/icons/star';
import * as Sun from 'lucide-react-native/icons/sun';
import * as Tags from 'lucide-react-native/icons/tags';
import * as Trash from 'lucide-react-native/icons/trash';
import * as TrendingDown from 'lucide-react-native/icons/trending-down';
import * as TrendingUp from 'lucide-react-native/icons/trending-up';
import * as TriangleExclamationPoint from 'lucide-react-native/icons/triangle-exclamation-point';
import * as Truck from 'lucide-react-native/icons/truck';
import * as Undo2 from 'lucide-react-native/icons/undo-2';
import * as Upload from 'lucide-react-native/icons/upload';
import * as User from 'lucide-react-native/icons/user';
import * as Users from 'lucide-react-native/icons/users';
import * as Wallet from 'lucide-react-native/icons/wallet';
import * as Warehouse from 'lucide-react-native/icons/warehouse';
import * as Wrench from 'lucide-react-native/icons/wrench';
import * as X from 'lucide-react-native/icons/x';
import * as Zap from 'lucide-react-native/icons/zap';
import type { IconName } from '@/core/theme/icons';

/** Each icon is imported by itself: importing the whole set would make the app much larger. */
export const glyphs = {
  home: House,
  // The plain receipt icon shows a dollar sign.
  receipt: ReceiptIndianRupee,
  users: Users,
  package: Package,
  wallet: Wallet,
  more: Ellipsis,
  settings: Settings,
  building: BuildingComplex,
  'git-branch': GitBranch,
  warehouse: Warehouse,
  tags: Tags,
  ruler: Ruler,
  wrench: Wrench,
  plus: Plus,
  search: Search,
  filter: Funnel,
  edit: Pencil,
  trash: Trash,
  archive: Archive,
  restore: RotateCcw,
  save: Save,
  check: Check,
  x: X,
  alert: TriangleExclamationPoint,
  info: Info,
  help: CircleQuestionMark,
  sun: Sun,
  moon: Moon,
  monitor: Monitor,
  palette: Palette,
  keyboard: Keyboard,
  'log-out': LogOut,
  refresh: RefreshCw,
  cloud: Cloud,
  'cloud-off': CloudOff,
  upload: Upload,
  printer: Printer,
  barcode: Barcode,
  image: Picture,
  'chevron-right': ChevronRight,
  'chevron-left': ChevronLeft,
  'chevron-down': ChevronDown,
  'arrow-left': ArrowLeft,
  star: Star,
  copy: Copy,
  boxes: Boxes,
  'trending-up': TrendingUp,
  'trending-down': TrendingDown,
  inbox: Inbox,
  languages: Languages,
  command: Command,
  menu: Menu,
  user: User,
  lock: Lock,
  mail: Mail,
  eye: Eye,
  'eye-off': EyeOff,
  layers: Layers,
  'circle-dot': CircleDot,
  minus: Minus,
  'chevron-up': ChevronUp,
  history: RotateCcwClock,
  contact: Contact,
  phone: Phone,
  gift: Gift,
  'map-pin': MapPin,
  'arrow-up': ArrowUp,
  'arrow-down': ArrowDown,
  clock: Clock,
  maximize: Maximize2,
  minimize: Minimize2,
  truck: Truck,
  calendar: Calendar,
  'file-text': FileText,
  ban: Ban,
  percent: Percent,
  banknote: Banknote,
  smartphone: Smartphone,
  landmark: Landmark,
  'credit-card': CreditCard,
  link: LinkHorizontal,
  unlink: LinkBroken,
  'shopping-cart': ShoppingCart,
  zap: Zap,
  grip: GripVertical,
  chart: ChartColumn,
  'book-open': BookOpen,
  repeat: Repeat,
  sliders: SlidersHorizontal,
  share: Forward,
  undo: Undo2,
  'circle-plus': CirclePlus,
  camera: Camera,
  flashlight: Flashlight,
  'flashlight-off': FlashlightOff,
  sparkles: Sparkles,
  send: Send,
  mic: Mic,
} satisfies Record<IconName, unknown>;
