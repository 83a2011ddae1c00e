#pragma once
#include <cstddef>

// How often this thread asked for memory until now.
size_t Allocations();
