import about from './hi/about';
import acc from './hi/acc';
import accent from './hi/accent';
import accentHint from './hi/accentHint';
import act from './hi/act';
import activity from './hi/activity';
import auth from './hi/auth';
import bank from './hi/bank';
import cash from './hi/cash';
import cf from './hi/cf';
import cfType from './hi/cfType';
import charges from './hi/charges';
import chq from './hi/chq';
import companies from './hi/companies';
import dash from './hi/dash';
import doc from './hi/doc';
import docTerms from './hi/docTerms';
import docType from './hi/docType';
import editorTabs from './hi/editorTabs';
import err from './hi/err';
import exp from './hi/exp';
import firm from './hi/firm';
import firstSync from './hi/firstSync';
import general from './hi/general';
import godown from './hi/godown';
import greet from './hi/greet';
import gstErr from './hi/gstErr';
import gstRate from './hi/gstRate';
import gstReg from './hi/gstReg';
import gstr1 from './hi/gstr1';
import gstr2 from './hi/gstr2';
import gstr3b from './hi/gstr3b';
import gstr9 from './hi/gstr9';
import gstTax from './hi/gstTax';
import helpBank from './hi/helpBank';
import helpChq from './hi/helpChq';
import helpItem from './hi/helpItem';
import helpParty from './hi/helpParty';
import helpPrint from './hi/helpPrint';
import helpSale from './hi/helpSale';
import helpXfer from './hi/helpXfer';
import hint from './hi/hint';
import hsn from './hi/hsn';
import img from './hi/img';
import invite from './hi/invite';
import itemError from './hi/itemError';
import items from './hi/items';
import lang from './hi/lang';
import langName from './hi/langName';
import link from './hi/link';
import loyalty from './hi/loyalty';
import loyaltyKind from './hi/loyaltyKind';
import nav from './hi/nav';
import newCompany from './hi/newCompany';
import palette from './hi/palette';
import paper from './hi/paper';
import parties from './hi/parties';
import party from './hi/party';
import partyError from './hi/partyError';
import pay from './hi/pay';
import paymentTerms from './hi/paymentTerms';
import payPrint from './hi/payPrint';
import perm from './hi/perm';
import permGroup from './hi/permGroup';
import platform from './hi/platform';
import prefix from './hi/prefix';
import prefixes from './hi/prefixes';
import print from './hi/print';
import printCol from './hi/printCol';
import printer from './hi/printer';
import ptx from './hi/ptx';
import purchase from './hi/purchase';
import quit from './hi/quit';
import rej from './hi/rej';
import rejectionReason from './hi/rejectionReason';
import report from './hi/report';
import reportGroup from './hi/reportGroup';
import reports from './hi/reports';
import ret from './hi/ret';
import role from './hi/role';
import roleDesc from './hi/roleDesc';
import roles from './hi/roles';
import sales from './hi/sales';
import sc from './hi/sc';
import setting from './hi/setting';
import settingOption from './hi/settingOption';
import settings from './hi/settings';
import settingsGroup from './hi/settingsGroup';
import settingsGroupDesc from './hi/settingsGroupDesc';
import settingsHead from './hi/settingsHead';
import src from './hi/src';
import stb from './hi/stb';
import stk from './hi/stk';
import stockAdjust from './hi/stockAdjust';
import supplement from './hi/supplement';
import sync from './hi/sync';
import tally from './hi/tally';
import terms from './hi/terms';
import theme from './hi/theme';
import themeShort from './hi/themeShort';
import thing from './hi/thing';
import txnf from './hi/txnf';
import upd from './hi/upd';
import users from './hi/users';
import xfer from './hi/xfer';
import xferStock from './hi/xferStock';

export const hindi = {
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
  ...prefix,
  ...prefixes,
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
  ...about,
  ...accent,
  ...accentHint,
  ...themeShort,
  ...langName,
  ...gstReg,
  ...platform,
  ...supplement,
};
