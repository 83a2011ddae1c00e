#!/usr/bin/env python3
"""Checks the rules of content/tables, and that the pictures and texts they name exist. Prints nothing on success."""
import atexit, json, os, re, sys
from itertools import combinations
from pathlib import Path

ROOT, problems = Path(__file__).resolve().parents[2], []
atexit.register(lambda: problems and print(*problems, sep="\n"))  # also when a broken table stops the script


def need(ok, message):
    if not ok:
        problems.append(message)


def read(name):
    def unique(items):
        need(len(dict(items)) == len(items), f"{name}: a key stands twice")
        return dict(items)

    return json.loads((ROOT / "content/tables" / name).read_text("utf-8"), object_pairs_hook=unique)


def table(name, **fields):
    """A table with number keys; each row must have exactly these fields in this order."""
    rows = {}
    for key, row in read(f"Config/{name}.json").items():
        need(
            list(row) == list(fields) and all(type(row[f]) is t for f, t in fields.items() if f in row),
            f"{name} {key}: fields or their kinds differ",
        )
        need(
            all(type(x) is int for v in row.values() if type(v) is list for x in v),
            f"{name} {key}: a list holds something else than whole numbers",
        )
        need(row.get("Id", row.get("ID", int(key))) == int(key), f"{name} {key}: key and id differ")
        rows[int(key)] = row
    return rows


def pairs(flat):
    return list(zip(flat[::2], flat[1::2]))


def ints(text):
    return [int(x) for x in text.split(",")]


def rising(values, strictly=True):
    return all(a < b or (a == b and not strictly) for a, b in zip(values, values[1:]))


def numbered(rows, n=None):
    return list(rows) == list(range(1, (n or len(rows)) + 1))


GOLD, LIVES, DOUBLE, BUTTONS, OUTFIT = 1, 5, 14, 10005, 10006
USABLE = {GOLD, LIVES, 11, 12, 13, 50, 51, 52, 60, 61, 62, BUTTONS}  # what a player can use after a plain grant


def rewards(where, flat, extra=(), most=6):
    """A list of (item, count). Items outside USABLE would be stored but could never be used."""
    items = [i for i, _ in pairs(flat)]
    need(len(flat) % 2 == 0 and items, f"{where}: no list of pairs")
    need(len(items) <= most, f"{where}: only {most} slots")
    need(len(set(items)) == len(items), f"{where}: an item stands twice, only one would be shown")
    need(set(items) <= USABLE | set(extra), f"{where}: item {set(items) - USABLE - set(extra)} can't be given here")
    need(
        all(n > 0 for _, n in pairs(flat)) and all(n <= 300000 for i, n in pairs(flat) if i == GOLD),
        f"{where}: count out of range",
    )
    need(
        all(n % 60 == 0 for i, n in pairs(flat) if i in (LIVES, 11, 12, 13, DOUBLE)),
        f"{where}: times in whole minutes, please",
    )
    return items


# items
props = table("Props", Id=int, PropType=int, Icon=str, BigIcon=str, Params=list)
kinds = {
    1: 5,
    10000: 5,
    10004: 5,
    5: 3,
    11: 4,
    12: 4,
    13: 4,
    14: 6,
    10005: 7,
    10007: 8,
    **{i: 1 for i in (2, 3, 50, 51, 52, 53, 60, 61, 62, 70, 71, 10001, 10002, 10003, 10006, 10008)},
}
gifts = {i for i, p in props.items() if p["PropType"] == 2}
for i, kind in kinds.items():
    need(i in props and props[i]["PropType"] == kind, f"Props {i}: must be of kind {kind}")
need(gifts and set(props) == set(kinds) | gifts, "Props: unknown items")
for i in gifts:
    rewards(f"Props {i} (gift)", props[i]["Params"])

