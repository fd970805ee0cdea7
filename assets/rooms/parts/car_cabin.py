"""The Four-Second Passenger: inside car 2 at the loop, at dusk, as in the picture parts/car-cabin.svg.
The car climbs towards +x, 1 in 8."""
import math
import random

from kit import Room, add, drawn, hills, mix, ring, rounded, sky

ENAMEL, BRASS, PINE = ("#D9C3DA", "#F8F0DA", "#FFF8E6"), ("#8A6B5A", "#C9A57C", "#FFE3A0"), ("#14312F", "#1D4F48", "#2F7A68")
RED, PANEL = ("#7A3838", "#A64F42", "#D67449"), ("#2E1A2E", "#4A2A40", "#6B3440")
# Colours that differ between the two cars: walls, roof and doors, benches, and the other car as seen from this one
WALL, ROOF, PLATE = PINE, ("#14312F", "#17403B", "#1D4F48"), ("#14312F", "#163D39", "#1D4F48")
CUSHION, SEAT = RED, ("#5A2A38", "#7A3838", "#A64F42")
OPPOSITE = {"side": "#5E3A63", "wall": "#9C7291", "line": "#D9B8B4", "inside": "#1E1530", "seats": None}
BAY, RISE, HALF = 1.7, .2125, 1.45
LEATHER, WOOL, SILK, MINT, PENCIL = ("#17403B", "#2F7A68", "#5BA08C"), ("#6B4370", "#9C7291", "#D9B8B4"), ("#33406B", "#5867A0", "#8C9AD0"), ("#7FB09C", "#D8F0E2", "#F8FFFA"), ("#B87A2C", "#E8A945", "#FFD47A")
LAMPS = [(-3.4 + BAY * i, 2.1 + RISE * i, s * (HALF - .14)) for i in range(5) for s in (-1, 1)]


def room():
    r = Room(lights=LAMPS, dark="#2E1530", warm="#FFC65A", near=.5, far=3.6, depth=.42)
    outside(r)
    other_car(r)
    cabin(r)
    ends(r)
    things(r)
    r.camera("loop", (-2.5, 1.62, 1.2), (.75, 1.6, -1.6), 50)
    r.camera("talk", (-.2, 1.56, 1.38), (-.2, 1.6, -1.6), 50)
    r.camera("aisle", (-3.15, 1.75, .1), (3.3, 1.75, -.05), 52)
    r.camera("down", (2.9, 2.35, .45), (-3.4, 1.2, -.2), 52)
    return r


def outside(r):
    sky(r, ((-90, "#3B2647"), (-12, "#5A3863"), (-3, "#EE8F63"), (1, "#FFC98A"), (7, "#EE8F63"), (20, "#B4637A"), (42, "#5A3863"), (90, "#3B2647")), 140)
    far = r.part("hills")
    hills(far, 110, 5, 5, "#C56C74", 4, y=-30)
    hills(far, 80, -3, 5, "#8A4C74", 9, y=-40)
    ground = r.part("hillside")
    for side in (1, -1):  # the slope that both cars share, and the town at its foot
        ground.moved(flip=side < 0).face([(-60, -8.2, -34), (-60, -8.2, 0), (60, 6.8, 0), (60, 6.8, -34)], ["#3B2647", "#432B52", "#432B52", "#3B2647"], material="far")
    ground.moved()
    dice = random.Random(7)
    for i in range(64):  # houses with their backs to the hill, some with a light
        x, away, wide = -52 + i * 1.25, 7 + dice.random() * 25, 1 + dice.random() * .7
        tone = mix("#6B4370", "#4A2C55", away / 32)
        ground.moved(x, -.7 + x / 8 - .15 * (away > 20), -away, flip=i % 2 > 0)
        ground.slab([(-wide, -2, 0), (wide, -2, 0), (wide, 1.3, 0), (0, 2.4, 0), (-wide, 1.3, 0)], 2.4, [tone] * 5, [mix(tone, "#2E1D3F", .4)] * 4, material="far")
        for k in range(dice.randrange(3)):
            ground.box((-.6 + k * .7, .2, 0), (-.3 + k * .7, .7, .02), ["#FFC65A"] * 4, skip="ludbr", material="far")
    ground.moved()
    track = r.part("track")
    for z in (-.55, .55, -3.55, -2.45):
        track.tube([(-60, -8.0, z), (60, 7.0, z)], .05, ["#C9A57C"] * 4, 4, material="far")
    for i in range(30):
        x = -40 + i * 2.6
        for z in (0, -3):
            track.box((x, -.62 + x / 8, z - .9), (x + .3, -.54 + x / 8, z + .9), ["#2E1D3F"] * 4, skip="d", material="far")
    for i in range(7):
        x = -34 + i * 5
        track.moved(x, -.6 + x / 8, 1.9).box((-.04, 0, -.04), (.04, 2.6, .04), ["#1E1530"] * 4, material="far")
        track.moved(x + .06, 1.95 + x / 8, 1.9, 90).glow(.9, "#FFC65A", .8, 16)
        track.face([add(p, (0, 0, .01)) for p in rounded(-.11, -.11, .11, .11, .11)], ["#FFF3D0"] * 20, material="far")
    track.moved()


