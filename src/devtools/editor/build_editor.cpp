// The room editor: a marker for each piece of an area, dragged to where its button stands at home.
#include <fmt/core.h>

#include "devtools/file_server.h"
#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/data/records.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/pointer.h"
#include "foundation/config_mgr.h"
#include "home/area_conf.h"
#include "home/area_task_conf.h"
#include "home/build_conf_mgr.h"

namespace {

class BuildEditor final : public Component {
public:
    void OnStart() override {
        for (const auto& [area, conf] : ConfigMgr::Get<AreaConf>().Rows()) {
            const Ref<Node> button = _areaButton->Copy(_areaButton->Parent());
            button->SetName(fmt::format("场景{}", area));
            button->Find("Label")->Get<Text>()->SetText(button->Name());
            button->Get<Button>()->onClick.Add({this, [this, &conf = conf] { ShowSceneBg(conf); }});
            button->SetOn(true);
        }
    }

    void AddPosItem() {
        if (_markers->ChildCount() < _maxBuildNum) AddMarker();
    }
    void SubPosItem() {
        const int count = _markers->ChildCount();
        if (count == 0) return LogDebug("buildItem Already MinNum!!!");
        _markers->Child(count - 1)->Destroy();
    }

    void Save() {
        BuildConf conf{.CurSceneIndex = _area};
        for (const Ref<Node>& marker : _markers->Children()) {
            const Point place = marker->WorldPosition();
            conf.BuildPos.push_back({place.x, place.y, 0});
        }
        BuildConfMgr::Instance().SavePresistentFile(conf);
        FileServer::Post(fmt::format("area{}", _area), PrintJson(WriteRecord(conf)));
    }

    void AreaBuildFinishShow() {
        const std::string key = fmt::format("Scenegraph/{}", _area);
        if (!_finished->node->IsOn() && !Picture::Exists(key)) return LogWarning("there is no picture {}", key);
        _finished->SetPicture(key);
        _finished->node->SetOn(!_finished->node->IsOn());
    }

    void ReturnChoiceView() { SceneLoading("Choice").Activate(); }

private:
    void ShowSceneBg(const AreaBaseConf& area) {
        _area = area.Id;
        AreaTaskConf tasks(_area);
        tasks.LoadFile();
        _maxBuildNum = int(tasks.Rows().size());
        _background->SetPicture(area.ResourceName + "Bg");
        _finished->node->SetOn(false);
        _areas->SetOn(false);
        _room->SetOn(true);
        for (const Ref<Node>& marker : _markers->Children()) marker->Destroy();
        const auto conf = BuildConfMgr::LoadPosFile(_area);
        if (!conf) return;  // its markers are still to be set
        for (const BuildConf::Place& place : conf->BuildPos) AddMarker()->SetWorldPosition({place.x, place.y});
    }

    Ref<Node> AddMarker() {
        const Ref<Node> marker = _template->Copy(_markers);
        const int number = _markers->ChildCount();
        marker->SetName(fmt::format("PosItem{}", number));
        marker->Find("Text")->Get<Text>()->SetText(std::to_string(number));
        marker->SetOn(true);
        return marker;
    }

    Part<Node> _areas{this, "Panel/ChoiceBuildRoom"}, _room{this, "Panel/EditorBuildRoom"};
    Part<Node> _areaButton{this, "Panel/ChoiceBuildRoom/Scroll View/Viewport/Content/SceneBtn"};
    Part<Sprite> _background{this, "Panel/EditorBuildRoom/RoomBg"}, _finished{this, "Panel/EditorBuildRoom/FinishBg"};
    Part<Node> _markers{this, "Panel/EditorBuildRoom/SetPosPanel"}, _template{this, "Panel/EditorBuildRoom/PosTemp"};
    int _area = 0, _maxBuildNum = 0;
};

class EditorBuildPosItem final : public Component, public DragRole {
public:
    void OnDrag(const PointerEvent& event) override { node->SetWorldPosition(event.position); }
};

const Registered<BuildEditor> BuildEditorClass("BuildEditor");
const Registered<EditorBuildPosItem> EditorBuildPosItemClass("EditorBuildPosItem");
const Operation<BuildEditor> Operations[] = {{"AddPosItem", &BuildEditor::AddPosItem},
                                             {"SubPosItem", &BuildEditor::SubPosItem},
                                             {"Save", &BuildEditor::Save},
                                             {"AreaBuildFinishShow", &BuildEditor::AreaBuildFinishShow},
                                             {"ReturnChoiceView", &BuildEditor::ReturnChoiceView}};

}  // namespace
