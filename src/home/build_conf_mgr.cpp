/*
 * Reads the button places of an area from a JSON text file and keeps the last one read, keyed by
 * area number. ReturnBuildPos goes through CurBuildConf, which loads again when the current area
 * differs from the kept one. Saving an area's file drops that key, so the next request reads it
 * afresh.
 */
#include "home/build_conf_mgr.h"

#include "engine/base/log.h"
#include "engine/data/records.h"
#include "engine/platform/files.h"
#include "foundation/application_helper.h"
#include "foundation/cache.h"
#include "foundation/data_manager.h"
#include "home/area_module.h"

namespace {

std::string PersistentFile(int area) {
    return ApplicationHelper::PersistentDataPath() + "/BuildPos/area" + std::to_string(area) + ".txt";
}

}  // namespace

std::unique_ptr<BuildConf> BuildConfMgr::LoadPosFile(int area, std::string* error) {
    // With the tools on, the saved file comes first and the shipped asset is the fallback.
    auto text = Cache.IsWithTools ? ReadFile(PersistentFile(area)) : std::nullopt;
    if (!text) text = ReadAsset("BuildPos/area" + std::to_string(area) + ".txt");
    std::string problem = text ? "" : "it is missing";
    auto conf = std::make_unique<BuildConf>();
    const Value value = text ? ParseJson(*text, &problem) : Value();
    // A problem from an earlier step is kept, so the caller gets the first reason.
    if (problem.empty()) problem = ReadRecord(value, *conf);
    if (problem.empty()) return conf;
    if (error) *error = problem;
    return nullptr;
}

bool BuildConfMgr::SavePresistentFile(const BuildConf& conf) {
    if (_area == conf.CurSceneIndex) _area = 0;  // read it anew
    return WriteFile(PersistentFile(conf.CurSceneIndex), PrintJson(WriteRecord(conf)));
}

const BuildConf* BuildConfMgr::CurBuildConf() {
    const int area = DataManager::Get<AreaModule>().Id;
    if (_area == area) return _conf.get();
    // Noted before the read, so a file that fails is logged once and not tried at each call.
    _area = area;
    std::string error;
    _conf = LoadPosFile(area, &error);
    if (!_conf) LogError("LoadAABFile fail area = {} {}", area, error);
    return _conf.get();
}

Point BuildConfMgr::ReturnBuildPos(int task) {
    const BuildConf* conf = CurBuildConf();
    // Tasks count from 1: task 3 is element 2, and 0 is refused.
    if (!conf || task < 1 || task > int(conf->BuildPos.size())) {
        LogError("More Than PosArray Max!!! task {}", task);
        return {};
    }
    const BuildConf::Place& place = conf->BuildPos[size_t(task - 1)];
    return {place.x * 100, place.y * 100};
}
