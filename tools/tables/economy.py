#!/usr/bin/env python3
"""Simulates non-paying players (no purchases, no videos) against the tables and prints their progress.
Run it after every change of a price, reward or unlock level:  python3 tools/tables/economy.py [players]"""
import json, random, sys
from collections import Counter, defaultdict
from functools import lru_cache
from pathlib import Path
from statistics import mean, median

# Assumptions about how people play. Difficulty d: 0 normal, 1 hard, 2 super hard.
WIN, LEFT = (0.86, 0.68, 0.52), (8, 5, 4)  # chance to win an attempt, balls left after a win
DAY_WINS, FIRST_DAY_WINS, SESSION = 10, 16, 6  # levels won in a day, attempts in one sitting


def difficulty(level):
    return 0 if level <= 20 else 2 if level % 20 == 0 else 1 if level % 5 == 0 else 0


CONF = Path(__file__).resolve().parents[2] / "content/tables/Config"
load = lambda name: {int(k): v for k, v in json.loads((CONF / f"{name}.json").read_text("utf-8")).items()}
ints = lambda text: [int(x) for x in text.split(",")]
pairs = lambda flat: list(zip(flat[::2], flat[1::2]))
G, RACE, SIGN, JOKER, PROPS = load("GlobalConf"), load("RaceConf"), load("SignConf"), load("JokerConf"), load("Props")
AREAS, DRESS = load("AreaList"), load("RoleClothesConf")
TASKS = {a: load(f"Area{a}") for a in AREAS}
COLLECT = [load("CollectAwardConf"), load("CollectDropConf")]
num, lst = lambda k: G[k]["Num"], lambda k: ints(G[k]["Str"])
race_num, race_lst = lambda k: int(RACE[k]["Num"]), lambda k: ints(RACE[k]["Str"])


def opponents(r, balloon, wins, losses):
    """Abilities (0 expert to 4 bad) of the four opponents, as the program draws them."""
    weak = lambda: r.choice([2, 3, 4])
    if wins >= 2 and losses <= 0:
        return [0] + [r.randrange(5) for _ in range(3)]
    if wins >= 2:
        first = r.randrange(1000)
        expert, pro = (
            (700, 1000) if losses == 1 else (400, 1000) if losses < 5 else (50, 600) if balloon else (100, 1000)
        )
        out = [0 if first < expert else 1 if first < pro else 2]
        for _ in range(3):
            top = (5 if balloon else 10) if 0 in out else (30 if balloon else 50)
            x = r.randrange(1000)
            out.append(0 if x < top else 1 if x < top + (50 if balloon else 100) else weak())
        return out
    if wins == 1:
        a, b = (30, 130) if losses < 3 else (10, 60)
    else:
        a, b = 0, 30 if losses <= 0 else 5
    return [0 if (x := r.randrange(1000)) < a else 1 if x < b else weak() for _ in range(4)]


