#!/usr/bin/env python3
"""Interrupts transitions, and looks for screens that then rest differently than after the same taps at a calm pace.

From the end of each SCRIPT it first taps everything that can be tapped, waits, and notes how each screen rests: which
nodes are on, where, how large and opaque, and which can be tapped. Then it starts each of these transitions again and
interrupts it after a moment: by a tap on anything that can then be tapped, the back key, a tap beside the popup, or a
stay in the background. When all has settled it compares the screen, closes popup after popup, comparing each time, and
starts the transition once more. Other runs tap several times in a row.

It prints the first difference of each screen and saves a script that shows it; look at the screen before you call it a
fault. Options in the first line of a SCRIPT, after "# transitions", are for it alone.
"""
import argparse
import collections
import concurrent.futures
import json
import os
import random
import re
import shlex
import sys
import threading
import time

from common import read, run, scratch, write

PAUSE = 'wait 2.5'
SETTLE = ['wait 7', 'rest 0.5']
LEAVE = ['leave', 'wait 4', 'rest 0.3'] * 3  # rewards may fly first
ALWAYS = ['key back', 'tap 540 1900 # beside a popup', 'away 5']
# What the driver's `rest` prints of a node, with the difference that nobody sees
PROPERTIES = {'x': 4, 'y': 4, 'scale x': 0.03, 'scale y': 0.03, 'rotation': 3, 'alpha': 0.05, 'picture alpha': 0.05}
# Nodes that are always moving, random, or show what the player chose or bought: nothing below them is compared.
LIVELY = (
    r'/(Girl|Role|Eff_|FX_|Clock|MagicBox|Meshes|LoungePrefab|Smoke|GachaRoot|Finger|Bulbs|Hint|Hatroot|'
    r'AdPreview|RedPoint|Badge|Chosen|Life|AdsRoot|TopEnergy|Scroll View)[^/]*(/|$)'
)

Trial = collections.namedtuple('Trial', 'name lines rests')


def seen_nodes(rest):
    """Only those of the popup on top or the page in sight: what is covered may stop anywhere in its animations."""
    for path, looks in rest['nodes'].items():
        if not rest['popups']:
            page = re.search('/MainView/ViewNode/([^/]*)', path)
            if not page or page[1] == rest['page']:
                yield path, looks
        elif found := re.search(f"^/PopCanvas/BlackMask[^/]*(/{rest['popups'][-1]}(/.*|$))", path):
            yield found[1], looks


def parse(out):
    """The screens at rest, and the lists of possible taps."""
    rests, taps = [], []
    for line in out.split('\n'):
        word, _, rest = line.partition(' ')
        if word == 'rest':
            rests.append(json.loads(rest))
            rests[-1]['nodes'] = dict(seen_nodes(rests[-1]))
        elif line == 'taps':
            taps.append([])
        elif word == 'can' and taps:
            taps[-1].append(rest)
    return rests, taps


def screen(rest):
    """The popup on top, or else the page."""
    return f"{rest['scene']} {(rest['popups'] or [rest['page']])[-1]}"


def node_of(tap):
    return tap.partition(' # ')[2] or tap


def calmly(taps):
    return [line for tap in taps for line in (tap, PAUSE)]


def united(ranges, others):
    return [(min(a[0], b[0]), max(a[1], b[1])) for a, b in zip(ranges, others)]


class Screen:
    """All ways in which a screen was seen to rest."""

    def __init__(self):
        self.count, self.blocks, self.ranges = 0, set(), {}
        self.present, self.tappable = collections.Counter(), collections.Counter()

    def learn(self, rest):
        self.count += 1
        self.blocks.update(rest['blocks'])
        for path, (_, tappable, ranges) in rest['nodes'].items():
            self.present[path] += 1
            self.tappable[path] += tappable
            self.ranges[path] = united(ranges, self.ranges.get(path, ranges))

    def differences(self, rest, ignored):
        """Yields (node, what)."""
        for block in set(rest['blocks']) - self.blocks:
            yield '', 'blocked: ' + block
        nodes = rest['nodes']
        for path, count in self.present.items():
            was_always_on = count == self.count and path.rpartition('/')[0] in nodes
            if was_always_on and path not in nodes and not ignored.search(path):
                yield path, 'is off'
        for path, (is_always_on, tappable, ranges) in nodes.items():
            if not is_always_on or ignored.search(path):
                continue
            if path not in self.ranges:
                if path.rpartition('/')[0] in self.ranges:
                    yield path, 'is on'
                continue
            for (name, slack), (low, high), (least, most) in zip(PROPERTIES.items(), ranges, self.ranges[path]):
                moves = most - least > slack  # at rest, too
                if not moves and (low < least - slack or high > most + slack):
                    yield path, f'{name} {low:g}..{high:g}, not {least:g}..{most:g}'
            if self.tappable[path] == self.count and not tappable:
                yield path, "can't be tapped"


