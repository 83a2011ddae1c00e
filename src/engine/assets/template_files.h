// Thread-safe cache of parsed template files, so that they can be preloaded in the background.
#pragma once
#include <memory>
#include <string>

#include "engine/data/value.h"

struct TemplateFile {
    Value tree;
    std::string error;  // the syntax error, with its line
    bool exists = false;
};

// By key, such as "PopView/LevelsReady". Also looks in views/effects.
std::shared_ptr<const TemplateFile> ReadTemplateFile(const std::string& key);
// Preloads the file and, recursively, those it uses.
void ReadTemplateFiles(const std::string& key);
