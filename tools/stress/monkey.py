#!/usr/bin/env python3
"""Random taps, keys, clock jumps and restarts from saves at many stages; afterwards a level must still be playable."""
import random

from common import LAST_LEVEL, Outcome, answer_delays, arguments, campaign, count_inputs, played, run

LEVELS = [1, 1, 5, 12, 13, 16, 25, 30, 45, 61, 120, LAST_LEVEL, LAST_LEVEL + 1, LAST_LEVEL + 1]
DAYS = ['2026-03-04', '2023-12-20', '2024-01-01', '2024-02-12', '2030-12-30', '2026-06-06']  # some fall into seasonal events


def stage(seed):
    """The lines that set up a player. The first two are the seed and the clock."""
    chance = random.Random(seed)
    level = chance.choice(LEVELS + [chance.randint(2, LAST_LEVEL) for _ in range(8)])
    lines = [f'seed {seed}', f"clock {chance.choice(DAYS)}T{chance.choice(['09:00', '23:57'])}"]
    lines.append('screen ' + chance.choice(['1080 1920', '1080 2340', '1536 2048']))
    lines += answer_delays(chance) + [f"set ads.consent {chance.choice(['free', 'free', 'ask'])}"]
    if level == 1 or chance.random() < 0.5:
        lines.append('guide on')
    lines.append('start fresh')
    if level == 1:
        return lines
    lines += [f'record user Level {level}', 'record user IsAcceptPrompt true', 'record user MainGuideId 1002']
    if chance.random() < 0.7:
        lines += ['item 1 30000', 'item 10005 3000', f'item 2 {chance.choice([3, 300])}']
        lines += [f'item {item} 5' for item in (50, 51, 52, 60, 61, 62)]
    if chance.random() < 0.25:
        lines.append(f'lives -{chance.choice([4, 5])}')
    lines.append('start')
    if level <= LAST_LEVEL and chance.random() < 0.35:
        lines.append(f'level {level}')
    return lines


def one(seed, folder):
    begin = stage(seed)
    failure, out, err = run(options.driver, begin + [f'monkey {seed} {options.steps}', f'survive {seed}'], folder)
    return Outcome(failure, begin + played(out), count_inputs(played(out)), '\n' + err)


if __name__ == '__main__':
    options = arguments(__doc__, steps=400)
    campaign('monkey', options, one)
