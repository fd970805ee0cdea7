"""What all rooms share: shapes, colours with the light baked in, hanging cloth, and a writer of binary glTF.

Units are metres; y points up. A face is visible from the side on which its corners run counter-clockwise.
A colour is "#RRGGBB" (the kit derives shade and light), a tuple of three (shade, base, light),
or a list with one for each corner, which the lamps don't change.
"""
import json
import math
import random
import re
import struct

TAU = 2 * math.pi
LAMPLIGHT = {"#FFE9B0", "#FFF3D0", "#FFC65A", "#FFE9B4", "#FFF0C8", "#FFF8E6", "#FFE3A0"}  # night doesn't darken these colours


def rgb(colour):
    return tuple(int(colour[i:i + 2], 16) / 255 for i in (1, 3, 5)) if isinstance(colour, str) else colour


def mix(a, b, t):
    return tuple(p + (q - p) * t for p, q in zip(rgb(a), rgb(b)))


def times(a, b):
    return tuple(p * q for p, q in zip(rgb(a), rgb(b)))


def between(value, stops):
    """Returns the colour at a value, interpolated between stops of (value, colour)."""
    (low, a), (high, b) = next(((p, q) for p, q in zip(stops, stops[1:]) if value < q[0]), stops[-2:])
    return mix(a, b, min(1, max(0, (value - low) / (high - low))))


def add(a, b, k=1):
    return tuple(p + q * k for p, q in zip(a, b))


def cross(a, b):
    return a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]


def dot(a, b):
    return sum(p * q for p, q in zip(a, b))


def unit(a):
    return tuple(p / (math.hypot(*a) or 1) for p in a)


def normal(points):
    total = (0, 0, 0)
    for a, b in zip(points, points[1:] + points[:1]):
        total = add(total, cross(a, b))
    return unit(total)


def ring(radius, y, sides=24, start=0, end=TAU):
    """Returns corners on a horizontal circle, from left to right when seen from outside."""
    full = end - start >= TAU
    steps = sides if full else sides + 1
    angles = [start + (end - start) * i / sides for i in range(steps)]
    return [(radius * math.sin(a), y, radius * math.cos(a)) for a in angles]


def rounded(x0, y0, x1, y1, radius, z=0, steps=4):
    """Returns the outline of a rectangle with round corners that faces +z."""
    corners = ((x1 - radius, y0 + radius, -.25), (x1 - radius, y1 - radius, 0),
               (x0 + radius, y1 - radius, .25), (x0 + radius, y0 + radius, .5))
    return [(x + radius * math.cos(TAU * (a + i / steps / 4)), y + radius * math.sin(TAU * (a + i / steps / 4)), z)
            for x, y, a in corners for i in range(steps + 1)]


def drawn(path, size, middle=(0, 0), steps=5):
    """Returns the outline of an SVG path (M L H V C Z, absolute), to use shapes of the 2D pictures. It faces +z."""
    points, at = [], (0, 0)
    for command, numbers in re.findall(r"([MLHVC])([^A-Za-z]*)", path):
        n = [float(v) for v in re.findall(r"-?[\d.]+", numbers)]
        n = [(v, at[1]) for v in n] if command == "H" else [(at[0], v) for v in n] if command == "V" else list(zip(n[::2], n[1::2]))
        if command == "C":
            for a, b, c in zip(n[::3], n[1::3], n[2::3]):
                for t in (k / steps for k in range(1, steps + 1)):
                    points.append(tuple((1 - t) ** 3 * o + 3 * (1 - t) ** 2 * t * p + 3 * (1 - t) * t * t * q + t ** 3 * r for o, p, q, r in zip(at, a, b, c)))
                at = c
        else:
            points += n
            at = n[-1]
    points = [((x - middle[0]) * size, (middle[1] - y) * size, 0) for i, (x, y) in enumerate(points) if math.dist((x, y), points[i - 1]) > .01]
    return points if normal(points)[2] > 0 else points[::-1]


