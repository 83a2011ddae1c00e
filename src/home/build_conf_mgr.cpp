#include "home/build_conf_mgr.h"

#include "engine/base/log.h"
#include "engine/data/records.h"
#include "engine/platform/files.h"
#include "foundation/data_manager.h"
#include "home/area_module.h"

const BuildConf* BuildConfMgr::CurBuildConf() {
    const int area = DataManager::Get<AreaModule>().Id;
    if (_area == area) return _conf.get();
    _area = area;
    _conf.reset();
    const std::string key = "BuildPos/area" + std::to_string(area) + ".txt";
    const auto text = ReadAsset(key);
    std::string error = text ? "" : "it is missing";
    auto conf = std::make_unique<BuildConf>();
    const Value value = text ? ParseJson(*text, &error) : Value();
    if (error.empty()) error = ReadRecord(value, *conf);
    if (error.empty()) {
        _conf = std::move(conf);
    } else {
        LogError("LoadAABFile fail area = {} {}", area, error);
    }
    return _conf.get();
}

Point BuildConfMgr::ReturnBuildPos(int task) {
    const BuildConf* conf = CurBuildConf();
    if (!conf || task < 1 || task > int(conf->BuildPos.size())) {
        LogError("More Than PosArray Max!!! task {}", task);
        return {};
    }
    const BuildConf::Place& place = conf->BuildPos[size_t(task - 1)];
    return {place.x * 100, place.y * 100};
}
