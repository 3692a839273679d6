import { fileURLToPath } from 'node:url';
import PDFDocument from 'pdfkit';
import { Color } from '../../app/ui/colors';

/** Where A4 is unknown. */
const LETTER_COUNTRIES = ['CA', 'CL', 'CO', 'CR', 'DO', 'GT', 'MX', 'NI', 'PA', 'PH', 'PR', 'SV', 'US', 'VE'];
const FONTS = { regular: 'OpenSans-Regular', semibold: 'OpenSans-Semibold' } as const;

// In points, as everything here.
export const MARGIN = 44;
const FOOTER = 40;

export interface TextStyle {
  size?: number;
  isBold?: boolean;
  color?: string;
  align?: 'left' | 'right';
}

/** Pages that are filled from top to bottom. Lines are measured here, which a library does for each text anew. */
export class PdfPages {
  readonly document: PDFKit.PDFDocument;
  y = MARGIN;
  private readonly widths = new Map<string, number>();

  constructor(countryId: string, info: { title: string; author: string; language: string }) {
    this.document = new PDFDocument({
      size: LETTER_COUNTRIES.includes(countryId) ? 'LETTER' : 'A4',
      margin: 0,
      bufferPages: true,
      displayTitle: true,
      lang: info.language,
      info: { Title: info.title, Author: info.author, Creator: 'Jorvela' },
    });
    for (const [name, file] of Object.entries(FONTS)) {
      this.document.registerFont(name, fileURLToPath(new URL(`../../assets/fonts/${file}.ttf`, import.meta.url)));
    }
  }

  get width(): number {
    return this.document.page.width - 2 * MARGIN;
  }

  /** What fits on an empty page. */
  get height(): number {
    return this.document.page.height - 2 * MARGIN - FOOTER;
  }

  get right(): number {
    return this.document.page.width - MARGIN;
  }

  /** Begins a new page unless so much fits below. Tells whether it did. */
  makeRoom(height: number): boolean {
    if (this.y + height <= MARGIN + this.height) {
      return false;
    }
    this.document.addPage();
    this.y = MARGIN;
    return true;
  }

  /** One line. `x` is its right end where it is aligned there. */
  write(text: string, x: number, y: number, style: TextStyle = {}): void {
    const { size = 9, color = Color.contentPrimary, align } = style;
    const left = align === 'right' ? x - this.measure(text, style) : x;
    this.document
      .font(style.isBold ? 'semibold' : 'regular')
      .fontSize(size)
      .fillColor(color)
      .text(text, left, y, { lineBreak: false });
  }

  /** The lines of a text within a width. A word that is wider than a line is cut. */
  wrap(text: string, width: number, style: TextStyle = {}): string[] {
    const lines: string[] = [];
    let line = '';
    for (const word of text.split(/\s+/).flatMap((part) => this.cut(part, width, style))) {
      const longer = line ? `${line} ${word}` : word;
      if (line && this.measure(longer, style) > width) {
        lines.push(line);
        line = word;
      } else {
        line = longer;
      }
    }
    return line ? [...lines, line] : lines;
  }

  rule(y: number, color: string = Color.borderNeutral, from = MARGIN, to = this.right): void {
    this.document.lineWidth(0.5).strokeColor(color).moveTo(from, y).lineTo(to, y).stroke();
  }

  /** Writes on every page below what fills it. */
  writeFooters(write: (y: number, page: number, count: number) => void): void {
    const { start, count } = this.document.bufferedPageRange();
    for (let page = start; page < start + count; page++) {
      this.document.switchToPage(page);
      write(this.document.page.height - MARGIN, page - start + 1, count);
    }
  }

  async finish(): Promise<Buffer> {
    this.document.end();
    const chunks: Buffer[] = [];
    for await (const chunk of this.document as unknown as AsyncIterable<Buffer>) {
      chunks.push(chunk);
    }
    return Buffer.concat(chunks);
  }

  private cut(word: string, width: number, style: TextStyle): string[] {
    if (this.measure(word, style) <= width) {
      return [word];
    }
    const parts = [''];
    for (const character of word) {
      const longer = parts.at(-1) + character;
      if (this.measure(longer, style) > width) {
        parts.push(character);
      } else {
        parts[parts.length - 1] = longer;
      }
    }
    return parts;
  }

  private measure(text: string, { size = 9, isBold }: TextStyle): number {
    return text.split(' ').reduce((sum, word, index) => {
      const key = `${isBold ? 'b' : ''}${word}`;
      let width = this.widths.get(key);
      if (width === undefined) {
        // For a size of 1: widths grow with the size.
        width =
          this.document
            .font(isBold ? 'semibold' : 'regular')
            .fontSize(100)
            .widthOfString(word) / 100;
        this.widths.set(key, width);
      }
      return sum + (width + (index > 0 ? SPACE : 0)) * size;
    }, 0);
  }
}

/** The width of a space in both faces. */
const SPACE = 0.26;
