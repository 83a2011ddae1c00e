// The local stand-in for the server of the remote values: the file "remote.json" beside the saved ones.
#pragma once
#include <string>

#include "engine/data/value.h"

void SetRemoteValue(const std::string& key, Value value);  // at once, and in later runs
void ForgetRemoteValues();                                 // all have their built-in defaults again
