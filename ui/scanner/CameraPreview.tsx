import { CameraView } from 'expo-camera';
import { StyleSheet } from 'react-native';
import { SCAN_FORMATS } from '@/core/scanner/scanner';
import { prepareDecoder } from './prepareDecoder';

prepareDecoder();

interface CameraPreviewProps {
  readonly torch: boolean;
  readonly onCode: (code: string) => void;
}

const settings = { barcodeTypes: [...SCAN_FORMATS] };

/** The live picture of the back camera. In a file of its own, so that the camera's code is loaded only when needed. */
export default function CameraPreview({ torch, onCode }: CameraPreviewProps) {
  return (
    <CameraView
      facing="back"
      enableTorch={torch}
      barcodeScannerSettings={settings}
      onBarcodeScanned={({ data }) => onCode(data)}
      style={StyleSheet.absoluteFill}
    />
  );
}
