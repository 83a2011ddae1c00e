#include "home/pages/bottom_switch.h"

#include "assets/sound_base.h"
#include "core/device.h"
#include "core/event_bus.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/pages/bottom_btn_behavior.h"
#include "home/pages/home_view.h"
#include "ui/input_block.h"
#include "ui/main_task_controller.h"

namespace {

const Registered<BottomSwitch> BottomSwitchClass("BottomSwitch");

constexpr int MaxWidth = 1080, DefaultWidth = 182, SelectWidth = 354;
constexpr double MoveTime = 0.8;
constexpr float DragDistance = 80;  // of the highlight, per half page dragged

}  // namespace

BottomSwitch::TabPositions BottomSwitch::Calculate(int selected) const {
    TabPositions positions;
    int x = -MaxWidth / 2;
    for (int i = 0; i < int(fields.buttons.size()); i++) {
        const int width = i == selected ? SelectWidth : DefaultWidth;
        positions.buttons.push_back(x + width / 2);
        x += width;
        positions.lines.push_back(x);
    }
    return positions;
}

void BottomSwitch::OnStart() {
    InitPos();
    for (int i = 0; i < int(fields.buttons.size()); i++) {
        fields.buttons[size_t(i)]->Get<Button>()->onClick.Add({this, [this, i] { OnSelectIndex(i); }});
    }
    ShowNewClothesRedTip();
    EnumEvent::Register(EventDefine::NewClothesTip, {this, &BottomSwitch::ShowNewClothesRedTip});
}

void BottomSwitch::InitPos() {
    const TabPositions positions = Calculate(_curIndex);
    for (int i = 0; i < int(fields.buttons.size()); i++) {
        const Ref<Node> tab = fields.buttons[size_t(i)];
        tab->SetX(float(positions.buttons[size_t(i)]));
        tab->Get<BottomBtnBehavior>()->InitStatus(i == _curIndex);
    }
    for (size_t i = 0; i < fields.lines.size(); i++) fields.lines[i]->SetX(float(positions.lines[i]));
    fields.select->SetX(float(positions.buttons[size_t(_curIndex)]));
}

// --- Selection

void BottomSwitch::OnSelectIndex(int index) {
    if (IsBlocked(Input::Buttons) || index == _curIndex || (_isMove && !Device::IsMoveBottom())) return;
    if (!MainTaskController::IsCompletedAllTasks()) return;
    if (index == HomePage::Attire && HomeView::Instance) HomeView::Instance->RemoveRoleClothesGuide();
    _isMove = true;
    SoundBase::Play("common_bubble");
    OnMoveBottom(index);
    OnMoveIndex(index);
}

void BottomSwitch::DragMove(int index) {
    if (index == _curIndex) return;
    OnMoveBottom(index);
    OnDragMoveIndex(index);
}

void BottomSwitch::Select(int index) {
    if (index != _curIndex) OnMoveBottom(index);
}

void BottomSwitch::OnMoveBottom(int index) {
    _curIndex = index;
    if (index != HomePage::Home) HideTipImg();
    const TabPositions positions = Calculate(index);
    _moving.Kill();
    _moving = Sequence(this);
    const auto move = [this](Ref<Node> node, int x) {
        _moving.Insert(0, MoveX(node, float(x), MoveTime).Ease(Ease::OutExpo));
    };
    for (size_t i = 0; i < fields.buttons.size(); i++) {
        move(fields.buttons[i], positions.buttons[i]);
        fields.buttons[i]->Get<BottomBtnBehavior>()->SetStatus(int(i) == index);
    }
    for (size_t i = 0; i < fields.lines.size(); i++) move(fields.lines[i], positions.lines[i]);
    MoveSelect(float(positions.buttons[size_t(index)]));
}

void BottomSwitch::MoveSelect(float x) {
    _selectMoving.Kill();
    _selectMoving = MoveX(fields.select, x, MoveTime).Ease(Ease::OutExpo);
}

// --- Dragging

void BottomSwitch::OnDragBegin() {
    _selectMoving.Kill();
    _moveBeginX = fields.select->Position().x;
}

void BottomSwitch::OnDragMove(float movePer) {
    fields.select->SetX(_moveBeginX + movePer * DragDistance);
}

void BottomSwitch::OnDragCancel() {
    MoveSelect(float(Calculate(_curIndex).buttons[size_t(_curIndex)]));
}

// --- The wardrobe tab's badge

void BottomSwitch::ShowNewClothesRedTip() {
    if (User().NewClothesIndex > 0 || IsRoleGuideDue()) ShowRoleClothesGuide();
}

void BottomSwitch::ShowRoleClothesGuide() {
    _redPoint->SetOn(true);
    _tipImg->SetOn(_curIndex == HomePage::Home);  // on the other pages the bubble would cover something
}

bool BottomSwitch::IsRoleGuideDue() {
    const auto& user = User();
    return !user.IsFinishRoleGuide && user.Level >= GlobalConf::GetInt(GlobalConfig::RoleClothesOpenLevel);
}
