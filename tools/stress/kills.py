#!/usr/bin/env python3
"""Kills the program while it buys and builds; afterwards it must start, and a payment and its goods must be saved
atomically. "inputs" counts the kills that interrupted a write."""
import functools
import json
import os
import random
import re
import shutil
import signal
import subprocess
import tempfile
import time

from common import Outcome, arguments, campaign, run, scratch, write

BEGIN = '''start fresh; tasks Purchases; record user Level 24; record user IsAcceptPrompt true;
    record user IsShowWinSteak true; item 1 100000; item 2 100; start; until visible LevelBtn 20; wait 2'''
CASES = {
    'boosters for gold': '''tap LevelBtn; wait 1; repeat 3; touch Booster0; wait 0.7; touch Buy; wait 2;
        touch Booster1; wait 0.7; touch Buy; wait 2; end''',
    'coins for money': '''repeat 8; touch HomeView/TopNode/TopGold; wait 1; tap 890 1300; wait 1;
        touch RechargeSuccessView/Close; wait 4; end''',
    'pieces for stars': '''repeat 12; touch TasksBtn; wait 1; touch AreaBuildItem0(Clone); touch AreaBuildItem0;
        wait 4; end''',
    'levels for stars': '''repeat 5; tap LevelBtn; wait 1.5; touch Contain/PlayBtn; touch Contain/Play1Btn;
        until ready 20; win; wait 1; tap 540 300; until visible GetStars 10; wait 2; touch GetStars/Continue; wait 4;
        calm; end''',
}
PRINT_RECORDS = ['record prop', 'record user', 'record area']


def script(text):
    return [line.strip() for line in text.split(';')]


def states(out):
    """Prices and goods, each time the records were printed."""
    records = [json.loads(text) for text in re.findall(r'^\{.*?^\}', out, re.S | re.M)]
    for prop, user, area in zip(records[0::3], records[1::3], records[2::3]):
        items = {key: value['Num'] for key, value in zip(prop['keys'], prop['values'])}
        yield user['Level'], len(area['FinishTaskIds']), *(items.get(item, 0) for item in (1, 2, 50, 51))


@functools.cache
def sound_states(case):
    """The states that an uninterrupted run passes through."""
    lines = script(BEGIN) + PRINT_RECORDS
    for line in script(CASES[case]):
        lines += [line] + ([] if re.match('repeat|end', line) else PRINT_RECORDS)
    with scratch() as folder:
        failure, out, err = run(options.driver, lines, folder)
    assert not failure, (case, err[:300])
    found = set(states(out))
    assert len(found) > 1, f'{case}: nothing happens'
    return found


def kill_while_saving(case, chance, folder):
    """Copies what was on the disk at the kill to folder/saves."""
    lines = script(BEGIN) + script(CASES[case]) + ['repeat 99999', 'wait 10', 'end']
    write(folder + '/killed.drive', '\n'.join(lines))
    with tempfile.TemporaryDirectory() as disk:  # on a real disk, where writes take time
        pipes = dict(stdout=subprocess.PIPE, stderr=subprocess.DEVNULL)
        command = [options.driver, folder + '/killed.drive']
        process = subprocess.Popen(command, env=dict(os.environ, TMPDIR=disk), start_new_session=True, **pipes)
        for _ in range(chance.randint(1, 6 if 'boosters' in case else 14)):
            process.stdout.readline()
        saves, end = f'{disk}/{os.listdir(disk)[0]}', time.time() + 0.3
        while time.time() < end and not os.path.exists(saves + '/unfinished'):
            pass
        time.sleep(chance.choice([0, chance.random() * 0.002, chance.random() * 0.02]))
        os.killpg(process.pid, signal.SIGKILL)
        process.communicate()
        shutil.copytree(saves, folder + '/saves')


def one(seed, folder):
    case = list(CASES)[seed % len(CASES)]
    known = sound_states(case)
    kill_while_saving(case, random.Random(seed), folder)
    is_torn = any(name == 'unfinished' or name.endswith('.new') for name in os.listdir(folder + '/saves'))
    lines = ['start saves', 'wait 0.5'] + PRINT_RECORDS + ['survive']
    failure, out, err = run(options.driver, lines, folder)
    if not failure:
        found = next(states(out))
        if found not in known and found[0] > 1:  # at level 1 it was killed before the set-up was saved
            failure, err = f'{case}: a state that was never whole', f'{found}, not in {sorted(known)}'
    return Outcome(failure, lines, int(is_torn), err)


if __name__ == '__main__':
    options = arguments(__doc__)
    campaign('kills', options, one)
