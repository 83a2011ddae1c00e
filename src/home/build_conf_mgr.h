// Where the pieces of the present area stand.
#pragma once
#include <memory>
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

private:
    std::unique_ptr<BuildConf> _conf;
    int _area = 0;  // whose file was read last
};
