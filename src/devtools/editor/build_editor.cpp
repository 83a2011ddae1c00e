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

// The markers over one area's picture.
class EditorBuildView final : public Component {
public:
    void InitEditorBuildView(const AreaBaseConf& area) {
        _area = area.Id;
        AreaTaskConf tasks(_area);
        tasks.LoadFile();
        _maxBuildNum = int(tasks.Rows().size());
        _roomBg->SetPicture(area.ResourceName + "Bg");
        ClearAreaFinishSprite();
        if (const auto conf = BuildConfMgr::LoadPosFile(_area)) InitPosItems(*conf);
    }
    void OnDisable() override { ClearPosItems(); }

    void AddPosItem() {
        if (_posPanel->ChildCount() < _maxBuildNum) AddMarker();
    }
    void SubPosItem() {
        const int count = _posPanel->ChildCount();
        if (count == 0) return LogDebug("buildItem Already MinNum!!!");
        _posPanel->Child(count - 1)->Destroy();
    }

    void Save() {
        BuildConf conf{.CurSceneIndex = _area};
        for (const Ref<Node>& marker : _posPanel->Children()) {
            const Point place = marker->WorldPosition();
            conf.BuildPos.push_back({place.x, place.y, 0});
        }
        if (!BuildConfMgr::Instance().SavePresistentFile(conf)) LogError("area {} could not be saved", _area);
        FileServer::Post(fmt::format("area{}", _area), PrintJson(WriteRecord(conf)));
    }

    void AreaBuildFinishShow() {
        if (_finishBg->node->IsOn()) return _finishBg->node->SetOn(false);
        const std::string key = fmt::format("Scenegraph/{}", _area);
        if (!Picture::Exists(key)) return LogDebug("result is null");
        _finishBg->SetPicture(key);
        _finishBg->node->SetOn(true);
    }

private:
    void InitPosItems(const BuildConf& conf) {
        for (const BuildConf::Place& place : conf.BuildPos) AddMarker()->SetWorldPosition({place.x, place.y});
    }
    void ClearPosItems() {
        for (const Ref<Node>& marker : _posPanel->Children()) marker->Destroy();
    }
    void ClearAreaFinishSprite() {
        _finishBg->SetPicture({});
        _finishBg->node->SetOn(false);
    }
    Ref<Node> AddMarker() {
        const Ref<Node> marker = _tempObj->Copy(_posPanel);
        const int number = _posPanel->ChildCount();
        marker->SetName(fmt::format("PosItem{}", number));
        marker->GetBelow<Text>()->SetText(std::to_string(number));
        marker->SetOn(true);
        return marker;
    }

    Part<Sprite> _roomBg{this, "RoomBg"}, _finishBg{this, "FinishBg"};
    Part<Node> _posPanel{this, "SetPosPanel"}, _tempObj{this, "PosTemp"};
    int _area = 0, _maxBuildNum = 0;
};

// The list of areas, from which one is opened.
class BuildEditor final : public Component {
public:
    void OnStart() override {
        for (const auto& [id, area] : ConfigMgr::Get<AreaConf>().Rows()) AddButton(area);
    }
    void ReturnChoiceView() { SceneLoading("Choice").Activate(); }

private:
    void AddButton(const AreaBaseConf& area) {
        const Ref<Node> button = _templete->Copy(_templete->Parent());
        button->SetName(fmt::format("场景{}", area.Id));
        button->GetBelow<Text>()->SetText(button->Name());
        button->Get<Button>()->onClick.Add({this, [this, &area] { ShowSceneBg(area); }});
        button->SetOn(true);
    }
    void ShowSceneBg(const AreaBaseConf& area) {
        LogDebug("进入场景{}", area.Id);
        _choiceRoomView->SetOn(false);
        _buildView->node->SetOn(true);
        _buildView->InitEditorBuildView(area);
    }

    Part<Node> _choiceRoomView{this, "Panel/ChoiceBuildRoom"};
    Part<Node> _templete{this, "Panel/ChoiceBuildRoom/Scroll View/Viewport/Content/SceneBtn"};
    Part<EditorBuildView> _buildView{this, "Panel/EditorBuildRoom"};
};

class EditorBuildPosItem final : public Component, public DragRole {
public:
    void OnDrag(const PointerEvent& event) override { node->SetWorldPosition(event.position); }
};

const Registered<BuildEditor> BuildEditorClass("BuildEditor");
const Registered<EditorBuildPosItem> EditorBuildPosItemClass("EditorBuildPosItem");
const Registered<EditorBuildView> EditorBuildViewClass("EditorBuildView");
const Operation<BuildEditor> ReturnChoiceView("ReturnChoiceView", &BuildEditor::ReturnChoiceView);
const Operation<EditorBuildView> EditorBuildViewOperations[] = {
    {"AddPosItem", &EditorBuildView::AddPosItem},
    {"SubPosItem", &EditorBuildView::SubPosItem},
    {"Save", &EditorBuildView::Save},
    {"AreaBuildFinishShow", &EditorBuildView::AreaBuildFinishShow}};

}  // namespace
