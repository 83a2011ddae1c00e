#include "home/room/areas_view.h"

#include "core/device.h"
#include "core/log_help.h"
#include "engine/assets/assets.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "foundation/in_app_event.h"
#include "foundation/tables/config_mgr.h"
#include "home/room/area_conf.h"
#include "home/room/area_module.h"
#include "home/room/areas_list_item.h"

namespace {

const Registered<AreasView> AreasViewClass("AreasView");

constexpr float ItemHeight = 692;
constexpr int PoolSize = 4;

}  // namespace

void AreasView::OnStart() {
    for (int i = 0; i < PoolSize; i++) _itemPool.push_back(MakeItem());
    _areaCount = ConfigMgr::Get<AreaConf>().Count();
    for (int area = _areaCount; area > 0; area--) {
        Node::Make(std::to_string(area), _scroll->Content())->SetSize({1080, ItemHeight});
    }
    _scroll->onScroll.Add({this, &AreasView::OnValueChanged});
    ResetShowItem();
}

int AreasView::GetMiddleIndex() const {
    const int linked = InAppEvent::Instance().GetEventRoomID();
    InAppEvent::Instance().SetEventRoom("");
    return linked ? linked : AreaProgress().Id;
}

void AreasView::ResetShowItem() {
    if (_areaCount == 0) return;  // OnStart calls this again
    const int middle = GetMiddleIndex();
    const Ref<Node> content = _scroll->Content();
    const float bottom = std::max(content->GetSize().height - _scroll->node->GetSize().height, 0.f);
    const int surplus = Device::ISWideScreen() ? 0 : (int(World::ScreenSize().height) - 1920) / 2;
    const int y = (_areaCount - middle) * 688 + 1032 - surplus;  // nearly centres the room
    _scroll->Stop();
    content->SetY(middle == 1 ? bottom : std::clamp(float(y), 0.f, bottom));
    OnValueChanged({});
}

bool AreasView::TreasureTipShowUpOrDown() const {
    return _scroll->Content()->Position().y < ItemHeight;
}

void AreasView::OnValueChanged(Point) {
    const Ref<Node> content = _scroll->Content();
    const float from = content->Position().y, to = from + _scroll->node->GetSize().height;
    for (const bool shows : {false, true}) {  // recycle first, so that the pool doesn't run empty
        int area = content->ChildCount();
        for (Node* slot = content->FirstChild(); slot; slot = slot->Next(), area--) {
            const float top = -slot->Position().y - ItemHeight / 2;
            if (shows != (top + ItemHeight >= from && top <= to)) continue;
            Node* item = slot->FirstChild();
            if (area > _areaCount) {  // fixed rows: the garden, the "more rooms" note
                item->SetOn(shows);
            } else if (shows && !item) {
                CreateItem(*slot, area);
            } else if (!shows && item) {
                ItemRecycle(item);
            }
        }
    }
}

// --- The pool

Ref<Node> AreasView::MakeItem() {
    const Ref<Node> holder = Assets::Make(fields.item, node), row = holder->FirstChild();
    row->SetOn(false);
    row->SetParent(node, Keep::Local);
    holder->Destroy();
    return row;
}

Ref<Node> AreasView::PopItem() {
    if (_itemPool.empty()) {
        LogHelp::LogWarning(LogLabel::System, "PopItem no pool!!!");
        return MakeItem();
    }
    const Ref<Node> row = _itemPool.back();
    _itemPool.pop_back();
    return row;
}

void AreasView::CreateItem(Node& slot, int area) {
    const Ref<Node> row = PopItem();
    row->SetParent(&slot, Keep::Local);
    row->Get<AreasListItem>()->SetData(area);
    row->SetOn(true);
}

void AreasView::ItemRecycle(Ref<Node> row) {
    row->SetOn(false);
    row->SetParent(node, Keep::Local);
    _itemPool.push_back(row);
}
