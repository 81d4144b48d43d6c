import AlertTriangle from 'lucide-react-native/icons/alert-triangle';
import Archive from 'lucide-react-native/icons/archive';
import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import Ban from 'lucide-react-native/icons/ban';
import Banknote from 'lucide-react-native/icons/banknote';
import Barcode from 'lucide-react-native/icons/barcode';
import BookOpen from 'lucide-react-native/icons/book-open';
import Boxes from 'lucide-react-native/icons/boxes';
import Building2 from 'lucide-react-native/icons/building-2';
import Calendar from 'lucide-react-native/icons/calendar';
import Camera from 'lucide-react-native/icons/camera';
import ChartColumn from 'lucide-react-native/icons/chart-column';
import Check from 'lucide-react-native/icons/check';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import CircleDot from 'lucide-react-native/icons/circle-dot';
import CirclePlus from 'lucide-react-native/icons/circle-plus';
import Clock from 'lucide-react-native/icons/clock';
import Cloud from 'lucide-react-native/icons/cloud';
import CloudOff from 'lucide-react-native/icons/cloud-off';
import Command from 'lucide-react-native/icons/command';
import Contact from 'lucide-react-native/icons/contact';
import Copy from 'lucide-react-native/icons/copy';
import CreditCard from 'lucide-react-native/icons/credit-card';
import Ellipsis from 'lucide-react-native/icons/ellipsis';
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import FileText from 'lucide-react-native/icons/file-text';
import Filter from 'lucide-react-native/icons/filter';
import Flashlight from 'lucide-react-native/icons/flashlight';
import FlashlightOff from 'lucide-react-native/icons/flashlight-off';
import Forward from 'lucide-react-native/icons/forward';
import Gift from 'lucide-react-native/icons/gift';
import GitBranch from 'lucide-react-native/icons/git-branch';
import GripVertical from 'lucide-react-native/icons/grip-vertical';
import HelpCircle from 'lucide-react-native/icons/help-circle';
import History from 'lucide-react-native/icons/history';
import Home from 'lucide-react-native/icons/home';
import Picture from 'lucide-react-native/icons/image';
import Inbox from 'lucide-react-native/icons/inbox';
import Info from 'lucide-react-native/icons/info';
import Keyboard from 'lucide-react-native/icons/keyboard';
import Landmark from 'lucide-react-native/icons/landmark';
import Languages from 'lucide-react-native/icons/languages';
import Layers from 'lucide-react-native/icons/layers';
import Link2 from 'lucide-react-native/icons/link-2';
import Lock from 'lucide-react-native/icons/lock';
import LogOut from 'lucide-react-native/icons/log-out';
import Mail from 'lucide-react-native/icons/mail';
import MapPin from 'lucide-react-native/icons/map-pin';
import Maximize2 from 'lucide-react-native/icons/maximize-2';
import Menu from 'lucide-react-native/icons/menu';
import Mic from 'lucide-react-native/icons/mic';
import Minimize2 from 'lucide-react-native/icons/minimize-2';
import Minus from 'lucide-react-native/icons/minus';
import Monitor from 'lucide-react-native/icons/monitor';
import Moon from 'lucide-react-native/icons/moon';
import Package from 'lucide-react-native/icons/package';
import Palette from 'lucide-react-native/icons/palette';
import Pencil from 'lucide-react-native/icons/pencil';
import Percent from 'lucide-react-native/icons/percent';
import Phone from 'lucide-react-native/icons/phone';
import Plus from 'lucide-react-native/icons/plus';
import Printer from 'lucide-react-native/icons/printer';
import Receipt from 'lucide-react-native/icons/receipt';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import Repeat from 'lucide-react-native/icons/repeat';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import Ruler from 'lucide-react-native/icons/ruler';
import Save from 'lucide-react-native/icons/save';
import Search from 'lucide-react-native/icons/search';
import Send from 'lucide-react-native/icons/send';
import Settings from 'lucide-react-native/icons/settings';
import ShoppingCart from 'lucide-react-native/icons/shopping-cart';
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import Smartphone from 'lucide-react-native/icons/smartphone';
import Sparkles from 'lucide-react-native/icons/sparkles';
import Star from 'lucide-react-native/icons/star';
import Sun from 'lucide-react-native/icons/sun';
import Tags from 'lucide-react-native/icons/tags';
import Trash2 from 'lucide-react-native/icons/trash-2';
import TrendingDown from 'lucide-react-native/icons/trending-down';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import Truck from 'lucide-react-native/icons/truck';
import Undo2 from 'lucide-react-native/icons/undo-2';
import Unlink from 'lucide-react-native/icons/unlink';
import Upload from 'lucide-react-native/icons/upload';
import User from 'lucide-react-native/icons/user';
import Users from 'lucide-react-native/icons/users';
import Wallet from 'lucide-react-native/icons/wallet';
import Warehouse from 'lucide-react-native/icons/warehouse';
import Wrench from 'lucide-react-native/icons/wrench';
import X from 'lucide-react-native/icons/x';
import Zap from 'lucide-react-native/icons/zap';
import type { ComponentType } from 'react';
import type { IconName } from '@/core/icons';

interface GlyphProps {
  readonly size: number;
  readonly color: string;
  readonly strokeWidth: number;
}

/** Each glyph is imported singly: the whole set would more than double the app. */
export const glyphs: Record<IconName, ComponentType<GlyphProps>> = {
  home: Home,
  receipt: Receipt,
  users: Users,
  package: Package,
  wallet: Wallet,
  more: Ellipsis,
  settings: Settings,
  building: Building2,
  'git-branch': GitBranch,
  warehouse: Warehouse,
  tags: Tags,
  ruler: Ruler,
  wrench: Wrench,
  plus: Plus,
  search: Search,
  filter: Filter,
  edit: Pencil,
  trash: Trash2,
  archive: Archive,
  restore: RotateCcw,
  save: Save,
  check: Check,
  x: X,
  alert: AlertTriangle,
  info: Info,
  help: HelpCircle,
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
  history: History,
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
  link: Link2,
  unlink: Unlink,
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
};
