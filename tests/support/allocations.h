#pragma once
#include <cstddef>

// How often the program asked for memory until now.
size_t Allocations();
