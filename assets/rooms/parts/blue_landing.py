"""The Ninth Blue: the landing at dusk, with the jetty and nine cloths over the river, as in the pictures
parts/blue-landing.svg and blue-river.svg."""
import math
import subprocess

from kit import Room, add, between, cloth, hills, mix, ring, sky, times

WOOD, POLE, STRAW = ("#4B4350", "#6E5D5E", "#8A7068"), ("#4B4350", "#5C4F57", "#8F786F"), ("#8A7068", "#C9A98C", "#F3D3A0")
BLUES = ("#D5E5E4", "#F8EBCF"), ("#B9D3D8", "#E6EADB"), ("#98BECB", "#CFDDD6"), ("#76A4BC", "#B4CED0"), ("#5585A8", "#94B9C6"), ("#3C6792", "#6F9DB8"), ("#294C7B", "#4F80A6"), ("#1B3463", "#3A648F")
DECK, END = .55, -27
RIPPLES = '''<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256"><rect width="256" height="256" fill="#DFE8EC"/>
<g fill="#FFF"><path d="M10,30 q50,-7 100,0 q-50,7 -100,0 Z M140,72 q52,-7 104,0 q-52,7 -104,0 Z M30,128 q36,-5 72,0 q-36,5 -72,0 Z M120,176 q56,-7 112,0 q-56,7 -112,0 Z M16,222 q42,-6 84,0 q-42,6 -84,0 Z"/></g>
<g fill="#C6D8E0"><path d="M130,24 q40,-6 80,0 q-40,6 -80,0 Z M20,84 q42,-6 84,0 q-42,6 -84,0 Z M140,126 q44,-6 88,0 q-44,6 -88,0 Z M8,178 q36,-5 72,0 q-36,5 -72,0 Z M130,232 q50,-6 100,0 q-50,6 -100,0 Z"/></g></svg>'''


def dusk(point, colour):
    """Turns a colour of this room, which is coloured for the morning, into that of the evening, as in the 2D picture:
    warm where the sun went down, blue high up, and dark on the water nearby."""
    x, y, z = point
    away = math.hypot(x, z + 12)
    if y > 0 and away > 45:
        return times(colour, between(math.degrees(math.atan2(y, away)), ((0, "#F0AE8C"), (6, "#D9A09A"), (14, "#9C8FB4"), (34, "#4A66A4"))))
    if y == 0:
        return times(colour, between(away, ((0, "#5F6499"), (14, "#7C78A6"), (40, "#A68FAA"), (140, "#F0AE8C"))))
    return times(colour, "#9C8CB0")


def room():
    r = Room(lights=[(-40, 26, -90)], dark="#33406A", warm="#F8EBCF", depth=0, air=("#C9A0A0", 7, 70, .88), hour=dusk)
    r.texture = subprocess.run(["rsvg-convert"], input=RIPPLES.encode(), capture_output=True, check=True).stdout
    scenery(r)
    shore(r)
    jetty(r)
    for i in range(9):
        hang(r, i + 1)
    ferry(r)
    lantern(r)
    r.camera("shore", (-.35, DECK + 1.55, .9), (.85, 1.75, -14), 46)
    r.camera("end", (-.35, DECK + 1.5, END + .1), (2.0, 1.95, -12), 46)
    r.camera("ferry", (.75, DECK + 1.6, -10.2), (-1.9, 1.05, -17.5), 46)
    return r


def scenery(r):
    sky(r, ((-90, "#86AEC0"), (-25, "#B4CED0"), (-3, "#F3E8D0"), (0, "#F8EBCF"), (9, "#EDEAD6"), (26, "#D3E2DF"), (60, "#A3C6D2"), (90, "#98BECB")), 150)
    sun = r.part("sun", (-57, 4, -128), 24)
    sun.glow(34, "#FFF3DA", .8, 36, "clear")  # the sun has just set
    far = r.part("hills")
    hills(far, 130, 9, 6, "#BDD4D6", 5, "#F3EAD3", y=-1)
    hills(far, 105, 4, 3.4, "#A9C8CF", 8, "#E6E8D8", y=-1)
    water = r.part("water")
    water.components["AnimationPropertyUvAutoScroll"] = {"SceneObjects": "this", "ScrollSpeedU": .01, "ScrollSpeedV": -.02}
    rings = [[add(p, (0, 0, -10)) for p in ring(d, 0, 40)] for d in (.01, 14, 40, 140)]
    tones = [("#8DB4C5", .66), ("#93B8C7", .7), ("#C4D9DA", .9), ("#FBF0D8", 1)]
    for (a, (ca, ta)), (b, (cb, tb)) in zip(zip(rings, tones), zip(rings[1:], tones[1:])):
        for i in range(40):
            j = (i + 1) % 40
            water.face([b[i], b[j], a[j], a[i]], [cb, cb, ca, ca], alpha=[tb, tb, ta, ta], material="water")


