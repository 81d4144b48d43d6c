export default {
  gstr3b_col_cess: 'सेस',
  gstr3b_col_cgst: 'CGST',
  gstr3b_col_details: 'जानकारी',
  gstr3b_col_igst: 'IGST',
  gstr3b_col_nature: 'सप्लाई का टाइप',
  gstr3b_col_sgst: 'SGST / UTGST',
  gstr3b_col_taxable: 'टैक्स योग्य रकम',
  gstr3b_sec_interState: '2. अनरजिस्टर्ड लोगों, कंपोज़िशन डीलर और UIN वालों को दूसरे राज्य में बिक्री',
  gstr3b_sec_inward: '4. खरीद जिस पर टैक्स से छूट है, शून्य दर है या जीएसटी नहीं लगता',
  gstr3b_sec_itc: '3. इनपुट टैक्स क्रेडिट (ITC) जो मिल सकता है',
  gstr3b_sec_outward: '1. बिक्री, और खरीद जिस पर रिवर्स चार्ज लगता है',
};