# global settings
conf = table("GlobalConf", Id=int, Num=int, Str=str)
numbers = {4, 5, 6, 7, 23, 31, 32, 51, 58, 59, 60, 61, 62, 63, 64, 65, 66, 67, 68, 69, 74, 75}
lists = {8, 9, 10, 11, 20, 21, 22, 33, 41, 42, 43, 44, 52, 53, 56, 57, 70, 71, 72, 73, 76}
need(set(conf) == numbers | lists | {40, 50}, f"GlobalConf: keys {set(conf) ^ (numbers | lists | {40, 50})}")
num, lst = lambda k: conf[k]["Num"], lambda k: ints(conf[k]["Str"])
last = num(4)
guided = {
    1,
    2,
    3,
    5,
    8,
    10,
    13,
    14,
    15,
    16,
    17,
    18,
    19,
    20,
    21,
    30,
    31,
    41,
    51,
    61,
    71,
    81,
    91,
    101,
    131,
    161,
    201,
    241,
}
pool = [l for l in range(111, last - 59) if l not in guided and (l - 110) % 20]
need(len(pool) >= 20, f"GlobalConf 4: {len(pool)} levels for the treasure room, 171 is the least last level")
need(
    num(5) <= num(6) <= num(7) and num(6) == 30,
    "GlobalConf 5-7: gold rises with difficulty; the program pays new players 30 for hard levels",
)
for k in (8, 9, 10, 20, 21, 22):
    offer = pairs(lst(k))
    need(
        len(offer) == 3 and rising([n for n, _ in offer]) and rising([-c / n for n, c in offer]),
        f"GlobalConf {k}: three bundles, cheaper by the piece",
    )
for k in (11, 41, 53, 76):
    need(rising([0] + lst(k)), f"GlobalConf {k}: prices must rise")
need(len(lst(11)) == len(lst(33)) and rising(lst(33), False), "GlobalConf 33: one number of balls for each price of 11")
need(re.fullmatch(r"\d*", conf[40]["Str"]), "GlobalConf 40: the treasure event's end is a Unix time")
merged = set()
for k in (42, 43, 44):
    merged |= set(rewards(f"GlobalConf {k}", lst(k)))
    need(num(k) > 0, f"GlobalConf {k}: no levels to win")
need(len(merged) <= 6, "GlobalConf 42-44: all three gifts may come in one box of 6 slots")
for k in (52, 56, 57):
    need(len(lst(k)) == 2 and rising(lst(k)), f"GlobalConf {k}: two levels, from and to")
need(
    lst(56)[1] == num(63) >= 61, "GlobalConf 63: at least 61 (older runs are only settled from there) and the end of 56"
)
need(
    num(62) >= 26 and num(60) >= 27,
    "GlobalConf 62 at least 26, 60 at least 27: below, a bought bank or the lock isn't shown",
)
need(min(num(31), num(75), num(64) + 1) >= 21, "GlobalConf 31, 64, 75: no videos below level 21")
for k in (70, 71):
    rewards(f"GlobalConf {k}", lst(k), most=10)
need(
    len(lst(72)) == 2 * len(lst(73))
    and {i for i, _ in pairs(lst(72))} == {BUTTONS}
    and rising([-n for _, n in pairs(lst(72))]),
    "GlobalConf 72, 73: one weight a prize; prizes are attire coins, the largest first",
)


# race
def race(name):
    rows = read(f"Config/{name}.json")
    need(list(rows) == [str(k) for k in range(1, 39)], f"{name}: keys 1 to 38")
    single = {1, 2, 3, 13, 14, 15, 38}
    for k, row in rows.items():
        k = int(k)
        need(
            list(row) == ["Id", "Num", "Str"] and row["Id"] == k and type(row["Num"]) is type(row["Str"]) is str,
            f"{name} {k}: fields",
        )
        need(
            bool(re.fullmatch(r"\d+" if k in single else r"", row["Num"])) and bool(row["Str"]) == (k not in single),
            f"{name} {k}: number or list in the wrong field",
        )
        if k in single:
            continue
        v = ints(row["Str"])
        if k <= 12:
            need(len(v) == 5, f"{name} {k}: one value for each of the five abilities")
        if 7 <= k <= 12:
            need(all(0 <= x < 1000 for x in v), f"{name} {k}: per mille")
        if k in (16, 17):
            need(len(v) == 3 and v[0] > 0 and rising(v, False), f"{name} {k}: three goals")
        if k >= 18:
            need(
                set(rewards(f"{name} {k}", v)) - {LIVES, BUTTONS},
                f"{name} {k}: needs one thing that flies to the level button",
            )
    return rows


