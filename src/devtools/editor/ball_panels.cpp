// Level editor panels that choose balls for the launcher, the boss, the fairies and the gift pools. Each has its own
// palette.
#include <algorithm>

#include "core/event_bus.h"
#include "core/list_ex.h"
#include "core/log_help.h"
#include "core/vl_string.h"
#include "devtools/editor/ball_brush.h"
#include "devtools/editor/cell_editor.h"
#include "devtools/editor/cell_helper.h"
#include "devtools/editor/chess_editor.h"
#include "devtools/editor/level_editor.h"
#include "engine/assets/assets.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "engine/ui/toggle.h"
#include "foundation/tables/global_config.h"
#include "scenes/loading_mgr.h"

namespace {

// Needs a live LevelEditor. OnDisable can run when there is none, so it tests Instance before
// calling this.
LevelEditor& Root() {
    return *LevelEditor::Instance;
}

// Shared base of the panels below. Each of them sets up its own palette in OnEnable, and OnDisable
// puts the full one back.
class BallPanel : public Component {
public:
    void OnDisable() override {
        // Instance is tested first because Root() dereferences it. If another panel with a palette
        // is open, its brushes must stay, so nothing is reset.
        const bool isLeft = LevelEditor::Instance && !Root().HasPanelWithPalette();
        if (isLeft && BrushView::Instance && BrushView::Instance->IsLive()) BrushView::Instance->InitAllBrush();
    }

protected:
    // Two panels listen to the same event; only the open one's lines can have changed.
    void StoreOn(EventDefine event, Action store) {
        // The listener stays registered while the panel is closed, so IsLive() is tested at each
        // event. The event's number is ignored.
        EnumEventIntParam::Register(event, {this, [this, store](int) {
                                                if (IsLive()) store();
                                            }});
    }
};

// --- Launcher queue

// One ball of the launcher. Only plain balls can be painted on it.
class BulletEditor final : public Component {
public:
    int Id() const { return _id; }
    void SetBall(int id) {
        _id = id;
        CellHelper::SetCellSprite(id, *_ballImage);
    }
    void OnButtonClicked() {
        const int brush = BallBrush::Instance->Id();
        // Ids from 1 to RandomBallId pass. With any other brush the ball stays as it is and no
        // event is sent.
        if (brush < 1 || brush > BallBrush::RandomBallId) return;
        SetBall(brush);
        EnumEventIntParam::Dispatch(EventDefine::EditorBallChange, 1);
    }

private:
    Part<Image> _ballImage{this, ""};
    int _id = 0;
};

// Child i of _list stands for BallList[i]. A click first lets the child's BulletEditor take the
// brush's ball, then the panel passes the child's id to UpdateBullet.
class BulletView final : public BallPanel {
public:
    void OnStart() override {
        _close->onClick.Add({this, &BulletView::CloseEditorPanel});
        Root().onBallCount.Add({this, &BulletView::ResetBall});
    }
    void OnEnable() override {
        BrushView::Instance->InitBulletBrush();
        ResetBall();
    }

private:
    // Rebuilds the whole list, on opening and when onBallCount fires, so that child positions
    // match BallList again.
    void ResetBall() {
        ClearAll();
        InitBulletList();
    }
    void ClearAll() {
        for (const Ref<Node>& ball : _list->Children()) ball->Destroy();
    }
    void InitBulletList() {
        // BallList must have an entry for each index below BallNum().
        for (size_t i = 0; i < Root().BallNum(); i++) {
            const Ref<Node> ball = Node::Make(std::to_string(i), _list);
            // The Image has to be there before SetBall, which draws on it at once.
            ball->Add<Image>();
            const Ref<Button> button = ball->Add<Button>();
            const Ref<BulletEditor> entry = ball->Add<BulletEditor>();
            entry->SetBall(Root().Config().BallList[i]);
            // The order matters: OnClickBinding reads the id that OnButtonClicked sets. The other
            // way round, UpdateBullet would get the ball from before the click.
            button->onClick.Add({&*entry, &BulletEditor::OnButtonClicked});
            button->onClick.Add({this, [this, i] { OnClickBinding(i); }});
        }
    }
    // Also runs when the brush was refused; the unchanged id is then written again.
    void OnClickBinding(size_t index) {
        LogHelp::LogDebug(LogLabel::Editor, "ball binding={}", index);
        Root().UpdateBullet(index, _list->Child(int(index))->Get<BulletEditor>()->Id());
    }
    void CloseEditorPanel() { LoadingMgr::LoadLevelEditor(); }

