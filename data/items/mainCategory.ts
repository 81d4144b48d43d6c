import { raw, type SqlQuery } from '../store/sql';

const nextCategory = (item: string, column: 'id' | 'name') => `(SELECT next.${column}
  FROM item_categories link JOIN categories next ON next.id = link.category_id
  WHERE link.item_id = ${item}.id AND link.deleted_at IS NULL AND next.deleted_at IS NULL ORDER BY next.name, next.id LIMIT 1)`;

/**
 * The category that an item is listed under. If its main category is deleted, the first of its other categories takes
 * its place.
 */
export const mainCategorySql = (item: 'i' | 'item'): SqlQuery =>
  raw(`COALESCE((SELECT main.id FROM categories main WHERE main.id = ${item}.category_id AND main.deleted_at IS NULL),
    ${nextCategory(item, 'id')})`);

/**
 * The name of the category that an item is listed under. Expects the item as `i`, joined with its stored main category
 * as `c`.
 */
export const mainCategoryNameSql = raw(
  `CASE WHEN c.deleted_at IS NULL THEN c.name ELSE ${nextCategory('i', 'name')} END`,
);
