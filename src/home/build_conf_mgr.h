// Where the buttons for the pieces of an area stand. Developers may move them.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/singleton.h"
#include "engine/graphics/geometry.h"

struct BuildConf {
    struct Place {
        float x = 0, y = 0, z = 0;
    };
    int CurSceneIndex = 0;        // the area
    std::vector<Place> BuildPos;  // of task 1, 2, ...
};

class BuildConfMgr : public Singleton<BuildConfMgr> {
public:
    const BuildConf* CurBuildConf();  // none when its file can't be read
    Point ReturnBuildPos(int task);   // from the middle of the room, canvas units

    // Of any area, among the developer tools as it was saved there. None, with its reason, when there is nothing to
    // read.
    static std::unique_ptr<BuildConf> LoadPosFile(int area, std::string* error = nullptr);
    bool SavePresistentFile(const BuildConf& conf);

private:
    std::unique_ptr<BuildConf> _conf;
    int _area = 0;  // whose file was read last
};
