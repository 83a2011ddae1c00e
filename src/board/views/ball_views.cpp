#include "board/views/ball_views.h"

#include "board/model.h"
#include "board/views/ball_ctrl.h"

namespace {

template <class T>
T& GrowTo(std::vector<T>& list, int index, const T& empty) {
    if (list.size() <= size_t(index)) list.resize(size_t(index) + 1, empty);
    return list[size_t(index)];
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
    GrowTo(_ids, index, -1) = view->Id();
    GrowTo(_views, view->Id(), {}) = view;
    view->SetBallCtrlIndex(index);
}

int BallViews::GetMaxDicIndex() const {
    int index = int(_ids.size()) - 1;
    while (index > 0 && _ids[size_t(index)] < 0) index--;
    return std::max(index, 0);
}

void BallViews::RemoveBallIndex(BallCtrl& view) {
    const size_t index = size_t(view.GetBallIndex());
    if (index < _ids.size() && _ids[index] == view.Id()) _ids[index] = -1;
    view.SetBallCtrlIndex(-1);
}

void BallViews::BallMapRemoveBall(BallCtrl& view) {
    RemoveBallIndex(view);
    if (size_t(view.Id()) < _views.size()) _views[size_t(view.Id())] = {};
}

std::vector<Ref<BallCtrl>> BallViews::FollowModel() {
    const GameBase& board = Model();
    std::vector<Ref<BallCtrl>> moved;
    for (const Ref<BallCtrl>& view : _views) {
        const int cell = view && view->GetBallIndex() >= 0 ? board.GetBallIndexById(view->Id()) : -1;
        if (cell >= 0 && cell != view->GetBallIndex()) moved.push_back(view);
    }
    for (const Ref<BallCtrl>& view : moved) RemoveBallIndex(*view);
    for (const Ref<BallCtrl>& view : moved) AddBallCtrlList(view->GetCurBall()->Index(), view);
    return moved;
}

void BallViews::SetGhostBall(int index, Ref<BallCtrl> view) {
    _cacheBallIndex = index;
    _cacheBallCtrl = view;
}
