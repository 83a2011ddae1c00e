// Keeps the thumbnails around the player's area loaded across scenes, and counts what can be built now.
#pragma once
#include <string>
#include <vector>

#include "core/singleton.h"

class AreaTaskCtrl : public Singleton<AreaTaskCtrl> {
public:
    void Init();               // at start-up
    void PrepareThumbnail3();  // when the home is entered
    void ReleaseThumbnail();   // when it is left: all but those around the player's area

    static std::string GetEmptyThumbnail(int area);  // "" for an area without one
    static std::string GetFullThumbnail(int area);
    static bool IsShowItem(int index, int curIndex, int areaCount);  // among the areas around the current one

    static bool HasUnlock();      // a new area waits
    static int GetCanBuildNum();  // tasks that the player has the stars for, each by itself

private:
    void OnAreaUnlocked(int oldId);

    std::vector<std::string> _recycleList;
};