def house(part, x, z, turn, wide, wall, roof, door=None):
    part.moved(x, .75, z, turn)
    h, d = 2.5, 4.4
    part.box((-wide / 2, 0, -d / 2), (wide / 2, h, d / 2), wall, skip="du")
    for s in (1, -1):
        part.face([(s * wide / 2, h, s * d / 2), (s * wide / 2, h, -s * d / 2), (s * wide / 2, h + 1.5, 0)], wall)
        part.face([(-s * (wide / 2 + .5), h - .25, s * (d / 2 + .55)), (s * (wide / 2 + .5), h - .25, s * (d / 2 + .55)), (s * (wide / 2 + .5), h + 1.62, 0), (-s * (wide / 2 + .5), h + 1.62, 0)], roof)
        part.face([(s * (wide / 2 + .5), h - .25, s * (d / 2 + .55)), (-s * (wide / 2 + .5), h - .25, s * (d / 2 + .55)), (-s * (wide / 2 + .5), h + 1.5, 0), (s * (wide / 2 + .5), h + 1.5, 0)], "#3A3548")
    if door:  # a doorway with a short curtain, towards -z
        part.face([(.75, 0, -d / 2 - .02), (-.75, 0, -d / 2 - .02), (-.75, 2.1, -d / 2 - .02), (.75, 2.1, -d / 2 - .02)], ("#2B2740",) * 3)
        for i in range(3):
            a = -.78 + i * .53
            part.face([(a + .5, 1.2, -d / 2 - .08), (a, 1.2, -d / 2 - .08), (a, 2.15, -d / 2 - .08), (a + .5, 2.15, -d / 2 - .08)], (door,) * 3)
        part.band([(.17 * math.cos(t), 1.66 + .17 * math.sin(t), -d / 2 - .1) for t in (-i * math.tau / 16 for i in range(16))], [(.13 * math.cos(t), 1.66 + .13 * math.sin(t), -d / 2 - .1) for t in (-i * math.tau / 16 for i in range(16))], ("#F6EEDD",) * 3)
        for x in (-2.6, 2.6):
            part.box((x - .6, .9, -d / 2 - .06), (x + .6, 1.9, -d / 2), ("#3A3548", "#4B4350", "#5C4F57"), skip="f")
    part.moved()


def shore(r):
    bank = r.part("bank")
    flat = .02  # the bank's height at its far ends: a higher one would look like a step on the horizon
    edge = [(-90, 26, flat), (-60, 15.8, .6), (-40, 9, .6), (-16, 4.5, .6), (-6, 2.6, .6), (6, 2.4, .6), (16, 4.2, .6), (40, 8, .6), (60, 14.4, .6), (90, 24, flat)]
    for (a, za, ha), (b, zb, hb) in zip(edge, edge[1:]):  # a wall of stones, then grass and sand
        bank.face([(b, -.6, zb), (a, -.6, za), (a, ha, za + .3), (b, hb, zb + .3)], ("#5E7488", "#7F94A2", "#A9B9BD"))
        bank.face([(a, ha, za + .3), (a, ha * 1.25, 60), (b, hb * 1.25, 60), (b, hb, zb + .3)], ("#A5AFA0", "#B9BDA6", "#D9D3B4"), tone=1)
    bank.box((-1.5, -.6, 1.8), (1.5, DECK, 3), ("#5E7488", "#7F94A2", "#C4C9BF"), skip="d")
    bank.face([(1.3, .62, 3), (-1.3, .62, 3), (-.1, .65, 10), (1.5, .65, 10)], ("#D9D3B4",) * 3)
    village = r.part("dye-house")
    house(village, .7, 10.8, 0, 8.6, ("#5F7F98", "#7D9DB0", "#B4CED0"), ("#3A3548", "#4B4A63", "#7C7C92"), "#294C7B")
    rest = r.part("village")
    for x, z, turn, wide in ((-13, 13, 12, 7), (-25, 17, 22, 8), (12.5, 12, -10, 6.4), (23, 15.5, -20, 8), (35, 20, -26, 7), (-38, 22, 28, 7)):
        house(rest, x, z, turn, wide, ("#6D8DA2", "#8CABB9", "#C3D6D6"), ("#4B4A63", "#5F6480", "#8A8CA0"))
    for x, z, size in ((-8, 8, 1.1), (-18, 9, 1.5), (-20.5, 11, 1.1), (7.4, 7.5, 1), (17.5, 10, 1.5), (29, 13, 1.6), (-32, 15, 1.7), (6, 17, 2.1), (-5, 17, 2), (-47, 20, 2.4), (46, 20, 2.4)):
        rest.moved(x, .7, z, size=size).turned([(.09, 0, None), (.07, 1, POLE)], 6)
        rest.turned([(.1, .8, None), (.85, 1.3, c := ("#5585A8", "#76A4BC", "#98BECB")), (1.05, 2.1, c), (.85, 2.9, c), (.4, 3.4, c), (0, 3.5, c)], 14)
    rest.moved()


