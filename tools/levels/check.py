#!/usr/bin/env python3
"""Checks every level file against the game's rules and against its text art. Prints nothing on success."""
import json, os, sys
import build as B

BAD = []
FIELDS = [
    'Id',
    'gameMold',
    'HardType',
    'BallList',
    'ChessList',
    'TotolColors',
    'RotateColor',
    'BaseSkill',
    'PropSkill',
    'BossHp',
    'BossBalls',
    'SpriteBallsId',
    'SpriteBallTypes',
    'GiftBallPools',
    'ButtonLinkConf',
]
MATCH = {1, 7, 11, 14, 16, 28, 30, 35, 37}  # kinds that can be part of a colour match
CRASH = {5, 6, 12, 25, 26, 27, 29, 32, 34, 36, 40, 42, 43, 44, 45}


def check(path, level):
    def bad(t):
        BAD.append(f'{os.path.relpath(path, B.ROOT)}: {t}')

    raw = open(path, 'rb').read()
    if b'\r' in raw or not raw.endswith(b'}\n'):
        bad('line ends')
    d = json.loads(raw)
    if list(d) != FIELDS:
        return bad(f'fields {list(d)}')
    if d['Id'] != level:
        bad('Id is not the file number')
    cells = {c['Index']: c['Ids'] for c in d['ChessList']}
    mode = B.MODES[d['gameMold']]
    if len(cells) != len(d['ChessList']) or list(cells) != sorted(cells):
        bad('cells repeated or out of order')
    for i, ids in cells.items():
        if not ids:
            bad(f'cell {i} is empty')
            continue
        if ids[0] == 9999:
            if mode == 'flower':
                bad('guide cell on a flower board')
            continue
        for k, x in enumerate(ids):
            if x not in B.REG:
                bad(f'cell {i}: id {x} has no record')
                return
            if (k > 0) != (x >= 1000):
                bad(f'cell {i}: {ids} mixes balls and elements')
        lay = [B.REG[x][3] for x in ids[1:]]
        if 0 in lay or len(set(lay)) < len(lay):
            bad(f'cell {i}: two elements of one layer {ids}')
        if lay != sorted(lay):
            bad(f'cell {i}: elements not in layer order')
    ball = {i: B.REG[ids[0]][0] for i, ids in cells.items() if ids[0] != 9999}
    deep = max(ball)
    if not 8 <= len(d['BallList']) <= 60:
        bad(f'{len(d["BallList"])} launcher balls')
    if any(x not in (1, 2, 3, 4, 5) for x in d['BallList']):
        bad('launcher ids')
    if d['TotolColors'] != B.colours(cells.values()):
        bad('TotolColors')
    if not 2 <= len(d['TotolColors']) <= 4:
        bad('needs two to four colours')
    if d['PropSkill'] != 7 or d['BaseSkill'] & ~15:
        bad('skills')
    # support: everything hangs from the top row, a cloud or a flower
    if mode != 'flower':
        held = [i for i, k in ball.items() if i <= 10 or k == 12]
        seen = set(held)
        while held:
            for j in B.around(held.pop()):
                if j in ball and j not in seen:
                    seen.add(j)
                    held.append(j)
        loose = sorted(set(ball) - seen)
        if loose:
            bad(f'hangs in the air: {[B.rowcol(i) for i in loose[:6]]}')
        if 28 in [x[0] for x in cells.values()]:
            bad('flower centre outside the flower mode')
    cats = [i for i, k in ball.items() if k == 7]
    if mode == 'pets' and not 1 <= len(cats) <= 30:
        bad(f'{len(cats)} pets')
    if mode in ('clear', 'climb', 'boss', 'flower') and cats:
        bad(f'pets in a {mode} level, which has another goal')
    for i, ids in cells.items():
        if B.REG.get(ids[0], (0, 0))[0] == 7 and not 6 <= ids[0] <= 9:
            bad('colourless pet')
        if ids[0] in range(38, 50) and B.REG[ids[0]][1] == B.REG[ids[0]][2]:
            bad('two-colour ball of one colour')
    if mode == 'clear':  # every ball must be removable, since the top row supports the rest
        for i in range(11):
            if i in ball and ball[i] not in MATCH | CRASH | {4}:
                bad(f'ball {i} of the top row cannot be cleared')
            if i in cells and any(B.REG[x][0] in (22, 23) for x in cells[i][1:]):
                bad('links in the top row of a clear-all level')
    if mode == 'climb':
        if any(i not in ball for i in range(11)):
            bad('climb: the top row has a gap')
    if mode == 'boss':
        R = B.rowcol(deep)[0]
        if d['BossHp'] < 1:
            bad('boss without hit points')
        if R < 6 * d['BossHp'] - 1:
            bad(f'boss board of {R + 1} rows is too low for {d["BossHp"]} hit points')
        if any(B.REG.get(x, (0,))[0] in (0, 7, 17, 41) for x in d['BossBalls']):
            bad('BossBalls')
    if mode == 'flower':
        centres = [i for i, ids in cells.items() if ids[0] == 28]
        if not centres or len(d['RotateColor']) != len(centres):
            bad('flowers and RotateColor differ')
        for f, c in enumerate(centres):
            if B.rowcol(c) != (6 + 14 * f, 5):
                bad(f'flower {f} sits at {B.rowcol(c)}')
            mine = [i for i in cells if (f == 0 or i >= centres[f - 1] + 68) and i < c + 68]
            if not any(n in ball for n in B.around(c)):
                bad(f'flower {f} has no petals')
            held = [c]
            seen = {c}
            while held:
                for j in B.around(held.pop()):
                    if j in mine and j not in seen:
                        seen.add(j)
                        held.append(j)
            if len(seen) < len(mine):
                bad(f'flower {f}: loose balls')
            if abs(B.rowcol(min(mine))[0] - B.rowcol(c)[0]) > 6 or abs(B.rowcol(max(mine))[0] - B.rowcol(c)[0]) > 6:
                bad(f'flower {f} is too tall')
    # turning balls need six cells; links need a lock whose line reaches them; buttons and gifts
    for i, k in ball.items():
        if k == 15 and (-1 in B.around(i) or i <= 10):
            bad(f'turning ball at the edge {B.rowcol(i)}')
    freed = set()
    dirs = {18: [3], 19: [0, 3], 20: [2, 3], 21: [3, 1]}
    for i, ids in cells.items():
        for x in ids[1:]:
            k, _, par, _ = B.REG[x]
            if k in dirs:
                for q in dirs[k]:
                    j = B.around(i)[(q + par) % 6]
                    while j in cells and any(B.REG[y][0] in (22, 23) for y in cells[j][1:]):
                        freed.add(j)
                        d2 = (q + par) % 6
                        for y in cells[j][1:]:
                            if (
                                B.REG[y][0] == 23
                                and B.REG[y][2] != d2 % 3
                                or B.REG[y][0] == 22
                                and B.REG[y][2] != (d2 + 3) % 6
                            ):
                                bad(f'link at {B.rowcol(j)} is turned wrongly')
                        if any(B.REG[y][0] == 22 for y in cells[j][1:]):
                            break
                        j = B.around(j)[(q + par) % 6]
    links = {i for i, ids in cells.items() if any(B.REG[x][0] in (22, 23) for x in ids[1:] if x in B.REG)}
    if links - freed:
        bad(f'no lock frees {[B.rowcol(i) for i in sorted(links - freed)]}')
    gifts = {i for i, ids in cells.items() if ids[0] == 83}
    used = []
    for n, p in enumerate(d['GiftBallPools']):
        if list(p) != ['PoolId', 'Ids', 'BallIds'] or p['PoolId'] != n or not p['Ids']:
            bad('gift pool')
        if any(x not in B.REG or x >= 1000 or B.REG[x][0] in (7, 12, 15, 17, 31, 41) for x in p['Ids']):
            bad('gift pool ids')
        used += p['BallIds']
    if len(set(used)) < len(used) or set(used) - gifts:
        bad('gift cells of the pools')
    if gifts and d['GiftBallPools'] and set(used) != gifts:
        bad('a gift without a pool')
    buttons = {i for i, ids in cells.items() if any(B.REG.get(x, (0,))[0] == 46 for x in ids[1:])}
    seen = []
    lid = []
    for l in d['ButtonLinkConf']:
        if list(l) != ['LinkId', 'Indexs'] or l['LinkId'] < 1 or len(l['Indexs']) < 2:
            bad('button link')
        seen += l['Indexs']
        lid.append(l['LinkId'])
        if any(b not in B.around(a) for a, b in zip(l['Indexs'], l['Indexs'][1:])):
            bad(f'linked buttons are not neighbours {l}')
        if any(not {1038, 1039} & set(cells[i]) for i in l['Indexs'] if i in cells):
            bad('the level editor links only buttons 1038 and 1039')
    if len(set(seen)) < len(seen) or len(set(lid)) < len(lid) or set(seen) - buttons:
        bad('button links')
    if any(x == 1040 for ids in cells.values() for x in ids):
        bad('button of level 4 has no picture')
    if len(d['SpriteBallsId']) not in (0, 10) or d['SpriteBallTypes'] != [B.REG[x][0] for x in d['SpriteBallsId']]:
        bad('fairy aims')
    if level >= 27 and mode != 'flower' and sum(ids[0] == 1 for ids in cells.values()) < 8:
        bad('fewer than 8 plain red balls (the collect event counts them)')


if __name__ == '__main__':
    for d in ('Levels', 'Levels_B'):
        p = f'{B.ROOT}/{d}'
        for f in sorted(os.listdir(p), key=lambda f: int(f[:-4])):
            check(f'{p}/{f}', int(f[:-4]))
    balls = B.balls()
    made = {f'{"Levels_B" if lv.variant else "Levels"}/{lv.id}.txt': B.text(B.record(lv, balls)) for lv in B.load()}
    for name in made:
        path = f'{B.ROOT}/{name}'
        if not os.path.exists(path) or open(path, encoding='utf-8').read() != made[name]:
            BAD.append(f'{name}: differs from its art, run tools/levels/build.py')
    BAD.extend(f'missing level {n}' for n in range(1, B.LAST_LEVEL + 1) if f'Levels/{n}.txt' not in made)
    if f'Levels/{B.LAST_LEVEL + 1}.txt' in made:
        BAD.append(f'level {B.LAST_LEVEL + 1} is never reached: raise key "4" in Config/GlobalConf.json')
    print(*BAD, sep='\n', end='\n' if BAD else '')
    sys.exit(bool(BAD))
