#!/usr/bin/env python3
"""Sets the numbers of launcher balls: plays every level with the bot of sim.cpp and takes the number that gives the
win rate wanted for the level's difficulty. Writes content/levels/art/balls.txt; build.py reads it.
  tune.py SIM [games] [21 30 B6 ...]    SIM: path of the built simulator"""
import os, re, subprocess, sys
import build as B


def wanted(lv):
    """share of games that an average player should win"""
    if lv.goal:
        return lv.goal
    if lv.hard:
        return (0, 0.53, 0.35)[lv.hard]
    if lv.id <= 10:
        return 0.995
    if lv.id <= 20:
        return 0.95
    # a wave in every ten levels: the new thing is easy, then it rises
    rate = (0.90, 0.95, 0.93, 0.90, 0.87, 0.90, 0.95, 0.90, 0.88, 0.86)[lv.id % 10]
    return max(rate, 0.94) if 111 <= lv.id <= 140 else rate  # these come back in an event, with a tenth fewer balls


def play(sim, files, games, extra=()):
    out = subprocess.run([sim, '-g', str(games), *extra, *files], capture_output=True, text=True, check=True).stdout
    return [l.split() for l in out.splitlines()]


if __name__ == '__main__':
    sim, games = sys.argv[1], int(sys.argv[2]) if len(sys.argv) > 2 else 400
    only = set(sys.argv[3:])
    path = B.ROOT + '/art/balls.txt'
    old = {}
    if os.path.exists(path):
        for l in open(path):
            if l.strip() and l[0] != '/':
                old[l.split()[0]] = l.split()
    levels = [l for l in B.load() if not only or l.key in only]
    files = [f'{B.ROOT}/{"Levels_B" if l.variant else "Levels"}/{l.id}.txt' for l in levels]
    for lv, w in zip(levels, play(sim, files, games, ['-p'])):
        need = sorted(int(x) for x in w[w.index('n') + 1 :])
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