class Round:
    def __init__(self, r, balloon, number, wins, losses):
        self.r, self.balloon, self.number, self.done = r, balloon, number, 0
        self.goal = race_lst(17 if balloon else 16)[min(number, 3) - 1]
        self.you = dict(levels=0, place=1)
        self.all = [self.you] + [
            dict(levels=0, place=i + 2, ability=a, seen=0, turn=0, missed=0)
            for i, a in enumerate(opponents(r, balloon, wins, losses))
        ]

    def level(self, p, won):
        p["levels"] = p["levels"] + 1 if won else 0 if self.balloon else p["levels"]

    def report(self, won, now):
        """Advances by one of the player's levels. Returns None during the round, then the rank (0 = lost)."""
        chance = lambda key, p: self.r.randrange(1000) < race_lst(key if self.balloon else key + 3)[p["ability"]]
        running = [p for p in self.all if p["levels"] < self.goal]
        self.r.shuffle(running)
        for p in running:
            if p is self.you:
                self.level(p, won)
                continue
            early, idle = p["levels"] / self.goal < 0.35, now - p["seen"]
            if p["seen"] and idle > race_num(2 if early else 3):
                for _ in range(min(idle // race_lst(4 if early else 5)[p["ability"]], race_lst(6)[p["ability"]])):
                    if p["levels"] < self.goal:
                        self.level(p, not chance(7, p))
            p["seen"] = now
            if p["levels"] >= self.goal or (p["turn"] and now - p["turn"] < race_num(1 if self.number < 4 else 38)):
                continue
            p["turn"] = now
            if chance(8, p):
                p["missed"] += 1
                continue
            self.level(p, not chance(7, p))
            while p["missed"] and p["levels"] < self.goal:
                if chance(9, p):
                    self.level(p, not chance(7, p))
                p["missed"] -= 1
        for i, p in enumerate(sorted(running, key=lambda p: (-p["levels"], p["place"]))):
            p["place"] = self.done + 1 + i
        self.done = sum(p["levels"] >= self.goal for p in self.all)
        paid = 1 if self.balloon else 3
        if self.you["levels"] >= self.goal:
            return self.you["place"] if self.you["place"] <= paid else 0
        return 0 if self.done >= paid else None

    def reward(self, place):
        n = self.number if self.number < 3 else 3 + self.number % 3
        return race_lst(
            {1: 27, 2: 28, 3: 29, 4: 36, 5: 37}[n]
            if self.balloon
            else {1: 18, 2: 21, 3: 24, 4: 30, 5: 33}[n] + place - 1
        )


def play(seed, log):
    r = random.Random(seed)
    have, stars, level, day, wins_today, tries, now = Counter(), 0, 1, 1, 0, 0, 10**9
    area, built, newcomer, counted = 1, set(), 0, 0
    owned, signed, sign_day = {1, 2}, 0, 0
    race, race_wins, race_losses, race_no, race_end, race_next = None, 0, 0, 0, 0, 0
    total, stage, kind, double = 0, 0, 0, 0

    def get(rewards, source):
        for item, n in rewards:
            if PROPS[item]["PropType"] == 2:
                get(pairs(PROPS[item]["Params"]), source)
                continue
            have[item] += n
            if item == 14:
                nonlocal double
                double = 8  # levels won while the reward counts twice
            if item in (1, 10005):
                log["income"][source, item].append((seed, n))

    while level <= num(4):
        if wins_today >= (FIRST_DAY_WINS if day == 1 else DAY_WINS):
            day, wins_today, now = day + 1, 0, now + 40000
            if day % 7 in (5, 1):
                total, stage, kind = 0, 0, int(day % 7 == 5)
            if level >= num(63) and day % 4 < 2 and have[1] > 800:  # one magic hat run a day while it is open
                have[1] -= 300
                log["spent"]["hat"].append((seed, 300))
                get(hat_run(r), "hat")
        if level >= num(59) and signed < day:
            signed, sign_day = day, sign_day % 7 + 1
            row, extra = SIGN[sign_day], r.choice(pairs(SIGN[sign_day]["RandomBonus"]))
            if sign_day == 7 and 10 not in owned:
                owned.add(10)
                get([(1, 200)], "sign-in")
            else:
                get(pairs(row["FixedBonus"]) + [extra], "sign-in")
        d, tries = difficulty(level), tries + 1
        now += 150 + (18000 if tries % SESSION == 0 else 0)
        helpers = [i for i in (50, 51, 52, 60, 61, 62) if have[i]] if level >= 12 else []
        boost = r.choice(helpers) if helpers and (d or len(helpers) > 3) else 0
        have[boost] -= 1
        fill = d and have[1] > 600  # a skill filled for gold in hard levels
        if fill:
            have[1] -= lst(76)[0]
            log["spent"]["skills"].append((seed, lst(76)[0]))
        won, left = r.random() < WIN[d] + (0.1 if boost else 0) + (0.08 if fill else 0), max(
            0, round(r.gauss(LEFT[d], 3))
        )
        log["tries"][level].append(won)
        for price in () if won else lst(11)[:2]:  # play on while there is gold to spare
            if have[1] < price * 1.5:
                break
            have[1] -= price
            log["spent"]["play on"].append((seed, price))
            won, left = r.random() < 0.6, 2
            if won:
                break
        if race or (level >= race_num(13) and day >= race_next):
            if not race:
                if day > race_end:
                    race_no, race_end, race_wins, race_losses = race_no + 1, day + 2, 0, 0
                race = Round(r, race_no % 2 == 0, race_wins + 1, race_wins, race_losses)
            if (place := race.report(won, now)) is not None:
                log["race"][race.balloon, min(race.number, 3)].append(place > 0)
                if place:
                    get(pairs(race.reward(place)), "race")
                race_wins, race_losses, race = race_wins + (place > 0), race_losses + (place == 0), None
                if day > race_end:
                    race_next = day + 1
        if not won:
            continue
        get([(1, num({0: 5, 1: 6, 2: 7}[d]) + left)], "levels")
        stars, level, wins_today, counted = stars + 1, level + 1, wins_today + 1, counted + 1
        log["day"][level].append(day)
        if newcomer < 3 and counted >= num(42 + newcomer):
            counted -= num(42 + newcomer)
            get(pairs(lst(42 + newcomer)), "newcomer")
            newcomer += 1
        if level > num(60):
            total += (
                (r.randint(8, 20) + 3 * left if kind == 0 else r.randint(10, 25) + 5 * left)
                * (d + 1)
                * (2 if double > 0 else 1)
            )
            double -= 1
            while stage < len(COLLECT[kind]) and total >= COLLECT[kind][stage + 1]["TotalCollect"]:
                stage += 1
                get(pairs(COLLECT[kind][stage]["Reward"]), "collect")
                log["stage"][kind].append(1)
        while area in TASKS:  # build the cheapest open piece as soon as it can be paid
            open_ = [t for t in TASKS[area].values() if t["Id"] not in built and set(t["PreIds"]) <= built]
            task = min(open_, key=lambda t: t["Cost"], default=None)
            if not task or task["Cost"] > stars:
                break
            stars -= task["Cost"]
            built.add(task["Id"])
            log["build"][area, len(built)].append(level)
            if len(built) == len(TASKS[area]):
                get(pairs(AREAS[area]["CompletedRewards"]), "rooms")
                area, built = area + 1, set()
        if level >= num(58):
            shop = sorted((o["Price"], i) for i, o in DRESS.items() if o["From"] == 2 and i not in owned)
            if shop and have[10005] >= shop[0][0]:
                have[10005] -= shop[0][0]
                owned.add(shop[0][1])
                log["dress"][shop[0][1]].append(level)
        log["gold"][level].append(have[1])


def hat_run(r):
    """A careful run: stops before level 8, never pays for a replay."""
    pot = []
    for L in range(1, 8):
        row = JOKER[min(5, (L + 4) // 5)]
        if L > 3 and r.randrange(1000) < row["JokerPro"]:
            return []
        pot += r.choices(pairs(row["Rewards"]), row["RandomBonus"])
    return pot


def hat():
    """Expected value of a run with optimal decisions: (gold, all items valued in gold)."""
    worth = {1: 1, 5: 40 / 900, 50: 50, 51: 70, 52: 70, 60: 90, 61: 110, 62: 160, 10005: 1.2}
    prices, row = lst(53), lambda L: JOKER[min(5, (L + 4) // 5)]

    def run(all_):
        mid = lambda L: sum(
            w * n * (worth[i] if all_ or i == 1 else 0)
            for w, (i, n) in zip(row(L)["RandomBonus"], pairs(row(L)["Rewards"]))
        ) / sum(row(L)["RandomBonus"])
        pot = [0]
        for L in range(1, 31):
            pot.append(pot[-1] + mid(L))

        @lru_cache(None)
        def best(L, paid):
            if L > 30:
                return pot[30] + 10000
            joker = row(L)["JokerPro"] / 1000 if L > 3 else 0
            return max(
                pot[L - 1],
                (1 - joker) * best(L + 1, paid)
                + joker * max(0, best(L + 1, paid + 1) - prices[min(paid, len(prices) - 1)]),
            )

        return best(1, 0)

    return run(False), run(True)


if __name__ == "__main__":
    players = int(sys.argv[1]) if len(sys.argv) > 1 else 200
    log = defaultdict(lambda: defaultdict(list))
    for seed in range(players):
        play(seed, log)
    print("level  day  gold in hand")
    for L in (11, 21, 41, 61, 81, 101, 121, 141, 161, 181, 201):
        print(f"{L:5} {mean(log['day'][L]):5.1f} {mean(log['gold'][L]):8.0f}")
    for a in AREAS:
        print(
            AREAS[a]["ResourceName"],
            "built at levels",
            *(round(median(v)) for (x, n), v in log["build"].items() if x == a),
        )
    print(
        "outfits bought at levels",
        *(
            f"{median(v):.0f}"
            for i, v in sorted(log["dress"].items(), key=lambda x: median(x[1]))
            if len(v) > players / 2
        ),
    )
    total = lambda rows: sum(n for _, n in rows) / players
    for (source, item), rows in sorted(log["income"].items(), key=lambda x: (x[0][1], x[0][0])):
        print(f"{'gold' if item == 1 else 'buttons':8}{source:10}{total(rows):7.0f}")
    for what, rows in log["spent"].items():
        print(f"spent   {what:10}{total(rows):7.0f}  ({len(rows) / players:.0f} times)")
    for (balloon, n), won in sorted(log["race"].items()):
        print(
            "balloon" if balloon else "airship",
            "round",
            n,
            f"won {mean(won):.0%}, {len(won) / players:.1f} times a player",
        )
    print("magic hat run: worth %.0f gold, %.0f with all items; costs 300" % hat())
