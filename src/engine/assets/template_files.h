// The parsed files of templates, read ahead by any thread.
#pragma once
#include <memory>
#include <string>

#include "engine/data/value.h"

struct TemplateFile {
    Value tree;
    std::string error;  // why there is no tree: its line and reason
    bool exists = false;
};

// "PopView/LevelsReady"; effects are found by their own names too.
std::shared_ptr<const TemplateFile> ReadTemplateFile(const std::string& key);
// With all that it uses.
void ReadTemplateFiles(const std::string& key);