    Part<Node> _list{this, "BulletScroll/Viewport/Content"};
    Part<Button> _close{this, "Close"};
};

// --- Skills, items and the boss

class SkillEditorView final : public BallPanel {
public:
    void OnStart() override {
        // Toggle1 to Toggle4 stand for the bits 1, 2, 4 and 8 of BaseSkill, PropToggle1 to
        // PropToggle3 for the bits 1, 2 and 4 of PropSkill.
        BindBits("Toggle", 4, &LevelConf::BaseSkill);
        BindBits("PropToggle", 3, &LevelConf::PropSkill);
        _boosHpInput->onEndEdit.Add({this, &SkillEditorView::OnBossHpChange});
        StoreOn(EventDefine::EditorBossBallChange, [this] {
            Root().UpdateConf([this](LevelConf& level) { level.BossBalls = _bossCellLine->GetSpriteBalls(); });
        });
    }
    void OnEnable() override {
        InitBoosInfo();
        BrushView::Instance->InitEditorPanelBall();
    }

private:
    void InitBoosInfo() {
        const LevelConf& level = Root().Config();
        // At 0 or below, the input keeps the text it already has.
        if (level.BossHp > 0) _boosHpInput->SetWords(std::to_string(level.BossHp));
        _bossCellLine->SetBalls(level.BossBalls);
    }
    void OnBossHpChange(const std::string& text) {
        Root().UpdateConf([&text](LevelConf& level) { level.BossHp = VLString::IntValue(text); });
    }
    // One toggle for each bit.
    template <class Bits>
    void BindBits(const std::string& name, int count, Bits LevelConf::*bits) {
        for (int i = 0; i < count; i++) {
            const Ref<Toggle> toggle = node->Find(name + std::to_string(i + 1))->Get<Toggle>();
            const int bit = 1 << i;
            // Set before the listener is added, so that showing the stored bit can't write to the
            // level.
            toggle->SetOn(int(Root().Config().*bits) & bit);
            const auto select = [bits, bit](bool on) {
                // Replaces one bit and keeps the others. With a value of 5, turning bit 2 on gives
                // (5 & ~2) | 2 = 7, and turning bit 1 off gives (5 & ~1) | 0 = 4.
                Root().UpdateConf(
                    [=](LevelConf& level) { level.*bits = Bits((int(level.*bits) & ~bit) | (on ? bit : 0)); });
            };
            toggle->onChange.Add({this, select});
        }
    }

    Part<TextInput> _boosHpInput{this, "InputField"};
    Part<SpriteLineEditor> _bossCellLine{this, "BossBallLine"};
};

// --- Fairy targets

class SpriteView final : public BallPanel {
public:
    void OnStart() override {
        _closeBtn->onClick.Add({this, &SpriteView::JudgeToClose});
        StoreOn(EventDefine::EditorSpriteBallChange, {this, &SpriteView::Save});
    }
    void OnEnable() override {
        InitSpriteBalls();
        BrushView::Instance->InitSpritePanelBall();
    }

private:
    void InitSpriteBalls() {
        LogHelp::LogDebug(LogLabel::Editor, "InitSpriteBalls");
        _spriteLine->SetBalls(Root().Config().SpriteBallsId);
        if (!Root().Config().SpriteBallsId.empty()) Root().SpriteIdToType();
    }
    void Save() {
        LogHelp::LogDebug(LogLabel::Editor, "Register EditorSpriteBall");
        // The ids are assigned before SpriteIdToType runs, and the button state is refreshed after
        // the update, so both calls come after the edit.
        Root().UpdateConf([this](LevelConf& level) {
            level.SpriteBallsId = _spriteLine->GetSpriteBalls();
            Root().SpriteIdToType();
        });
        _tips->SetOn(false);
        Root().ChangeSpriteBtnState();
    }
    // Keeps the panel open and shows a warning until IsAllowToClose() agrees. Only the close
    // button goes through this check.
    void JudgeToClose() {
        if (Root().IsAllowToClose()) return node->SetOn(false);
        LogHelp::LogDebug(LogLabel::Editor, "SpriteBall No Config");
        Root().ShowWarning();
    }

