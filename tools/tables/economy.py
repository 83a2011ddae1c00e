#!/usr/bin/env python3
"""Simulates players who never pay against the tables and prints how they fare, with the worth of what is sold.
Run it after every change of a price, reward or unlock level:
  python3 tools/tables/economy.py [PLAYERS] [--before FOLDER]    compares with an older copy of content/tables/Config"""
import argparse, json, random
from collections import Counter, defaultdict
from functools import lru_cache
from pathlib import Path
from statistics import mean, median

DAYS = 60
KINDS = {"casual": 3, "regular": 10, "eager": 30}  # levels won a day
SESSION = 6  # attempts in one sitting

# Difficulty d: 0 normal, 1 hard, 2 super hard. Measured with the level bot and the win streak's help.
WIN, LEFT = (0.99, 0.93, 0.88), (6, 3, 3)  # chance to win an attempt, balls left after a win
WEAK = (0.86, 0.68, 0.52)  # a player who needs many more balls
RED, DROPPED, DROPPED_BY = (16, 35), (41, 96), (1, 1.4, 2.6)  # collected in a won level, without the balls left


def difficulty(level):
    return 0 if level <= 20 else 2 if level % 20 == 0 else 1 if level % 5 == 0 else 0


ints = lambda text: [int(x) for x in text.split(",")]
pairs = lambda flat: list(zip(flat[::2], flat[1::2]))
num, lst = lambda k: G[k]["Num"], lambda k: ints(G[k]["Str"])
race_num, race_lst = lambda k: int(RACE[k]["Num"]), lambda k: ints(RACE[k]["Str"])


def load_tables(folder):
    global G, RACE, SIGN, JOKER, PROPS, AREAS, DRESS, TASKS, COLLECT, SHOP, BANK, BOXES, MEDALS, BOOSTER
    load = lambda name: {int(k): v for k, v in json.loads((folder / f"{name}.json").read_text("utf-8")).items()}
    G, PROPS = load("GlobalConf"), load("Props")
    RACE, SIGN, JOKER = load("RaceConf"), load("SignConf"), load("JokerConf")
    AREAS, DRESS, SHOP, BANK = load("AreaList"), load("RoleClothesConf"), load("Shop"), load("PiggyBankConf")
    BOXES, MEDALS = load("TreasureGiftConf"), load("MedalConf")
    TASKS = {a: load(f"Area{a}") for a in AREAS}
    COLLECT = [load("CollectAwardConf"), load("CollectDropConf")]
    BOOSTER = {i: lst(k)[-1] / lst(k)[-2] for i, k in zip((50, 51, 52, 60, 61, 62), (8, 9, 10, 20, 21, 22))}


def worth(rewards):
    """In gold; boosters at their price in the largest bundle, lives and attire coins as nothing."""
    return sum(n if i == 1 else n * BOOSTER.get(i, 0) for i, n in rewards)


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