def hull(points):
    """Returns the convex hull of points on the floor, (x, z)."""
    points, outline = sorted(set(points)), []
    for row in (points, points[::-1]):
        start = len(outline)
        for p in row:
            while len(outline) >= start + 2:
                (ax, az), (bx, bz) = outline[-2:]
                if (bx - ax) * (p[1] - az) - (bz - az) * (p[0] - ax) > 0:
                    break
                outline.pop()
            outline.append(p)
        outline.pop()
    return outline


class Room:
    """lights: the positions of the lamps, or of the sun. Lit faces get some of the colour warm. Between the distances
    near and far from the closest light, colours fade to dark, by up to depth.
    air: haze, which the shader adds: (colour, distance where it begins, distance where it is thickest, how thick).
    hour: a function of (position, colour) that turns daylight colours into those of another time of day."""

    def __init__(self, lights, dark, warm, near=1, far=9, depth=.6, air=None, hour=None):
        self.lights, self.dark, self.warm = lights, dark, warm
        self.near, self.far, self.depth, self.air, self.hour = near, far, depth, air, hour
        self.parts, self.cameras, self.clips, self.texture = [], [], {}, None
        self.once = set()  # clips that don't loop

    def part(self, name, at=(0, 0, 0), turn=0):
        self.parts.append(Part(self, name, at, turn))
        return self.parts[-1]

    def camera(self, name, eye, look, view):
        self.cameras.append((name, eye, look, view))

    def tone(self, point, facing):
        """Returns which of a colour's three tones a face gets: 0 for shade, 1 for the base, 2 for light."""
        light = min(self.lights, key=lambda l: math.dist(l, point))
        bright = dot(facing, unit(add(light, point, -1)))
        return 2 if bright > .55 else 1 if bright > -.15 else 0

    def paint(self, point, colour, tone, dim=1):
        if isinstance(colour, str):
            colour = mix(colour, self.dark, .38), colour, mix(colour, self.warm, .34)
        away = min(math.dist(l, point) for l in self.lights)
        away = min(1, max(0, (away - self.near) / (self.far - self.near)))
        return mix(colour[tone], self.dark, away * (2 - away) * self.depth * dim)


