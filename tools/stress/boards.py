#!/usr/bin/env python3
"""Generates levels that mix all kinds of balls and elements, plays them in the scene, and replays them headless."""
import json
import os
import random

from common import LAST_LEVEL, Outcome, arguments, campaign, read, run, write

FIXED = {28, 9999}  # the flower and the cells around it
SKILLS = [None, None] + [f'SkillBg/Skill{i}' for i in (1, 2, 3, 4)] + [f'SkillPanel/Skill{i}' for i in (0, 1, 2)]


def load(name):
    return json.loads(read(f'{options.assets}/{name}'))


def break_field(level, cells, chance):
    """Returns what it changed."""
    fields = {
        'gameMold': list(range(5)),  # a level with another one doesn't start
        'BossHp': [0, -1, 99],
        'TotolColors': [[], [9], [0]],
        'RotateColor': [[], [{'ColorTypes': []}]],
        'BallList': [[], [999], [chance.choice(balls) for _ in range(20)]],
        'GiftBallPools': [[], [dict(Ids=[], BallIds=[])]],
        'HardType': [7, -1],
        'ButtonLinkConf': [[dict(LinkId=1, Indexs=[0, 5, 99999, -1])]],
        'SpriteBallsId': [[1], [999] * 10],
        'BossBalls': [[999], [28]],
        'ChessList': [
            [],
            cells[20:],
            cells + cells[:9],
            cells + [dict(Index=-5, Ids=[1])],
            cells + [dict(Index=20000, Ids=[1])],
            cells + [dict(Index=3, Ids=[])],
            chance.sample(cells, len(cells) // 2),
        ],
    }
    field, values = chance.choice(list(fields.items()))
    level[field] = chance.choice(values)
    return f' {field}={str(level[field])[:30]}..{len(str(level[field]))}'


def mixed_level(chance):
    """Returns a level and a note on how it was made."""
    level = load(f'Levels/{chance.randint(1, LAST_LEVEL)}.txt')
    cells = level['ChessList']
    kinds = [chance.choice(seen) for _ in range(chance.randint(2, 10))]
    share = chance.choice([0.05, 0.15, 0.4])
    for cell in cells:
        if cell['Ids'][0] in FIXED or chance.random() > share:
            continue
        cell['Ids'] = list(chance.choice(kinds))
        if options.wild and chance.random() < 0.3:
            cell['Ids'] = [chance.choice(balls)] + chance.sample(elements, chance.randint(0, 2))
    level.update(BallList=[5] * 25, BaseSkill=15, PropSkill=7)
    level['GiftBallPools'] = level['GiftBallPools'] or [dict(PoolId=0, Ids=[1, 22, 23], BallIds=[])]
    changes = ''.join(break_field(level, cells, chance) for _ in range(chance.randint(0, 2) if options.wild else 0))
    return level, f"level {level['Id']} mode {level['gameMold']}{changes} {kinds}"


def rounds_with_skills(chance):
    lines = ['lenient'] + [f'item {item} 9' for item in (60, 61, 62)] + ['try "level 24"', 'try "wait 8"']
    for _ in range(14):
        skill = chance.choice(SKILLS)
        if skill and 'Bg' in skill:
            lines += [f'try "energy {color}"' for color in ('red', 'orange', 'blue', 'green')] + ['try "wait 1.5"']
        if skill:
            lines += [f'touch {skill}', 'try "wait 1"']
        lines.append('round')
    return lines


def one(seed, folder):
    chance = random.Random(seed)
    level, note = mixed_level(chance)
    os.makedirs(folder + '/saves/old/Level')
    write(folder + '/saves/old/Level/24.txt', json.dumps(dict(level, Id=24)))
    lines = [f'seed {seed}', 'start saves', 'record user ContinuousWin 4', 'record user IsAcceptPrompt true']
    lines += ['until visible LevelBtn 20', 'editors']
    if options.wild or seed % 2:
        lines += rounds_with_skills(chance)
    else:
        lines += ['level 24', 'until ready 40', 'play', 'wait 3', 'start', 'wait 3', 'replay']
    failure, _, err = run(options.driver, lines, folder, 40)
    return Outcome(failure, lines, 1, f'{note}\n{err}')


if __name__ == '__main__':
    options = arguments(__doc__, wild=0)
    config = load('BallConfig.json')
    known = [row['Id'] for row in config['BallConfigs'] + config['ShellConfigs'] if row['Id'] > 0]
    balls, elements = [i for i in known if i < 1000], [i for i in known if 1000 < i < 9999]
    # Cells taken from the real levels, with their elements.
    cells = (cell for number in range(1, LAST_LEVEL + 1) for cell in load(f'Levels/{number}.txt')['ChessList'])
    seen = sorted({tuple(cell['Ids']) for cell in cells if not FIXED & set(cell['Ids'])})
    campaign('boards', options, one)
