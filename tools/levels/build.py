#!/usr/bin/env python3
"""Builds the level files from the text art in content/levels/art.

  build.py            writes Levels/*.txt and Levels_B/*.txt
  build.py 21 30 B6   only these levels (B = variant)

The notation is explained at the top of art/README.txt. The numbers of launcher balls come from art/balls.txt,
which tune.py writes."""
import glob, json, math, os, re, sys

ROOT = os.path.abspath(__file__ + '/../../../content/levels')


def table(name):
    with open(f'{ROOT}/../tables/{name}.json', encoding='utf-8') as file:
        return json.load(file)


with open(f'{ROOT}/../../src/foundation/tables/game_modes.h', encoding='utf-8') as file:
    MODES = re.findall(r'\.name = "(\w+)"', file.read())  # a level file holds the position

LAST_LEVEL = table('Config/GlobalConf')['4']['Num']

# ball and element ids -> (kind, colour, first parameter, layer)
REG = {
    row['Id']: (row['ClassType'], row['ColorType'], (row['Params'] or [0])[0], row['Layer'])
    for group in ('BallConfigs', 'ShellConfigs')
    for row in table('BallConfig')[group]
}

# characters of the text art: one id list, or (left half, right half) where the sides differ
KEYS = {
    'r': [1],
    'o': [2],
    'b': [3],
    'g': [4],
    'R': [6],
    'O': [7],
    'B': [8],
    'G': [9],
    '#': [11],
    '@': [10],
    '~': [20],
    'W': [21],
    '*': [22],
    '%': [23],
    '!': [24],
    'P': [37],
    'I': [27],
    'H': [72],
    'T': [71],
    'M': [64],
    'D': [68],
    'N': [63],
    'V': [73],
    'Q': [50],
    'F': [84],
    'K': [87],
    'S': [88],
    '$': [83],
    'L': [28],
    'a': [38],
    'c': [39],
    'd': [40],
    'e': [42],
    'f': [43],
    'h': [46],  # two colours: ro rb rg ob og bg
    '?': [5],
    '-': [59],
    '/': ([61], [60]),
    '\\': ([60], [61]),
}
FAMILY = {'fairy': 28, 'add': 50, 'sub': 54, 'firefly': 73, 'ghost': 77, 'round': 15}


