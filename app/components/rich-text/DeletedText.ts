import type {RichAttrs} from '#/components/rich-text/RichMarkup'

interface DeletedTextPiece {
  readonly position: number
  readonly text: string
  readonly attrs: readonly RichAttrs[]
}

const longestPiece = 20_000
const mostPieces = 24

/**
 * Remembers deleted text with its styles: keyboards delete a word and put it back while they correct it, and people cut
 * and paste at the same place.
 */
export class DeletedText {
  #pieces: readonly DeletedTextPiece[] = []

  /** Text that is deleted letter by letter, in either direction, becomes one piece. */
  remember(piece: DeletedTextPiece, isPureDeletion: boolean): void {
    if (piece.text.length > longestPiece) return
    const last = this.#pieces.at(-1)
    if (isPureDeletion && last && piece.text.length + last.text.length <= longestPiece) {
      const joined = join(piece, last)
      if (joined) {
        this.#pieces = [...this.#pieces.slice(0, -1), joined]
        return
      }
    }
    this.#pieces = [...this.#pieces, piece].slice(-mostPieces)
  }

  /** The styles that this text had when it was deleted here. Each piece comes back once. */
  restore(position: number, text: string): readonly RichAttrs[] | undefined {
    const piece = this.#pieces.findLast(other => other.position === position && other.text === text)
    if (piece) this.#pieces = this.#pieces.filter(other => other !== piece)
    return piece?.attrs
  }

  clear(): void {
    this.#pieces = []
  }
}

function join(piece: DeletedTextPiece, last: DeletedTextPiece): DeletedTextPiece | undefined {
  const isBefore = piece.position + piece.text.length === last.position
  if (!isBefore && piece.position !== last.position) return undefined
  const [first, second] = isBefore ? [piece, last] : [last, piece]
  return {
    position: piece.position,
    text: first.text + second.text,
    attrs: [...first.attrs, ...second.attrs],
  }
}