    Part<SpriteLineEditor> _spriteLine{this, "SpriteBallLine"};
    Part<Node> _tips{this, "Tips"};
    Part<Button> _closeBtn{this, "Close"};
};

// --- Gift pools

// The tab of one pool.
class GroupPage final : public Component {
public:
    Listeners<size_t> OnPageClicked;

    void OnCreate() override {
        // Reads _pageIndex at the click, not when the listener is added, so a tab that was
        // renumbered reports its present index.
        node->Get<Button>()->onClick.Add({this, [this] { OnPageClicked(_pageIndex); }});
    }
    void SetPageIndex(size_t index, bool isSelected) {
        _pageIndex = index;
        node->SetName(PoolName(int(index)));
        _label->fields.color = isSelected ? Color{0, 1, 0} : Color();
        _label->SetText(node->Name());
    }

private:
    Part<Text> _label{this, "Text"};
    size_t _pageIndex = 0;
};

// Edits a copy of the level's pools. Painting, adding and deleting change the copy and then call
// Save, which writes the whole list back; switching tabs only changes _group and redraws.
class BallPoolView final : public BallPanel {
public:
    struct Fields {
        std::string GroupTemplete;
    } fields;

    void OnStart() override {
        _closeBtn->onClick.Add({this, &BallPoolView::JudgeToClose});
        _addBtn->onClick.Add({this, &BallPoolView::AddPoolGroup});
        _delBtn->onClick.Add({this, &BallPoolView::DelPoolGroup});
        StoreOn(EventDefine::EditorSpriteBallChange, {this, &BallPoolView::StoreLines});
    }
    void OnEnable() override {
        // May be out of range for this level, for example 5 when there are 2 pools. UpdatePage
        // brings it down to 1.
        _group = size_t(BallBrush::Instance->GiftPoolIndex);
        BrushView::Instance->InitSkillBalls();
        InitCurrentPool();
    }
    void OnDisable() override {  // also when another panel replaces this one
        if (BallBrush::Instance) BallBrush::Instance->GiftPoolIndex = int(_group);  // for gifts painted from now on
        BallPanel::OnDisable();
    }

private:
    void InitCurrentPool() {
        _ballPoolConf = Root().Config().GiftBallPools;
        LogHelp::LogDebug(LogLabel::Editor, "InitCurrentPool: {}", _ballPoolConf.size());
        // UpdatePage needs at least one pool. This default one is only in the copy until something
        // calls Save.
        if (_ballPoolConf.empty()) AddPool();
        UpdatePage();
    }
    void AddPool() {
        const auto& ids = GlobalConfig::SkillBallIds;
        // The size is read before the entry is added, so the id equals the new index: with 2 pools
        // present it is 2.
        _ballPoolConf.push_back({int(_ballPoolConf.size()), {ids.begin(), ids.end()}, {}});
    }

