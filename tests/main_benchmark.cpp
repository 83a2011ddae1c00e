#include <benchmark/benchmark.h>

#include "core/game_theme.h"

int main(int count, char** arguments) {
    CurrentTheme = GameTheme();
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
