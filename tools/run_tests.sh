# Runs test programs sharded over the cores and prints the failures and totals. Source it after setup.sh.
passed=0 failed=0 seed=${SEED:-$((RANDOM + 1))}

# The output of each test that failed, or that was running when the program ended
failures() {
    awk '/^\[ RUN / {text = ""; open = 1}
         open {text = text $0 "\n"}
         /^\[       OK / || /^\[  SKIPPED / {open = 0}
         /^\[  FAILED  \].*ms\)$/ && open {printf "%s", text; open = 0}
         END {if (open) printf "%s(the program ended here)\n", text}' "$1"
}

# runTests PROGRAM [FILTER]
runTests() {
    local program=$1 filter=${2:-*} shards=$(nproc) logs i shard=()
    say "running $program in random order, SEED=$seed"
    logs=$(mktemp -d)
    for ((i = 0; i < shards; i++)); do
        GTEST_TOTAL_SHARDS=$shards GTEST_SHARD_INDEX=$i "$program" --gtest_filter="$filter" \
            --gtest_shuffle --gtest_random_seed="$seed" > "$logs/$i" 2>&1 &
        shard[i]=$!
    done
    for ((i = 0; i < shards; i++)); do
        local code=0 good bad
        wait "${shard[i]}" || code=$?
        good=$(grep -c '^\[       OK ' "$logs/$i") || true
        bad=$(grep -c '^\[  FAILED  \].*ms)$' "$logs/$i") || true
        grep '^skipped: ' "$logs/$i" || true
        failures "$logs/$i"
        if [ $code != 0 ] && [ "$bad" = 0 ]; then # it crashed, or failed outside a test
            bad=1
            awk '/^\[/ {text = ""; lines = 0} ++lines <= 60 {text = text $0 "\n"} END {printf "%s", text}' "$logs/$i"
            echo "FAILED: $program ended with $code"
        fi
        passed=$((passed + good)) failed=$((failed + bad))
    done
    rm -r "$logs"
}

closeTests() {
    [ $((passed + failed)) != 0 ] || echo "no test has that name"
    echo "$passed passed, $failed failed"
    [ $failed = 0 ] && [ $passed -gt 0 ]
}