def framed(part, outer, x0, y0, x1, y1):
    """A wall with four corners (from the lower left) and a window with an enamel frame in it."""
    hole, frame = rounded(x0, y0, x1, y1, .1, steps=6), rounded(x0 - .04, y0 - .04, x1 + .04, y1 + .04, .13, steps=6)
    for a, b, arc in ((0, 1, frame[24:] + frame[:4]), (1, 2, frame[3:11]), (2, 3, frame[10:18]), (3, 0, frame[17:25])):
        part.face([outer[a], outer[b]] + arc[::-1], WALL, tone=1)
    near = [[add(p, (0, 0, .035)) for p in line] for line in (frame, hole)]
    part.band(*near, ENAMEL, tone=1)
    part.band(frame, near[0], ENAMEL)
    part.band(near[1], [add(p, (0, 0, -.05)) for p in hole], ENAMEL, tone=0)


def slanted(points):
    return [(x, y + x / 8, z) for x, y, z in points]


def other_car(r):
    """It passes on the other track, dark but for one window."""
    car = r.part("other-car", (1.0, .35, -3.1))
    low, high, wall, roof = -.55, 2.75, OPPOSITE["wall"], "#2E1D3F"
    length, holes = 4.6, [(-4.2 + 1.7 * i, 1.12, -2.85 + 1.7 * i, 2.2) for i in range(5)]

    def flat(x0, y0, x1, y1, colour, z=0, **how):
        car.face(slanted([(x0, y0, z), (x1, y0, z), (x1, y1, z), (x0, y1, z)]), [colour] * 4, **how)
    flat(-length, low, length, .95, OPPOSITE["side"])
    flat(-length, .95, length, 1.0, "#3B2647", .005)
    flat(-length, 1, length, 1.12, wall)
    flat(-length, 2.2, length, 2.5, wall)
    edges = [-length] + [v for h in holes for v in (h[0], h[2])] + [length]
    for a, b in zip(edges[::2], edges[1::2]):
        flat(a, 1.12, b, 2.2, wall)
    flat(-length - .12, 2.5, length + .12, high, roof, .06)
    flat(-length - .12, 2.68, length + .12, 2.72, "#EE8F63", .065)
    for k in (-1, 1):  # the loop, painted along its side
        line = slanted([(x, .5 + k * (.05 + .13 * math.exp(-((x - .2) / .55) ** 4)), .005) for x in (-length + i * length / 24 for i in range(49))])
        car.band([add(p, (0, -.012, 0)) for p in line], [add(p, (0, .012, 0)) for p in line], [OPPOSITE["line"]] * 4, closed=False)
    flat(-length, 1, length, 2.45, OPPOSITE["inside"], -.3)
    for s in (1, -1):  # its ends: without them, one could see behind it through the last windows
        for y0, y1, colour in ((1, 1.42, OPPOSITE["seats"] or OPPOSITE["inside"]), (1.42, 2.45, OPPOSITE["inside"])):
            car.face(slanted([(s * length, y0, 0), (s * length, y0, -.3), (s * length, y1, -.3), (s * length, y1, 0)])[::-s], [colour] * 4)
    a, b, c, d = holes[2]
    if OPPOSITE["seats"]:
        flat(-length, 1, length, 1.42, OPPOSITE["seats"], -.28)
    else:
        flat(a - .4, 1, c + .4, 2.45, "#4A2C4C", -.29)
    # the passenger in the other car, with the outline from the 2D picture
    rider = r.part("passenger", (1.0 + (a + c) / 2, .35 + (b + d) / 2 + (a + c) / 16, -3.2))
    size = 1.12 / 244
    shine = r.part("passengers-light", rider.at)
    shine.moved(.3, .08, -.08).glow(1.0, "#FFC65A", .62)
    shape = drawn("M1076,520 V410 C1080,350 1108,330 1148,318 L1150,298 C1136,282 1128,262 1128,240 C1114,242 1102,230 1104,214 C1108,196 1130,192 1142,204 C1160,186 1198,190 1210,208 C1220,216 1223,226 1222,238 C1223,247 1229,254 1232,261 C1232,266 1227,267 1223,267 C1225,270 1226,274 1221,277 C1224,280 1223,283 1220,285 C1222,296 1212,301 1200,300 L1196,318 C1226,326 1246,312 1260,292 L1272,260 H1304 C1296,310 1276,354 1250,374 V520 Z", size, (1220, 236))
    rider.face([(x, max(y, -.72), z) for x, y, z in shape], ["#150D20"] * len(shape))
    lamp = r.part("passengers-lamp", (rider.at[0], rider.at[1], -3.17))
    for path, colour in (("M1262,196 H1318 L1328,258 H1252 Z", "#FFF3D0"), ("M1258,188 H1322 V198 H1258 Z", "#150D20"), ("M1246,256 H1334 V268 H1246 Z", "#150D20"),
                         ("M1266,190 C1264,156 1316,156 1314,190 L1307,190 C1308,165 1272,165 1273,190 Z", "#150D20")):
        shape = drawn(path, size, (1220, 236))
        lamp.face(shape, [colour] * len(shape))
    steps = (0, 14), (2, 2.2), (6, -2.2), (8, -14)  # it comes down, passes for four seconds, and is gone
    r.once.add("pass")
    r.clips["pass"] = [(p.name, [(t, add(p.at, (x, x / 8, 0))) for t, x in steps]) for p in (car, shine, rider, lamp)]


