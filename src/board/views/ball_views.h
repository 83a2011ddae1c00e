// Maps cells and ball ids to ball views. Lookups return null for an empty cell and for -1.
#pragma once
#include <vector>

#include "engine/base/object.h"

class BallCtrl;

class BallViews {
public:
    // While a shot occupies a ghost firefly's cell, returns the shot.
    Ref<BallCtrl> GetBallCtrlByIndex(int index) const;
    Ref<BallCtrl> GetBallCtrlById(int id) const;
    int GetMaxDicIndex() const;  // the last cell that has a view; 0 without any

    void AddBallCtrlList(int index, Ref<BallCtrl> view);
    void RemoveBallIndex(BallCtrl& view);      // unmaps only its cell, for a ball that is moving
    void BallMapRemoveBall(BallCtrl& view);    // unmaps its cell and its id
    std::vector<Ref<BallCtrl>> FollowModel();  // remaps the views whose balls have moved; returns them

    void SetGhostBall(int index, Ref<BallCtrl> view);  // pass -1 and null to clear
    bool IsGhostCacheBall(int index) const { return index >= 0 && index == _cacheBallIndex; }

    template <class F>
    void EachBallCtrl(F&& visit) const {  // by id, over a snapshot: `visit` may add and remove views
        for (const Ref<BallCtrl>& view : std::vector(_views)) {
            if (BallCtrl* ball = view.Get()) visit(*ball);
        }
    }

private:
    std::vector<Ref<BallCtrl>> _views;  // by ball id
    std::vector<int> _ids;              // ball id by cell, or -1
    Ref<BallCtrl> _cacheBallCtrl;
    int _cacheBallIndex = -1;
};
