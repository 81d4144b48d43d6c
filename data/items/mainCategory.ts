import { raw, type SqlQuery } from '../store/sql';

const nextCategory = (item: string, column: 'id' | 'name') => `(SELECT next.${column}
  FROM item_categories link JOIN categories next ON next.id = link.category_id
  WHERE link.item_id = ${item}.id AND link.deleted_at IS NULL AND next.deleted_at IS NULL ORDER BY next.name, next.id LIMIT 1)`;

/**
 * The category under which an item is listed and counted. One that was deleted gives its place to the next of the item's, until
 * it comes back.
 */
export const mainCategorySql = (item: 'i' | 'item'): SqlQuery =>
  raw(`COALESCE((SELECT main.id FROM categories main WHERE main.id = ${item}.category_id AND main.deleted_at IS NULL),
    ${nextCategory(item, 'id')})`);

/** Its name, where the item `i` is joined with its stored category `c`. */
export const mainCategoryNameSql = raw(
  `CASE WHEN c.deleted_at IS NULL THEN c.name ELSE ${nextCategory('i', 'name')} END`,
);