def bay(wall, seat, i, side):
    """Adds one bay: wall with its window cut out, sill, panels and bench. Each bay is a step higher than the last."""
    for part in (wall, seat):
        part.moved(-3.4 + BAY * i, RISE * i, -HALF, flip=side > 0)
    top = 2.62
    framed(wall, [(0, .9, 0), (BAY, .9, 0), (BAY, top + RISE, 0), (0, top, 0)], .12, 1.06, BAY - .12, 2.22)
    for x in (.025, .055):
        wall.box((x - .007, .95, 0), (x + .007, top, .012), BRASS, skip="dub")
    wall.box((0, .9, 0), (BAY, .965, .09), BRASS, skip="b")
    wall.box((0, .84, 0), (BAY, .9, .03), PANEL, skip="b", tone=0)
    wall.face([(0, -.22, 0), (BAY, -.22, 0), (BAY, .84, 0), (0, .84, 0)], PANEL, tone=1)
    seat.box((.16, 0, .02), (BAY - .16, .4, .48), SEAT, skip="db")
    seat.slab([add(p, (0, 0, .5)) for p in rounded(.14, .38, BAY - .14, .47, .045)], .48, CUSHION, CUSHION)
    back = rounded(.2, .42, BAY - .2, .82, .1)
    seat.slab([add(p, (0, 0, .14)) for p in back], .12, CUSHION, CUSHION, tone=1)
    shine = drawn("M0,0 H78 C96,0 106,10 106,28 V108 H40 C44,68 36,28 0,0 Z", .0034, (106, 108))
    seat.face([add(p, (BAY - .203, .455, .143)) for p in shine], CUSHION, tone=2)


def satchel(seat):  # Tilda's, with one of its pencils
    seat.box((.92, .47, .14), (1.32, .74, .27), LEATHER, skip="d")
    seat.box((.90, .58, .27), (1.34, .76, .285), LEATHER, tone=2)
    seat.box((1.08, .55, .285), (1.16, .62, .295), BRASS)
    seat.tube([(.92, .7, .2), (.8, .6, .24), (.72, .485, .3), (.84, .485, .4), (1.0, .485, .36)], .012, LEATHER, 5)
    seat.tube([(1.2, .7, .2), (1.26, .86, .2)], .012, PENCIL, 6)


