// Batch and serial ids are computed from folded (normalized) text. JavaScript engines differ, so these tables make
// every device fold a text in the same way. Changing them would change the ids of stored batches.

/**
 * The letters that folding replaces, as hexadecimal character codes. Each entry ends with the difference to the new
 * code:
 * - "41-5a+20" replaces the codes 41 to 5a (A to Z) by codes that are 20 higher (a to z).
 * - "130-c7" replaces the single code 130 by one that is c7 lower.
 * - "100:12e+1" replaces every second code from 100 to 12e by the next one.
 */
export const foldedLetters = `
41-5a+20 b5+307 c0-d6+20 d8-de+20 100:12e+1 130-c7 131-c8 132:136+1 139:147+1 14a:176+1 178-79 179:17d+1
17f-10c 181+d2 182:184+1 186+ce 187+1 189-18a+cd 18b+1 18e+4f 18f+ca 190+cb 191+1 193+cd 194+cf 196+d3 197+d1
198+1 19c+d3 19d+d5 19f+d6 1a0:1a4+1 1a6+da 1a7+1 1a9+da 1ac+1 1ae+da 1af+1 1b1-1b2+d9 1b3:1b5+1 1b7+db 1b8+1
1bc+1 1c4+2 1c5+1 1c7+2 1c8+1 1ca+2 1cb:1db+1 1de:1ee+1 1f1+2 1f2:1f4+1 1f6-61 1f7-38 1f8:21e+1 220-82
222:232+1 23a+2a2b 23b+1 23d-a3 23e+2a28 241+1 243-c3 244+45 245+47 246:24e+1 345+74 370:372+1 376+1 37f+74
386+26 388-38a+25 38c+40 38e-38f+3f 391-3a1+20 3a3-3ab+20 3c2+1 3cf+8 3d0-1e 3d1-19 3d5-f 3d6-16 3d8:3ee+1
3f0-36 3f1-30 3f4-3c 3f5-40 3f7+1 3f9-7 3fa+1 3fd-3ff-82 400-40f+50 410-42f+20 460:480+1 48a:4be+1 4c0+f
4c1:4cd+1 4d0:52e+1 531-556+30 10a0-10c5+1c60 10c7+1c60 10cd+1c60 13a0-13ef+97d0 13f0-13f5+8 1c80-184e
1c81-184d 1c82-1844 1c83-1c84-1842 1c85-1843 1c86-183c 1c87-1824 1c88+89c3 1c89+1 1c90-1cba-bc0 1cbd-1cbf-bc0
1e00:1e94+1 1e9b-3a 1e9e-1dbf 1ea0:1efe+1 1f08-1f0f-8 1f18-1f1d-8 1f28-1f2f-8 1f38-1f3f-8 1f48-1f4d-8
1f59:1f5f-8 1f68-1f6f-8 1f88-1f8f-8 1f98-1f9f-8 1fa8-1faf-8 1fb8-1fb9-8 1fba-1fbb-4a 1fbc-9 1fbe-1c05
1fc8-1fcb-56 1fcc-9 1fd8-1fd9-8 1fda-1fdb-64 1fe8-1fe9-8 1fea-1feb-70 1fec-7 1ff8-1ff9-80 1ffa-1ffb-7e 1ffc-9
2126-1d5d 212a-20bf 212b-2046 2132+1c 2160-216f+10 2183+1 24b6-24cf+1a 2c00-2c2f+30 2c60+1 2c62-29f7 2c63-ee6
2c64-29e7 2c67:2c6b+1 2c6d-2a1c 2c6e-29fd 2c6f-2a1f 2c70-2a1e 2c72+1 2c75+1 2c7e-2c7f-2a3f 2c80:2ce2+1
2ceb:2ced+1 2cf2+1 a640:a66c+1 a680:a69a+1 a722:a72e+1 a732:a76e+1 a779:a77b+1 a77d-8a04 a77e:a786+1 a78b+1
a78d-a528 a790:a792+1 a796:a7a8+1 a7aa-a544 a7ab-a54f a7ac-a54b a7ad-a541 a7ae-a544 a7b0-a512 a7b1-a52a
a7b2-a515 a7b3+3a0 a7b4:a7c2+1 a7c4-30 a7c5-a543 a7c6-8a38 a7c7:a7c9+1 a7cb-a567 a7cc:a7da+1 a7dc-a641 a7f5+1
ff21-ff3a+20 10400-10427+28 104b0-104d3+28 10570-1057a+27 1057c-1058a+27 1058c-10592+27 10594-10595+27
10c80-10cb2+40 10d50-10d65+20 118a0-118bf+20 16e40-16e5f+20 16ea0-16eb8+1b 1e900-1e921+22
`;

/**
 * The characters that may be composed (normalized to NFC). All engines with Unicode 8 or later compose them in the same
 * way. Newer characters stay as they were typed.
 */
export const composedCharacters = `
3b-374 37e 385-38a 38c 38e-3a1 3a5-4f9 591-5c7 5d0-5ea 5f2 610-61a 622-6ed 711-74a 7eb-7f3 816-82d 859-85b
8e3-95f 9a1-9a2 9af 9bc-9be 9c7 9cb-9cd 9d7 9dc-9dd 9df a16-a1c a2b a32-a33 a36 a38 a3c a4d a59-a5b a5e abc
acd b21-b22 b3c-b3e b47-b48 b4b-b4d b56-b57 b5c-b5d b92-b94 bbe bc6-bc7 bca-bcd bd7 c46-c48 c4d c55-c56
cbc-cc2 cc6-cc8 cca-ccd cd5-cd6 d3e d46-d47 d4a-d4d d57 dca dcf dd9-ddf e38-e3a e48-e4b eb8-eb9 ec8-ecb
f18-f43 f4c-f69 f71-f93 f9c-fb9 fc6 1025-108d 1100-11c2 135d-135f 1714 1734 17d2-17dd 18a9 1939-193b 1a17-1a18
1a60-1a7c 1a7f 1ab0-1abd 1b05-1b44 1b6b-1b73 1baa-1bf3 1c37 1cd0-1cf4 1cf8-1cf9 1dc0-1df5 1dfc-1f15 1f18-1f1d
1f20-1f45 1f48-1f4d 1f50-1f57 1f59 1f5b 1f5d 1f5f-1f7d 1f80-1fb4 1fb6-1fc4 1fc6-1fd3 1fd6-1fdb 1fdd-1fef
1ff2-1ff4 1ff6-1ffe 2000-2003 20d0-20f0 2126-212b 2190-232a 2adc-2add 2cef-2cf1 2d7f 2de0-2dff 3008-302f
3046-3094 3099-30fe 349e-4d56 4e0d-9f9c a66f-a6f1 a806 a8c4 a8e0-a8f1 a92b-a953 a9b3-a9c0 aab0-aac1 aaf6 abed
ac00-d7a3 f900-fa6d fa70-fad9 fb1d-fb36 fb38-fb3c fb3e fb40-fb41 fb43-fb44 fb46-fb4e fe20-fe2f 101fd 102e0
10376-1037a 10a0d-10a0f 10a38-10a3a 10a3f 10ae5-10ae6 11046 1107f-110ba 11100-11134 11173 111c0-111ca
11235-11236 112e9-112ea 1133c-1133e 11347 1134b-1134d 11357 11366-1136c 11370-11374 114b0-114c3 115af
115b8-115c0 1163f 116b6-116b7 1172b 16af0-16af4 16b30-16b36 1bc9e 1d157-1d1c0 1d242-1d244 1e8d0-1e8d6
20122-2a600 2f800-2fa1d
`;
