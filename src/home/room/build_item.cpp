#include "home/room/build_item.h"

#include "core/log_help.h"
#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "home/main_loader.h"
#include "home/room/area_module.h"
#include "home/room/area_task_conf.h"
#include "home/room/build_conf_mgr.h"
#include "inventory/prop_module.h"

namespace {

const Registered<BuildItem> BuildItemClass("BuildItem");

constexpr double LightTime = 2;

}  // namespace

void BuildItem::SetTaskId(int task) {
    _taskId = task;
    ShowPrice();
    SetIcon();
    if (const BuildConf* positions = BuildConfMgr::Instance().CurBuildConf()) {
        node->SetWorldPosition(positions->ReturnBuildPos(task - 1));
    }
}

void BuildItem::ShowPrice() {
    const int cost = AreaProgress().GetTaskCost(_taskId);
    _starNum->SetText(std::to_string(cost));
    _price->fields.grey = !Inventory().IsEnough(PropID::Star, cost);
}

void BuildItem::SetIcon() {
    const Picture icon = MainLoader::Instance().CurRoomLoader().GetTaskIconAsset(_taskId);
    _iconImg->SetEnabled(bool(icon));
    if (icon) return _iconImg->SetPicture(icon);
    const TaskConf* task = AreaProgress().GetTaskConfById(_taskId);
    LogHelp::LogError(LogLabel::System, "SetIcon textAsset = null: {}", task ? task->Icon : "");
}

void BuildItem::Appear() {
    KillTweens(node);
    node->SetAlpha(0);
    Fade(node, 1, 0.2);
    Swell();
}

void BuildItem::Swell() {
    Sequence(node).Append(Scale(node, 1.2f, 0.1)).Append(Scale(node, 1, 0.1));
}

void BuildItem::ShowLight() {
    Swell();
    KillTweens(_card.Get());
    TweenValue(_card.Get(), 0, 1, LightTime, {this, [this](float position) { _card->fields.shine = position; }})
        .Then(this, [this] { _card->fields.shine.reset(); });
}
