#!/usr/bin/env python3
"""Finds temporaries that g++ 12 destroys twice in a co_await statement: a lambda that captures by value, or a braced argument.
Name it on the line before instead. Usage: check_await.py FOLDER... ; exits 1 if anything is found."""
import re, sys
from pathlib import Path

# Until() accepts only trivially destructible lambdas, which may be destroyed twice.
CAPTURE = re.compile(r'(?<![\w\])])(?<!Until\()\[([^\[\]]*)\]\s*(?:\(|\{|mutable|noexcept|->)')
# Harmless: types with a constructor, like the delegate {this, &View::Show}, and trivial ones, like {0, 300}.
HARMLESS = r'\{\s*\w+,\s*&\w+::|\{[-\s\d.f,]*\}|(?:Point|Size|Box|Color)\s*\{'
BRACED = re.compile(rf'[(,]\s*(?!{HARMLESS})(?:[A-Za-z_][\w:]*)?\{{\s*[^\s}}]')


def statements(text):
    text = re.sub(r'//[^\n]*|/\*.*?\*/|"(?:\\.|[^"\\])*"', lambda m: re.sub(r'[^\n]', ' ', m[0]), text, flags=re.S)
    for m in re.finditer(r'(?<!operator )\bco_await\b', text):
        depth, end = 0, m.end()
        while end < len(text) and depth >= 0 and not (depth == 0 and text[end] == ';'):
            depth += (text[end] in '([{') - (text[end] in ')]}')
            end += 1
        yield text.count('\n', 0, m.start()) + 1, text[m.end() : end]


found = 0
for path in (
    file for folder in sys.argv[1:] for file in sorted(Path(folder).rglob('*.*')) if file.suffix in ('.h', '.cpp')
):
    for line, code in statements(open(path, encoding='utf-8').read()):
        byValue = [
            c
            for c in CAPTURE.findall(code)
            if any(p.strip() and p.strip() != 'this' and not p.strip().startswith('&') for p in c.split(','))
        ]
        if byValue or BRACED.search(code):
            found += 1
            print(
                f"{path}:{line}: name {'the lambda [' + byValue[0] + ']' if byValue else 'the braced value'} before this co_await"
            )
sys.exit(found > 0)
