import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.device import line
from kit.exploded import explode
from kit.hardware import boss
from kit.letters import text
from kit.materials import BRICK, INK, IVORY, TEAL, enamel, matt
from kit.outlines import moved, rectangle, rosette
from kit.recipe import Recipe, kit
from kit.shapes import bore, cylinder, engraving, opening, shell

OUTLINE = rectangle(4.4, 6.4, corner=1.1)
SCREWS = [(-1.4, -2.4), (1.4, 2.4)]

base = shell(OUTLINE, height=0.9, wall=0.16, material=enamel(TEAL)) + boss(1.18, enamel(TEAL)).at(z=0.16).at_each(SCREWS)
holes = opening(moved(rosette(0.09, 0.32, 2), 0, 1.5), depth=0.3) + bore(0.13, 0.3).at_each(SCREWS)
words = engraving(text('RING ME', 0.3, at=(0, -0.1)), 0.03, matt(INK))
lid = shell(OUTLINE, 0.6, 0.16, IVORY).turn(y=180).cut(holes, words) + cylinder(0.8, 0.3, enamel(BRICK), bevel=0.14).at(0, -1.5)
chime = kit('pcb', w=3, l=3) + kit('speakerDriver', r=0.9).at(0, 0.3, 0.1)

bell = Recipe('doorbell', 24, ('Doorbell', 'Chuông cửa'), short_name=('Doorbell', 'Chuông cửa'),
              tip=('Two screws hold the lid.', 'Hai con ốc giữ nắp.'))
bell.part('base', ('Base', 'Đế'), base, after=['board', 'battery'], housing=True)
bell.part('board', ('Chime board', 'Bo chuông'), chime.at(0, 0.7, 0.25), after=['lid'])
bell.part('battery', ('Battery', 'Pin'), kit('battery', r=0.35, l=2.2).at(0, -1.5, 0.56), after=['lid'])
bell.part('lid', ('Lid', 'Nắp'), lid.at(z=1.5), housing=True)
bell.screws([(x, y, 1.5) for x, y in SCREWS], holds='lid')
bell.clean('lid', 'brush')
bell.clean('board', 'brush')
bell.repair('board', ('frayed speaker wire', 'dây loa bị sờn'), game='tape')
explode(bell, out=dict(lid=2, s=2.5, board=1, battery=1))
bell.story('zoe', ('Zoe', 'Zoe'),
           opening=[line('A courier whose own bell won’t ring! I missed my birthday cake.',
                         'Đi giao hàng mà chuông nhà mình lại câm! Em lỡ mất cái bánh sinh nhật.', 'worried')],
           after=[line('Ding dong! I am ordering another.', 'Kính coong! Em đặt cái khác ngay đây.', 'happy')])
bell.save()