def glove(seat):
    seat.box((.74, .47, .2), (.86, .5, .36), WOOL, skip="d")
    seat.box((.86, .47, .25), (.9, .495, .33), WOOL, skip="d")
    seat.box((.73, .47, .36), (.87, .51, .42), ENAMEL, skip="d")


def peppermint(seat):  # with a green stripe, and its paper twisted at both ends
    for k, colour in enumerate((ENAMEL, LEATHER, ENAMEL)):
        seat.box((.585 + k * .03, .47, .3), (.615 + k * .03, .505, .37), colour, skip="d")
    for x, out in ((.585, -1), (.675, 1)):
        points = [(x, .506, .345), (x, .506, .325), (x + out * .055, .506, .295), (x + out * .055, .506, .375)]
        seat.face(points[::-out], MINT)


def umbrella(seat):
    seat.tube([(.5, .51, .3), (1.1, .51, .34)], .036, SILK, 8)
    seat.tube([(1.1, .51, .34), (1.26, .51, .35)], .01, BRASS, 5)
    seat.tube([(.5, .51, .3), (.36, .5, .29), (.3, .495, .32), (.32, .49, .37)], .013, LEATHER, 6)


THINGS = {"near-1": glove, "near-2": peppermint, "near-4": satchel, "far-4": umbrella}  # what people forgot on the benches


def cabin(r):
    deck = r.part("floor")
    for i in range(4):
        x, y = -3.4 + BAY * i, RISE * i
        deck.boards((x + BAY, y, HALF), (0, 0, -1), (-1, 0, 0), 2 * HALF, BAY, "#5A3348", board=.29, joint="#2E1A2E", vary=.16)
        if i:
            deck.face([(x, y - RISE, -HALF), (x, y - RISE, HALF), (x, y, HALF), (x, y, -HALF)], PANEL, tone=0)
            deck.box((x - .01, y - .03, -HALF), (x + .05, y + .006, HALF), BRASS, skip="rdfb")
    roof = r.part("ceiling")
    top = 2.62
    for i in range(4):
        x = -3.4 + BAY * i
        a, b = top + RISE * i, top + RISE * (i + 1)
        for z0, z1, lift in ((-HALF, -.75, (0, .18)), (-.75, .75, (.18, .18)), (.75, HALF, (.18, 0))):
            roof.face([(x, a + lift[0], z0), (x + BAY, b + lift[0], z0), (x + BAY, b + lift[1], z1), (x, a + lift[1], z1)], ROOF, tone=1)
        for z in (-HALF, HALF):
            for drop in (.05, .11):
                roof.tube([(x, a - drop, z), (x + BAY, b - drop, z)], .011, BRASS, 4)
    for z in (-.62, .62):
        roof.tube([(-3.4, top - .112, z), (3.4, top + 4 * RISE - .118, z)], .018, BRASS, 6)
        for x, y in ((-3.4, top - .112), (3.37, top + 4 * RISE - .122)):  # held by the end walls
            roof.box((x, y - .045, z - .045), (x + .03, y + .045, z + .045), BRASS)
    for side in (-1, 1):
        name = "far" if side < 0 else "near"
        wall = r.part(f"windows-{name}")
        for i in range(4):
            seat = r.part(f"bench-{name}-{i + 1}")
            bay(wall, seat, i, side)
            THINGS.get(f"{name}-{i + 1}", lambda seat: None)(seat)
        wall.moved()


def ends(r):
    for name, x, turn, base, top in (("door-down", -3.4, 90, 0, 2.62), ("front", 3.4, -90, 3 * RISE, 2.62 + 4 * RISE)):
        end, wall = r.part(name, (x, base, 0), turn), r.part(f"wall-{name}", (x, base, 0), turn)
        top -= base
        side, lintel = .62, 2.35  # the wall beside the door is a part of its own, so that touching it doesn't count as the door
        framed(end, [(-side, 0, 0), (side, 0, 0), (side, lintel, 0), (-side, lintel, 0)], -.42, 1.05, .42, 2.1)
        for a, b, low in ((-HALF, -side, 0), (-side, side, lintel), (side, HALF, 0)):
            wall.face([(a, low, 0), (b, low, 0), (b, top, 0), (a, top, 0)], WALL, tone=1)
        wall.face([(-HALF, top, 0), (HALF, top, 0), (.75, top + .18, 0), (-.75, top + .18, 0)], WALL, tone=1)
        for a in (-.62, .58):
            end.box((a, 0, 0), (a + .04, 2.35, .03), BRASS, skip="db")
        end.box((-.62, 2.31, 0), (.62, 2.35, .03), BRASS, skip="b")
        end.slab([add(p, (0, 0, .02)) for p in rounded(-.46, .2, .46, .85, .08)], .02, PLATE, tone=1)
        end.face([(-.42, 1.05, .005), (.42, 1.05, .005), (.42, 2.1, .005), (-.42, 2.1, .005)], ["#FFC98A"] * 4, material="glass")
        end.box((.36, .92, .02), (.5, .97, .08), BRASS, skip="b")


