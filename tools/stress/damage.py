#!/usr/bin/env python3
"""Corrupts save files (extreme values, truncation, random bytes). The game must still start and play a level."""
import collections
import json
import os
import random
import re
import shutil
import threading

from common import LAST_LEVEL, Outcome, answer_delays, arguments, campaign, played, read, run, scratch, write
from monkey import stage

DOORS = {  # part of a file name -> the buttons that open the screens which use that record
    'magicHat': ['MagicHatButton'],
    'race': ['RaceButton'],
    'piggy': ['PiggyBankButton'],
    'sign': ['SignIconBtn'],
    'collect': ['Collectionprogress'],
    'area': ['TasksBtn', 'BottomBtnItem (0)'],
    'user': ['BottomBtnItem (3)', 'BottomBtnItem (4)', 'SignIconBtn', 'NewComeButton', 'TopEnergy'],
    'giftroom': ['BonusBtn', 'MedalButton'],
    'ads': ['TurntableButton', 'GachaButton'],
    'goldPass': ['GoldPassButton'],
}
RICH_RECORDS = 'user|area|magicHatinfo|race|giftroom|collect|signact|prop'  # chosen more often
PLAYER_LEVELS = [25, 45, 70, 120, LAST_LEVEL + 1, 120]


def rc4(data, key):
    state, j = list(range(256)), 0
    for i in range(256):
        j = (j + state[i] + key[i % len(key)]) % 256
        state[i], state[j] = state[j], state[i]
    i = j = 0
    out = bytearray()
    for byte in data:
        i = (i + 1) % 256
        j = (j + state[i]) % 256
        state[i], state[j] = state[j], state[i]
        out.append(byte ^ state[(state[i] + state[j]) % 256])
    return bytes(out)


def places(value, path=()):
    """Every value within a record, as its container, its key there, and its path."""
    for key in value if isinstance(value, dict) else range(len(value)) if isinstance(value, list) else ():
        yield value, key, path + (key,)
        yield from places(value[key], path + (key,))


def hostile(old, chance):
    if chance.random() < 0.05:
        return chance.choice([None, 'x', [], {}, 1.5, True, [[]], 1e300])
    if isinstance(old, bool):
        return not old
    if isinstance(old, (int, float)):
        longs = [2**63 - 1, -(2**63)] if old > 10**9 else []
        return chance.choice([-1, -1, 0, 0, 7, 99, 99, 100000, 2**31 - 1, -(2**31)] + longs)
    if isinstance(old, str):
        return chance.choice(['', '../x', '{0}{', 'W' * 5000, '1.2.3.4.5', '99999999999999999999'])
    if isinstance(old, list):
        return chance.choice([[], old[:1], old[:-1], old * 3, old + [-1], old + [99999, 99999], [0]])
    return {}


def change_fields(record, chance):
    """Returns what it changed. All entries of a list count as one field, or long lists would get all the damage."""
    changes = ''
    for _ in range(chance.randint(1, options.fields)):
        fields = collections.defaultdict(list)
        for owner, key, path in places(record):
            fields[tuple(step for step in path if isinstance(step, str)), isinstance(key, int)] += [(owner, key, path)]
        if not fields:
            break
        owner, key, path = chance.choice(chance.choice(list(fields.values())))
        owner[key] = hostile(owner[key], chance)
        changes += f" {'.'.join(map(str, path))}={json.dumps(owner[key])[:40]}"
    return changes


def damage(saves, chance):
    """Breaks one file; returns its name and what was done to it."""
    files = sorted(name for name in os.listdir(saves) if os.path.isfile(f'{saves}/{name}'))
    files = [name for name in files if not name.startswith(('dbbk', 'reports'))]
    name = chance.choice(files + [f for f in files if re.search(RICH_RECORDS, f)] * 2 + ['unfinished', 'remote.json'])
    data = read(f'{saves}/{name}', 'rb') if name in files else b'db.user\n99999999999999999999\nxx'

    def code(data):
        return rc4(data, encrypt_key) if name.startswith('db.') else data

    if name not in files or chance.random() < 0.06:
        ways = {
            'no sense': data,
            'truncated': data[: chance.randrange(len(data) + 1)],
            'random bytes': chance.randbytes(300),
            'deeply nested': code(b'[' * 200000),
        }
        what, data = chance.choice(list(ways.items()))
    else:
        record = json.loads(code(data))
        what = change_fields(record, chance)
        data = code(json.dumps(record).encode())
    write(f'{saves}/{name}', data)
    return name, what


def player(number):
    """Returns the saves of a player who has used every feature, the lines that set the clock, and any failure."""
    with players_lock:
        if number not in players:
            level, clock, kept = PLAYER_LEVELS[number % 6], stage(number)[1], f'{pool.name}/{number}'
            begin = [f'seed {number}', clock, 'start fresh', f'record user Level {level}']
            begin += ['record user IsAcceptPrompt true', 'item 1 30000', 'item 2 30', 'set store.purchase cancelled']
            begin += ['start']
            with scratch() as folder:
                lines = begin + [f'live {number} {2 if level < LAST_LEVEL else 1}', f'keep {kept}']
                failure, out, err = run(options.driver, lines, folder)
            aways = [line for line in played(out) if line.startswith('away')]
            failed = failure and Outcome('undamaged: ' + failure, begin + played(out), 0, '\n' + err)
            players[number] = kept, [clock] + aways, failed
        return players[number]


def one(seed, folder):
    chance = random.Random(seed)
    sound, clock, failed = player(chance.randrange(options.players))
    if failed:
        return failed
    name, what = damage(shutil.copytree(sound, folder + '/saves'), chance)
    begin = [f'seed {seed}', clock[0], *answer_delays(chance)]
    begin += ['set store.purchase cancelled', 'lenient saves'] + clock[1:]
    doors = [door for part, some in DOORS.items() if part in name for door in some]
    monkey = f'monkey {seed} {options.steps // 2}'
    lines = begin + ['try "wait 4"']
    for door in chance.sample(doors, min(2, len(doors))):
        lines += ['try calm', f'touch "{door}"', 'try "wait 2"', monkey]
    lines += [monkey, f'survive {seed}', 'try win', f'survive {seed}']
    failure, out, err = run(options.driver, lines, folder, 30)
    if 'stuck' in failure:  # as single inputs, which can be reduced
        inputs = [line for line in played(out)[1:] if line != 'calm']
        lines = begin + [f'try "{line}"' if re.match('win|guide', line) else line for line in inputs]
    return Outcome(failure, lines, 1, f'{name}: {what}\n{err}')


if __name__ == '__main__':
    options = arguments(__doc__, steps=30, fields=5, players=12)
    services = read(options.assets + '/Config/Services.json')
    encrypt_key = re.search(r'"GameEncryptKey":\s*"(.*?)"', services)[1].encode()
    players, players_lock, pool = {}, threading.Lock(), scratch()
    campaign('damage', options, one)
