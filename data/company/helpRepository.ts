import type { CompanyDatabase, Row } from '../store/database';
import { text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';
import { watchQuery } from '../store/watchQuery';

export interface HelpTopic {
  readonly key: string;
  readonly locale: string;
  readonly title: string;
  readonly body: string;
  readonly imageUrl: string;
  readonly videoUrl: string;
  readonly hasMedia: boolean;
}

interface TopicChoice {
  readonly key: string;
  readonly locale: string;
}

export class HelpRepository {
  private readonly db: CompanyDatabase;

  constructor(db: CompanyDatabase) {
    this.db = db;
  }

  /** The topic in the given language, or in English if it is not translated. */
  static topicQuery({ key, locale }: TopicChoice): SqlQuery {
    return sql`SELECT key, locale, title, body, image_url, video_url FROM help_topics
      WHERE key = ${key} AND locale IN (${locale}, 'en') ORDER BY locale = ${locale} DESC LIMIT 1`;
  }

  /**
   * Finds the topics whose keys start with `prefix`, in English and in the given language. English comes first, so that
   * the other language replaces it when the rows are read into a map.
   */
  static textsQuery(prefix: string, locale: string): SqlQuery {
    return sql`SELECT substr(key, ${prefix.length + 1}) AS topic, body FROM help_topics
      WHERE instr(key, ${prefix}) = 1 AND locale IN (${locale}, 'en') ORDER BY locale = ${locale}`;
  }

  /** Maps each topic's key, without the prefix, to its text. Removes the Markdown marks of bold text and headings. */
  static mapTexts(rows: readonly Row[]): ReadonlyMap<string, string> {
    return new Map(rows.map((row) => [text(row, 'topic'), text(row, 'body').replace(/\*\*|__|^#+[ \t]*/gm, '')]));
  }

  /**
   * Finds all topics, in English and in the given language. English comes first, so that the other language can replace
   * it.
   */
  static topicsQuery(locale: string): SqlQuery {
    return sql`SELECT key, locale, title, body FROM help_topics
      WHERE locale IN (${locale}, 'en') ORDER BY locale = ${locale}`;
  }

  static mapTopics(rows: readonly Row[]): HelpTopic[] {
    return rows.map((row) => {
      const [imageUrl, videoUrl] = [text(row, 'image_url'), text(row, 'video_url')];
      return {
        key: text(row, 'key'),
        locale: text(row, 'locale'),
        title: text(row, 'title'),
        body: text(row, 'body'),
        imageUrl,
        videoUrl,
        hasMedia: imageUrl !== '' || videoUrl !== '',
      };
    });
  }

  static mapTopic(rows: readonly Row[]): HelpTopic | null {
    return HelpRepository.mapTopics(rows)[0] ?? null;
  }

  async topic(key: string, locale: string): Promise<HelpTopic | null> {
    const { sql, params } = HelpRepository.topicQuery({ key, locale });
    return HelpRepository.mapTopic(await this.db.getAll(sql, params));
  }

  watchTopic(of: TopicChoice, onData: (topic: HelpTopic | null) => void, onError?: (error: unknown) => void) {
    return watchQuery(this.db, HelpRepository.topicQuery(of), HelpRepository.mapTopic, onData, onError);
  }
}
