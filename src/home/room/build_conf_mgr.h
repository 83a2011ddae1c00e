// Where the buttons for the pieces of an area stand. Developers may move them.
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
    const BuildConf* CurBuildConf();  // none when its file can't be read

    // Of any area, among the developer tools as it was saved there. None, with its reason, when there is nothing to
    // read.
    static std::unique_ptr<BuildConf> LoadPosFile(int area, std::string* error = nullptr);
    bool SavePresistentFile(const BuildConf& conf);
    // The file that ships with the program: its text, and writing it into a project's content folder.
    static std::optional<std::string> LoadResourceFile(int area);
    static bool SaveResourceFile(const BuildConf& conf, const std::string& contentFolder);

private:
    std::unique_ptr<BuildConf> _conf;
    int _area = 0;  // whose file was read last
};
