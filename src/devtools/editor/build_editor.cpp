// The room editor: one draggable marker per task of an area sets the position of its build button at home.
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
#include "foundation/tables/config_mgr.h"
#include "home/room/area_conf.h"
#include "home/room/area_task_conf.h"
#include "home/room/build_conf_mgr.h"

namespace {

// Root of the editor: holds the edited area's configuration.
class BuildEditor final : public Component {
public:
    // Set in OnCreate and dereferenced unchecked by the marker view and the area buttons, which
    // therefore need this root to exist first.
    static inline Ref<BuildEditor> Instance;

    void OnCreate() override { Instance = this; }
    const BuildConf& Conf() const { return _buildConf; }
    void ShowSceneBg(int area);

    // Takes the marker positions in marker order, writes them to the area's file and shows the
    // result on screen. The edited configuration keeps the new positions even if the file can't be
    // written.
    void Save(std::vector<BuildConf::Place> positions) {
        const int area = _buildConf.CurSceneIndex;
        _buildConf.BuildPos = std::move(positions);
        const bool isSaved = BuildConfMgr::Instance().SavePresistentFile(_buildConf);
        if (!isSaved) LogError("area {} could not be saved", area);
        ShowSaved(isSaved ? "Saved" : "The file could not be written");
        // Posted whether or not the local save worked, under a name such as "area3" for area 3.
        FileServer::Post(fmt::format("area{}", area), PrintJson(WriteRecord(_buildConf)));
    }
    void ShowSaved(const std::string& text) { _saved->SetText(text); }

private:
    void LoadConf(int area) {
        const auto conf = BuildConfMgr::LoadPosFile(area);
        // An area without a position file starts with an empty configuration and thus without
        // markers.
        _buildConf = conf ? *conf : BuildConf();
        // Set after the load, so that the chosen area wins over the index in the file. Save and
        // the finished picture take the area from here.
        _buildConf.CurSceneIndex = area;
    }

    Part<Node> _choiceRoomView{this, "Panel/ChoiceBuildRoom"}, _buildView{this, "Panel/EditorBuildRoom"};
    Part<Sprite> _roomBg{this, "Panel/EditorBuildRoom/RoomBg"};
    Part<Text> _saved{this, "Panel/EditorBuildRoom/Saved"};
    BuildConf _buildConf;
};

// The markers over one area's picture.
class EditorBuildView final : public Component {
public:
    // Adds the stored markers without removing any. It relies on OnDisable having cleared those of
    // the area shown before; a second call while the view is open would double them.
    void InitEditorBuildView() {
        AreaTaskConf tasks(Conf().CurSceneIndex);
        tasks.LoadFile();
        // One marker per task is the limit for AddPosItem. Stored positions are all shown, even if
        // there are more.
        _maxBuildNum = int(tasks.Rows().size());
        ClearAreaFinishSprite();
        InitPosItems();
    }
    void OnDisable() override { ClearPosItems(); }

    void AddPosItem() {
        // With 5 tasks and 5 markers this does nothing.
        if (_posPanel->ChildCount() < _maxBuildNum) AddMarker();
    }
    void SubPosItem() {
        const int count = _posPanel->ChildCount();
        if (count == 0) return LogDebug("buildItem Already MinNum!!!");
        // Removes the marker with the highest number, so the rest stay numbered from 1 without a
        // gap.
        _posPanel->Child(count - 1)->Destroy();
    }

    void Save() {
        // Entry i belongs to marker i + 1, since children are read in the order in which they were
        // added. InitPosItems reads the list back in the same order.
        std::vector<BuildConf::Place> positions;
        for (const Ref<Node>& marker : _posPanel->Children()) {
            // World coordinates, as InitPosItems sets them again with SetWorldPosition. Using
            // local ones on one side only would move the markers at each load.
            const Point position = marker->WorldPosition();
            positions.push_back({position.x, position.y, 0});
        }
        BuildEditor::Instance->Save(std::move(positions));
    }

    // Switches the picture of the finished area on or off. If there is no picture for the area, it
    // stays hidden.
    void AreaBuildFinishShow() {
        if (_finishBg->node->IsOn()) return _finishBg->node->SetOn(false);
        const std::string key = fmt::format("Scenegraph/{}", Conf().CurSceneIndex);
        if (!Picture::Exists(key)) return LogDebug("result is null");
        _finishBg->SetPicture(key);
        _finishBg->node->SetOn(true);
    }

private:
    static const BuildConf& Conf() { return BuildEditor::Instance->Conf(); }

