#!/usr/bin/env python3
"""Draws a contact sheet of boards: render.py out.png 1-10 21 B6 ... (B: from Levels_B/). Needs rsvg-convert."""
import json, os, subprocess, sys
import build as B

COL = {0: '#c9bfd6', 1: '#e01a3e', 2: '#ff9d1c', 3: '#2f9bf2', 4: '#34cc86'}
SIGN = {
    3: '■',
    9: '▦',
    2: '?',
    4: '○',
    5: '✹',
    6: '❄',
    7: '',
    12: '☁',
    13: 'W',
    14: 'f',
    15: '↻',
    16: '✿',
    17: '❀',
    25: '➤',
    26: 'V',
    27: 'P',
    28: '',
    29: 'Q',
    30: '+',
    31: '—',
    32: 'N',
    34: 'D',
    35: 'M',
    36: 'V',
    37: 'y',
    40: '●',
    41: '$',
    42: 'F',
    43: 'K',
    44: 'S',
    45: 'T',
    11: '?',
}


def board(path, x0, y0, s):
    d = json.load(open(path))
    o = []
    last = max(c['Index'] for c in d['ChessList'])
    rows = B.rowcol(last)[0] + 1
    R = rows - 1
    top = max(0, R - 10)
    o.append(
        f'<rect x="{x0-s*.7}" y="{y0-s*.7+top*s*.866}" width="{s*11.4}" height="{s*.866*11+s*.3}" fill="#ffffff" opacity=".10"/>'
    )
    for c in d['ChessList']:
        r, k = B.rowcol(c['Index'])
        x = x0 + k * s + (s / 2 if r & 1 else 0)
        y = y0 + r * s * 0.866
        ids = c['Ids']
        if ids[0] == 9999:
            o.append(f'<circle cx="{x}" cy="{y}" r="{s*.3}" fill="none" stroke="#fff"/>')
            continue
        kind, col, par, _ = B.REG[ids[0]]
        o.append(f'<circle cx="{x:.1f}" cy="{y:.1f}" r="{s*.47:.1f}" fill="{COL[col]}"/>')
        if kind == 28:
            o.append(
                f'<path d="M{x-s*.47:.1f} {y:.1f}a{s*.47:.1f} {s*.47:.1f} 0 0 1 {s*.94:.1f} 0z" fill="{COL[par]}"/>'
            )
        if kind == 7:
            o.append(
                f'<circle cx="{x:.1f}" cy="{y:.1f}" r="{s*.3:.1f}" fill="#fff"/><path d="M{x-s*.25:.1f} {y-s*.1:.1f}l{s*.02:.1f} {-s*.25:.1f}l{s*.14:.1f} {s*.1:.1f}h{s*.18:.1f}l{s*.14:.1f} {-s*.1:.1f}l{s*.02:.1f} {s*.25:.1f}z" fill="#6b3b1c"/>'
            )
        elif SIGN.get(kind):
            o.append(
                f'<text x="{x:.1f}" y="{y+s*.25:.1f}" font-size="{s*.7:.1f}" text-anchor="middle" fill="#3a1440" font-weight="bold">{SIGN[kind]}</text>'
            )
        for e in ids[1:]:
            k2, _, p2, _ = B.REG[e]
            if k2 == 8:
                o.append(
                    f'<circle cx="{x:.1f}" cy="{y:.1f}" r="{s*.44:.1f}" fill="none" stroke="#d9f6ff" stroke-width="{s*.14:.1f}"/>'
                )
            elif k2 == 10:
                o.append(f'<circle cx="{x:.1f}" cy="{y:.1f}" r="{s*.45:.1f}" fill="#fff" opacity=".55"/>')
            else:
                o.append(
                    f'<text x="{x:.1f}" y="{y+s*.25:.1f}" font-size="{s*.75:.1f}" text-anchor="middle" fill="#fff" stroke="#3a1440" stroke-width="{s*.05:.1f}" font-weight="bold">{ {18:"k",19:"k",20:"k",21:"k",22:"e",23:"=",24:"S" if p2 else "s",38:"✈",39:"h",46:str(p2)}[k2] }</text>'
                )
    t = B.MODES[d['gameMold']] + ' ' + '★' * d['HardType']
    o.append(
        f'<text x="{x0+5*s}" y="{y0-s*1.0}" font-size="{s*.95}" text-anchor="middle" fill="#fff">{d["Id"]} {t} {len(d["BallList"])}</text>'
    )
    return ''.join(o), rows


def main(out, names, s=13, width=1900):
    x, y, rowh, o = s * 1.5, s * 2.6, 0, []
    for n in names:
        p = f'{B.ROOT}/Levels_B/{n[1:]}.txt' if n[0] == 'B' else f'{B.ROOT}/Levels/{n}.txt'
        if not os.path.exists(p):
            continue
        g, rows = board(p, x, y, s)
        o.append(g)
        rowh = max(rowh, rows * s * 0.866 + s * 3.2)
        x += s * 12.6
        if x + s * 12 > width:
            x = s * 1.5
            y += rowh
            rowh = 0
    h = int(y + rowh)
    svg = f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{h}"><rect width="100%" height="100%" fill="#5b4a8c"/><g font-family="DejaVu Sans">{"".join(o)}</g></svg>'
    subprocess.run(['rsvg-convert', '--unlimited', '-o', out], input=svg.encode(), check=True)


if __name__ == '__main__':
    a = sys.argv[2:]
    names = []
    for n in a:
        if '-' in n:
            i, j = n.split('-')
            names += [str(k) for k in range(int(i), int(j) + 1)]
        else:
            names.append(n)
    main(sys.argv[1], names)