    void UpdatePage() {
        // The list must not be empty here, or size() - 1 would wrap round. After the last of 3
        // pools is deleted, _group is still 2 and becomes min(2, 1) = 1.
        _group = std::min(_group, _ballPoolConf.size() - 1);
        UpdateSelectTag();
        InitLine();
    }
    void InitLine() {
        const std::span<const int> ids = _ballPoolConf[_group].Ids;
        // The first line takes up to Count ids and the second the rest. With Count + 3 ids the
        // second gets 3; with Count or fewer it gets an empty span and is cleared.
        const size_t first = std::min(ids.size(), SpriteLineEditor::Count);
        _line1->SetBalls(ids.first(first));
        _line2->SetBalls(ids.subspan(first));
    }
    void UpdateSelectTag() {
        // Reuses existing tabs and only adds or removes the difference. Both loops rely on
        // ChildCount() changing as soon as a child is destroyed or made.
        const int groups = int(_ballPoolConf.size());
        while (_contentTF->ChildCount() > groups) _contentTF->Child(groups)->Destroy();
        while (_contentTF->ChildCount() < groups) NewGroup();
        for (size_t group = 0; group < _ballPoolConf.size(); group++) {
            // Every tab is updated, since a deletion can shift the numbers and the highlight has
            // to leave the old tab.
            _contentTF->Child(int(group))->Get<GroupPage>()->SetPageIndex(group, group == _group);
        }
    }
    void NewGroup() {
        const Ref<GroupPage> tab = Assets::Make(fields.GroupTemplete, _contentTF)->Add<GroupPage>();
        tab->OnPageClicked.Add({this, &BallPoolView::OnPageClicked});
    }
    void OnPageClicked(size_t group) {
        _group = group;
        UpdatePage();
    }

    void StoreLines() {
        // GetSpriteBalls skips empty cells, so gaps close up: a ball in the second line moves to
        // the first when the page is next drawn, if there is room.
        std::vector<int> ids = _line1->GetSpriteBalls();
        for (const int id : _line2->GetSpriteBalls()) ids.push_back(id);
        ListEx::Dump(ids);
        // Replaces the whole entry, so its last field starts out empty before Save runs.
        _ballPoolConf[_group] = {int(_group), ids, {}};
        Save();
    }
    void AddPoolGroup() {
        // The size before the addition is the index of the new pool, so the new page is the one
        // displayed.
        _group = _ballPoolConf.size();
        AddPool();
        LogHelp::LogDebug(LogLabel::Editor, "AddPoolGroup: {}", _group);
        UpdatePage();
        Save();
    }
    void DelPoolGroup() {
        // The last pool can't be deleted, because UpdatePage and InitLine need one to show.
        if (_ballPoolConf.size() < 2) return;
        LogHelp::LogDebug(LogLabel::Editor, "DelPoolGroup: {} {}", _ballPoolConf.size(), _group);
        _ballPoolConf.erase(_ballPoolConf.begin() + std::ptrdiff_t(_group));
        // Must come before UpdatePage, which may change _group, and before Save, which writes the
        // board into the level.
        ChessEditor::Instance->ForgetPool(int(_group));
        UpdatePage();
        Save();
    }
    void Save() {
        Root().UpdateConf([this](LevelConf& level) {
            // The pools are assigned first, as this replaces the level's whole list; WriteTo then
            // works on the new one.
            level.GiftBallPools = _ballPoolConf;
            ChessEditor::Instance->Board().WriteTo(level);  // updates which cells use each pool
        });
    }
    void JudgeToClose() {
        // Also stores a default pool that InitCurrentPool added and nobody edited.
        Save();
        node->SetOn(false);
        // Leaves the gift ball on the brush. OnDisable hands over the displayed pool's index,
        // which CellEditor::Brush gives to the gifts painted next.
        BallBrush::Instance->ChangeId(GiftBallId);
    }

    Part<SpriteLineEditor> _line1{this, "BallLine1"}, _line2{this, "BallLine2"};
    Part<Button> _closeBtn{this, "Close"}, _addBtn{this, "AddGroup"}, _delBtn{this, "DelGroup"};
    Part<Node> _contentTF{this, "Scroll View/Viewport/Content"};
    // Working copy, loaded again from the level at each OnEnable.
    std::vector<BallPoolConf> _ballPoolConf;
    size_t _group = 0;  // the displayed pool
};

// Makes the panels available by name. BulletEditor and GroupPage have no entry, as InitBulletList
// and NewGroup add them by type.
const Registered<BulletView> BulletViewClass("BulletView");
const Registered<SkillEditorView> SkillEditorViewClass("SkillEditorView");
const Registered<SpriteView> SpriteViewClass("SpriteView");
const Registered<BallPoolView> BallPoolViewClass("BallPoolView");

}  // namespace
