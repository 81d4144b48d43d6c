import { gstinCheckChar } from '@/domain/gst/gstin';

const firstNames =
  `Aarav Aditi Akash Ananya Anil Arjun Asha Bharat Chitra Deepa Dinesh Divya Esha Farhan Gauri Geeta Gopal Harish
  Imran Indira Jaya Jyoti Kamal Karan Kavita Kiran Lakshmi Leela Mahesh Manish Meena Mohan Nandini Naveen Neha Nikhil Padma
  Pooja Prakash Priya Rahul Rajesh Ravi Rekha Rohit Sameer Sandeep Sanjay Sarita Shanti Sunil Sunita Suresh Usha Vijay
  Vikram`.split(/\s+/);
const lastNames =
  `Agarwal Bhat Chauhan Das Deshmukh Fernandes Gupta Iyer Jadhav Joshi Kapoor Khan Kulkarni Kumar Mehta Menon Mishra
  Naidu Nair Patel Patil Pillai Rao Reddy Sharma Shetty Singh Thomas Verma Yadav`.split(/\s+/);
const trades = ['Traders', 'Agencies', 'Distributors', 'Enterprises', 'Foods', 'Wholesale', 'Mills', 'and Sons'];
const customerTrades = ['Canteen', 'Tea Stall', 'Hotel', 'Caterers', 'Kirana', 'Mess'];

export interface Person {
  readonly name: string;
  readonly kind: 'customer' | 'supplier';
  readonly phone: string;
  /** Empty if the party is not registered for GST. All suppliers are registered, and some customers. */
  readonly gstin: string;
}

/** A valid GSTIN in the state with this code. */
function gstinOf(index: number, state: string): string {
  const letters = [3, 7, 11, 13, 17].map((step) => String.fromCharCode(65 + ((index * step + step) % 26))).join('');
  const start = `${state}${letters}${`${index}`.padStart(4, '0').slice(-4)}A1Z`;
  return start + gstinCheckChar(start);
}

/** The parties of the shop. Every sixth is a supplier, and no two have the same name. */
export function peopleFor(count: number, state: string): Person[] {
  const nameCounts = new Map<string, number>();
  return Array.from({ length: count }, (_, index) => {
    const kind = index % 6 === 5 ? 'supplier' : 'customer';
    const registered = kind === 'supplier' || index % 10 === 3;
    const firms = kind === 'supplier' ? trades : customerTrades;
    const family = lastNames[(index * 7) % lastNames.length];
    const name = registered
      ? `${family} ${firms[Math.floor(index / 10) % firms.length]}`
      : `${firstNames[(index * 5) % firstNames.length]} ${family}`;
    const occurrence = (nameCounts.get(name) ?? 0) + 1;
    nameCounts.set(name, occurrence);
    return {
      name: occurrence > 1 ? `${name} ${occurrence}` : name,
      kind,
      phone: `9${800_000_000 + index * 7919}`,
      gstin: registered ? gstinOf(index, state) : '',
    };
  });
}