class Part:
    """A named node with a mesh of its own, placed by at and turn (degrees around y).
    dim: how much its colours fade to dark with the distance from the lamps; 1 is the usual."""

    def __init__(self, room, name, at, turn):
        self.room, self.name, self.at, self.turn = room, name, at, turn
        self.meshes, self.joints, self.shift, self.dim = {}, [], lambda p: p, 1
        self.flip = False
        self.components = {}  # the program's components for this node, with their fields

    def to_room(self, p):
        a = math.radians(self.turn)
        return add(self.at, (p[0] * math.cos(a) + p[2] * math.sin(a), p[1], p[2] * math.cos(a) - p[0] * math.sin(a)))

    def moved(self, x=0, y=0, z=0, turn=0, size=1, lean=0, flip=False):
        """Sets how all further shapes are turned (lean around z, turn around y), scaled and moved. flip mirrors them
        at z 0, to the other side of the room."""
        a, b = math.radians(turn), math.radians(lean)
        self.flip = flip

        def shift(p):
            p = p[0] * math.cos(b) - p[1] * math.sin(b), p[0] * math.sin(b) + p[1] * math.cos(b), p[2]
            p = p[0] * math.cos(a) + p[2] * math.sin(a), p[1], p[2] * math.cos(a) - p[0] * math.sin(a)
            return x + p[0] * size, y + p[1] * size, (z + p[2] * size) * (-1 if flip else 1)
        self.shift = shift
        return self

    def face(self, points, colour, tone=None, alpha=1, material="solid", joints=None):
        """Adds a flat polygon. It may be concave, but without holes, and its edges must not cross. alpha may be a list
        with one for each corner."""
        if self.flip:
            points, colour, alpha = (v[::-1] if isinstance(v, list) else v for v in (points, colour, alpha))
        points = [self.shift(p) for p in points]
        placed = [self.to_room(p) for p in points]
        facing = normal(placed)
        if isinstance(colour, list):
            colours = [rgb(c) for c in colour]
        else:
            if tone is None:
                tone = self.room.tone(tuple(sum(p[i] for p in placed) / len(placed) for i in range(3)), facing)
            colours = [self.room.paint(p, colour, tone, self.dim) for p in placed]
        if self.room.hour:
            colours = [self.room.hour(p, c) for p, c in zip(placed, colours)]
        alphas = alpha if isinstance(alpha, list) else [alpha] * len(points)
        if min(alphas) < 1 and material == "solid":
            material = "clear"
        if all(c in LAMPLIGHT for c in ([colour] if isinstance(colour, str) else colour)):
            material = {"solid": "light", "far": "light", "clear": "glow"}.get(material, material)
        corners, index = self.meshes.setdefault(material, ({}, []))
        numbers = [corners.setdefault((tuple(round(v, 4) for v in p), (*c, a), j), len(corners))
                   for p, c, a, j in zip(points, colours, alphas, joints or [None] * len(points))]
        local = normal(points)
        left = list(range(len(points)))
        while len(left) > 2:  # ear clipping: cut off one triangle after the other
            for i in range(len(left)):
                a, b, c = left[i - 1], left[i], left[(i + 1) % len(left)]
                pa, pb, pc = points[a], points[b], points[c]
                if len(left) > 3 and (dot(cross(add(pb, pa, -1), add(pc, pb, -1)), local) <= 1e-12 or any(
                        all(dot(cross(add(e, s, -1), add(points[o], s, -1)), local) > 1e-12
                            for s, e in ((pa, pb), (pb, pc), (pc, pa))) for o in left if o not in (a, b, c))):
                    continue
                break
            if len({numbers[a], numbers[b], numbers[c]}) == 3:
                index += numbers[a], numbers[b], numbers[c]
            left.remove(b)

    def band(self, low, high, colour, closed=True, **how):
        """Adds faces between two rows of corners."""
        count = len(low)
        for i in range(count if closed else count - 1):
            j = (i + 1) % count
            self.face([low[i], low[j], high[j], high[i]], colour, **how)

    def turned(self, rings, sides=24, **how):
        """Adds a round shape, as if turned on a lathe. rings: (radius, y, colour of the band from the previous ring),
        up the outside and down the inside. All steep bands have the same tone at an angle, so that the edges between
        tones run straight up."""
        at = self.to_room(self.shift((0, rings[-1][1] / 2, 0)))
        rims = [ring(r, y, sides) for r, y, _ in rings]
        for (r, y, _), (to, top, colour), low, high in zip(rings, rings[1:], rims, rims[1:]):
            for i in range(sides):
                j, k = (i + 1) % sides, 1 if top > y else -1
                points = [low[i], low[j], high[j], high[i]]
                out = unit(add(self.to_room(self.shift((sum(p[0] for p in points), 0, sum(p[2] for p in points)))), self.to_room(self.shift((0, 0, 0))), -1))
                tone = None if abs(top - y) < abs(to - r) * .6 else self.room.tone(at, (out[0] * k, 0, out[2] * k))
                self.face(points, colour, **{"tone": tone, **how})

    def box(self, low, high, colour, skip="", **how):
        """Adds a box. skip: sides that nobody sees, as letters l r d u b f (left, right, down, up, back, front)."""
        (x, y, z), (X, Y, Z) = low, high
        for side, points in {"l": [(x, y, z), (x, y, Z), (x, Y, Z), (x, Y, z)], "r": [(X, y, Z), (X, y, z), (X, Y, z), (X, Y, Z)],
                             "d": [(x, y, z), (X, y, z), (X, y, Z), (x, y, Z)], "u": [(x, Y, Z), (X, Y, Z), (X, Y, z), (x, Y, z)],
                             "b": [(X, y, z), (x, y, z), (x, Y, z), (X, Y, z)], "f": [(x, y, Z), (X, y, Z), (X, Y, Z), (x, Y, Z)]}.items():
            if side not in skip:
                self.face(points, colour, **how)

    def slab(self, outline, depth, colour, edge=None, back=False, **how):
        """Adds a plate: an outline that faces +z, and its edge, which goes back by depth. back adds the back, too."""
        behind = [add(p, (0, 0, -depth)) for p in outline]
        self.face(outline, colour, **how)
        self.band(behind, outline, edge or colour, **how)
        if back:
            self.face(behind[::-1], colour, **how)

    def tube(self, path, radius, colour, sides=6, **how):
        rows = []
        ways = [unit(add(path[min(i + 1, len(path) - 1)], path[max(i - 1, 0)], -1)) for i in range(len(path))]
        side = (0, 0, 1) if all(abs(way[2]) < .9 for way in ways) else (0, 1, 0)  # one for the whole path, or the tube would be twisted
        for p, along in zip(path, ways):
            u = unit(cross(along, side))
            v = cross(along, u)
            rows.append([add(add(p, u, radius * math.cos(TAU * k / sides)), v, radius * math.sin(TAU * k / sides)) for k in range(sides)])
        for low, high in zip(rows, rows[1:]):
            self.band(low, high, colour, **how)
        self.face(rows[0][::-1], colour, **how)
        self.face(rows[-1], colour, **how)

    def boards(self, corner, u, v, wide, high, colour, board=.45, joint=None, holes=(), step=1.2, vary=.05, tone=1):
        """Adds a wall, floor or ceiling of boards that run along v, with rectangular holes (u0, v0, u1, v1)."""
        dice = random.Random(str(corner))
        gap, cuts = .014 if joint else 0, {0, wide}
        for i in range(1, math.ceil(wide / board)):
            cuts |= {i * board, min(wide, i * board + gap)}
        cuts = sorted(cuts | {min(wide, max(0, h[k])) for h in holes for k in (0, 2)})
        shades = [dice.random() * vary for _ in range(math.ceil(wide / board) + 1)]
        for a, b in zip(cuts, cuts[1:]):
            middle = (a + b) / 2
            number = int(middle / board)
            paint = joint if joint and number and middle - number * board < gap else mix(colour, self.room.dark, shades[number])
            paint = paint if isinstance(paint, str) else (paint,) * 3
            floor = 0
            for low, top in sorted((h[1], h[3]) for h in holes if h[0] < middle < h[2]) + [(high, high)]:
                parts = max(1, math.ceil((low - floor) / step))
                for i in range(parts if low - floor > .001 else 0):
                    c, d = (floor + (low - floor) * k / parts for k in (i, i + 1))
                    self.face([add(add(corner, u, s), v, t) for s, t in ((a, c), (b, c), (b, d), (a, d))], paint, tone=tone)
                floor = max(floor, top)

    def shadow(self, corners, away=(0, 0), alpha=.4, y=.004):
        """Adds a flat shadow on the floor: the corners of a shape's base, stretched by away, (x, z)."""
        foot = [self.shift(p) for p in corners]
        outline = hull([(p[0] + k * away[0], p[2] + k * away[1]) for p in foot for k in (0, 1)])
        keep, self.shift = self.shift, lambda p: p
        self.face([(x, y, z) for x, z in outline[::-1]], [self.room.dark] * len(outline), alpha=alpha)
        self.shift = keep

    def glow(self, radius, colour, alpha=.5, sides=28, material="glow"):
        """Adds the light on the wall behind a lamp: strong in the middle, transparent at the rim. It faces +z."""
        for share, inner, outer in ((.38, alpha, alpha * .42), (1, alpha * .42, 0)):
            start = 0 if share < 1 else .38
            for i in range(sides):
                a, b = (TAU * k / sides for k in (i, i + 1))
                points = [(radius * r * math.cos(t), radius * r * math.sin(t), 0) for r, t in ((start, a), (share, a), (share, b), (start, b))]
                if start:
                    self.face(points, [colour] * 4, alpha=[inner, outer, outer, inner], material=material)
                else:
                    self.face([(0, 0, 0)] + points[1:3], [colour] * 3, alpha=[inner, outer, outer], material=material)


