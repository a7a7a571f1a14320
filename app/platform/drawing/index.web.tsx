import type {DrawingProps} from '#/platform/drawing/DrawingProps'

export function Drawing({size, color, path, shade, mirrored}: DrawingProps) {
  return (
    <svg
      width={size}
      height={size}
      viewBox="0 0 256 256"
      fill={color}
      aria-hidden
      style={{flexShrink: 0, transform: mirrored ? 'scaleX(-1)' : undefined}}
    >
      {shade ? <path d={shade} opacity={0.2} /> : null}
      <path d={path} />
    </svg>
  )
}
