#!/usr/bin/env python3
"""Writes the text art of a level that was painted in the level editor, to be put into a file of content/levels/art.
  import.py FILE [TITLE]    FILE: the editor's old/Level/201.txt in the folder of the saved games
  import.py --check         builds every packaged level again from the art that this tool writes for it"""
import json, sys, tempfile
import build as B

FREE = 'ijklmnpqstuvyzACEJUXYZ0123456789+=&<>[]{}()^;,'  # signs without a meaning of their own


def art(level, title='Untitled'):
    mode = B.MODES[level['gameMold']]
    cells = {cell['Index']: [i for i in cell['Ids'] if i or cell['Ids'] == [0]] for cell in level['ChessList']}
    links = {i: link['LinkId'] for link in level['ButtonLinkConf'] for i in link['Indexs']}
    balls, hard = level['BallList'], level['HardType']

    head = [f"= {level['Id']} {title}", mode]
    if hard:
        head.append(['', 'hard', 'super'][hard])
    first = [i for i, ball in enumerate(balls) if ball != 5]
    if first:
        head.append('launch ' + ''.join('?robg?'[ball] for ball in balls[: first[-1] + 1]))
    if mode == 'boss':
        head.append(f"hp {level['BossHp']}")
    for name, ids in (('toss', level['BossBalls']), ('aim', level['SpriteBallsId'])):
        if ids:
            head.append(f"{name} {' '.join(map(str, ids))}")
    head += [f"pool {' '.join(map(str, pool['Ids']))}" for pool in level['GiftBallPools']]
    usual = B.Level(str(level['Id']), title)
    usual.mode = mode
    if level['BaseSkill'] != B.skills(usual):
        head.append(f"skills {level['BaseSkill']}")
    head.append(f'balls {len(balls)}')

    # Slanted bars have one sign for both halves of the board, so the half is part of the search.
    signs = {}
    for sign, ids in B.KEYS.items():
        for right in (False, True):
            side = ids[right] if isinstance(ids, tuple) else ids
            signs.setdefault((tuple(side), 0, right), sign)
    free, keys = list(FREE), []

    def sign(i, right):
        if i not in cells:
            return '.'
        ids, link = tuple(cells[i]), links.get(i, 0)
        if (ids, link, right) not in signs:
            if not free:
                raise SystemExit('The level has more different cells than there are signs.')
            new = free.pop(0)
            keys.append(f"{new}={'+'.join(map(str, ids))}" + (f'&{link}' if link else ''))
            signs[ids, link, False] = signs[ids, link, True] = new
        return signs[ids, link, right]

    if mode == 'flower':
        rows = []
        for centre in [i for i, ids in cells.items() if ids[0] == 28]:
            rings = [[i for i in ring if i in cells] and ring for ring in B.flower_rings(centre)]
            while not rings[-1]:
                rings.pop()
            middle = B.rowcol(centre)[1]
            rows.append(' '.join(['flower'] + [''.join(sign(i, B.rowcol(i)[1] > middle) for i in r) for r in rings]))
    else:
        last = B.rowcol(max(cells))[0] if cells else 0
        rows = [
            ''.join(sign(B.index(r, c), c >= (B.width(r) + 1) // 2) for c in range(B.width(r))) for r in range(last + 1)
        ]
    return '\n'.join(['; '.join(head)] + ['key ' + key for key in keys] + rows) + '\n'


def built(text):
    with tempfile.NamedTemporaryFile('w') as file:
        file.write(text)
        file.flush()
        [level] = B.read_art(file.name, {})
    B.place(level)
    return B.record(level, {})


if __name__ == '__main__':
    if sys.argv[1:] == ['--check']:
        balls, wrong = B.balls(), 0
        for painted in B.load():
            level = B.record(painted, balls)
            if built(art(level)) != level:
                wrong += 1
                print(f'level {painted.key}: import.py writes art that builds another level')
        sys.exit(wrong > 0)
    elif len(sys.argv) > 1:
        with open(sys.argv[1], encoding='utf-8') as file:
            print(art(json.load(file), *sys.argv[2:3]), end='')
    else:
        print(__doc__)