def sky(room, stops, radius=120, y=0):
    """Adds the sky all around. stops: (degrees above the horizon, colour)."""
    part = room.part("sky")
    rows = [([add(p, (0, y, 0)) for p in ring(radius * math.cos(math.radians(a)), radius * math.sin(math.radians(a)), 32)], c) for a, c in stops]
    for (low, below), (high, above) in zip(rows, rows[1:]):
        for i in range(32):
            j = (i + 1) % 32
            part.face([low[j], low[i], high[i], high[j]], [below, below, above, above], material="far")
    return part


def hills(part, radius, base, height, colour, seed, foot=None, sides=72, y=-3):
    """Adds a line of hills all around. foot is the colour at their feet, where mist lies."""
    dice = random.Random(seed)
    waves = [(k, dice.random() * TAU, 1 / k) for k in (2, 3, 5, 8)]
    tops = [base + height * sum(s * math.sin(k * TAU * i / sides + p) for k, p, s in waves) / 1.2 for i in range(sides)]
    low, high = ring(radius, y, sides), [(x, t, z) for (x, _, z), t in zip(ring(radius, 0, sides), tops)]
    for i in range(sides):
        j = (i + 1) % sides
        part.face([low[j], low[i], high[i], high[j]], [foot or colour] * 2 + [colour] * 2, material="far")


