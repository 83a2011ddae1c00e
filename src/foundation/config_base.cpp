#include "foundation/config_base.h"

#include "engine/base/log.h"
#include "engine/data/value.h"
#include "engine/platform/files.h"

bool ConfigBase::LoadFile() {
    const auto text = ReadAsset(GetFilePath());
    if (!text) {
        LogError("[E]:load ConfigBase file err ->{}", GetFilePath());
        return false;
    }
    return ParseText(*text);
}

bool ConfigBase::ParseText(std::string_view text) {
    std::string error;
    const Value table = ParseJson(text, &error);
    if (!table.IsMap()) {
        LogError("[E]:load file err ->{} {}", GetFilePath(), error);
        return false;
    }
    Parse(table);
    return true;
}
