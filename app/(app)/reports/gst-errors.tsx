export { GstErrorReviewScreen as default } from '@/screens/reports/gst/GstErrorReviewScreen';
