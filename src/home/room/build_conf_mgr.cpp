#include "home/room/build_conf_mgr.h"

#include "core/log_help.h"
#include "engine/base/log.h"
#include "engine/data/records.h"
#include "engine/io/files.h"
#include "foundation/application_helper.h"
#include "foundation/cache.h"
#include "home/room/area_module.h"

namespace {

std::string FileName(int area) {
    return "BuildPos/area" + std::to_string(area) + ".txt";
}

std::string PersistentFile(int area) {
    return ApplicationHelper::PersistentDataPath() + "/" + FileName(area);
}

}  // namespace

std::unique_ptr<BuildConf> BuildConfMgr::LoadPosFile(int area, std::string* error) {
    auto text = Cache.IsWithTools ? LoadPersistentFile(area) : std::nullopt;
    if (!text) text = LoadResourceFile(area);
    std::string problem = text ? "" : "it is missing";
    auto conf = std::make_unique<BuildConf>();
    const Value value = text ? ParseJson(*text, &problem) : Value();
    if (problem.empty()) problem = ReadRecord(value, *conf);
    if (problem.empty()) return conf;
    if (error) *error = problem;
    return nullptr;
}

bool BuildConfMgr::SavePresistentFile(const BuildConf& conf) {
    if (_area == conf.CurSceneIndex) _area = 0;  // invalidates the cache
    return WriteFile(PersistentFile(conf.CurSceneIndex), PrintJson(WriteRecord(conf)));
}

const BuildConf* BuildConfMgr::CurBuildConf() {
    const int area = AreaProgress().Id;
    if (_area == area) return _conf.get();
    _area = area;
    std::string error;
    _conf = LoadPosFile(area, &error);
    if (!_conf && LoadResourceFile(area)) LogError("LoadAABFile fail area = {} {}", area, error);
    return _conf.get();
}

std::optional<std::string> BuildConfMgr::LoadPersistentFile(int area) {
    return ReadFile(PersistentFile(area));
}

std::optional<std::string> BuildConfMgr::LoadResourceFile(int area) {
    return ReadAsset(FileName(area));
}

bool BuildConfMgr::SaveResourceFile(const BuildConf& conf, const std::string& contentFolder) {
    return WriteFile(contentFolder + "/" + FileName(conf.CurSceneIndex), PrintJson(WriteRecord(conf)));
}

Point BuildConf::ReturnBuildPos(int index) const {
    if (size_t(index) < BuildPos.size()) return {BuildPos[size_t(index)].x, BuildPos[size_t(index)].y};
    LogHelp::LogDebug(LogLabel::System, "More Than PosArray Max!!!");
    return {1, 1};
}
