export default {
  printer_desktopOnly: 'Receipt printers need the desktop or phone app.',
  printer_deviceOnly: 'Only for this device.',
  printer_err_host: "Enter the printer's IP address, like 192.168.1.50",
  printer_err_port: 'Port must be a number from 1 to 65535',
  printer_failed: 'The receipt was not printed. Check that the printer is on and its address is right.',
  printer_host: "Printer's IP address",
  printer_hostHelp:
    "The IP address is on the printer's self-test slip. The printer and this device must be on the same network.",
  printer_ok: 'Test receipt sent to {printer}',
  printer_paper: 'Paper size',
  printer_paperHelp: 'The width of the paper roll.',
  printer_port: 'Port',
  printer_portHelp: 'Most printers use port 9100.',
  printer_preview: 'Receipt preview',
  printer_silent:
    "The printer didn't answer. Check that it is on and the IP address is right. Turn off mobile data and try again.",
  printer_unavailable:
    "Can't print over this connection. For Bluetooth, enter the printer's address. Otherwise, choose another connection.",
} as const;
