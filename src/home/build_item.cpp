/*
 * Shows one task that can be built: its cost in stars, its icon and its place in the room.
 * SetTaskId fills it, then Appear brings it in and ShowLight draws the eye to it now and then.
 */
#include "home/build_item.h"

#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "foundation/data_manager.h"
#include "home/area_module.h"
#include "home/build_conf_mgr.h"
#include "home/room_loader.h"

namespace {

const Registered<BuildItem> BuildItemClass("BuildItem");

constexpr double LightTime = 0.9;

}  // namespace

void BuildItem::SetTaskId(int task) {
    _taskId = task;
    _starNum->SetText(std::to_string(DataManager::Get<AreaModule>().GetTaskCost(task)));
    _iconImg->SetPicture(Rooms::Instance().Current().GetTaskIcon(task));
    node->SetPosition(BuildConfMgr::Instance().ReturnBuildPos(task));
}

void BuildItem::Appear() {
    // Stops running tweens first, so an earlier fade can't work against this one.
    KillTweens(node);
    node->SetAlpha(0);
    Fade(node, 1, 0.2);
    Sequence(node).Append(Scale(node, 1.2f, 0.1)).Append(Scale(node, 1, 0.1));
}

void BuildItem::ShowLight() {
    Sequence(node).Append(Scale(node, 1.1f, 0.1)).Append(Scale(node, 1, 0.1));
    // The shine runs from 0 to 1 across the card, then is cleared so that none is drawn between
    // pulses.
    Vary(_card.Get(), 0, 1, LightTime, {this, [this](float place) { _card->fields.shine = place; }}).Then(this, [this] {
        _card->fields.shine.reset();
    });
}