def cloth(room, name, at, wide, long, colours, turn=0, folds="lbbsbbbsbl", billow=.16, phase=0, swing=2.2, rings=None, dim=1):
    """Adds a cloth that hangs from a bar along x, which begins at `at`. It sways on four joints, one below the other.
    folds: the tone of each strip from the left, s b l (shade, base, light). rings: the thread's colours for the first
    eight rings and for the ninth, if rings are sewn into the cloth."""
    part = room.part(name, at, turn)
    part.dim = dim
    rows, columns = 9, len(folds)
    heights = [0, .34, .62, .86]
    dice = random.Random(name)
    widths = [.6 + dice.random() * .9 for _ in folds]
    edges = [sum(widths[:i]) / sum(widths) for i in range(columns + 1)]

    def place(u, v):
        x = u * wide + billow * math.sin(math.pi * v * .9) * (.5 + .5 * u)
        z = .055 * math.sin(u * columns * 1.9 + phase) * (.35 + v) + billow * .7 * math.sin(v * math.pi)
        return x, -v * long * (1 + .012 * math.sin(u * 17 + phase)), z

    def on_strip(u, v):
        i = max(i for i in range(columns) if u >= edges[i])
        share = (u - edges[i]) / (edges[i + 1] - edges[i])
        return tuple(a + (b - a) * share for a, b in zip(place(edges[i], v), place(edges[i + 1], v)))

    def weights(v):
        k = max(i for i, h in enumerate(heights) if v >= h)
        return (k, k + 1, round((v - heights[k]) / (heights[k + 1] - heights[k]), 3)) if k < 3 else (3, 0, 0)

    for i, tone in enumerate(folds):
        for r in range(rows):
            corners = [(edges[i], (r + 1) / rows), (edges[i + 1], (r + 1) / rows), (edges[i + 1], r / rows), (edges[i], r / rows)]
            points, joints = [place(*c) for c in corners], [weights(c[1]) for c in corners]
            part.face(points, colours, tone="sbl".index(tone), joints=joints)
            part.face(points[::-1], colours, tone="sbl".index(tone), joints=joints[::-1])
    def stitch(u, v, angle, length, colour):
        a, b = math.cos(angle), math.sin(angle)
        spots = [(u + (l * a - w * b) / wide, v + (l * b + w * a) / long) for l, w in ((0, -.008), (length, -.008), (length, .008), (0, .008))]
        for side in (1, -1):
            points = [add(on_strip(*s), (0, 0, .01 * side)) for s in spots]
            part.face(points[::-side], (colour,) * 3, tone=1, joints=[weights(s[1]) for s in spots][::-side])

    spots = [(u, .09 + .82 * n / 8) for n, u in enumerate((.6, .78, .5, .26, .48, .72, .46, .24, .5))] if rings else []
    for n, (u, v) in enumerate(spots):  # a ring of stitches for each house, and a line to it from the last ring
        for k in range(11):
            t = TAU * k / 11
            stitch(u + .085 * math.cos(t) / wide, v + .085 * math.sin(t) / long, t + TAU * .28, .031, rings[n == 8])
        if n:
            (x, y), (X, Y) = spots[n - 1], (u, v)
            angle, far = math.atan2((Y - y) * long, (X - x) * wide), math.hypot((X - x) * wide, (Y - y) * long)
            for k in range(int((far - .2) / .06)):
                d = .11 + k * .06
                stitch(x + d * math.cos(angle) / wide, y + d * math.sin(angle) / long, angle, .035, rings[0])
    part.joints = [(0, -h * long, 0) for h in heights]
    for j in range(4):
        keys = [(6 * k / 8, math.radians(swing * (.5 + j * .3) * math.sin(TAU * k / 8 - j * .8 - phase))) for k in range(9)]
        room.clips.setdefault("sway", []).append((f"{name}-joint-{j}", [(t, (math.sin(a / 2), 0, 0, math.cos(a / 2))) for t, a in keys]))
    return part


