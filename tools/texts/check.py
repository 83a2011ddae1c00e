#!/usr/bin/env python3
"""Checks content/texts, and that every "^key" written in tables, templates and code has a text. Prints nothing on success."""
import os, re, sys, unicodedata as uni
import xml.etree.ElementTree as xml

ROOT = os.path.abspath(__file__ + '/../../..')
LANGUAGES = 'En Zh Zht Ja Vi Ko Th De Es Fr It Pt Ru Tr'.split()
LATIN = 'En De Es Fr It Pt Tr'.split()  # shown in Poetsen One
FONT = re.compile(r'[ -~\u00a0-\u017e\u2013\u2014\u2018-\u201a\u201c-\u201e\u2026\u2212]*')
SAME = re.compile(r'\^(language_(?!title)|game_name)')  # not translated
LABEL = re.compile(r'\^support_(app_|device)')  # a value follows directly, so these may end in a space
faults = 0


def bad(*what):
    global faults
    faults += 1
    print(*what)


def read(path):
    """key -> (group, text), in the order of the file"""
    name, entries = os.path.basename(path), {}
    if not os.path.exists(path):
        return bad(name, 'is missing') or entries
    raw = open(path, encoding='utf-8').read()
    if re.search(r'<!|<\?(?!xml )', raw):
        bad(name, 'holds a comment or the like: the game stops reading there')
    try:
        root = xml.fromstring(raw.encode())
    except xml.ParseError as e:
        return bad(name, e) or entries
    if root.tag != 'strings':
        bad(name, 'root is', root.tag)
    for e in root:
        key, text = e.get('key', ''), e.text or ''
        if list(e.attrib) != ['key'] or len(e) or (e.tail or '').strip():
            bad(name, key, 'must be <group key="...">text</group>')
        if not key or not text:
            bad(name, repr(key), 'is empty: the game skips it')
        if key in entries:
            bad(name, key, 'stands twice')
        entries[key] = e.tag, text
    return entries


def width(text):
    return sum(0 if uni.category(c) in ('Mn', 'Cf') else 1.8 if uni.east_asian_width(c) in 'WF' else 1 for c in text)


def compare(name, lang, english, texts):
    for what, keys in ('lacks', english.keys() - texts.keys()), (
        'has but English lacks',
        texts.keys() - english.keys(),
    ):
        if texts and keys:
            bad(name, what, *sorted(keys)[:9], '…' if len(keys) > 9 else '')
    if texts.keys() == english.keys() and list(texts) != list(english):
        bad(name, 'has another order than the English file')
    for key, (group, text) in texts.items():

        def say(what):
            bad(f'{name} {key}: {what}: {text}')

        if key not in english:
            continue
        first, original = english[key]
        if group != first:
            say('belongs to ' + first)
        if sorted(re.findall(r'{.*?}', text)) != sorted(re.findall(r'{.*?}', original)):
            say('other placeholders than in English')
        if re.search(r'[{}]', re.sub(r'{\d}', '', text)):
            say('loose brace')
        if SAME.match(key):
            if text != original:
                say('must be the same in every language')
            continue
        if width(text) > 1.35 * width(original) + 5:
            say(f'too long ({width(text):.0f}, allowed {1.35 * width(original) + 5:.0f})')
        if (
            text != (text.strip(' ') + ' ' if LABEL.match(key) and text.endswith(' ') else text.strip())
            or '  ' in text
            or '\n' in text
        ):
            say('stray white space')
        if re.search(r'''['"`]|\.\.\.''', text):
            say('use ’ “ ” …')
        if lang in LATIN and not FONT.fullmatch(text):
            say('a letter that the font lacks')
        if lang == 'Fr' and re.search(r'(?<!\u00a0)[!?:;]', text):
            say('needs a no-break space before ! ? : ;')
        if lang == 'Es' and (text.count('!') != text.count('¡') or text.count('?') != text.count('¿')):
            say('¡! and ¿? come in pairs')
        if lang == 'Ru' and re.search(r'[A-Za-z][А-яЁё]|[А-яЁё][A-Za-z]', text):
            say('Latin and Cyrillic letters in one word')
        if lang in ('Zh', 'Zht', 'Ja') and re.search(r'[^\x00-\x7f][,!?:;]|[^\x00-\x7f]\.$', text):
            say('use full-width marks')


known = set()
for base in ('BubbleText', 'VLLocalizedText'):
    files = {l: read(f'{ROOT}/content/texts/{base}/{base}-{l}.xml') for l in LANGUAGES}
    known |= files['En'].keys()
    for lang, texts in files.items():
        compare(f'{base}-{lang}.xml', lang, files['En'], texts)

for folder in ('content/tables', 'content/views', 'src'):
    for where, _, names in os.walk(f'{ROOT}/{folder}'):
        for n in names:
            if not n.endswith(('.json', '.cpp', '.h', '.txt')):
                continue
            text = open(os.path.join(where, n), encoding='utf-8', errors='replace').read()
            used = set(re.findall(r'"(\^[\w.!]*[\w!])"', text)) | {
                '^' + k for k in re.findall(r'"(?:AreaName|TaskName)"\s*:\s*"(\w+)"', text)
            }
            for k in sorted(used - known):
                if not k.endswith('_'):
                    bad(n, 'uses', k, 'which has no text')
sys.exit(faults > 0)
