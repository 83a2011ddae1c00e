// The map from cells and ball ids to views. Lookups answer null for an empty cell and for -1.
#pragma once
#include <vector>

#include "engine/base/object.h"

class BallCtrl;

class BallViews {
public:
    // The shot that landed in a ghost firefly's cell answers before the firefly.
    Ref<BallCtrl> GetBallCtrlByIndex(int index) const;
    Ref<BallCtrl> GetBallCtrlById(int id) const;
    int GetMaxDicIndex() const;  // the last cell that has a view; 0 without any

    void AddBallCtrlList(int index, Ref<BallCtrl> view);
    void RemoveBallIndex(BallCtrl& view);      // from its cell only: its ball is on its way to another one
    void BallMapRemoveBall(BallCtrl& view);    // its ball has gone
    std::vector<Ref<BallCtrl>> FollowModel();  // files those whose balls the model has moved; answers them

    void SetGhostBall(int index, Ref<BallCtrl> view);  // -1 and none once it has gone
    bool IsGhostCacheBall(int index) const { return index >= 0 && index == _cacheBallIndex; }

    template <class F>
    void EachBallCtrl(F&& visit) const {  // as they were when it began, by id
        for (const Ref<BallCtrl>& view : std::vector(_views)) {
            if (BallCtrl* ball = view.Get()) visit(*ball);
        }
    }

private:
    std::vector<Ref<BallCtrl>> _views;  // by ball
    std::vector<int> _ids;              // of balls, by cell; -1 for none
    Ref<BallCtrl> _cacheBallCtrl;
    int _cacheBallIndex = -1;
};
