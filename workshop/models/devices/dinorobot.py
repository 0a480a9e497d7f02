"""Job 17, Toby's robot dinosaur. Inside, its skeleton is printed on the frame, and one of Amara's beans has come up."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, polar, smooth
from kit.device import Device, line, pose
from kit.electrics import battery, board, chip, lead
from kit.exploded import explode
from kit.hardware import boss, gear, rivet, screw, spring
from kit.materials import BRICK, CREAM, DARK, MUSTARD, ORANGE, STEEL, Material, enamel, plastic, rubber
from kit.motors import can_motor
from kit.outlines import circle, edging, grid, grown, heart, moved, oval, polygon, rectangle, softened, stroke, turned, union
from kit.pictures import Picture
from kit.placing import Wall, beyond, facing
from kit.shapes import ball, box, cylinder, decal, lathe, mould, plate, rod, wire
from kit.solid import FAR, LEFT, NEAR, RIGHT, UP, group

LEAF, FOREST, SKY = '#6DB33A', '#2F6E3A', '#3E8FD0'
GREEN, DEEP, PALE = enamel(LEAF, 'green plastic'), enamel(FOREST, 'dark green plastic'), enamel(CREAM, 'cream plastic')
FLAME, YELLOW, TOOTH = enamel(ORANGE, 'orange plastic'), enamel('#F6BE2C', 'yellow plastic'), enamel('#FFF9EA', 'tooth')
JOINT, BRIGHT = rubber('#45505A', 'joint rubber'), STEEL.but(metal=0.6, roughness=0.3)

# Side views are drawn in (y, z), as seen from the right.
MIDDLE = (0.3, 3.75)
TRUNK = moved(turned(oval(2.35, 2.1, sides=56), -25), *MIDDLE)
SEAM, FLANK, WEB = 0.8, 1.6, 0.06
HIP, SHOULDER, HINGE = (0.9, 3.05), (-0.8, 4.25), (-1.15, 6.95)
COVER_SCREWS = [(0.35, 4.9), (-0.8, 3.1)]
MOUTH = 6.75


def side_on(solid, x=0):
    return facing(solid, RIGHT).at(x)


def spike(size):
    return plate(polygon([(-0.5, -0.1), (0.5, -0.1), (0.12, 1.15, 0.3)]), 0.34, FLAME, bevel=0.12).at(z=-0.17).scaled(size)


def cone(radius, height):
    return lathe([(0, 0), (radius, 0), (radius * 0.8, height * 0.45), (radius * 0.25, height * 0.94), (0, height)], TOOTH, 12, crease=80)


def skeleton(name):
    picture = Picture(name, 4.8, 4.6, '#27506B', 576, MIDDLE)
    spine = smooth([(-0.55, 4.55), (-0.05, 4.1), (0.6, 3.95), (1.3, 3.6), (2.05, 3.7)], 4)
    bones = [circle(0.115 - 0.004 * index, point, 12) for index, point in enumerate(spine)]
    bones += [stroke(smooth([(x, y), (x - 0.2, y - 0.35), (x - 0.08, y - 0.72)], 3), 0.08) for x, y in spine[4:11:2]]
    bones += [stroke(points, 0.13)
              for points in ([(1.15, 3.6), (0.8, 2.95), (1.1, 2.5), (0.6, 2.4)], [(-0.3, 4.2), (-0.62, 3.85), (-0.82, 3.92)],
                             [(-0.6, 4.5), (-1.3, 4.25)])]
    skull = rectangle(1.05, 0.52, 0.2, (-0.95, 4.82)) - circle(0.12, (-0.75, 4.88)) - circle(0.05, (-1.3, 4.9))
    teeth = grid(polygon([(-1.2, 4.6), (-1.13, 4.44), (-1.06, 4.6)]), 3, 1, 0.17)
    return picture.fill(union([*bones, skull, teeth]), '#F6ECD0').fill(heart(0.34, (0.05, 3.62)), '#F0564A')


def sprout():
    green = plastic('#9BD94A', 'sprout')
    leaf = ball(0.2, green).scaled(1.5, 0.9, 0.25).at(0.3)
    stem = wire([(0, 0, 0), (0.08, 0.3, 0.1), (-0.03, 0.62, 0.2)], 0.04, green)
    return ball(0.17, plastic('#9A4A30', 'bean')).scaled(1.4, 0.9, 0.8) + stem + (leaf.turn(z=30) + leaf.turn(z=150)).at(-0.03, 0.6, 0.2)


def arm():
    shoulder = ball(0.45, YELLOW).at(z=0.1).within(beyond((0, 0, -0.08), UP))
    upper = shoulder + rod((0, 0, 0.25), (-0.75, -0.55, 0.3), 0.2, BRIGHT) + ball(0.28, JOINT).at(-0.75, -0.55, 0.3)
    fore = rod((-0.8, -0.55, 0.3), (-1.65, -0.3, 0.2), 0.27, GREEN, 0.2)
    claws = group(cone(0.13, 0.5).aim((-1, -0.55, 0)).at(-1.52, -0.33, z) for z in (0.07, 0.34))
    return (upper + fore + claws).at(*SHOULDER, FLANK - SEAM)


def flank(screws=()):
    """One side of the trunk, from the seam outwards."""
    depth = FLANK - SEAM
    bowl = mould(TRUNK, [(-0.15, depth - 0.15, 0.5), (-0.15, 0.01), (0, 0.01), (0, depth, 0.7)], GREEN)
    vents = decal(grid(stroke([(1.0, 4.45), (1.15, 4.75)], 0.1), 2, 1, 0.26), DEEP) + decal(edging(circle(0.75, HIP), 0.1), DEEP)
    holes = decal(union([circle(0.22, HIP), *(circle(0.13, place) for place in screws)]), DARK)
    return bowl + arm() + (vents + holes).at(z=depth)


def frame():
    ring = mould(TRUNK, [(-0.17, -WEB), (-0.17, -SEAM, 0.03), (0.04, -SEAM, 0.08), (0.04, SEAM, 0.08), (-0.17, SEAM, 0.03), (-0.17, WEB)],
                 DEEP)
    # A picture for each side, or the sand would lie on both.
    for name, way in (('skeleton', 1), ('skeleton behind', -1)):
        ring = ring.printed(skeleton(name), lambda centre, normal, way=way: way * normal.z > 0.99 and abs(centre.z) < 0.1)
    posts = boss(FLANK - 0.17 - WEB, DEEP, 0.17, 0.11).at(z=WEB).at_each(COVER_SCREWS)
    wires = group(lead([(1.75 + step, 4.3 - step, WEB + 0.05), (1.5 + step, 4.9 - step / 2, WEB + 0.12), (0.8, 5.3 + step / 2, WEB + 0.05)],
                       colour) for step, colour in ((0, BRICK), (0.16, MUSTARD)))
    clips = box(0.12, 0.6, 0.6, YELLOW).at(z=-WEB - 0.6).at_each([(-1.05, 3.6), (1.72, 3.6)])
    trunk = side_on(ring + posts + wires + clips + sprout().turn(z=20).at(2, 3.5, WEB + 0.16))
    chest = Wall(trunk, NEAR)
    plates = group(chest.stand(box(1.5, 0.52, 0.22, PALE, 0.2, 0.09).at(z=-0.04), (0, 0, z)) for z in (2.35, 2.85, 3.42, 4.0, 4.57))
    folds = [(radius, step * 0.22 + along, 0.05) for step in range(-1, 5) for radius, along in ((0.78, 0), (0.6, 0.11))]
    neck = lathe([(0, -0.22), *folds, (0.6, 1.05), (0, 1.05)], JOINT, 24).at(0, -0.45, MOUTH - 1.07)
    neck = neck.cut(side_on(plate(grown(TRUNK, -0.05), 2, bevel=0), -1))
    return trunk + plates + neck


def head():
    cranium = box(2.9, 2.6, 2.6, GREEN, 0.9, 0.8).at(0, -1.1, MOUTH - 0.5)
    snout = box(2.55, 3.3, 1.95, GREEN, 0.85, 0.6).at(0, -3.1, MOUTH - 0.5)
    brows = ball(0.78, GREEN).at(0.78, -1.55, MOUTH + 1.65).mirrored() + ball(0.4, GREEN).at(0.6, -4.0, MOUTH + 1.25).mirrored()
    skull = (cranium + snout + brows).melted(0.06, 4200, 22).within(beyond((0, 0, MOUTH), UP)).creased(50)
    skull = skull.painted(enamel('#B8412F', 'palate'), lambda centre, normal: normal.z < -0.99)
    lens = lathe([(0, 0), *arc((0.5, 0.22), 0, 90, (0, 0.1))], Material('eye', '#FFE27A', 0.15, coat=1, glow=0.2))
    pupil = ball(0.29, enamel('#2B2A3A', 'pupil')).scaled(1, 1.15, 0.35).at(0, 0, 0.27) + ball(0.09, TOOTH).at(-0.1, 0.15, 0.33)
    bezel = lathe([(0.48, -0.4), (0.66, -0.4), (0.66, 0.2, 0.08), (0.48, 0.2, 0.05)], DEEP)

    def socket(solid):
        return facing(solid, (0.85, -0.5, 0.12)).at(1.28, -1.85, MOUTH + 1.55).mirrored()

    top = Wall(skull, UP)
    nostril = top.stand(ball(0.17, DEEP).scaled(1, 1.3, 0.4), (0.62, -4.16, 0))
    studs = group(top.stand(rivet(0.11, BRIGHT).at(z=-0.01), (0, y, 0)) for y in (-2.75, -3.15, -3.55))
    teeth = group(cone(0.2, 0.46).turn(x=180).at(x, y, MOUTH + 0.02) for x, y in ((0.3, -4.42), (0.82, -4.2), (1.0, -3.65), (1.0, -3.1)))
    aerial = spring(0.11, 0.55, 4, 0.06, BRIGHT).at(z=-0.05) + ball(0.22, FLAME).at(z=0.68).named('beacon', moves=False, glow='#FF6A1E')
    return (skull + socket(bezel + pupil) + socket(lens).named('eyes', moves=False, glow='#FFC83A') + (nostril + teeth).mirrored() + studs
            + top.stand(aerial, (0, -0.7, 0)))


def jaw():
    """Modelled shut, then let down a little."""
    outline = rectangle(2.45, 3.0, (0.5, 0.5, 0.9, 0.9), (0, -3.05))
    chin = mould(outline, [(0, -0.75, 0.45), (0, 0, 0.08), (-0.38, 0, 0.04), (-0.42, -0.14)], PALE)
    chin = chin.painted(enamel('#B8412F', 'palate'), lambda centre, normal: normal.z > 0.99 and centre.z < -0.1)
    tongue = ball(0.5, enamel('#F0786A', 'tongue')).scaled(1.1, 2, 0.36).at(0, -2.9, -0.08)
    teeth = group(cone(0.16, 0.34).at(x, y, -0.02) for x, y in ((0.5, -4.28), (0.98, -3.85), (1.04, -3.3))).mirrored()
    link = stroke([(HINGE[0], 0.5), (-2.1, -0.35)], 0.62) | circle(0.52, (HINGE[0], 0.5))
    cheek = side_on(plate(link, 0.2, YELLOW, bevel=0.07) + rivet(0.24, BRIGHT).at(HINGE[0], 0.5, 0.2), 1.5)
    pin = rod((1.1, -2.1, -0.35), (1.55, -2.1, -0.35), 0.2, JOINT)
    return (chin + tongue + teeth + (cheek + pin).mirrored()).at(0, -HINGE[0], -0.5).turn(x=13).at(0, *HINGE)


def tail():
    joints = [(0, 2.72, 3.2), (0, 3.65, 2.95), (0.1, 4.5, 2.95), (0.25, 5.2, 3.25), (0.42, 5.7, 3.8), (0.6, 5.95, 4.6)]
    radii = [1.08, 0.9, 0.72, 0.55, 0.38, 0.1]
    links = []
    for start, end, wide, narrow in zip(joints, joints[1:], radii, radii[1:]):
        along = [b - a for a, b in zip(start, end)]
        length = sum(step * step for step in along) ** 0.5
        link = lathe([(0, 0), (wide, 0, 0.2), (narrow + 0.04, length - 0.06, 0.2), (0, length - 0.06)], GREEN, 32)
        link += (ball(narrow * 0.78, JOINT) if narrow > 0.2 else ball(0.2, FLAME)).at(z=length)
        fin = spike(wide * 0.85).turn(y=-90).at(0, (wide + narrow) / 2 - 0.03, length / 2)
        links.append(facing(link + fin, along).at(*start))
    return group(links).at(y=0.2) + facing(cylinder(0.6, 0.3, JOINT), FAR).at(0, 2.7, 3.2)


def crest():
    wall = Wall(side_on(plate(grown(TRUNK, 0.06), 1, bevel=0), -0.5), UP)
    places = [wall.spot((0, y, 0)) for y in (0.85, 1.7, 2.32)]
    fins = group(spike(size).turn(x=90, z=90).aim(normal).at(*place).at(0, 0.12 * normal[1], 0.14 * normal[2])
                 for (place, normal), size in zip(places, (1.15, 1.2, 1.0)))
    strap = grown(TRUNK, 0.2) - grown(TRUNK, 0.06) & polygon([(0.45, 3.6), (0.45, 7), (4, 7), (4, 4.1)])
    return fins + side_on(plate(strap, 0.7, FLAME, bevel=0.04), -0.35)


def leg():
    knee = (0.35, 1.75)
    thigh = plate((circle(1.18, HIP) | circle(0.6, knee)).convex_hull, 0.8, GREEN, bevel=0.3, under=0.1)
    stripes = union(polygon([polar(0.95, angle - 11, HIP), polar(0.95, angle + 11, HIP), (*polar(0.62, angle, HIP), 0.04)])
                    for angle in (20, 60, 100))
    hub = cylinder(0.52, 0.12, YELLOW, 0.05).at(*HIP, 0.78) + decal(circle(0.17, HIP), DARK).at(z=0.9)
    hub += decal(stripes, DEEP).at(z=0.8) + rivet(0.2, BRIGHT).at(*knee, 0.78)
    x = FLANK + 0.45
    shin = rod((x, *knee), (x, 0.8, 0.7), 0.3, JOINT) + rod((x, 1.35, 2.3), (x, 1.3, 0.7), 0.11, BRIGHT)
    shoe = box(1.85, 2.9, 0.85, GREEN, 0.65, 0.36).at(x, 0.15, 0.1) + box(1.9, 2.95, 0.2, DEEP, 0.68, 0.06).at(x, 0.15)
    treads = box(1.3, 0.22, 0.1, JOINT, 0.1, 0.03).at_each((x, y, -0.08) for y in (-0.7, -0.25, 0.2, 0.65, 1.1))
    claws = group(cone(0.27, 0.75).aim((step * 0.25, -1, -0.12)).at(x + step * 0.54, -1.12 + 0.1 * abs(step), 0.48) for step in (-1, 0, 1))
    return side_on(thigh + hub, FLANK + 0.03) + shin + shoe + treads + claws


def gearbox():
    bed = plate(softened(circle(0.95, HIP) | rectangle(1.5, 1.0, at=(0.15, 2.55)), 0.2), 0.14, plastic(SKY, 'gearbox'), bevel=0.04)
    wheels = gear(24, 0.062, 0.16, YELLOW).at(*HIP, 0.2) + gear(12, 0.062, 0.2, FLAME, spokes=0).at(-0.05, 2.46, 0.18)
    shafts = cylinder(0.2, 0.6, BRIGHT, 0.04).at(*HIP, 0.1) + cylinder(0.08, 0.36, BRIGHT, 0.03).at(-0.05, 2.46, 0.1)
    motor = can_motor(0.3, 0.8, plastic(BRICK, 'motor cap')).turn(x=-90, z=90).at(1.4, 2.25, -0.12)
    return side_on(bed + wheels + shafts + motor, 0.48)


def brain():
    """Its sockets: eyes, jaw, legs and tail."""
    traces = [[(x, 0.25), (x, -0.05), (x * 0.4, -0.25)] for x in (-0.75, -0.25, 0.25, 0.75)]
    sheet = board(rectangle(2.2, 1.15, 0.2), traces, 0.09, name='brain board')
    sockets = group(box(0.36, 0.32, 0.3, plastic(colour, 'socket')).at(x, 0.3) + decal(rectangle(0.22, 0.14, at=(x, 0.3)), DARK).at(z=0.3)
                    for x, colour in zip((-0.75, -0.25, 0.25, 0.75), (BRICK, MUSTARD, SKY, CREAM)))
    band = decal(rectangle(2.04, 0.46, 0.1, (0, 0.3)), plastic(CREAM, 'socket'))
    return side_on((sheet + (band + sockets + chip(0.9, 0.34, 6, 'GRR').at(0, -0.26)).at(z=0.09)).turn(z=8).at(-0.1, 4.05), 0.92)


dino = Device('dinorobot', 17, ('Robot dinosaur', 'Khủng long máy'), short_name=('Dino robot', 'Khủng long'),
              tip=('A screw in each hip holds the legs.', 'Mỗi bên hông có một con ốc giữ chân.'),
              start=pose(spin=-56, tilt=-44), finish=pose(spin=-48, tilt=-46), palette={'body': LEAF, 'belly': CREAM, 'spikes': ORANGE})

dino.part('frame', ('Frame', 'Khung thân'), frame(), after=['gearbox', 'board', 'battery', 'head', 'tail'], housing=True)
dino.part('battery', ('Battery', 'Pin'), facing(battery(2.5, 0.42).at(-0.35, 3.6, 0.5), LEFT), LEFT, after=['hatch'])
dino.part('hatch', ('Right cover', 'Nắp phải'), side_on(flank(), SEAM).scaled(-1, 1, 1), LEFT, after=['legR'])
dino.part('gearbox', ('Gearbox', 'Hộp số'), gearbox(), RIGHT, after=['board'])
dino.part('board', ('Brain board', 'Bo điều khiển'), brain(), RIGHT, after=['cover'])
dino.part('cover', ('Left cover', 'Nắp trái'), side_on(flank(COVER_SCREWS), SEAM), RIGHT, after=['legL'], housing=True)
dino.part('head', ('Head', 'Đầu'), head(), after=['jaw'], housing=True)
dino.part('jaw', ('Jaw', 'Hàm'), jaw(), (0, -1, -0.15), pivot=(0, *HINGE))
dino.part('tail', ('Tail', 'Đuôi'), tail(), FAR)
dino.part('crest', ('Back spikes', 'Gai lưng'), crest(), (0, 0.8, 0.6))
dino.part('legL', ('Left leg', 'Chân trái'), leg(), RIGHT)
dino.part('legR', ('Right leg', 'Chân phải'), leg().scaled(-1, 1, 1), LEFT)
dino.screws([(FLANK, *place) for place in COVER_SCREWS], holds='cover', out=RIGHT, solid=screw(0.5, 0.7))
dino.screw('hipL', (FLANK + 0.93, *HIP), 'legL', RIGHT, solid=screw(0.66, 0.85))
dino.screw('hipR', (-FLANK - 0.93, *HIP), 'legR', LEFT, solid=screw(0.66, 0.85))

dino.clean('legL', 'sponge', toolSkin='spatula', look='Mud', face='-x', view='-x', bothSides=True, strength=2.4, res=512, tough=0.4,
           nodes=['legL.green-plastic', 'legL.yellow-plastic', 'legL.dark-green-plastic'])
dino.clean('head', 'sponge', toolSkin='spatula', look='Mud', face='+y', strength=1.5, res=512, tough=0.4,
           nodes=['head.green-plastic'])
dino.clean('tail', 'sponge', look='Mud', face='-x', bothSides=True, strength=2.4, res=512, tough=0.4, nodes=['tail.green-plastic'])
# A skeleton to dig out with a brush.
dino.clean('frame', 'brush', look='Sand', face='-x', view='-x', strength=2, res=512, tough=0.15, nodes=['frame.skeleton'])
dino.repair('board', ('every plug has been shaken out', 'mấy cái giắc bị rung tuột hết'), game='plugmatch', dmgKind='gunk')
dino.wishes(paint=[{'part': 'head', 'color': '#f97316', 'nameEn': 'Orange', 'nameVi': 'Cam', 'face': '+x', 'whole': True}])
dino.plan(role='practice', intro='plug match, mud spatula', basePart='frame',
          paintColor='#f97316', paintSameOnly=True, winTune='rock',
          faceUp=['jaw:0,1,0', 'cover:-1,0,0', 'hatch:1,0,0', 'board:-1,0,0', 'gearbox:-1,0,0'])
explode(dino, sink=0.8, last='crest', lift=0.1,
        out=dict(battery=0.9, hatch=1.8, legR=3, hipR=3.8, gearbox=0.6, board=1.1, cover=1.8, s=2.6, legL=3, hipL=3.8, head=2.4, jaw=1,
                 tail=1.2, crest=1.4), y=dict(jaw=1.2))

dino.story('toby', ('Toby', 'Toby'), asks=True, opening=[
    line("Rex went digging in Amara's beans. All by himself. I was only holding the remote.",
         'Rex ra luống đậu của cô Amara đào đất. Tự nó đi đấy ạ. Cháu chỉ cầm cái điều khiển thôi.', 'worried'),
    line('Eleven holes, a record! Now he wags his jaw and roars with his tail. And Amara wants his head orange, so she sees him coming.',
         'Mười một cái hố, kỷ lục luôn! Giờ nó vẫy hàm còn đuôi thì gầm. Cô Amara bảo sơn đầu nó màu cam, để từ xa cô đã thấy.'),
    line('Sounds like crossed plugs. And about a kilo of garden.', 'Chắc lộn giắc rồi. Cộng thêm chừng một cân đất vườn.', who='nam'),
], after=[
    line("He roars at the right end! There's a bean growing in him? Then he was planting, really.",
         'Nó gầm đúng đầu rồi! Trong bụng nó mọc cây đậu ạ? Thế thì là nó đi trồng cây đấy chứ.', 'happy'),
    line("I have to fill in the holes on Saturday. Rex doesn't, which isn't fair.",
         'Thứ Bảy cháu phải đi lấp hố. Rex thì không phải đi, thế là không công bằng.'),
])
dino.save()