def things(r):
    for n, (x, y, z) in enumerate(LAMPS[2:-2]):
        lamp = r.part(f"lamp-{n + 1}", (x, y, z), 0 if z < 0 else 180)
        lamp.box((-.02, .1, -.14), (.02, .14, .02), BRASS)
        lamp.turned([(0, .06, None), (.085, .06, BRASS), (.075, .085, BRASS), (.02, .1, BRASS), (.02, .2, BRASS), (0, .2, BRASS)], 12)
        for k in range(12):  # a globe, the same from all sides
            lamp.band(*[ring(max(.001, .098 * math.sin(math.pi * t / 12)), -.02 - .098 * math.cos(math.pi * t / 12), 20) for t in (k, k + 1)], ["#FFE9B0"] * 4)
        lamp.moved(0, -.02, -.085).glow(.62, "#FFC65A", .62)
    for i in range(3):
        for side in (-1, 1):
            x = -2.45 + i * 2.1 + (side > 0) * .5
            strap = r.part(f"strap-{i * 2 + (side > 0) + 1}", (x, 2.52 + (x + 3.4) / 8, side * .62))
            strap.box((-.014, -.27, -.006), (.014, .02, .006), RED, skip="u")
            loop = [(.062 * math.sin(math.tau * k / 14), -.33 + .062 * math.cos(math.tau * k / 14), 0) for k in range(15)]
            strap.tube(loop, .0115, ENAMEL, 6)
            keys = [(4 * k / 8, math.radians(2 + side) * math.sin(math.tau * k / 8 + i) / 2) for k in range(9)]
            r.clips.setdefault("sway", []).append((strap.name, [(t, (0, 0, math.sin(a), math.cos(a))) for t, a in keys]))
    top = 3 * RISE
    stand = r.part("stand", (3.05, top, -.78))
    stand.box((-.16, 0, -.3), (.35, 1.0, .3), WALL, skip="d")
    stand.box((-.2, 1, -.34), (.35, 1.05, .34), BRASS)
    brake = r.part("brake", (2.92, top + 1.05, -.78))
    brake.turned([(.05, 0, None), (.03, .16, BRASS), (0, .16, BRASS)], 10)
    wheel = [(.2 * math.sin(math.tau * k / 24), .17, .2 * math.cos(math.tau * k / 24)) for k in range(25)]
    brake.tube(wheel, .018, BRASS, 6)
    for a in (0, 60, 120):
        brake.moved(0, .17, 0, a).box((-.2, -.01, -.012), (.2, .01, .012), BRASS)
    brake.moved(.2, .17, 0).turned([(.02, 0, None), (.03, .1, RED), (.02, .13, RED), (0, .13, RED)], 10)
    bell = r.part("bell", (3.2, top + 2.05, .85))
    bell.box((-.02, .28, -.02), (.2, .32, .02), BRASS, skip="r")  # its bracket on the wall
    bell.turned([(0, .12, None), (.05, .12, RED), (.09, 0, RED), (.1, 0, BRASS), (.1, .02, BRASS), (.075, .05, BRASS), (.06, .13, BRASS), (.02, .17, BRASS), (.012, .3, BRASS)], 14)
    bell.tube([(0, .02, 0), (0, -.42, 0)], .006, RED, 4)
    bell.moved(0, -.46, 0).turned([(.001, -.03, None), (.018, 0, RED), (.001, .05, RED)], 8)
    plate = r.part("rules", (3.38, top + 1.35, .98), -90)
    plate.slab(rounded(-.24, -.16, .24, .16, .04), .015, ENAMEL)
    for y in (.07, .01, -.05):
        plate.face([(-.16, y, .004), (.16 - (y < 0) * .1, y, .004), (.16 - (y < 0) * .1, y + .02, .004), (-.16, y + .02, .004)], ["#123B36"] * 4)
