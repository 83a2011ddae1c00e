#!/usr/bin/env python3
"""New players follow the tutorial and play level after level while days pass. Fails if one is stuck or memory grows."""
import collections
import random
import re

from common import LAST_LEVEL, Outcome, answer_delays, arguments, campaign, count_inputs, played, run


def one(seed, folder):
    begin = [f'seed {seed}', 'clock 2026-03-01T09:00', 'guide on']
    begin += answer_delays(random.Random(seed)) + ['start fresh']
    failure, out, err = run(options.driver, begin + ['lenient', f'live {seed} {options.levels}'], folder, 600)
    course = [tuple(map(int, found)) for found in re.findall(r'^= level (\d+) MB (\d+)', out, re.M)]
    errors = collections.Counter(re.findall(r'^error: (.*)', err, re.M))
    print(f'seed {seed}: (level, MB) {course[:: max(1, len(course) // 8)] + course[-1:]} {dict(errors)}', flush=True)
    if not failure and len(course) > 40 and course[-1][1] > course[len(course) // 2][1] + options.megabytes:
        failure = 'memory grows'
    return Outcome(failure or next(iter(errors), ''), begin + played(out), count_inputs(played(out)), '\n' + err)


if __name__ == '__main__':
    options = arguments(__doc__, levels=LAST_LEVEL, megabytes=60)
    campaign('life', options, one)