def play(seed, wins_a_day, win=WIN, videos=False):
    """One player's DAYS days. Returns what happened to him."""
    r, log = random.Random(seed), defaultdict(list)
    have, stars, level, wins, tries, now = Counter(), 0, 1, 0, 0, 10**9
    area, built, newcomer, counted = 1, set(), 0, 0
    owned, sign_day, lives, lives_at, unlimited = {1, 2}, 0, 5, now, 0
    race, race_wins, race_losses, race_no, race_end, race_next = None, 0, 0, 0, 0, 0
    total, stage, kind, double, box, medal = 0, 0, 0, 0, 1, 1
    day = 0

    def get(rewards, source):
        nonlocal double, unlimited
        for item, n in rewards:
            if PROPS[item]["PropType"] == 2:
                get(pairs(PROPS[item]["Params"]), source)
                continue
            have[item] += n
            double = 8 if item == 14 else double  # levels won while the reward counts twice
            unlimited = max(unlimited, now) + n if item == 5 else unlimited
            log["income", source].append((item, n, day))

    for day in range(1, DAYS + 1):
        wins, now, empty = 0, 10**9 + day * 86400, False
        if day % 7 in (5, 1):
            if level > num(60):
                log["stages", kind].append(stage)
            total, stage, kind = 0, 0, int(day % 7 == 5)
        if level >= num(59):
            sign_day = sign_day % 7 + 1
            row, extra = SIGN[sign_day], r.choice(pairs(SIGN[sign_day]["RandomBonus"]))
            if sign_day == 7 and 10 not in owned:
                owned.add(10)
                get([(1, 200)], "sign-in")
            else:
                get(pairs(row["FixedBonus"]) + [extra], "sign-in")
        if videos and level >= num(64):  # three capsules a day
            get(r.choices(pairs(lst(72)), lst(73), k=3), "videos")
        while wins < wins_a_day + 6 * (day == 1):
            d, tries = difficulty(level), tries + 1
            now += 150 + (18000 if tries % SESSION == 0 else 0)
            if level >= num(63) and tries % wins_a_day == 0 and day % 4 < 2 and have[1] > 800:
                have[1] -= 300  # one magic hat run a day while it is open
                get(hat_run(r), "hat")
            helpers = [i for i in BOOSTER if have[i]] if level >= 12 else []
            boost = r.choice(helpers) if helpers and (d or len(helpers) > 3) else 0
            if boost:
                have[boost] -= 1
                log["used"].append(1)
            won = r.random() < win[d] + (0.1 if boost else 0)
            left = max(0, round(r.gauss(LEFT[d], 3)))
            for price in () if won else lst(11)[:2]:  # play on while there is gold to spare
                if have[1] < price * 1.5:
                    break
                have[1] -= price
                log["play on"].append(day)
                won, left = r.random() < 0.6, 2
                if won:
                    break
            back = min(5 - lives, int(now - lives_at) // 1800)
            lives, lives_at = lives + back, now if lives + back == 5 else lives_at + back * 1800
            if not won and unlimited < now:
                lives -= 1
                if lives <= 0:
                    empty, now = True, now + 1800
            if race or (level >= race_num(13) and day >= race_next):
                if not race:
                    if day > race_end:
                        race_no, race_end, race_wins, race_losses = race_no + 1, day + 2, 0, 0
                        log["races"].append(day)
                    race = Round(r, race_no % 2 == 0, race_wins + 1, race_wins, race_losses)
                if (place := race.report(won, now)) is not None:
                    if place:
                        log["race won"].append(day)
                        get(pairs(race.reward(place)), "race")
                    race_wins, race_losses, race = race_wins + (place > 0), race_losses + (place == 0), None
                    if day > race_end:
                        race_next = day + 1
            if not won:
                continue
            wins, counted = wins + 1, counted + 1
            if level <= num(4):
                get([(1, num({0: 5, 1: 6, 2: 7}[d]) + left)], "levels")
                stars, level = stars + 1, level + 1
                log["gold at", level].append(have[1])
                if level > num(4):
                    log["garden"].append(day)
            else:  # a garden round pays a key and a medal
                have[70], have[71] = have[70] + 1, have[71] + 1
                row = BOXES[min(box, 19)]
                if have[71] >= row["KeyNum"]:
                    have[71] -= row["KeyNum"]
                    content = pairs(row["Rewards"] or row["RandomBonus"])
                    if not row["Rewards"]:
                        content.pop(r.randrange(len(content)))
                    get(content, "boxes")
                    box = box + 1 if box < 19 else 18
                while medal < 5 and have[70] >= MEDALS[medal + 1]["MedalNum"]:
                    medal += 1
                    have[70] -= MEDALS[medal]["MedalNum"]
                    if medal == 5:
                        log["top medal"].append(day)
            if newcomer < 3 and counted >= num(42 + newcomer):
                counted -= num(42 + newcomer)
                get(pairs(lst(42 + newcomer)), "newcomer")
                newcomer += 1
            if level > num(60):
                balls = r.randint(*DROPPED) * DROPPED_BY[d] if kind else r.randint(*RED)
                balls += left * (5 if kind else 3)
                total += balls * (d + 1) * (2 if double > 0 else 1)
                double -= 1
                while stage < len(COLLECT[kind]) and total >= COLLECT[kind][stage + 1]["TotalCollect"]:
                    stage += 1
                    get(pairs(COLLECT[kind][stage]["Reward"]), "collect")
            while area in TASKS:  # build the cheapest open piece as soon as it can be paid
                open_ = [t for t in TASKS[area].values() if t["Id"] not in built and set(t["PreIds"]) <= built]
                task = min(open_, key=lambda t: t["Cost"], default=None)
                if not task or task["Cost"] > stars:
                    break
                stars -= task["Cost"]
                built.add(task["Id"])
                log["build", area].append(level)
                if len(built) == len(TASKS[area]):
                    get(pairs(AREAS[area]["CompletedRewards"]), "rooms")
                    area, built = area + 1, set()
            if level >= num(58):
                shop = sorted((o["Price"], i) for i, o in DRESS.items() if o["From"] == 2 and i not in owned)
                if shop and have[10005] >= shop[0][0]:
                    have[10005] -= shop[0][0]
                    owned.add(shop[0][1])
                    log["dress"].append(level)
                    if len(shop) == 1:
                        log["all outfits"].append(day)
        if empty:
            log["no life"].append(day)
    log["coins left"] = [have[10005]]
    return log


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
    value = BOOSTER | {1: 1}
    prices, row = lst(53), lambda L: JOKER[min(5, (L + 4) // 5)]

    def run(all_):
        mid = lambda L: sum(
            w * n * (value.get(i, 0) if all_ or i == 1 else 0)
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


def figures(players):
    """Rows of the two tables: name -> a figure for each kind of player, or one."""
    rows, one = {}, {}
    logs = {k: [play(s, w) for s in range(players)] for k, w in KINDS.items()}
    first = lambda logs, key: [log[key][0] for log in logs if log[key]]

    def day_of(logs, key):
        days = first(logs, key)
        share = len(days) / len(logs)
        return "-" if share < 0.5 else f"{median(days):.0f}" + (f" ({share:.0%})" if share < 1 else "")

    def row(name, of):
        rows[name] = [of(logs[k]) for k in KINDS]

    def income(logs, items, days=DAYS, but=()):
        got = [log[key] for log in logs for key in log if key[0] == "income" and key[1] not in but]
        return sum(n for part in got for i, n, day in part if i in items and day <= days) / len(logs)

    def paid(logs, source, *events):
        times = sum(len(log[event]) for log in logs for event in events)
        return sum(worth([(i, n)]) for log in logs for i, n, _ in log["income", source]) / max(1, times)

    row("garden (after the last level) on day", lambda l: day_of(l, "garden"))
    row("days with no life left", lambda l: f"{mean(len(x['no life']) for x in l) / DAYS:.0%}")
    for days in (20, DAYS):
        row(f"gold earned without the hat, {days} days", lambda l: f"{income(l, {1}, days, ('hat',)):.0f}")
    row("all outfits on day", lambda l: day_of(l, "all outfits"))
    rows["the same with videos"] = [
        day_of([play(s, w, videos=True) for s in range(players)], "all outfits") for w in KINDS.values()
    ]
    row(f"attire coins without use on day {DAYS}", lambda l: f"{mean(x['coins left'][0] for x in l):.0f}")
    row(f"boosters received, {DAYS} days", lambda l: f"{income(l, BOOSTER):.0f}")
    row("boosters used", lambda l: f"{mean(len(x['used']) for x in l):.0f}")
    for kind, name in enumerate(("red balls", "bottles")):
        row(
            f"stages of 12 in a collect event, {name}",
            lambda l: f"{mean([s for x in l for s in x['stages', kind]] or [0]):.1f}",
        )
    row("worth of a collect event, in gold", lambda l: f"{paid(l, 'collect', ('stages', 0), ('stages', 1)):.0f}")
    row("worth of a race", lambda l: f"{paid(l, 'race', 'races'):.0f}")
    row("rounds won in a race", lambda l: f"{mean(len(x['race won']) / max(1, len(x['races'])) for x in l):.1f}")
    row("top medal on day", lambda l: day_of(l, "top medal"))

    usd = {i: float(s["PriceUSD"]) for i, s in SHOP.items()}
    plain = lambda i: usd[i] * max(SHOP[j]["Coins"] / usd[j] for j in range(301, 307) if usd[j] <= usd[i])
    value = lambda i: SHOP[i]["Coins"] + worth(pairs(SHOP[i]["Rewards"]))
    span = lambda of: f"{min(of):.0%} to {max(of):.0%}"
    said = lambda ids: f"{min(SHOP[i]['Discount'] for i in ids)} to {max(SHOP[i]['Discount'] for i in ids)} %"
    one["special offers 201-206, worth beside plain gold"] = span([value(i) / plain(i) for i in range(201, 207)])
    one["cake packs save"] = span([1 - plain(i) / value(i) for i in range(501, 506)])
    one["cake packs say"] = said(range(501, 506))
    one["a full piggy bank saves"] = span([1 - plain(t["ShopId"]) / t["MaxRewards"] for t in BANK.values()])
    one["a full piggy bank says"] = said(range(401, 405))
    one["hat run for 300 gold: best stop, in gold alone, with all items"] = "%.0f, %.0f" % hat()
    weak = [play(s, 10, WEAK) for s in range(players)]
    one["weak player: gold in hand at levels 61, 101, 201"] = ", ".join(
        f"{mean(first(weak, ('gold at', n)) or [0]):.0f}" for n in (61, 101, 201)
    )
    regular = logs["regular"]
    one["regular player: gold in hand at levels 11, 21, 41, 61, 81, 101, 121, 161, 201"] = ", ".join(
        f"{mean(first(regular, ('gold at', n))):.0f}" for n in (11, 21, 41, 61, 81, 101, 121, 161, 201)
    )
    for a in AREAS:
        at = [median(x["build", a][n] for x in regular) for n in range(len(TASKS[a]))]
        one[f"{AREAS[a]['ResourceName']} built at levels"] = " ".join(f"{l:.0f}" for l in at)
    bought = min(len(x["dress"]) for x in regular)
    one["outfits bought at levels"] = " ".join(f"{median(x['dress'][n] for x in regular):.0f}" for n in range(bought))
    return rows, one


if __name__ == "__main__":
    options = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    options.add_argument("players", type=int, nargs="?", default=40)
    options.add_argument("--before", type=Path)
    options = options.parse_args()
    results = []
    for folder in filter(None, (options.before, Path(__file__).resolve().parents[2] / "content/tables/Config")):
        load_tables(folder)
        results.append(figures(options.players))
    both = lambda values: " -> ".join(dict.fromkeys(values))  # a figure that didn't change stands once
    print("| |", " | ".join(f"{k}, {w} levels a day" for k, w in KINDS.items()), "|")
    print("|" + "---|" * (1 + len(KINDS)))
    for name in results[-1][0]:
        print(f"| {name} |", " | ".join(both(v) for v in zip(*(rows[name] for rows, _ in results))), "|")
    print()
    for name in results[-1][1]:
        print(f"{name}: {both(one[name] for _, one in results)}")
