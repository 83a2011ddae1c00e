// The page with all rooms, the latest on top.
#include "engine/assets/assets.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/ui/scroll.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/in_app_event.h"
#include "foundation/level_conf_mgr.h"
#include "foundation/user_module.h"
#include "home/area_conf.h"
#include "home/area_module.h"
#include "home/areas_list_item.h"

namespace {

class AreasView final : public Component {
public:
    struct Fields {
        std::string item;  // the template of a room
    } fields;

    void OnStart() override {
        ShowGarden();
        for (int area = int(ConfigMgr::Get<AreaConf>().Rows().size()); area > 0; area--) {
            const Ref<Node> item = Assets::Make(fields.item, _scroll->Content());
            item->SetName(std::to_string(area));
            item->Find("Root")->Get<AreasListItem>()->SetArea(area);
        }
        ShowArea();
    }
    void OnEnable() override {
        ShowGarden();
        if (InAppEvent::Instance().GetEventRoomID()) ShowArea();
    }

private:
    // The player's own one, or the one to which a link leads.
    void ShowArea() {
        const int linked = InAppEvent::Instance().GetEventRoomID();
        if (_scroll->Content()->ChildCount() == 0) return;  // it has yet to start
        InAppEvent::Instance().EventRoom.clear();
        const Ref<Node> item = _scroll->Content()->Find(std::to_string(linked ? linked : Current()));
        const float height = _scroll->Content()->GetSize().height, shown = _scroll->node->GetSize().height;
        if (!item || height <= shown) return;
        const float fromBottom = height + item->Position().y;
        _scroll->SetPlace({0.5f, std::clamp((fromBottom - shown / 2) / (height - shown), 0.f, 1.f)});
    }
    // Behind the last room or the last level.
    void ShowGarden() {
        const bool isPast = LevelConfMgr::IsLevelMax(DataManager::Get<UserModule>().Level);
        const bool isLast = DataManager::Get<AreaModule>().IsLastArea();
        _scroll->Content()->Find("GiftBagItem")->SetOn(isPast || isLast);
    }
    static int Current() { return DataManager::Get<AreaModule>().Id; }

    Part<Scroll> _scroll{this, "ScrollView"};
};

const Registered<AreasView> AreasViewClass("AreasView");

}  // namespace
