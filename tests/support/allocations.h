// Counts heap allocations, for tests of code that must not allocate.
#pragma once
#include <cstddef>

// The number of allocations by this thread so far.
size_t Allocations();