def jetty(r):
    deck = r.part("jetty")
    deck.boards((1, DECK, 1.8), (0, 0, -1), (-1, 0, 0), 1.8 - END, 2, "#85736D", board=.31, joint="#453C4E", vary=.2, step=3)
    deck.box((-1.06, DECK - .2, END), (-.98, DECK + .035, 1.8), STRAW)
    deck.box((.98, DECK - .2, END), (1.06, DECK + .035, 1.8), WOOD)
    deck.box((-1, DECK - .2, END - .06), (1, DECK + .035, END), WOOD)
    for i in range(9):
        z = -.6 - i * 2.95
        for x in (-1, 1):
            deck.moved(x, 0, z).turned([(.08, -1, None), (.08, DECK + (.55 if x < 0 and i % 2 else -.04), WOOD), (0, DECK + (.56 if x < 0 and i % 2 else -.03), STRAW)], 8)
        deck.moved().box((-1, DECK - .3, z - .06), (1, DECK - .2, z + .06), WOOD, skip="lru")
    plank = r.part("loose-plank", (0, DECK + .02, -8.35), 5)
    plank.box((-1.08, 0, -.14), (.98, .04, .14), ("#6E5D5E", "#A98B76", "#F3D3A0"))
    plank.shadow([(-1.08, 0, -.14), (.98, 0, -.14), (.98, 0, .14), (-1.08, 0, .14)], (.03, .1), .5, -.01)


def hang(r, n):
    """Adds the pole of one dye house, its cloth, and their reflection, a shape below the water's surface."""
    z, top, left = -.4 - n * 2.55, 4.35, 1.42
    base, side = BLUES[n - 1] if n < 9 else ("#F6EEDD", "#FFFDF5")
    pole = r.part(f"pole-{n}", (left, 0, z))
    pole.turned([(.055, -1, None), (.045, top + .2, POLE), (0, top + .22, POLE)], 8)
    pole.box((-.25, top - .04, -.04), (2.75, top + .04, .04), POLE)
    shade = "#C9D8DA" if n == 9 else None
    cloth(r, f"cloth-{n}", (left + .12, top - .04, z), 2.35, 3.3, (shade or mix(base, "#1B3463", .2), base, side), folds="lbbsbbsbbbsb", billow=.17, phase=n * .7, swing=2.4,
          rings=("#5585A8", "#B5402B") if n == 9 else None)
    mirror = r.parts[next(i for i, p in enumerate(r.parts) if p.name == "reflections")] if any(p.name == "reflections" for p in r.parts) else r.part("reflections")
    mirror.moved(left, 0, z)
    # The reflection fades out at all edges, as if blurred by ripples. With hard edges, the nine would look like stairs.
    shares = [(-.1, 0), (.45, .6), (1.3, 1), (2.1, .8), (2.9, 0)]
    depths = [(-.5, 0), (-1.5, .12), (-2.6, .26), (-top, 0)]
    for (a, left_share), (b, right_share) in zip(shares, shares[1:]):
        for (high, upper), (low, lower) in zip(depths, depths[1:]):
            points = [(a, low, 0), (b, low, 0), (b, high, 0), (a, high, 0)]
            alphas = [left_share * lower, right_share * lower, right_share * upper, left_share * upper]
            for s in (1, -1):
                mirror.face(points[::s], [base] * 4, alpha=alphas[::s])
    mirror.box((-.05, -top, -.05), (.05, 0, .05), ("#5C4F57",) * 3, skip="ud")


