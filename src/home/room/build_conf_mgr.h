// Positions of the build markers in each room. The room editor can change and save them.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/singleton.h"
#include "engine/base/geometry.h"

struct BuildConf {
    struct Place {
        float x = 0, y = 0, z = 0;
    };
    int CurSceneIndex = 0;        // the area
    std::vector<Place> BuildPos;  // of task 1, 2, ...; world units

    Point ReturnBuildPos(int index) const;
};

class BuildConfMgr : public Singleton<BuildConfMgr> {
public:
    const BuildConf* CurBuildConf();  // null if the file can't be read

    // With the developer tools on, prefers the file saved by the editor. On failure returns null and sets `error`.
    static std::unique_ptr<BuildConf> LoadPosFile(int area, std::string* error = nullptr);
    static std::optional<std::string> LoadPersistentFile(int area);
    bool SavePresistentFile(const BuildConf& conf);
    // Read the file that ships with the game, and write it into a project's content folder.
    static std::optional<std::string> LoadResourceFile(int area);
    static bool SaveResourceFile(const BuildConf& conf, const std::string& contentFolder);

private:
    std::unique_ptr<BuildConf> _conf;
    int _area = 0;  // the area cached in _conf
};
