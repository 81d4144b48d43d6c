import about from './hi/about';
import acc from './hi/acc';
import accent from './hi/accent';
import accentHint from './hi/accentHint';
import account from './hi/account';
import act from './hi/act';
import activity from './hi/activity';
import activityField from './hi/activityField';
import ai from './hi/ai';
import aiSettings from './hi/aiSettings';
import assistant from './hi/assistant';
import auth from './hi/auth';
import bank from './hi/bank';
import barcode from './hi/barcode';
import bs from './hi/bs';
import cash from './hi/cash';
import cf from './hi/cf';
import cfType from './hi/cfType';
import charges from './hi/charges';
import chq from './hi/chq';
import companies from './hi/companies';
import dash from './hi/dash';
import dev from './hi/dev';
import doc from './hi/doc';
import docTerms from './hi/docTerms';
import docTitle from './hi/docTitle';
import docType from './hi/docType';
import dp from './hi/dp';
import drop from './hi/drop';
import editorTabs from './hi/editorTabs';
import end from './hi/end';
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
import importTexts from './hi/import';
import invite from './hi/invite';
import itemError from './hi/itemError';
import items from './hi/items';
import itx from './hi/itx';
import lang from './hi/lang';
import langName from './hi/langName';
import leaving from './hi/leaving';
import link from './hi/link';
import locked from './hi/locked';
import loyalty from './hi/loyalty';
import loyaltyKind from './hi/loyaltyKind';
import nav from './hi/nav';
import newCompany from './hi/newCompany';
import num from './hi/num';
import overtaken from './hi/overtaken';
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
import prefixHint from './hi/prefixHint';
import prefixType from './hi/prefixType';
import print from './hi/print';
import printCol from './hi/printCol';
import printer from './hi/printer';
import ptx from './hi/ptx';
import purchase from './hi/purchase';
import quit from './hi/quit';
import record from './hi/record';
import rej from './hi/rej';
import rejectionReason from './hi/rejectionReason';
import report from './hi/report';
import reportGroup from './hi/reportGroup';
import reports from './hi/reports';
import ret from './hi/ret';
import role from './hi/role';
import roleDesc from './hi/roleDesc';
import roles from './hi/roles';
import sac from './hi/sac';
import sales from './hi/sales';
import sc from './hi/sc';
import scan from './hi/scan';
import setting from './hi/setting';
import settingAlone from './hi/settingAlone';
import settingOption from './hi/settingOption';
import settings from './hi/settings';
import settingsGroup from './hi/settingsGroup';
import settingsGroupDesc from './hi/settingsGroupDesc';
import settingsHead from './hi/settingsHead';
import src from './hi/src';
import stb from './hi/stb';
import stk from './hi/stk';
import stockAdjust from './hi/stockAdjust';
import sync from './hi/sync';
import tally from './hi/tally';
import taxes from './hi/taxes';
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
};
