#include "board/views/ball_views.h"

#include "board/game_base.h"
#include "board/game_type.h"
#include "board/views/ball_ctrl.h"

namespace {

template <class T>
T& Place(std::vector<T>& list, int place, const T& empty) {
    if (list.size() <= size_t(place)) list.resize(size_t(place) + 1, empty);
    return list[size_t(place)];
}

}  // namespace

Ref<BallCtrl> BallViews::GetBallCtrlById(int id) const {
    if (size_t(id) < _views.size() && _views[size_t(id)]) return _views[size_t(id)];
    return _cacheBallCtrl && _cacheBallCtrl->Id() == id ? _cacheBallCtrl : nullptr;
}

Ref<BallCtrl> BallViews::GetBallCtrlByIndex(int index) const {
    if (IsGhostCacheBall(index)) return _cacheBallCtrl;
    return size_t(index) < _ids.size() ? GetBallCtrlById(_ids[size_t(index)]) : nullptr;
}

void BallViews::AddBallCtrlList(int index, Ref<BallCtrl> view) {
    Place(_ids, index, -1) = view->Id();
    Place(_views, view->Id(), {}) = view;
    view->SetBallCtrlIndex(index);
}

void BallViews::RemoveBallIndex(int index) {
    if (size_t(index) < _ids.size()) _ids[size_t(index)] = -1;
}

void BallViews::BallMapRemoveBall(int index) {
    if (IsGhostCacheBall(index) || size_t(index) >= _ids.size()) return;
    const int id = std::exchange(_ids[size_t(index)], -1);
    if (id >= 0) _views[size_t(id)] = {};
}

std::vector<Ref<BallCtrl>> BallViews::FollowModel() {
    const GameBase& board = GameTypeMgr::Instance().GameModel();
    std::vector<Ref<BallCtrl>> moved;
    for (const Ref<BallCtrl>& view : _views) {
        const int cell = view ? board.GetBallIndexById(view->Id()) : -1;
        if (cell >= 0 && cell != view->GetBallIndex()) moved.push_back(view);
    }
    for (const Ref<BallCtrl>& view : moved) RemoveBallIndex(view->GetBallIndex());
    for (const Ref<BallCtrl>& view : moved) AddBallCtrlList(view->GetCurBall()->Index(), view);
    return moved;
}

void BallViews::SetGhostBall(int index, Ref<BallCtrl> view) {
    _cacheBallIndex = index;
    _cacheBallCtrl = view;
}
