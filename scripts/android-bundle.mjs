import { bundleAndroid } from './build.mjs';

bundleAndroid();
