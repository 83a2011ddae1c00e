#!/usr/bin/env python3
"""Sets the numbers of launcher balls: lets the bot of build/levels play every level until it is won and takes the number
that gives the win rate wanted for the level's difficulty. Writes content/levels/art/balls.txt; build.py reads it.
  tune.py [GAMES] [21 30 B6 ...]"""
import os, subprocess, sys
import build as B


def wanted(lv):
    """The target win rate of an average player."""
    if lv.goal:
        return lv.goal
    if lv.hard:
        return (0, 0.53, 0.35)[lv.hard]
    if lv.id <= 10:
        return 0.995
    if lv.id <= 20:
        return 0.95
    # a difficulty curve over every ten levels: the new mechanic starts easy, and two levels are exciting
    rate = (0.90, 0.95, 0.93, 0.90, 0.84, 0.90, 0.95, 0.90, 0.78, 0.86)[lv.id % 10]
    return max(rate, 0.94) if 111 <= lv.id <= 140 else rate  # these come back in an event, with a tenth fewer balls


def play(keys, games):
    """For each level, the number of balls that each game needed."""
    out = subprocess.run([B.ROOT + '/../../build/levels', '-p', '-g', str(games), *keys], capture_output=True, text=True)
    return {l.split()[0]: [int(x) for x in l.split()[1:]] for l in out.stdout.splitlines()}


if __name__ == '__main__':
    games = int(sys.argv[1]) if len(sys.argv) > 1 else 200
    only = set(sys.argv[2:])
    path = B.ROOT + '/art/balls.txt'
    old = {}
    if os.path.exists(path):
        for l in open(path):
            if l.strip() and l[0] != '/':
                old[l.split()[0]] = l.split()
    levels = [l for l in B.load() if not only or l.key in only]
    needed = play([l.key for l in levels], games)
    for lv in levels:
        need = sorted(needed[lv.key])
        goal = wanted(lv)
        n = len(need)
        rate = lambda b: sum(x <= b for x in need) / n
        b = need[min(n - 1, int(goal * n))]
        if lv.hard and abs(rate(b - 1) - goal) < abs(rate(b) - goal):
            b -= 1
        b = max(b, 10 if lv.id > 3 else 9) + (3 if lv.id <= 10 else 0)
        old[lv.key] = [lv.key, str(min(b, 60)), f'{rate(b):.2f}', str(need[n // 2])]
    with open(path, 'w') as f:
        f.write(
            '// written by tune.py: level, launcher balls, share of games that the bot wins with them, balls that half its games need\n'
        )
        for k in sorted(old, key=lambda k: (k[0] == 'B', int(k.lstrip('B')))):
            f.write(' '.join(old[k]) + '\n')