def write(room, path):
    """Writes the room as binary glTF, which requires linear vertex colours."""
    data, views, accessors, nodes, meshes, skins, animations, cameras = bytearray(), [], [], [], [], [], [], []
    kinds = {"solid": {}, "light": {"extras": {"Switches": "LIGHT"}}, "far": {}, "water": {"alphaMode": "BLEND", "extras": {"Queue": "Under"}},
             "clear": {"alphaMode": "BLEND"}, "glow": {"alphaMode": "BLEND", "extras": {"Switches": "LIGHT"}},
             "glass": {"alphaMode": "BLEND", "extras": {"_Alpha": .05}}}
    if room.air:
        colour, start, end, most = room.air
        air = {"Switches": "AIR", "_AirColor": "{:.4g} {:.4g} {:.4g} 1".format(*rgb(colour)), "_AirReach": f"{start} {end} {most} 0"}
        for material in "solid", "water":
            kinds[material].setdefault("extras", {}).update(air)
    names = sorted({m for p in room.parts for m in p.meshes}, key=list(kinds).index)

    def view(chunk, target=None):
        data.extend(b"\0" * (-len(data) % 4))
        views.append({"buffer": 0, "byteOffset": len(data), "byteLength": len(chunk), **({"target": target} if target else {})})
        data.extend(chunk)
        return len(views) - 1

    def values(rows, code, kind, target=None, **more):
        flat = [v for row in rows for v in row]
        number = {"f": 5126, "H": 5123, "B": 5121}[code]
        accessors.append({"bufferView": view(struct.pack(f"<{len(flat)}{code}", *flat), target), "componentType": number,
                          "count": len(rows), "type": kind, **more})
        return len(accessors) - 1

    def linear(c):
        return c / 12.92 if c <= .04045 else ((c + .055) / 1.055) ** 2.4

    def span(rows):
        rows = [struct.unpack(f"<{len(r)}f", struct.pack(f"<{len(r)}f", *r)) for r in rows]
        return {"min": [min(c) for c in zip(*rows)], "max": [max(c) for c in zip(*rows)]}

    for part in room.parts:
        primitives = []
        for material, (corners, index) in part.meshes.items():
            points = [c[0] for c in corners]
            have = {"POSITION": values(points, "f", "VEC3", 34962, **span(points)),
                    "COLOR_0": values([[round(65535 * linear(min(1, max(0, v)))) for v in c[1][:3]] + [round(65535 * c[1][3])] for c in corners],
                                      "H", "VEC4", 34962, normalized=True)}
            if material == "water":
                have["TEXCOORD_0"] = values([(p[0] / 9, p[2] / 9) for p in points], "f", "VEC2", 34962)
            if part.joints:
                have["JOINTS_0"] = values([(c[2][0], c[2][1] if c[2][2] else 0, 0, 0) for c in corners], "B", "VEC4", 34962)
                have["WEIGHTS_0"] = values([(1 - c[2][2], c[2][2], 0, 0) for c in corners], "f", "VEC4", 34962)
            primitives.append({"attributes": have, "indices": values([(i,) for i in index], "H", "SCALAR", 34963), "material": names.index(material)})
        meshes.append({"name": part.name, "primitives": primitives})
        node, half = {"name": part.name, "mesh": len(meshes) - 1}, math.radians(part.turn) / 2
        place = {"translation": part.at, "rotation": (0, math.sin(half), 0, math.cos(half))}
        if part.components:
            node["extras"] = part.components
        nodes.append(node)
        if not part.joints:
            node.update(place)
            continue
        first = len(nodes)
        nodes.append({"name": part.name + "-bar", **place, "children": [first + 1]})
        for j, spot in enumerate(part.joints):
            above = part.joints[j - 1] if j else (0, 0, 0)
            nodes.append({"name": f"{part.name}-joint-{j}", "translation": add(spot, above, -1), **({"children": [first + j + 2]} if j < 3 else {})})
        back = [(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, *(-v for v in spot), 1) for spot in part.joints]
        node["skin"] = len(skins)
        skins.append({"joints": list(range(first + 1, first + 5)), "inverseBindMatrices": values(back, "f", "MAT4")})
    for name, eye, look, angle in room.cameras:
        back = unit(add(eye, look, -1))
        right = unit(cross((0, 1, 0), back))
        nodes.append({"name": name, "camera": len(cameras), "matrix": (*right, 0, *cross(back, right), 0, *back, 0, *eye, 1)})
        cameras.append({"name": name, "type": "perspective", "perspective": {"yfov": math.radians(angle), "aspectRatio": 16 / 9, "znear": .1, "zfar": 300}})
    index = {n["name"]: i for i, n in enumerate(nodes)}
    for clip, channels in sorted(room.clips.items(), reverse=True):  # clips that always play go before "pass"
        samplers, targets, times = [], [], {}
        for name, keys in channels:
            line = tuple((t,) for t, _ in keys)
            if line not in times:
                times[line] = values(line, "f", "SCALAR", **span(line))
            samplers.append({"input": times[line], "output": values([v for _, v in keys], "f", f"VEC{len(keys[0][1])}")})
            targets.append({"sampler": len(samplers) - 1, "target": {"node": index[name], "path": "rotation" if len(keys[0][1]) == 4 else "translation"}})
        animations.append({"name": clip, "samplers": samplers, "channels": targets, **({"extras": {"once": True}} if clip in room.once else {})})
    materials = [{"name": n, "extensions": {"KHR_materials_unlit": {}}, "pbrMetallicRoughness": {"metallicFactor": 0}, **kinds[n]} for n in names]
    inner = {i for n in nodes for i in n.get("children", ())}
    scene = {"name": path.stem, "nodes": [i for i in range(len(nodes)) if i not in inner]}
    tree = {"asset": {"version": "2.0", "generator": "rooms/kit.py"}, "extensionsUsed": ["KHR_materials_unlit"], "scene": 0, "scenes": [scene],
            "nodes": nodes, "meshes": meshes, "materials": materials, "accessors": accessors, "cameras": cameras}
    if room.texture:
        materials[names.index("water")]["pbrMetallicRoughness"]["baseColorTexture"] = {"index": 0}
        tree |= {"images": [{"mimeType": "image/png", "bufferView": view(room.texture)}], "textures": [{"source": 0, "sampler": 0}],
                 "samplers": [{"magFilter": 9729, "minFilter": 9987, "wrapS": 10497, "wrapT": 10497}]}
    tree |= {k: v for k, v in (("skins", skins), ("animations", animations)) if v}
    tree |= {"bufferViews": views, "buffers": [{"byteLength": len(data)}]}
    text = json.dumps(tree, separators=(",", ":")).encode()
    text += b" " * (-len(text) % 4)
    data += b"\0" * (-len(data) % 4)
    path.write_bytes(struct.pack("<4sII", b"glTF", 2, 28 + len(text) + len(data)) + struct.pack("<I4s", len(text), b"JSON") + text
                     + struct.pack("<I4s", len(data), b"BIN\0") + data)


if __name__ == "__main__":
    import importlib
    import pathlib
    import sys
    write(importlib.import_module(sys.argv[1]).room(), pathlib.Path(sys.argv[2]))
