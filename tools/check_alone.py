"""Compiles each source file by itself, without generating code: that shows missing includes, which the unity build hides.
With the packages clang-19 and libc++-19-dev it also shows what phones' toolchains refuse.

    python3 tools/check_alone.py BUILD_FOLDER [--newest COUNT | FILE...]
"""

import json
import os
import shlex
import shutil
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

TARGETS = {'src': 'game', 'tests': 'tests', 'tools/drive': 'drive'}  # whose compiler flags a folder's files get

PHONES = ['clang++-19', '-stdlib=libc++', '-w']


def is_installed(compiler):
    probe = [*compiler, '-fsyntax-only', '-include', 'string', '-x', 'c++', os.devnull]
    return shutil.which(compiler[0]) and subprocess.run(probe, capture_output=True).returncode == 0


def compiler_of(commands, target):
    """The folder and the compiler call of one of the target's units, without the unit and its output."""
    entry = next(entry for entry in commands if f'/units/{target}/' in entry['file'])
    words = [word for word in shlex.split(entry['command']) if word not in ('-c', entry['file'])]
    output = words.index('-o')
    return entry['directory'], words[:output] + words[output + 2 :]


def newest(count):
    sources = [f'{folder}/*.{kind}' for folder in TARGETS for kind in ('cpp', 'h')]
    log = ['git', 'log', '--name-only', '--format=', f'-{count}', '--', *sources]
    names = subprocess.run(log, capture_output=True, text=True, check=True).stdout.splitlines()
    return [name for name in dict.fromkeys(names) if os.path.exists(name)][:count]


def main():
    build, *files = sys.argv[1:]
    commands = json.loads(Path(build, 'compile_commands.json').read_text())
    compilers = {folder: compiler_of(commands, target) for folder, target in TARGETS.items()}
    if files[:1] == ['--newest']:
        files = newest(int(files[1]))
    elif not files:
        files = [str(path) for folder in TARGETS for path in sorted(Path(folder).rglob('*'))]
    elif unknown := [name for name in files if not (os.path.isfile(name) and name.startswith((*TARGETS,)))]:
        sys.exit(f'no source file: {", ".join(unknown)}')
    phones = [PHONES] if is_installed(PHONES) else []
    built_alone = {entry['file'] for entry in commands}
    files = [name for name in files if name.endswith(('.cpp', '.h')) and os.path.abspath(name) not in built_alone]

    def errors_of(name):
        directory, compiler = next(compilers[folder] for folder in TARGETS if name.startswith(folder + '/'))
        path = os.path.abspath(name)
        source = ['-include', path, '-x', 'c++', os.devnull] if name.endswith('.h') else [path]
        errors = []
        for program in (compiler[:1], *phones):
            command = [*program, *compiler[1:], '-fsyntax-only', *source]
            result = subprocess.run(command, cwd=directory, capture_output=True, text=True)
            errors += [line for line in result.stderr.splitlines() if 'error: ' in line] if result.returncode else []
        return errors

    with ThreadPoolExecutor(os.cpu_count()) as pool:
        problems = {name: errors for name, errors in zip(files, pool.map(errors_of, files)) if errors}
    for name, errors in problems.items():
        print(f'{name} alone:', *errors[:3], sep='\n    ')
    print(f'{len(files)} files compile alone' if not problems else f'{len(problems)} of {len(files)} files do not')
    sys.exit(1 if problems else 0)


main()
