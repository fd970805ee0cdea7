# The word "kas", written in one line: a smooth curve through these corners. Trace stores the curve's points in pointX
# and pointY, how far along the curve they are in distance, and their number in points.
function Curve(a, b, c, d, t) { return b + t * (c - a + t * (2*a - 5*b + 4*c - d + t * (3*b - a - 3*c + d))) / 2 }
function Trace(   all, x, y, corners, i, t, pair) {
  corners = split("-535,794 -353,742 -41,677 245,729 466,716 615,534 671,352 635,261 583,326 567,534 563,729 583,612 " \
                  "674,514 752,540 726,625 635,651 700,690 765,747 882,757 999,716 1035,612 1025,513 940,495 856,560 " \
                  "836,651 882,722 961,717 1025,651 1057,735 1155,716 1246,612 1278,495 1298,586 1350,664 1311,744 " \
                  "1220,729 1285,781 1480,716 1740,677 1960,700 2200,720 2400,700", all, " ")
  for (i = 1; i <= corners; i++) { split(all[i], pair, ","); x[i] = pair[1]; y[i] = pair[2] }
  points = 0
  for (i = 2; i < corners - 1; i++)
    for (t = 0; t < 1; t += 0.05) {
      pointX[points] = Curve(x[i-1], x[i], x[i+1], x[i+2], t)
      pointY[points] = Curve(y[i-1], y[i], y[i+1], y[i+2], t)
      distance[points] = points ? distance[points-1] + sqrt((pointX[points] - pointX[points-1])^2 + (pointY[points] - pointY[points-1])^2) : 0
      points++
    }
}
function Line(from, to,   i, line) {
  for (i = from; i < to; i++) line = line sprintf(" %.1f,%.1f", pointX[i], pointY[i])
  return line
}
function Ease(t) { t = t < 0 ? 0 : t > 1 ? 1 : t; return t * t * (3 - 2 * t) }
# Wide screens show what is beside the picture, so what leaves it fades out at the sides instead of being cut off.
function Sides() {
  return "<defs><linearGradient id='sides'><stop offset='0'/><stop offset='.1' stop-color='#FFF'/><stop offset='.9' stop-color='#FFF'/>" \
         "<stop offset='1'/></linearGradient><mask id='inside' maskUnits='userSpaceOnUse' x='0' y='0' width='1920' height='1080'>" \
         "<path d='M0,0 H1920 V1080 H0 Z' fill='url(#sides)'/></mask></defs>"
}
