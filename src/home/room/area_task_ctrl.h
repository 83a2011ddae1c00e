// Keeps the thumbnails around the player's area loaded across scenes, and counts what can be built now.
#pragma once
#include <string>
#include <vector>

#include "core/singleton.h"

class AreaTaskCtrl : public Singleton<AreaTaskCtrl> {
public:
    void Init();               // at start-up
    void PrepareThumbnail3();  // when the home is entered
    void ReleaseThumbnail();   // on leaving the home; keeps those around the player's area

    static std::string GetEmptyThumbnail(int area);  // "" for an area without one
    static std::string GetFullThumbnail(int area);
    static bool IsShowItem(int index, int curIndex, int areaCount);  // whether `index` is near the current area

    static bool HasUnlock();      // the next area can be unlocked
    static int GetCanBuildNum();  // number of open tasks that are affordable individually

private:
    void OnAreaUnlocked(int oldId);

    std::vector<std::string> _recycleList;
};