def ferry(r):
    boat = r.part("ferry", (-2.35, .12, -16), 3)
    rows = []
    for t, wide, low, rim in ((-2.7, .12, .42, .78), (-2.2, .42, .14, .6), (-1.3, .68, -.02, .46), (0, .76, -.06, .42), (1.3, .7, -.02, .46), (2.2, .5, .14, .58), (2.6, .4, .3, .7)):
        rows.append([(-wide, rim, t), (-wide * .8, low + .06, t), (0, low, t), (wide * .8, low + .06, t), (wide, rim, t)])
    for a, b in zip(rows, rows[1:]):
        boat.band(b, a, ("#241F33", "#3C3748", "#5C4F57"), closed=False)
        boat.band([add(p, (0, .03, 0)) for p in a], [add(p, (0, .03, 0)) for p in b], ("#6B5244", "#A98B76", "#C9A98C"), closed=False)
        for k in (0, 4):
            boat.tube([add(a[k], (0, .02, 0)), add(b[k], (0, .02, 0))], .035, STRAW, 5)
    for end, out in ((rows[0][::-1], -1), (rows[-1], 1)):
        boat.face(end, ("#3C3748", "#5C4F57", "#8A7068"))
        boat.face([(x * 1.04, y + .01 + (y - end[0][1]) * .1, z - .02 * out) for x, y, z in end[::-1]], ("#6B5244", "#A98B76", "#C9A98C"))
        boat.tube([add(end[k], (0, .02, 0)) for k in (0, 4)], .035, STRAW, 5)
    for z in (-1.1, .9):
        boat.box((-.6, .3, z - .14), (.6, .35, z + .14), STRAW)
    boat.tube([(.3, .42, -1.9), (.1, .5, 2.5)], .022, STRAW)
    boat.shadow([(-.8, 0, -2.4), (.8, 0, -2.4), (.8, 0, 2.4), (-.8, 0, 2.4)], (.3, .5), .3, -.1)
    rope = r.part("rope", (-1, DECK + .42, -15.35))  # its knot, and the end that leads to the ferry
    r.part("rope-end", (-1, DECK + .42, -15.35)).tube([(0, 0, 0), (-.3, -.3, .5), (-.58, -.3, 1.3), (-.81, -.1, 1.93)], .018, ("#A98455", "#D9C3A0", "#F3D3A0"))
    for k in range(3):
        rope.tube([(.1 * math.cos(t), -.02 - k * .035, .1 * math.sin(t)) for t in (i * math.tau / 10 for i in range(11))], .02, ("#A98455", "#D9C3A0", "#F3D3A0"), 5)
    paper = r.part("paper-boat", (-1.75, .02, -5.2), 35)
    for s in (1, -1):
        paper.moved(turn=0 if s > 0 else 180, size=1.5)
        paper.face([(-.09, 0, .03), (.09, 0, .03), (.2, .1, 0), (0, .06, .07), (-.2, .1, 0)], ("#C9D8DA", "#F6EEDD", "#FFFDF5"))
        paper.face([(-.2, .1, 0), (0, .06, .07), (.2, .1, 0)], ("#B9D3D8", "#E6EADB", "#F6EEDD"))
        for a, b in (((-.1, .05, 0), (0, .05, .03)), ((0, .05, .03), (.1, .05, 0))):
            paper.face([a, b, (0, .19, 0)], ("#B9D3D8", "#F6EEDD", "#FFFDF5"))


def lantern(r):
    post = r.part("lantern-post", (-.85, DECK, -23.7))
    post.turned([(.06, 0, None), (.05, 2.7, POLE), (0, 2.74, POLE)], 8)
    post.box((-.1, 2.45, -.03), (.62, 2.52, .03), POLE)
    lamp = r.part("lantern", (-.37, DECK + 1.98, -23.7))
    dark = ("#3F3A4B", "#3F3A4B", "#5C4F57")
    lamp.turned([(.012, .3, None), (.012, .5, dark)], 5)
    lamp.turned([(.13, -.03, None), (.13, 0, dark), (.1, 0, dark), (.12, .26, ("#B9C6CE", "#D5DEDC", "#EDEAD6")), (.15, .26, dark), (.06, .33, dark), (0, .33, dark)], 10)
