#include "foundation/tables/config_base.h"

#include "engine/base/log.h"
#include "engine/data/value.h"
#include "engine/io/files.h"
#include "engine/time/clocks.h"

bool ConfigBase::LoadFile() {
    LogDebug("ConfigBase.Initialized0 RunTime {}", DeviceTime().RealSeconds());
    const auto text = ReadAsset(GetFilePath());
    LogDebug("ConfigBase.Initialized1 RunTime {}", DeviceTime().RealSeconds());
    if (!text) LogError("[E]:load ConfigBase file err ->{}", GetFilePath());
    if (text && !ParseText(*text)) return false;
    LogDebug("ConfigBase.Initialized3 RunTime {}", DeviceTime().RealSeconds());
    return text.has_value();
}

bool ConfigBase::ParseText(std::string_view text) {
    std::string error;
    const Value table = ParseJson(text, &error);
    if (table.IsMap()) error = Parse(table);
    if (table.IsMap() && error.empty()) return true;
    LogError("[E]:load file err ->{}  {}", GetFilePath(), error);
    return false;
}
