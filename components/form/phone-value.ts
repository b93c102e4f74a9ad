export interface PhoneValue {
  /** Dial zone without the "+". */
  zone: number;
  phoneNumber: string;
  /** What the server takes: "+", zone and number; "" without a number. */
  phone: string;
}

export function phoneValue(zone: number, number: string): PhoneValue {
  const phoneNumber = number.trim();
  return { zone, phoneNumber, phone: phoneNumber && `+${zone}${phoneNumber}` };
}

export const emptyPhone = phoneValue(86, '');
