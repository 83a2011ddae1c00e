#!/usr/bin/env python3
"""Runs the windowed program in broken environments: no display, sound, disk space or assets."""
import argparse
import contextlib
import os
import resource
import shutil
import signal
import subprocess
import sys
import tempfile
import time

from common import read, write

TRUNCATED = [
    'pictures.txt',
    'atlases.txt',
    'pages/board.webp',
    'fonts/PoetsenOne_400Regular.ttf',
    'sounds/groups.json',
    'Config/Services.json',
    'BallConfig.json',
    'views/View/MainView.json',
    'views/Scene/Main.json',
    'Levels/1.txt',
]
PATIENCE = 30  # seconds that the program may take to exit


def folder(name):
    os.makedirs(f'{top.name}/{name}', exist_ok=True)
    return f'{top.name}/{name}'


def start(home, program=None, before=None, **changes):
    """A variable that is set to None is taken out of the environment."""
    env = dict(os.environ, HOME=home, XDG_DATA_HOME=home, SDL_AUDIODRIVER='dummy', LP_NUM_THREADS='1')
    env.update(DISPLAY=options.display, WAYLAND_DISPLAY=None, SDL_VIDEODRIVER=None if options.display else 'offscreen')
    env = {key: value for key, value in {**env, **changes}.items() if value is not None}
    pipes = dict(stdout=subprocess.PIPE, stderr=subprocess.STDOUT, errors='replace')
    return subprocess.Popen([program or options.program], env=env, cwd=home, preexec_fn=before, **pipes)


def outcome(process, seconds):
    """'runs' (and ends when asked), 'refuses', 'ends' without an error code, 'crashes' or 'hangs'; and its output."""
    try:
        output = process.communicate(timeout=seconds)[0]
        return 'crashes' if process.returncode < 0 else 'refuses' if process.returncode else 'ends', output
    except subprocess.TimeoutExpired:
        process.terminate()
    try:
        output = process.communicate(timeout=PATIENCE)[0]
        return {0: 'runs', 1: 'refuses'}.get(process.returncode, 'crashes'), output
    except subprocess.TimeoutExpired:
        process.kill()
        return 'hangs', process.communicate()[0]


def catches_termination(process):
    caught = next(line for line in read(f'/proc/{process.pid}/status').split('\n') if line.startswith('SigCgt'))
    return int(caught.split()[1], 16) >> (signal.SIGTERM - 1) & 1


def wait_for(process, condition):
    """Waits for the condition or an exit. Callers start their timeouts afterwards, since loading can be slow on a busy machine."""
    end = time.time() + PATIENCE
    while process.poll() is None and not condition() and time.time() < end:
        time.sleep(0.02)


def expect(name, process, *allowed, seconds=None):
    wait_for(process, lambda: catches_termination(process))
    result, output = outcome(process, seconds or (options.seconds if 'runs' in allowed else PATIENCE))
    lines = [line for line in output.splitlines() if line.strip()]
    print(f'{name}: {result}, {len(lines)} lines: {" | ".join(dict.fromkeys(lines))[:170]}', flush=True)
    results[name] = result in allowed


def program_with(name, truncated):
    """A copy of the program with symlinked assets, except one truncated file. With None it has no assets."""
    place = folder(name)
    os.link(top.name + '/program', place + '/program')
    if truncated:
        assets = os.path.realpath(os.path.dirname(options.program) + '/assets')
        subprocess.run(['cp', '-rs', assets, place + '/assets'], check=True)
        data = read(f'{assets}/{truncated}', 'rb')
        os.remove(f'{place}/assets/{truncated}')
        write(f'{place}/assets/{truncated}', data[: len(data) // 2])
    return place + '/program'


def fill_disk():
    signal.signal(signal.SIGXFSZ, signal.SIG_IGN)
    resource.setrlimit(resource.RLIMIT_FSIZE, (0, 0))


@contextlib.contextmanager
def xvfb(*more):
    command = ['Xvfb', options.display, '-displayfd', '1', '-screen', '0', '300x500x24', '-nolisten', 'tcp', '-noreset']
    server = subprocess.Popen([*command, *more], stdout=subprocess.PIPE, stderr=subprocess.DEVNULL)
    try:
        server.stdout.readline()  # it is ready
        yield
    finally:
        server.terminate()
        server.wait()


def try_all():
    shutil.copy(options.program, top.name + '/program')
    plain = folder('plain')
    expect('asked to end', start(plain), 'runs')
    expect('asked to end at once', start(plain), 'runs', seconds=0.05)
    expect('no display', start(plain, DISPLAY=None, SDL_VIDEODRIVER=None, XDG_RUNTIME_DIR=plain), 'refuses')
    expect('no sound device', start(plain, SDL_AUDIODRIVER='none'), 'runs')
    shared = folder('shared')
    first = start(shared)
    wait_for(first, lambda: os.path.exists(shared + '/teacup/save/db.user'))
    expect('a second one on the same saves', start(shared), 'refuses')
    outcome(first, 0)
    expect('a full disk', start(plain, before=fill_disk), 'runs')
    write(folder('blocked') + '/teacup', '')
    expect('no folder to save in', start(folder('blocked')), 'runs', 'refuses')
    expect('no assets', start(folder('bare'), program_with('bare', None)), 'refuses')
    for number, file in enumerate(TRUNCATED):
        process = start(folder(f'home{number}'), program_with(f'assets{number}', file))
        expect(f'{file} truncated', process, 'runs', 'refuses')


if __name__ == '__main__':
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument('program', type=os.path.abspath)
    parser.add_argument('seconds', type=float, nargs='?', default=5)
    parser.add_argument('display', nargs='?', help='such as :87, for an Xvfb that it starts; else off screen')
    options = parser.parse_args()
    top, results = tempfile.TemporaryDirectory(), {}
    with xvfb() if options.display else contextlib.nullcontext():
        try_all()
    if options.display:
        with xvfb('-extension', 'GLX'):
            expect('a display without GLX', start(folder('plain')), 'runs')
    wrong = [name for name, is_good in results.items() if not is_good]
    print(f'surroundings: {len(results)} runs, {len(wrong)} failures: {", ".join(wrong)}')
    sys.exit(bool(wrong))