def start(row):
    return (row // 2) * 21 + (11 if row & 1 else 0)


def width(row):
    return 10 if row & 1 else 11


def index(row, col):
    return start(row) + col if row >= 0 and 0 <= col < width(row) else -1


def rowcol(i):
    pair, rest = divmod(i, 21)
    return (2 * pair + 1, rest - 11) if rest >= 11 else (2 * pair, rest)


def around(i):
    """the six neighbours in direction order (0 right, counter-clockwise); -1 off the board"""
    r, c = rowcol(i)
    o = r & 1
    return [
        index(r, c + 1),
        index(r - 1, c + o),
        index(r - 1, c - 1 + o),
        index(r, c - 1),
        index(r + 1, c - 1 + o),
        index(r + 1, c + o),
    ]


def flower_rings(centre):
    """The cells of a flower's four rings, each from the right of the centre, counter-clockwise; -1 off the board."""
    steps = [(0, 1), (-1, 1), (-1, 0), (0, -1), (1, -1), (1, 0)]  # (row, axial column) of the six directions
    row, column = rowcol(centre)
    rings = []
    for n in (1, 2, 3, 4):
        r, q, ring = row, column - (row >> 1) + n, []
        for d in (2, 3, 4, 5, 0, 1):
            for _ in range(n):
                ring.append(index(r, q + (r >> 1)))
                r, q = r + steps[d][0], q + steps[d][1]
        rings.append(ring)
    return rings


class Level:
    def __init__(self, name, head):
        self.key = name
        self.variant = name[0] == 'B'
        self.id = int(name.lstrip('B'))
        self.title = head
        self.mode = 'pets'
        self.hard = 0
        self.launch = []
        self.rows = []
        self.flowers = []
        self.keys = dict(KEYS)
        self.links = {}
        self.pools = []
        self.hp = 5
        self.boss = []
        self.aim = []
        self.skills = None
        self.cells = {}
        self.balls = None
        self.goal = None
        self.swap = {}
        self.over = []


# ---- patterns: name rows colours [size] [shift]; x is the distance from the middle in half balls, r the row
def _hex(x, r):
    return abs(r) + max(0, (abs(x) - abs(r)) // 2)


def _honey(q, r, k):
    # centres of seven-ball flowers lie on the lattice (2,1) (-1,3) in axial steps
    for a in range(-14, 15):
        for b in range(-8, 16):
            dq, dr = q - (2 * a - b), r - (a + 3 * b)
            if abs(dr) < 3 and max(abs(dq), abs(dr), abs(dq + dr)) <= 1:
                return (a + 2 * b) * k if (dq or dr) else (a + 2 * b) * k + 1 + (k > 1)
    return 0


PATTERNS = {
    'band': lambda x, r, k, s: (r + s) // k,  # horizontal stripes, k rows high
    'column': lambda x, r, k, s: (x + 1 + s) // (2 * k),  # vertical stripes
    'roof': lambda x, r, k, s: (r + s + (x + 1) // 2) // k,  # stripes that fall towards the sides
    'valley': lambda x, r, k, s: (r + s - (x + 1) // 2 + 60 * k) // k,  # stripes that fall towards the middle
    'rays': lambda x, r, k, s: (x + r + 2 * s) // (2 * k),  # slanting lines, one ball wide per k
    'fan': lambda x, r, k, s: (x - r + 2 * s + 240 * k) // (2 * k),
    'ring': lambda x, r, k, s: _hex(x, r - s) // k,  # rings around the middle of row s
    'wave': lambda x, r, k, s: (r + s + (0, 0, 1, 1, 2, 2, 2, 1, 1, 0, 0)[x % 11]) // k,
    'brick': lambda x, r, k, s: (x + 1 + (r // 2 % 2) * k) // (2 * k) + r // 2 + s,  # blocks two rows high
    'tile': lambda x, r, k, s: (x + r) // 2 // k + 2 * ((x - r + 240) // 2 // k) + s,  # diamonds of k x k balls
    'honey': lambda x, r, k, s: _honey((x - (r & 1)) // 2 - (r >> 1), r + s, k),  # flowers of seven balls
    'zig': lambda x, r, k, s: (x + 1 + (0, 1, 2, 3, 2, 1)[(r + s) % 6]) // (2 * k),  # vertical zigzags
    'dash': lambda x, r, k, s: (x + 1) // (4 + 2 * k) + 2 * r + s,  # one row high, some balls long
    'drop': lambda x, r, k, s: (x + 1) // 2 * 2 + (r + (x + 1) // 2 % 2 * 2) // (k + 2) + s,  # upright dashes
    'sun': lambda x, r, k, s: int(math.atan2(x * 0.5, (r + 1 + s) * 0.866) * 2 * k),  # rays from the top
    'weave': lambda x, r, k, s: ((x + r) // (2 * k) % 2) * 2 + ((x - r + 240 * k) // (2 * k)) % 2 + s,
}


def pattern(row0, w):
    name, n, col = w[0], int(w[1]), w[2]
    k = int(w[3]) if len(w) > 3 else 1
    s = int(w[4]) if len(w) > 4 else 0
    out = []
    for r in range(n):
        odd = (row0 + r) & 1
        xs = [9 - 2 * c for c in range(5)] if odd else [10 - 2 * c for c in range(6)]
        out.append(''.join(col[PATTERNS[name](x, r, k, s) % len(col)] for x in xs))
    return out


def mirror(half, odd):
    return half + (half if odd else half[:-1])[::-1]


def over(row, art, where):
    """Draws art over a row. '_' keeps a cell; more than 6 characters are a whole row, not a half."""
    art = art.rstrip('_') if len(art) <= 6 else art
    if len(art) > 6 and len(row) <= 6:
        row = mirror(row, len(row) == 5)
    if len(art) <= 6 < len(row):
        art = mirror(art.ljust((len(row) + 1) // 2, '_'), len(row) == 10)
    if len(art) > len(row):
        BAD.append(f'{where}: "{art}" is longer than "{row}"')
    return ''.join(a if b == '_' else b for a, b in zip(row, art.ljust(len(row), '_')))


def parse_ids(text):
    ids = [int(x) for x in re.split('[+,]', text.split('&')[0])]
    return ids, (int(text.split('&')[1]) if '&' in text else 0)


def read_art(path, motifs):
    levels, cur, target = [], None, None
    for ln, line in enumerate(open(path, encoding='utf-8'), 1):
        line = line.rstrip('\n')
        where = f'{os.path.basename(path)}:{ln}'
        if not line.strip() or line.startswith('//'):
            continue
        if line.startswith('='):
            m = re.match(r'=\s*(B?\d+)\s+(.*)', line)
            cur = Level(m[1], m[2].split(';')[0].strip())
            levels.append(cur)
            target = cur.rows
            for part in m[2].split(';')[1:]:
                w = part.split()
                if w[0] in MODES:
                    cur.mode = w[0]
                elif w[0] == 'hard':
                    cur.hard = 1
                elif w[0] == 'super':
                    cur.hard = 2
                elif w[0] == 'launch':
                    cur.launch = [{'r': 1, 'o': 2, 'b': 3, 'g': 4, '?': 5}[c] for c in w[1]]
                elif w[0] == 'with':
                    mounted = [int(x) for x in w[1:]]
                    cur.keys.update({d: [i] + mounted for d, i in zip('12345678', (1, 2, 3, 4, 6, 7, 8, 9))})
                elif w[0] in FAMILY:
                    cur.keys.update({d: [FAMILY[w[0]] + i] for i, d in enumerate('wxyz', 1)})
                elif w[0] == 'hp':
                    cur.hp = int(w[1])
                elif w[0] == 'toss':
                    cur.boss = [int(x) for x in w[1:]]
                elif w[0] == 'aim':
                    cur.aim = [int(x) for x in w[1:]]
                elif w[0] == 'skills':
                    cur.skills = int(w[1])
                elif w[0] == 'pool':
                    cur.pools.append([int(x) for x in w[1:]])
                elif w[0] == 'balls':
                    cur.balls = int(w[1])
                elif w[0] == 'goal':
                    cur.goal = float(w[1])
                else:
                    raise SystemExit(f'{where}: what is "{part}"?')
            continue
        if line.startswith(':'):
            cur = None
            target = motifs.setdefault(line[1:].strip(), [])
            continue
        w = line.split()
        if len(w) == 1:
            target.append(w[0])
            continue  # a row of cells
        if w[0] == 'key':
            for x in w[1:]:
                k, v = x.split('=', 1)
                sides = [parse_ids(y) for y in v.split('|')]
                cur.keys[k] = sides[0][0] if len(sides) == 1 else (sides[0][0], sides[1][0])
                if any(y[1] for y in sides):
                    cur.links[k] = [y[1] for y in sides] * (2 if len(sides) == 1 else 1)
        elif w[0] == 'flower':
            cur.flowers.append(w[1:])
        elif w[0] == '>':  # > name [x2] [ro>og] [r:roof1:ro] ...
            n = 1
            rows = list(motifs[w[1]])
            for x in w[2:]:
                if x[0] == 'x' and x[1:].isdigit():
                    n = int(x[1:])
                elif '>' in x:
                    a, b = x.split('>')
                    t = str.maketrans(a + a.upper(), b + b.upper())
                    rows = [r.translate(t) for r in rows]
                else:  # fills every r with a pattern of r and o
                    ch, pat, col = x.split(':')
                    k = int(pat[-1])
                    pat = pattern(len(target), [pat[:-1], len(rows), col, k])
                    rows = [''.join(c if a == ch else a for a, c in zip(r, q)) for r, q in zip(rows, pat)]
            target.extend(rows * n)
        elif w[0][0] == '@':
            # @row cells: draws over a row ('_' keeps a cell); rows count from 0, or from the end with -1
            cur.over.append((int(w[0][1:]), w[1:], where))
        elif w[0] == 'cut':
            cur.over.append((int(w[2]), list(motifs[w[1]]), where))
        elif w[0] in PATTERNS:
            target.extend(pattern(len(target), w))
        else:
            raise SystemExit(f'{where}: what is "{line}"?')
    return levels


def chain(cells):
    """Orders linked buttons so that each is adjacent to the next, if possible."""

    def go(path, rest):
        if not rest:
            return path
        for c in [c for c in rest if c in around(path[-1])]:
            r = go(path + [c], [x for x in rest if x != c])
            if r:
                return r

    for c in cells:
        r = go([c], [x for x in cells if x != c])
        if r:
            return r
    return cells


BAD = []


def place(lv):
    cells, links = {}, {}

    def put(i, ch, right):
        if ch == '.':
            return
        k = lv.keys.get(ch)
        if k is None:
            raise SystemExit(f'level {lv.key}: unknown sign {ch}')
        cells[i] = list(k[1] if right else k[0]) if isinstance(k, tuple) else list(k)
        if ch in lv.links:
            links.setdefault(lv.links[ch][1 if right else 0], []).append(i)

    if lv.mode == 'flower':
        for f, rings in enumerate(lv.flowers):
            centre = index(6 + 14 * f, 5)
            cells[centre] = [28]
            for ring, places in zip(rings, flower_rings(centre)):
                for k, i in enumerate(places):
                    if i < 0:
                        raise SystemExit(f'level {lv.key}: flower {f} is too wide')
                    put(i, ring[k % len(ring)], rowcol(i)[1] > 5)
    else:
        for i, arts, where in lv.over:
            i += len(lv.rows) if i < 0 else 0
            for art in arts:
                if i < len(lv.rows):
                    lv.rows[i] = over(lv.rows[i], art, f'{where} row {i}')
                else:
                    BAD.append(f'{where}: there is no row {i}')
                i += 1
        for r, art in enumerate(lv.rows):
            w = width(r)
            half = (w + 1) // 2
            if len(art) == half:
                full = mirror(art, r & 1)
            elif len(art) == w:
                full = art
            else:
                BAD.append(f'level {lv.key} row {r}: "{art}" has {len(art)} signs, not {half} or {w}')
                continue
            for c, ch in enumerate(full):
                put(index(r, c), ch, c >= half)
    lv.cells = dict(sorted(cells.items()))
    lv.linkcells = {k: chain(sorted(v)) for k, v in sorted(links.items())}


def colours(cells):
    seen = []
    for ids in cells:
        kind, c, par, _ = REG.get(ids[0], (0, 0, 0, 0))
        if c:
            if c not in seen:
                seen.append(c)
            if kind == 28 and par not in seen:
                seen.append(par)
    return seen


def skills(lv):
    """The tutorial unlocks the colour skills one by one. Boss boards offer two, or every hit would fill all four."""
    if lv.mode == 'boss':
        return 9
    return 0 if lv.id < 5 else 1 if lv.id < 8 else 3 if lv.id < 15 else 7 if lv.id < 18 else 15


def record(lv, balls):
    n = lv.balls or balls.get(lv.key) or 30
    gift = [i for i, ids in lv.cells.items() if ids[0] == 83]
    pools = [{'PoolId': p, 'Ids': ids, 'BallIds': gift if p == 0 else []} for p, ids in enumerate(lv.pools)]
    rot = []
    if lv.mode == 'flower':
        centres = [i for i, ids in lv.cells.items() if ids[0] == 28]
        groups = [[] for _ in centres]
        k = 0
        for i, ids in lv.cells.items():
            if i >= centres[k] + 68:
                k += 1
            groups[k].append(ids)
        rot = [{'ColorTypes': colours(g)} for g in groups]
    return {
        'Id': lv.id,
        'gameMold': MODES.index(lv.mode),
        'HardType': lv.hard,
        'BallList': (lv.launch + [5] * n)[:n],
        'ChessList': [{'Index': i, 'Ids': ids} for i, ids in lv.cells.items()],
        'TotolColors': colours(lv.cells.values()),
        'RotateColor': rot,
        'BaseSkill': skills(lv) if lv.skills is None else lv.skills,
        'PropSkill': 7,
        'BossHp': lv.hp,
        'BossBalls': lv.boss,
        'SpriteBallsId': lv.aim,
        'SpriteBallTypes': [REG[i][0] for i in lv.aim],
        'GiftBallPools': pools,
        'ButtonLinkConf': [{'LinkId': k, 'Indexs': v} for k, v in lv.linkcells.items()],
    }


def text(rec):
    """One field per line, and one line per board row."""
    j = lambda x: json.dumps(x, separators=(',', ':'))
    out = []
    for k, v in rec.items():
        if k == 'ChessList':
            rows = {}
            for c in v:
                rows.setdefault(rowcol(c['Index'])[0], []).append(j(c))
            out.append('  "ChessList": [\n' + ',\n'.join('    ' + ', '.join(r) for r in rows.values()) + '\n  ]')
        else:
            out.append(f'  "{k}": {j(v)}')
    return '{\n' + ',\n'.join(out) + '\n}\n'


def load():
    motifs, levels = {}, []
    for p in sorted(glob.glob(ROOT + '/art/*.txt')):
        if os.path.basename(p) not in ('README.txt', 'balls.txt'):
            levels += read_art(p, motifs)
    for lv in levels:
        place(lv)
    if BAD:
        raise SystemExit('\n'.join(BAD))
    return levels


def balls():
    p = ROOT + '/art/balls.txt'
    d = {}
    if os.path.exists(p):
        for l in open(p):
            w = l.split()
            if w and w[0][0] != '/':
                d[w[0]] = int(w[1])
    return d


if __name__ == '__main__':
    want = set(sys.argv[1:])
    b = balls()
    for d in ('Levels', 'Levels_B'):
        os.makedirs(f'{ROOT}/{d}', exist_ok=True)
    n = 0
    for lv in load():
        if want and lv.key not in want:
            continue
        open(f'{ROOT}/{"Levels_B" if lv.variant else "Levels"}/{lv.id}.txt', 'w', newline='\n').write(
            text(record(lv, b))
        )
        n += 1
    print(n, 'levels')
