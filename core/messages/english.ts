import about from './en/about';
import acc from './en/acc';
import accent from './en/accent';
import accentHint from './en/accentHint';
import act from './en/act';
import activity from './en/activity';
import ai from './en/ai';
import aiSettings from './en/aiSettings';
import assistant from './en/assistant';
import auth from './en/auth';
import bank from './en/bank';
import barcode from './en/barcode';
import bs from './en/bs';
import cash from './en/cash';
import cf from './en/cf';
import cfType from './en/cfType';
import charges from './en/charges';
import chq from './en/chq';
import companies from './en/companies';
import dash from './en/dash';
import dev from './en/dev';
import doc from './en/doc';
import docTerms from './en/docTerms';
import docType from './en/docType';
import dp from './en/dp';
import editorTabs from './en/editorTabs';
import err from './en/err';
import exp from './en/exp';
import firm from './en/firm';
import firstSync from './en/firstSync';
import general from './en/general';
import godown from './en/godown';
import greet from './en/greet';
import gstErr from './en/gstErr';
import gstRate from './en/gstRate';
import gstReg from './en/gstReg';
import gstr1 from './en/gstr1';
import gstr2 from './en/gstr2';
import gstr3b from './en/gstr3b';
import gstr9 from './en/gstr9';
import gstTax from './en/gstTax';
import helpBank from './en/helpBank';
import helpChq from './en/helpChq';
import helpItem from './en/helpItem';
import helpParty from './en/helpParty';
import helpPrint from './en/helpPrint';
import helpSale from './en/helpSale';
import helpXfer from './en/helpXfer';
import hint from './en/hint';
import hsn from './en/hsn';
import img from './en/img';
import importTexts from './en/import';
import invite from './en/invite';
import itemError from './en/itemError';
import items from './en/items';
import itx from './en/itx';
import lang from './en/lang';
import langName from './en/langName';
import link from './en/link';
import loyalty from './en/loyalty';
import loyaltyKind from './en/loyaltyKind';
import nav from './en/nav';
import newCompany from './en/newCompany';
import num from './en/num';
import palette from './en/palette';
import paper from './en/paper';
import parties from './en/parties';
import party from './en/party';
import partyError from './en/partyError';
import pay from './en/pay';
import paymentTerms from './en/paymentTerms';
import payPrint from './en/payPrint';
import perm from './en/perm';
import permGroup from './en/permGroup';
import platform from './en/platform';
import prefix from './en/prefix';
import prefixes from './en/prefixes';
import prefixHint from './en/prefixHint';
import prefixType from './en/prefixType';
import print from './en/print';
import printCol from './en/printCol';
import printer from './en/printer';
import ptx from './en/ptx';
import purchase from './en/purchase';
import quit from './en/quit';
import record from './en/record';
import rej from './en/rej';
import rejectionReason from './en/rejectionReason';
import report from './en/report';
import reportGroup from './en/reportGroup';
import reports from './en/reports';
import ret from './en/ret';
import role from './en/role';
import roleDesc from './en/roleDesc';
import roles from './en/roles';
import sac from './en/sac';
import sales from './en/sales';
import sc from './en/sc';
import scan from './en/scan';
import setting from './en/setting';
import settingOption from './en/settingOption';
import settings from './en/settings';
import settingsGroup from './en/settingsGroup';
import settingsGroupDesc from './en/settingsGroupDesc';
import settingsHead from './en/settingsHead';
import src from './en/src';
import stb from './en/stb';
import stk from './en/stk';
import stockAdjust from './en/stockAdjust';
import supplement from './en/supplement';
import sync from './en/sync';
import tally from './en/tally';
import taxes from './en/taxes';
import terms from './en/terms';
import theme from './en/theme';
import themeShort from './en/themeShort';
import thing from './en/thing';
import txnf from './en/txnf';
import upd from './en/upd';
import users from './en/users';
import xfer from './en/xfer';
import xferStock from './en/xferStock';

export const english = {
  ...general,
  ...err,
  ...sync,
  ...firstSync,
  ...rej,
  ...rejectionReason,
  ...sc,
  ...auth,
  ...companies,
  ...newCompany,
  ...invite,
  ...dash,
  ...greet,
  ...upd,
  ...lang,
  ...theme,
  ...hint,
  ...nav,
  ...editorTabs,
  ...dp,
  ...scan,
  ...quit,
  ...palette,
  ...ptx,
  ...txnf,
  ...hsn,
  ...items,
  ...itemError,
  ...helpItem,
  ...img,
  ...godown,
  ...stockAdjust,
  ...xferStock,
  ...bs,
  ...itx,
  ...parties,
  ...party,
  ...partyError,
  ...helpParty,
  ...loyalty,
  ...loyaltyKind,
  ...bank,
  ...helpBank,
  ...cash,
  ...chq,
  ...helpChq,
  ...xfer,
  ...helpXfer,
  ...acc,
  ...tally,
  ...sales,
  ...purchase,
  ...exp,
  ...helpSale,
  ...doc,
  ...num,
  ...prefix,
  ...prefixes,
  ...prefixType,
  ...prefixHint,
  ...charges,
  ...paymentTerms,
  ...terms,
  ...docTerms,
  ...link,
  ...ret,
  ...src,
  ...stk,
  ...stb,
  ...docType,
  ...pay,
  ...print,
  ...printCol,
  ...payPrint,
  ...helpPrint,
  ...barcode,
  ...printer,
  ...paper,
  ...report,
  ...reports,
  ...reportGroup,
  ...gstr1,
  ...gstr2,
  ...gstr3b,
  ...gstr9,
  ...gstErr,
  ...gstRate,
  ...gstTax,
  ...sac,
  ...importTexts,
  ...setting,
  ...settings,
  ...settingOption,
  ...settingsGroup,
  ...settingsGroupDesc,
  ...settingsHead,
  ...firm,
  ...cf,
  ...cfType,
  ...users,
  ...roles,
  ...role,
  ...roleDesc,
  ...perm,
  ...permGroup,
  ...activity,
  ...act,
  ...thing,
  ...dev,
  ...taxes,
  ...about,
  ...accent,
  ...accentHint,
  ...themeShort,
  ...langName,
  ...gstReg,
  ...platform,
  ...assistant,
  ...aiSettings,
  ...record,
  ...ai,
  ...supplement,
} as const;