race_start = int(race("RaceConf")["13"]["Num"])
race("RaceConf_1.27.0")
need(lst(57)[1] == race_start, "GlobalConf 57 must end at the race's start level (RaceConf 13)")
opening = [num(k) for k in (58, 59, 60, 61, 62, 63, 65, 74)] + [race_start]
need(len(set(opening)) == len(opening), "two features open at one level")

# rooms
areas = table("AreaList", Id=int, AreaName=str, SmallImage=str, EmtpySmall=str, ResourceName=str, CompletedRewards=list)
need(numbered(areas), "AreaList: ids from 1 without gaps")
need(conf[50]["Str"] in [""] + [a["SmallImage"] for a in areas.values()], "GlobalConf 50: no picture of an area")
stars = 0
for a, area in areas.items():
    need(
        GOLD in rewards(f"AreaList {a}", area["CompletedRewards"]),
        f"AreaList {a}: a gift box without gold may never end",
    )
    tasks = table(f"Area{a}", Id=int, Cost=int, TaskName=str, Icon=str, PreIds=list)
    place = read(f"BuildPos/area{a}.txt")
    need(
        list(place) == ["CurSceneIndex", "BuildPos"]
        and place["CurSceneIndex"] == a
        and len(place["BuildPos"]) == len(tasks),
        f"BuildPos/area{a}.txt: number of the area or of the places",
    )
    need(numbered(tasks) and all(t["Cost"] >= 1 for t in tasks.values()), f"Area{a}: ids from 1, costs from 1")
    need(
        all(set(t["PreIds"]) < set(tasks) and len(set(t["PreIds"])) == len(t["PreIds"]) for t in tasks.values()),
        f"Area{a}: unknown or doubled PreIds",
    )
    if a == 1:
        need(
            [t for t in tasks if not tasks[t]["PreIds"]] == [1]
            and tasks[1]["Cost"] == 1
            and any(1 in t["PreIds"] for t in tasks.values()),
            "Area1: only task 1 open at first, for the one star of level 1, and something after it",
        )
    seen, todo = set(), [frozenset()]
    while todo:
        built = todo.pop()
        if built in seen:
            continue
        seen.add(built)
        free = [t for t in tasks if t not in built and set(tasks[t]["PreIds"]) <= built]
        need(len(free) <= 3, f"Area{a}: {free} open at once, only 3 places")
        need(free or len(built) == len(tasks), f"Area{a}: nothing left to build after {sorted(built)}")
        todo += [built | {t} for t in free]
    stars += sum(t["Cost"] for t in tasks.values())
need(stars <= last, f"rooms cost {stars} stars, the levels pay {last}")

# outfits
dress = table(
    "RoleClothesConf",
    Id=int,
    Role=str,
    Clothes=str,
    Name=str,
    Type=int,
    Quality=int,
    Icon=str,
    AtlasIcon=str,
    From=int,
    Price=int,
    New=int,
    Hot=int,
    ActivityName=str,
)
need(numbered(dress, 14), "RoleClothesConf: outfits 1 to 14")
for i, o in dress.items():
    need(o["Type"] == (1 if i <= 6 else 2) and o["Quality"] in (1, 2, 3, 4), f"RoleClothesConf {i}: Type or Quality")
    need(
        o["From"] == (1 if i <= 2 else 3 if i == 10 else o["From"]) and (o["From"] != 2 or o["Price"] > 0),
        f"RoleClothesConf {i}: From or Price",
    )
    need(
        i > 6 or not (o["New"] or o["Hot"]),
        f"RoleClothesConf {i}: New or Hot would take the place that the wardrobe guide points at",
    )
