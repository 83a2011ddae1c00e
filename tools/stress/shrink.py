#!/usr/bin/env python3
"""Reduces a failing script while it fails in the same way, and prints what is left."""
import argparse
import os
import re
import shutil
import sys
import time

from common import read, run, scratch

SETUP = 'start|set|record|item|level|guide on|clock|seed|lenient|screen'


def failure_of(lines):
    saves = options.script.removesuffix('.drive')
    with scratch() as folder:
        if os.path.isdir(saves):
            shutil.copytree(saves, f'{folder}/{os.path.basename(saves)}')
        return run(options.driver, lines + tail, folder, 20)[0]


def fails(lines):
    return failure_of(lines) == wanted


def setup(lines):
    return [line for line in lines if re.match(SETUP, line)]


def last_start(lines):
    return max(i for i, line in enumerate(lines) if re.match('start|lenient', line))


def duration(lines):
    waits = sum(float(line.split()[1]) for line in lines if line.startswith('wait'))
    return waits + sum(line.startswith(('tap', 'touch')) for line in lines) * 4 / 60


def cut_end(lines):
    """Cuts the script after the first line from which the failure is certain."""
    low, high = last_start(lines), len(lines)
    while high - low > 1:
        middle = (low + high) // 2
        low, high = (low, middle) if fails(lines[:middle]) else (middle, high)
    return lines[:high]


def cut_beginning(lines):
    for kept in (12, 20, 30, 45, 70, 110, 170, 260):
        cut = max(last_start(lines) + 1, len(lines) - kept)
        if fails(short := setup(lines[:cut]) + ['calm'] + lines[cut:]):
            return short
    return lines


def cut_pieces(lines, deadline):
    size = max(1, len(lines) // 4)
    while size and time.time() < deadline:
        end = before = len(lines)
        while end > 0 and time.time() < deadline:
            start = max(0, end - size)
            piece, shorter = lines[start:end], [[]]
            if len(piece) > 1:
                shorter.append([f'wait {min(6, duration(piece)):.3f}'])
            if size > 8 and setup(piece) != piece:
                shorter.append(setup(piece) + ['wait 6'])
            lines[start:end] = next((s for s in shorter if fails(lines[:start] + s + lines[end:])), piece)
            end = start
        size = size // 2 if size > 1 or len(lines) == before else 1
    return lines


if __name__ == '__main__':
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument('driver', type=os.path.abspath)
    parser.add_argument('script', type=os.path.abspath)
    parser.add_argument('seconds', type=float, nargs='?', default=40)
    options = parser.parse_args()
    deadline = time.time() + options.seconds
    heading, *lines = read(options.script).splitlines()
    tail = ['calm'] if heading.startswith('# stuck') else []
    wanted = failure_of(lines) or sys.exit('it does not fail')
    if tail:
        lines = cut_end(lines)
    # Taps by path still hit their target when earlier lines are cut.
    named = [re.sub(r'^tap \S+ \S+ # (\S+/.*)', r'touch "\1"', line) for line in lines]
    lines = cut_pieces(cut_beginning(named if fails(named) else lines), deadline)
    print('\n'.join(['# ' + wanted] + lines + tail))
