"""Shared by the stress tools: running a script in the driver, and classifying failures."""
import argparse
import collections
import concurrent.futures
import itertools
import json
import os
import re
import shutil
import signal
import subprocess
import sys
import tempfile
import time

MOST_MEGABYTES = 2500
KEPT_OF_A_KIND = 4
with open(os.path.dirname(os.path.abspath(__file__)) + '/../../content/tables/Config/GlobalConf.json') as settings:
    LAST_LEVEL = json.load(settings)['4']['Num']

# failure: '' for none; script: lines that reproduce the run; notes: all are saved, the first line is printed
Outcome = collections.namedtuple('Outcome', 'failure script inputs notes')


def arguments(doc, **more):
    parser = argparse.ArgumentParser(description=doc)
    parser.add_argument('driver', type=os.path.abspath)
    parser.add_argument('seconds', type=float)
    for name, default in dict(seed=1, jobs=1, runs=0, out='build/failures', **more).items():
        parser.add_argument('--' + name, type=type(default), default=default)
    options = parser.parse_args()
    options.out = os.path.abspath(options.out)
    options.assets = os.path.join(os.path.dirname(options.driver), 'assets')
    return options


def read(path, mode='r'):
    with open(path, mode) as file:
        return file.read()


def write(path, data):
    with open(path, 'w' if isinstance(data, str) else 'wb') as file:
        file.write(data)


def scratch():
    return tempfile.TemporaryDirectory(dir='/dev/shm' if os.access('/dev/shm', os.W_OK) else None)


def megabytes(pid):
    """Memory use of the process and its children."""
    try:
        children = read(f'/proc/{pid}/task/{pid}/children').split()
        return (int(read(f'/proc/{pid}/statm').split()[1]) >> 8) + sum(map(megabytes, children))
    except OSError:
        return 0


def cpu_seconds(pid):
    """CPU time of the process and its children. Unlike wall time, it doesn't mistake a busy machine for a hang."""
    try:
        ticks = sum(map(int, read(f'/proc/{pid}/stat').rpartition(')')[2].split()[11:13]))
        children = read(f'/proc/{pid}/task/{pid}/children').split()
        return ticks / os.sysconf('SC_CLK_TCK') + sum(map(cpu_seconds, children))
    except OSError:
        return 0


def run(driver, lines, folder, limit=90):
    """Returns the kind of failure or '', the standard output and the standard error."""
    script = os.path.join(folder, 'run.drive')
    write(script, '\n'.join(lines) + '\n')
    env = dict(
        os.environ,
        TMPDIR=folder,
        ASAN_OPTIONS='detect_leaks=0:handle_abort=1:hard_rss_limit_mb=3000',
        UBSAN_OPTIONS='print_stacktrace=1',
    )
    pipes = dict(stdout=subprocess.PIPE, stderr=subprocess.PIPE, errors='replace')
    process = subprocess.Popen([driver, script], env=env, cwd=folder, start_new_session=True, **pipes)
    deadlocked = time.time() + 10 * limit
    while True:
        try:
            out, err = process.communicate(timeout=0.5)
            return kind(err) if process.returncode else '', out, err
        except subprocess.TimeoutExpired:
            is_big = megabytes(process.pid) > MOST_MEGABYTES
            if is_big or cpu_seconds(process.pid) > limit or time.time() > deadlocked:
                os.killpg(process.pid, signal.SIGKILL)
                return 'eats all memory' if is_big else 'hang', *process.communicate()


def kind(err):
    """A short text that is the same for failures with the same cause."""
    frames = re.findall(r'#\d+ .* \S*?/(src/\S+:\d+)', err)
    places = [place for place in frames if not re.match(r'src/(engine/base|libsanitizer)', place)]
    if found := re.search(r'(src/\S+?:\d+):\d+: runtime error: ([a-z ]+)', err):
        return f'undefined: {found[2]} {found[1]}'
    if found := re.search(r'AddressSanitizer: (\S+)', err):
        return f'crash: {found[1]} ' + ' '.join(places[:2])
    if found := re.search(r'run.drive:\d+: .*\n    (.*)', err):
        return found[1] if 'stuck' in found[1] else re.sub(r'(?<![:\d])-?\d+', 'N', found[1])[:150]
    last = ' | '.join(err.strip().split('\n')[-3:])
    return 'crash: ' + re.sub(r'\S*run.drive: |[\d:.]{8,}', '', last)[-200:]


def answer_delays(chance):
    """Lines that set how long the outside services take to answer. Videos are short, or they would mostly be left."""
    services = ('ads', 'consent', 'remote', 'store')
    lines = [f'set {service}.delay {chance.choice([0, 0.3, 1, 4])}' for service in services]
    return lines + [f'set ads.length {chance.choice([0.2, 1])}', f'set ads.late {chance.choice([0.2, 3])}']


def played(out):
    """What the simulated player did, as lines of a script."""
    return [line[2:] for line in out.split('\n') if line.startswith('> ')]


def count_inputs(lines):
    return sum(not line.startswith('wait') for line in lines)


def keep(name, outcome, folder, out):
    os.makedirs(out, exist_ok=True)
    if os.path.isdir(folder + '/saves'):
        shutil.copytree(folder + '/saves', f'{out}/{name}', dirs_exist_ok=True)
    script = '\n'.join(['# ' + outcome.failure] + outcome.script) + '\n'
    write(f'{out}/{name}.drive', script.replace(' saves\n', f' {name}\n'))
    write(f'{out}/{name}.txt', outcome.notes)


def campaign(name, options, one):
    """Calls one(seed, folder), which returns an Outcome, until the time or run limit is reached; then exits."""
    seeds = iter(range(options.seed, options.seed + options.runs)) if options.runs else itertools.count(options.seed)
    end = time.time() + options.seconds
    kinds, inputs = collections.Counter(), []

    def work():
        while time.time() < end and (seed := next(seeds, None)) is not None:
            with scratch() as folder:
                outcome = one(seed, folder)
                inputs.append(outcome.inputs)
                if not outcome.failure:
                    continue
                kinds[outcome.failure] += 1
                note = outcome.notes.split('\n')[0][:110]
                print(f'seed {seed}: {outcome.failure} [{note}]', flush=True)
                if kinds[outcome.failure] <= KEPT_OF_A_KIND:
                    keep(f'{name}-{seed}', outcome, folder, options.out)

    with concurrent.futures.ThreadPoolExecutor(options.jobs) as pool:
        for job in [pool.submit(work) for _ in range(options.jobs)]:
            job.result()
    for failure, count in kinds.most_common():
        print(f'{count:4} {failure}')
    print(f'{name}: {len(inputs)} runs, {sum(inputs)} inputs, {sum(kinds.values())} failures of {len(kinds)} kinds')
    sys.exit(bool(kinds))