first_coins = sum(n for k in (42, 43) for i, n in pairs(lst(k)) if i == BUTTONS)
need(
    num(42) + num(43) < num(58) and min(o["Price"] for o in dress.values() if o["From"] == 2) <= first_coins,
    "the first two newcomer gifts must pay for an outfit when the wardrobe opens",
)

# shop
shop = table(
    "Shop",
    ID=int,
    ProductID=str,
    IOSProductID=str,
    Name=str,
    PriceUSD=str,
    PriceRMB=str,
    IsConsumable=int,
    Coins=int,
    RechargeType=int,
    CornerMark=str,
    ProductName=str,
    ConisIconName=str,
    Rewards=list,
    Discount=int,
)
packs, gold = ([i for i in shop if i // 100 == hundred] for hundred in (2, 3))  # the rows of the shop list
need(
    packs == [*range(201, 201 + len(packs))] and gold == [*range(301, 301 + len(gold))],
    "Shop: packs are numbered from 201, gold from 301",
)
need(
    list(shop)
    == [
        100,
        101,
        102,
        *packs,
        *gold,
        *range(401, 405),
        *range(501, 506),
        601,
        701,
        702,
        801,
        802,
        *range(901, 907),
    ],
    "Shop: ids",
)
need(len({s["ProductID"] for s in shop.values()}) == len(shop), "Shop: store ids must differ")
price = {i: float(s["PriceUSD"]) for i, s in shop.items()}
seasonal = {702: 11, 802: 12, 902: 13, 904: 13, 906: 13}
for i, s in shop.items():
    need(re.fullmatch(r"\d+\.\d\d", s["PriceUSD"]) and 0 <= s["Discount"] < 100, f"Shop {i}: price or discount")
    items = (
        rewards(f"Shop {i}", s["Rewards"], {OUTFIT} if i in seasonal else {10004, 10007} if i == 601 else (), 7)
        if s["Rewards"]
        else []
    )
    need(s["Coins"] > 0 or items, f"Shop {i}: empty")
    need(GOLD not in items, f"Shop {i}: gold belongs into Coins")
    need(LIVES not in items[:-1], f"Shop {i}: unlimited lives come last")
    if i in seasonal:
        need(s["Rewards"][-2:] == [OUTFIT, seasonal[i]], f"Shop {i}: outfit {seasonal[i]} comes last")
    if i in packs:
        need(s["RechargeType"] in (2, 3), f"Shop {i}: RechargeType 2 or 3")
        need(
            len(items) < 4 or (items[-1] == LIVES and s["Rewards"][-1] % 3600 == 0),
            f"Shop {i}: two rows of things also show hours of lives",
        )
    need(bool(s["ProductName"]) == (i in packs + gold), f"Shop {i}: ProductName is for the rows of the shop list")
need(shop[100]["Rewards"] == [LIVES, 7200], "Shop 100: two hours of lives")
need([i for i, _ in pairs(shop[601]["Rewards"])] == [10004, 10007], "Shop 601: a handful of gold, then pass days")
need(
    rising([price[i] for i in range(501, 506)]) and all(shop[i]["Coins"] for i in range(501, 506)),
    "Shop 501-505: prices must rise, each with gold",
)

# piggy bank
bank = table(
    "PiggyBankConf",
    Id=int,
    Multiplier=int,
    Price=str,
    Discount=int,
    PurchaseCoin=int,
    MaxRewards=int,
    TreasureCoins=int,
    ShopId=int,
)
need(numbered(bank, 4), "PiggyBankConf: tiers 1 to 4")
for i, t in bank.items():
    need(
        t["ShopId"] == 400 + i
        and t["Price"] == "$" + shop[400 + i]["PriceUSD"]
        and t["PurchaseCoin"] == shop[400 + i]["Coins"],
        f"PiggyBankConf {i}: differs from Shop {400 + i}",
    )
    need(0 < t["PurchaseCoin"] < t["MaxRewards"] <= 300000 and t["Multiplier"] > 0, f"PiggyBankConf {i}: amounts")

# What an offer claims must be true beside the plain gold packs. Boosters count at their price in the largest bundle,
# unlimited lives and outfits as nothing.
booster = {i: lst(k)[-1] / lst(k)[-2] for i, k in zip((50, 51, 52, 60, 61, 62), (8, 9, 10, 20, 21, 22))}
worth = {i: s["Coins"] + sum(n * booster.get(item, 0) for item, n in pairs(s["Rewards"])) for i, s in shop.items()}
worth |= {t["ShopId"]: t["MaxRewards"] for t in bank.values()}  # the bank shows its discount only when it is full
for_a_dollar = {i: worth[i] / price[i] for i in shop}
plain = lambda usd: usd * max(for_a_dollar[i] for i in gold if price[i] <= usd)
saved = {i: round(1 - plain(price[i]) / worth[i], 4) for i in shop if i >= 201 and worth[i]}
hour = {i: price[i] / shop[i]["Rewards"][1] for i in (100, 101, 102)}
saved |= {i: 1 - hour[i] / hour[100] for i in hour}
for i, s in shop.items():
    need(s["Discount"] <= 100 * saved.get(i, 0), f"Shop {i}: says -{s['Discount']} %, saves {saved.get(i, 0):.1%}")
    need(not s["CornerMark"] or saved[i] >= 0, f"Shop {i}: {s['CornerMark']}, but plain gold gives more for this money")
    need(
        s["CornerMark"] != "^corner_best"
        or for_a_dollar[i] == max(for_a_dollar[j] for j in packs + gold),
        f"Shop {i}: another row of the list is the best value",
    )
for i, t in bank.items():
    need(t["Discount"] == shop[t["ShopId"]]["Discount"], f"PiggyBankConf {i}: Discount differs from the shop's")
for kind_ in (packs, gold, range(401, 405), range(501, 506)):
    need(
        rising([for_a_dollar[i] for i in kind_]),
        f"Shop {kind_[0]}-{kind_[-1]}: a dearer pack must give more for a dollar",
    )

# daily sign-in: a day's list is the fixed part and one drawn pair; gold and lives are shown once
sign = table("SignConf", Id=int, DayName=str, FixedBonus=list, RandomBonus=list)
need(numbered(sign, 7), "SignConf: days 1 to 7")
for d, day in sign.items():
    fixed = rewards(f"SignConf {d}", day["FixedBonus"])
    rewards(f"SignConf {d} drawn", day["RandomBonus"])
    need(
        d == 7 or fixed[0] in {GOLD, LIVES, 50, 51, 52, 60, 61, 62},
        f"SignConf {d}: the card has no picture for its first item",
    )
    need(not set(fixed) & {i for i, _ in pairs(day["RandomBonus"])}, f"SignConf {d}: an item both fixed and drawn")

# treasure room
medals = table("MedalConf", Id=int, MedalNum=int, Rewards=list)
need(
    numbered(medals, 5)
    and rising([m["MedalNum"] for m in medals.values()])
    and all(len(m["Rewards"]) == 2 and m["Rewards"][0] == GOLD for m in medals.values()),
    "MedalConf: 5 levels, more medals each, gold as award",
)
need(rising([m["Rewards"][1] for m in medals.values()]), "MedalConf: awards must rise")
boxes = table("TreasureGiftConf", Id=int, KeyNum=int, Rewards=list, RandomBonus=list)
need(
    set(boxes) >= {*range(1, 20), 22, 23} and all(0 < b["KeyNum"] <= 100 for b in boxes.values()),
    "TreasureGiftConf: rows or keys",
)
ordinary = lambda items: set(items) - {LIVES, BUTTONS}
for t in range(1, 18):
    need(
        ordinary(rewards(f"TreasureGiftConf {t}", boxes[t]["Rewards"], {70})),
        f"TreasureGiftConf {t}: nothing that ends the flight",
    )
for t in (18, 19):
    drawn = rewards(f"TreasureGiftConf {t}", boxes[t]["RandomBonus"], {70}, 7)
    need(
        len(drawn) > 2 and all(ordinary(rest) for rest in combinations(drawn, len(drawn) - 1)),
        f"TreasureGiftConf {t}: one pair is left out each time",
    )

# collect events
for name in ("CollectAwardConf", "CollectDropConf"):
    stages, before = table(name, Level=int, TotalCollect=int, CollectNum=int, Reward=list), 0
    need(numbered(stages) and all(s["Level"] == i for i, s in stages.items()), f"{name}: stages from 1")
    for i, s in stages.items():
        rewards(f"{name} {i}", s["Reward"], gifts | {DOUBLE}, 1)
        need(
            s["CollectNum"] == s["TotalCollect"] - before > 0,
            f"{name} {i}: CollectNum is the step from the stage before",
        )
        before = s["TotalCollect"]

# magic hat
joker = table("JokerConf", Id=int, Rewards=list, Price=list, RandomBonus=list, JokerPro=int)
need(numbered(joker, 5), "JokerConf: stages 1 to 5")
for i, j in joker.items():
    need(
        len(j["Rewards"]) == 2 * len(j["RandomBonus"])
        and sum(w > 0 for w in j["RandomBonus"]) >= 4
        and 0 <= j["JokerPro"] < 1000,
        f"JokerConf {i}: weights or chance",
    )
pot = {i for j in joker.values() for i, _ in pairs(j["Rewards"])}
need(pot <= USABLE and len(pot) <= 8, "JokerConf: the pot has room for 8 different items, all usable")

# balls and elements
registry = read("BallConfig.json")
record = [
    "ClassType",
    "Id",
    "Layer",
    "ColorType",
    "WipeEnergy",
    "DropEnergy",
    "Params",
    "_sprite",
    "_editorPrefab",
    "_prefab",
    "PrefabName",
]
everything = registry["BallConfigs"] + registry["ShellConfigs"]
ball = {b["Id"]: b for b in everything}
need(
    len(ball) == len(everything) and 9998 not in ball and 9999 not in ball,
    "BallConfig: ids must differ; 9998 and 9999 are the program's own",
)
need({"FX_Special_Mirror", "FX_Special_Shift"} <= set(registry["_ballEffects"]), "BallConfig: effects")


def kind(ids, class_type, colours=None, params=None, layer=0):
    for n, i in enumerate(ids):
        b = ball.get(i)
        need(
            b and b["ClassType"] == class_type and b["Layer"] == layer,
            f"BallConfig {i}: must be of kind {class_type} on layer {layer}",
        )
        if b and colours:
            need(b["ColorType"] == colours[n], f"BallConfig {i}: colour {colours[n]}")
        if b and params:
            need(b["Params"][:1] == [params[n]], f"BallConfig {i}: first parameter {params[n]}")


four = [1, 2, 3, 4]
kind(range(1, 5), 1, four)
kind([5], 2, [0])
kind(range(6, 10), 7, four)
kind([13, 14, 15], 9)
kind(range(16, 20), 11, four)
kind([25, 26], 15, None, [1, 0])
kind([28], 17)
kind(range(29, 33), 14, four)
kind(range(33, 37), 25, None, [0, 1, 2, 3])
kind(range(38, 50), 28, [c for c in four for d in four if c != d], [d for c in four for d in four if c != d])
kind(range(51, 55), 30, four, [ball[51]["Params"][0]] * 4)
kind(range(55, 59), 30, four, [0] * 4)
kind(range(59, 62), 31, None, [0, 1, 2])
kind(range(74, 78), 37, four)
kind(range(78, 82), 37, four, [1] * 4)
kind([83], 41)
kind(range(84, 87), 42, None, [1, 2, 3])
kind([22], 6)
kind([87], 43)
kind([1001], 8, layer=1)
kind([1002], 10, layer=1)
kind([1003, 1004], 24, None, [0, 1], 4)
kind(range(1005, 1011), 18, None, range(6), 3)
kind(range(1011, 1014), 19, None, range(3), 3)
kind(range(1014, 1020), 20, None, range(6), 3)
kind(range(1020, 1026), 21, None, range(6), 3)
kind(range(1026, 1029), 23, None, range(3), 3)
kind(range(1029, 1035), 22, None, range(6), 3)
kind([1035], 38, layer=5)
kind([1036], 39, layer=4)
kind(range(1037, 1041), 46, None, [1, 2, 3, 4], 6)
used = {
    22,
    23,
    24,
    33,
    34,
    35,
    36,
    50,
    63,
    68,
    73,
    84,
    85,
    86,
    88,
    0,
    -2,
    -3,
    10,
    11,
    20,
    21,
    27,
    37,
    59,
    64,
    71,
    72,
    82,
}
need(used <= set(ball), f"BallConfig: the program or its level editor names {used - set(ball)}")
shells = {8, 10, *range(18, 25), 38, 39, 46}
for b in everything:
    i = b["Id"]
    need(list(b) == record, f"BallConfig {i}: fields")
    need(
        (b["Layer"] > 0) == (b["ClassType"] in shells) == (b in registry["ShellConfigs"]),
        f"BallConfig {i}: elements have a layer and stand in ShellConfigs",
    )
    need(b["Layer"] != 2, f"BallConfig {i}: layer 2 belongs to the gift box")
    need(b["ColorType"] or b["ClassType"] == 35 or b["WipeEnergy"] == 0, f"BallConfig {i}: energy without a colour")
    if 18 <= b["ClassType"] <= 25 and ball.get(i + 1, {}).get("ClassType") != b["ClassType"]:
        first = ball.get(i - b["Params"][0], {})
        need(
            first.get("ClassType") == b["ClassType"] and first["Params"][0] == 0,
            f"BallConfig {i}: turning the editor's brush must lead back to the first",
        )

# names of pictures and texts
BUILD = Path(os.environ.get("TEACUP_BUILD", ROOT / "build"))
baked = [line.split()[0] for line in (BUILD / "assets/pictures.txt").read_text("utf-8").splitlines()]
pictures = {name for key in baked for name in (key, key.split("/")[-1])}
texts = {
    key for f in (ROOT / "content/texts").rglob("*.xml") for key in re.findall(r'key="([^"]*)"', f.read_text("utf-8"))
}
wanted = [(f"Props/{p['Icon']}", i) for i, p in props.items()] + [(f"Icon/{p['BigIcon']}", i) for i, p in props.items()]
wanted += [(f"Shop/{s['ConisIconName']}", i) for i, s in shop.items() if s["ConisIconName"]]
wanted += [(f"Attire/{o[f]}", i) for i, o in dress.items() for f in ("Icon", "AtlasIcon")]
wanted += [(f"AreaSmall/{a[f]}", i) for i, a in areas.items() for f in ("SmallImage", "EmtpySmall")]
wanted += [
    (f"{a['ResourceName']}Icon/{t['Icon']}", i) for i, a in areas.items() for t in read(f"Config/Area{i}.json").values()
]
wanted += [(b[f], b["Id"]) for b in everything for f in ("_sprite", "_prefab") if b[f] and "/" not in b[f]]
for name, i in wanted:
    need(name in pictures, f"no picture {name} (row {i})")
keys = ["^" + a["AreaName"] for a in areas.values()] + [
    "^" + t["TaskName"] for a in areas for t in read(f"Config/Area{a}.json").values()
]
keys += [s[f] for s in shop.values() for f in ("CornerMark", "ProductName")] + [
    o["ActivityName"] for o in dress.values()
]
for key in sorted(set(keys) - {""} - texts):
    need(False, f"no text {key}")

sys.exit(bool(problems))