    void InitPosItems() {
        for (const BuildConf::Place& position : Conf().BuildPos)
            AddMarker()->SetWorldPosition({position.x, position.y});
    }
    void ClearPosItems() {
        for (const Ref<Node>& marker : _posPanel->Children()) marker->Destroy();
    }
    // Drops the picture of the area shown before, so that the view opens with it hidden.
    void ClearAreaFinishSprite() {
        _finishBg->SetPicture({});
        _finishBg->node->SetOn(false);
    }
    Ref<Node> AddMarker() {
        const Ref<Node> marker = _tempObj->Copy(_posPanel);
        // Counted after the copy was added, so the first marker is number 1. The template lies
        // outside _posPanel and isn't counted or saved.
        const int number = _posPanel->ChildCount();
        marker->SetName(fmt::format("PosItem{}", number));
        marker->GetBelow<Text>()->SetText(std::to_string(number));
        // Switched on here, so the template itself can stay hidden.
        marker->SetOn(true);
        return marker;
    }

    Part<Sprite> _finishBg{this, "FinishBg"};
    Part<Node> _posPanel{this, "SetPosPanel"}, _tempObj{this, "PosTemp"};
    int _maxBuildNum = 0;
};

// Switches from the list to the chosen area. The area must have a row in AreaConf, as the result
// of Find is used unchecked. LoadConf has to run before InitEditorBuildView, which reads the area
// and its positions through Conf().
void BuildEditor::ShowSceneBg(int area) {
    _choiceRoomView->SetOn(false);
    _buildView->SetOn(true);
    _roomBg->SetPicture(ConfigMgr::Get<AreaConf>().Find(area)->ResourceName + "Bg");
    LoadConf(area);
    ShowSaved("");
    _buildView->Get<EditorBuildView>()->InitEditorBuildView();
}

class ChoiceSceneBtn final : public Component {
public:
    // Call once per button: each call adds another click listener.
    void SetBtnClick(int area) {
        _sceneIndex = area;
        node->Get<Button>()->onClick.Add({this, &ChoiceSceneBtn::OnClickSceneBtn});
    }

private:
    void OnClickSceneBtn() {
        LogDebug("进入场景{}", _sceneIndex);
        BuildEditor::Instance->ShowSceneBg(_sceneIndex);
    }

    int _sceneIndex = 0;
};

// The list from which an area is chosen.
class ChoiceRoomView final : public Component {
public:
    // Makes one button for each row of AreaConf, so the ids passed to ShowSceneBg can be found
    // there again.
    void OnStart() override {
        for (const auto& [id, area] : ConfigMgr::Get<AreaConf>().Rows())
            AddButton(fmt::format("场景{}", area.Id), area.Id);
    }
    void ReturnChoiceView() { SceneLoading("Choice").Activate(); }

private:
    void AddButton(const std::string& name, int area) {
        // The copy goes next to the template, under the same parent. The template must carry a
        // ChoiceSceneBtn and have a Text below it.
        const Ref<Node> button = _templete->Copy(_templete->Parent());
        button->SetName(name);
        button->GetBelow<Text>()->SetText(name);
        button->Get<ChoiceSceneBtn>()->SetBtnClick(area);
        button->SetOn(true);
    }

    Part<Node> _templete{this, "Scroll View/Viewport/Content/SceneBtn"};
};

// Moves a marker to the pointer itself, without keeping the distance at which it was grabbed. The
// position is stored only when EditorBuildView::Save reads it.
class EditorBuildPosItem final : public Component, public DragRole {
public:
    void OnDrag(const PointerEvent& event) override { node->SetWorldPosition(event.position); }
};

const Registered<BuildEditor> BuildEditorClass("BuildEditor");
const Registered<EditorBuildPosItem> EditorBuildPosItemClass("EditorBuildPosItem");
const Registered<EditorBuildView> EditorBuildViewClass("EditorBuildView");
const Registered<ChoiceRoomView> ChoiceRoomViewClass("ChoiceRoomView");
const Registered<ChoiceSceneBtn> ChoiceSceneBtnClass("ChoiceSceneBtn");
// Makes the methods available under these names; nothing here calls them directly.
const Operation<ChoiceRoomView> ReturnChoiceView("ReturnChoiceView", &ChoiceRoomView::ReturnChoiceView);
const Operation<EditorBuildView> EditorBuildViewOperations[] = {
    {"AddPosItem", &EditorBuildView::AddPosItem},
    {"SubPosItem", &EditorBuildView::SubPosItem},
    {"Save", &EditorBuildView::Save},
    {"AreaBuildFinishShow", &EditorBuildView::AreaBuildFinishShow}};

}  // namespace
