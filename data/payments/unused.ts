/** What of a payment settles no bill yet. Reads the payment as `p`. */
export const paymentUnusedSql = `CASE WHEN p.status = 'cancelled' THEN 0
  ELSE MAX(COALESCE(p.amount_minor, 0) + COALESCE(p.discount_minor, 0) - COALESCE((SELECT SUM(a.amount_minor)
    FROM payment_allocations a WHERE a.payment_id = p.id AND a.deleted_at IS NULL), 0), 0) END`;