class Explorer:
    def __init__(self, options, script):
        self.options, self.begin = options, read(script).strip().split('\n')
        self.skipped, self.ignored = re.compile(options.skip), re.compile(f'{LIVELY}|{options.ignore}')
        self.screens, self.lock = collections.defaultdict(Screen), threading.Lock()
        self.errors, self.runs = {}, 0

    def play(self, lines):
        with scratch() as folder:
            failure, out, _ = run(self.options.driver, self.begin + lines, folder)
        with self.lock:
            self.runs += 1
            if failure:
                self.errors.setdefault(failure, lines)
        return out

    def learn(self, rests):
        with self.lock:
            for rest in rests:
                self.screens[screen(rest)].learn(rest)

    def differences(self, rests):
        with self.lock:
            for rest in rests:
                for node, what in self.screens[screen(rest)].differences(rest, self.ignored):
                    yield screen(rest), node, what

    def allowed(self, taps):
        return [tap for tap in taps if not self.skipped.search(node_of(tap))]

    def transitions(self, pool):
        """Learns every screen within reach. Returns the ways there, as lists of taps."""
        rests, taps = parse(self.play(['wait 1', 'taps', 'rest 4', 'wait 5', 'rest 2']))
        self.learn(rests)
        scene, known, found = rests[0]['scene'], {screen(rests[0])}, []
        ends = [([], taps[0] + self.options.action)]
        for _ in range(self.options.depth):
            ways = [way + [tap] for way, taps in ends for tap in self.allowed(taps) + ['key back'] * bool(way)]
            found += ways
            ends = []
            for way, out in zip(ways, pool.map(lambda way: self.play(calmly(way) + ['taps', 'rest 3'] + LEAVE), ways)):
                rests, taps = parse(out)
                self.learn(rests)
                if rests and taps and rests[0]['scene'] == scene and screen(rests[0]) not in known:
                    known.add(screen(rests[0]))
                    ends.append((way, taps[0]))
        print(f'{len(found)} transitions between {len(known)} screens: {", ".join(sorted(known))}', flush=True)
        return [way for way in found if re.search(self.options.only, node_of(way[-1]))]

    def interruptions(self, way):
        """What could be tapped at each moment, as (way, seconds, tap)."""
        lines, last = calmly(way[:-1]) + [way[-1]], 0
        for moment in self.options.moments:
            lines += [f'wait {moment - last:.3f}', 'taps']
            last = moment
        for moment, taps in zip(self.options.moments, parse(self.play(lines))[1]):
            for tap in self.allowed(taps) + ALWAYS + self.options.action:
                yield way, moment, tap

    def interrupt(self, way, moment, tap):
        begin, end = calmly(way[:-1]) + [way[-1]], [tap] + SETTLE + LEAVE + calmly(way) + ['rest 0.5']
        name = f'{node_of(way[-1])}, after {moment} s {node_of(tap)}'
        return self.check(name, begin + [f'wait {moment}'] + end, begin + [PAUSE] + end)

    def hurry(self, way, seed):
        begin, count = calmly(way[:-1]) + [way[-1]], 2 + seed % 5
        out = self.play(begin + [f'hurry {seed} {count} "{self.options.skip}"'] + SETTLE + LEAVE)
        did = [line[4:] for line in out.split('\n') if line.startswith('did ')]
        slowly = calmly(line for line in did if not line.startswith('wait'))
        name = f'{node_of(way[-1])}, then {count} quick taps'
        return self.check(name, begin + did + SETTLE + LEAVE, begin + [PAUSE] + slowly + SETTLE + LEAVE, out)

    def check(self, name, lines, calm, out=None):
        rests = parse(out or self.play(lines))[0]
        if any(self.differences(rests)):  # a show may still be running
            lines = [each for line in lines for each in ['wait 8'] * line.startswith('rest') + [line]]
            rests = parse(self.play(lines))[0]
        if any(self.differences(rests)):
            self.learn(parse(self.play(calm))[0])  # what calm taps also do is no fault
        return Trial(name, lines, rests)

    def work(self, seconds):
        """Returns the failures: the first difference of a screen, and the trials that show it."""
        chance = random.Random(self.options.seed)
        with concurrent.futures.ThreadPoolExecutor(self.options.jobs) as pool:
            ways = self.transitions(pool)
            plans = [plan for some in pool.map(lambda way: list(self.interruptions(way)), ways) for plan in some]
            plans += [(chance.choice(ways), chance.randrange(10**6)) for _ in range(len(plans) // 4)]
            chance.shuffle(plans)  # so that a time limit leaves a fair sample
            count, end = self.options.runs or len(plans), time.time() + seconds

            def trial(plan):
                if time.time() < end:
                    return self.hurry(*plan) if len(plan) == 2 else self.interrupt(*plan)

            trials = [trial for trial in pool.map(trial, plans[:count]) if trial]
        found = collections.defaultdict(list)
        for trial in trials:
            firsts = {}
            for where, node, what in self.differences(trial.rests):
                firsts.setdefault(where, (node, what))
            for where, (node, what) in firsts.items():
                found[where, node, what.split(' ')[0]].append((what, trial))
        for failure, lines in self.errors.items():
            found['error', '', failure].append((failure, Trial('', lines, [])))
        print(f'{len(trials)} of {len(plans)} interruptions, {self.runs} runs, {len(found)} differences', flush=True)
        return found


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument('driver', type=os.path.abspath)
    parser.add_argument('seconds', type=float, help='of interruptions, for all scripts together')
    starts = os.path.dirname(os.path.abspath(__file__)) + '/starts/'
    parser.add_argument('scripts', nargs='*', default=sorted(starts + name for name in os.listdir(starts)),
                        help='each starts the game and leads to a first screen (default: all in tools/stress/starts)')
    parser.add_argument('--depth', type=int, default=2, help='taps from there')
    parser.add_argument('--moments', type=lambda text: [float(word) for word in text.split(',')],
                        default=[0, 0.05, 0.1, 0.18, 0.3, 0.5], help='seconds after the tap')
    parser.add_argument('--action', action='append', default=[], help='a line that counts as a tap, such as a swipe')
    parser.add_argument('--only', default='', help='only transitions that start at matching nodes')
    parser.add_argument('--skip', default='GmBtn|ContactUs|AboutUs', help='nodes that are never tapped')
    parser.add_argument('--ignore', default='^$', help='nodes that are not compared')
    parser.add_argument('--seed', type=int, default=1)
    parser.add_argument('--jobs', type=int, default=1)
    parser.add_argument('--runs', type=int, default=0, help='interruptions of each script')
    parser.add_argument('--out', default='build/failures')
    scripts = parser.parse_intermixed_args().scripts
    has_failed = False
    for script in scripts:
        heading = read(script).partition('\n')[0]
        own = shlex.split(heading.removeprefix('# transitions')) if heading.startswith('# transitions') else []
        options = parser.parse_intermixed_args(sys.argv[1:] + own)
        name = os.path.basename(script).removesuffix('.drive')
        print(f'{name}: ', end='')
        explorer = Explorer(options, script)
        found = explorer.work(options.seconds / len(scripts))
        os.makedirs(options.out, exist_ok=True)
        for number, ((where, node, _), cases) in enumerate(sorted(found.items())):
            what, trial = cases[0]
            print(f'{number:3}: {len(cases)} x {where} {node} {what} [{trial.name}]')
            lines = [f'# {where} {node} {what}'] + explorer.begin + trial.lines
            write(f'{options.out}/{name}-{number}.drive', '\n'.join(lines) + '\n')
        has_failed |= bool(found)
    sys.exit(has_failed)


if __name__ == '__main__':
    main()
