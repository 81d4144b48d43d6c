import about from './en/about';
import acc from './en/acc';
import accent from './en/accent';
import accentHint from './en/accentHint';
import account from './en/account';
import act from './en/act';
import activity from './en/activity';
import activityField from './en/activityField';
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
import docTitle from './en/docTitle';
import docType from './en/docType';
import dp from './en/dp';
import drop from './en/drop';
import editorTabs from './en/editorTabs';
import end from './en/end';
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
import leaving from './en/leaving';
import link from './en/link';
import locked from './en/locked';
import loyalty from './en/loyalty';
import loyaltyKind from './en/loyaltyKind';
import nav from './en/nav';
import newCompany from './en/newCompany';
import num from './en/num';
import overtaken from './en/overtaken';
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
import settingAlone from './en/settingAlone';
import settingOption from './en/settingOption';
import settings from './en/settings';
import settingsGroup from './en/settingsGroup';
import settingsGroupDesc from './en/settingsGroupDesc';
import settingsHead from './en/settingsHead';
import src from './en/src';
import stb from './en/stb';
import stk from './en/stk';
import stockAdjust from './en/stockAdjust';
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
  ...about,
  ...acc,
  ...accent,
  ...accentHint,
  ...account,
  ...act,
  ...activity,
  ...activityField,
  ...ai,
  ...aiSettings,
  ...assistant,
  ...auth,
  ...bank,
  ...barcode,
  ...bs,
  ...cash,
  ...cf,
  ...cfType,
  ...charges,
  ...chq,
  ...companies,
  ...dash,
  ...dev,
  ...doc,
  ...docTerms,
  ...docTitle,
  ...docType,
  ...dp,
  ...drop,
  ...editorTabs,
  ...end,
  ...err,
  ...exp,
  ...firm,
  ...firstSync,
  ...general,
  ...godown,
  ...greet,
  ...gstErr,
  ...gstr1,
  ...gstr2,
  ...gstr3b,
  ...gstr9,
  ...gstRate,
  ...gstReg,
  ...gstTax,
  ...helpBank,
  ...helpChq,
  ...helpItem,
  ...helpParty,
  ...helpPrint,
  ...helpSale,
  ...helpXfer,
  ...hint,
  ...hsn,
  ...img,
  ...importTexts,
  ...invite,
  ...itemError,
  ...items,
  ...itx,
  ...lang,
  ...langName,
  ...leaving,
  ...link,
  ...locked,
  ...loyalty,
  ...loyaltyKind,
  ...nav,
  ...newCompany,
  ...num,
  ...overtaken,
  ...palette,
  ...paper,
  ...parties,
  ...party,
  ...partyError,
  ...pay,
  ...paymentTerms,
  ...payPrint,
  ...perm,
  ...permGroup,
  ...platform,
  ...prefix,
  ...prefixes,
  ...prefixHint,
  ...prefixType,
  ...print,
  ...printCol,
  ...printer,
  ...ptx,
  ...purchase,
  ...quit,
  ...record,
  ...rej,
  ...rejectionReason,
  ...report,
  ...reportGroup,
  ...reports,
  ...ret,
  ...role,
  ...roleDesc,
  ...roles,
  ...sac,
  ...sales,
  ...sc,
  ...scan,
  ...setting,
  ...settingAlone,
  ...settingOption,
  ...settings,
  ...settingsGroup,
  ...settingsGroupDesc,
  ...settingsHead,
  ...src,
  ...stb,
  ...stk,
  ...stockAdjust,
  ...sync,
  ...tally,
  ...taxes,
  ...terms,
  ...theme,
  ...themeShort,
  ...thing,
  ...txnf,
  ...upd,
  ...users,
  ...xfer,
  ...xferStock,
} as const;
