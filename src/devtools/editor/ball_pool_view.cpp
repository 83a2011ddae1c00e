// Level editor panel for the pools that gift balls draw their contents from.
#include <algorithm>

#include "core/list_ex.h"
#include "core/log_help.h"
#include "devtools/editor/ball_brush.h"
#include "devtools/editor/ball_panel.h"
#include "devtools/editor/cell_editor.h"
#include "devtools/editor/chess_editor.h"
#include "engine/assets/assets.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "foundation/tables/global_config.h"

namespace {

// The tab of one pool.
class GroupPage final : public Component {
public:
    Listeners<size_t> OnPageClicked;

    void OnCreate() override {
        // The index is looked up when the click comes, so the listener stays right after
        // SetPageIndex renumbers the tab.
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

// Works on _ballPoolConf, a copy of the level's pools, and writes it back as a whole in Save.
// OnEnable loads the copy, so changes made to the level's pools elsewhere show up only at the next
// opening.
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
        // Can exceed this level's pools; UpdatePage limits it before it is used as an index.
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
        // An empty list would break the indexing in InitLine. The added pool reaches the level
        // with the next Save.
        if (_ballPoolConf.empty()) AddPool();
        UpdatePage();
    }
    void AddPool() {
        const auto& ids = GlobalConfig::SkillBallIds;
        // Starts with all of SkillBallIds. The id is the size before the addition, so the first
        // pool gets 0.
        _ballPoolConf.push_back({int(_ballPoolConf.size()), {ids.begin(), ids.end()}, {}});
    }

    void UpdatePage() {
        // Keeps _group on an existing pool: with 2 pools left, 2 becomes 1. An empty list would
        // make size() - 1 wrap round.
        _group = std::min(_group, _ballPoolConf.size() - 1);
        UpdateSelectTag();
        InitLine();
    }
    void InitLine() {
        const std::span<const int> ids = _ballPoolConf[_group].Ids;
        // Splits the ids after Count; a short list leaves the second line with an empty span,
        // which clears it.
        const size_t first = std::min(ids.size(), SpriteLineEditor::Count);
        _line1->SetBalls(ids.first(first));
        _line2->SetBalls(ids.subspan(first));
    }
    void UpdateSelectTag() {
        // Tabs are matched to pools by child position, so the number of children has to be right
        // before the loop below indexes them.
        const int groups = int(_ballPoolConf.size());
        while (_contentTF->ChildCount() > groups) _contentTF->Child(groups)->Destroy();
        while (_contentTF->ChildCount() < groups) NewGroup();
        for (size_t group = 0; group < _ballPoolConf.size(); group++) {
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
        // The first line's balls come before the second's, the same order in which InitLine splits
        // them. Empty cells are left out.
        std::vector<int> ids = _line1->GetSpriteBalls();
        for (const int id : _line2->GetSpriteBalls()) ids.push_back(id);
        ListEx::Dump(ids);
        _ballPoolConf[_group] = {int(_group), ids, {}};
        Save();
    }
    void AddPoolGroup() {
        // Taken before AddPool, so it is the index of the pool about to be added.
        _group = _ballPoolConf.size();
        AddPool();
        LogHelp::LogDebug(LogLabel::Editor, "AddPoolGroup: {}", _group);
        UpdatePage();
        Save();
    }
    void DelPoolGroup() {
        // One pool always has to remain for the page to display.
        if (_ballPoolConf.size() < 2) return;
        LogHelp::LogDebug(LogLabel::Editor, "DelPoolGroup: {} {}", _ballPoolConf.size(), _group);
        _ballPoolConf.erase(_ballPoolConf.begin() + std::ptrdiff_t(_group));
        // Needs the index of the deleted pool, which UpdatePage may change when that pool was the
        // last.
        ChessEditor::Instance->ForgetPool(int(_group));
        UpdatePage();
        Save();
    }
    void Save() {
        Root().UpdateConf([this](LevelConf& level) {
            // WriteTo has to follow this assignment, which would otherwise overwrite the cell
            // lists it updates.
            level.GiftBallPools = _ballPoolConf;
            ChessEditor::Instance->Board().WriteTo(level);  // updates which cells use each pool
        });
    }
    void JudgeToClose() {
        // Saves even without an edit, so that a pool added by InitCurrentPool is kept.
        Save();
        node->SetOn(false);
        BallBrush::Instance->ChangeId(GiftBallId);
    }

    Part<SpriteLineEditor> _line1{this, "BallLine1"}, _line2{this, "BallLine2"};
    Part<Button> _closeBtn{this, "Close"}, _addBtn{this, "AddGroup"}, _delBtn{this, "DelGroup"};
    Part<Node> _contentTF{this, "Scroll View/Viewport/Content"};
    std::vector<BallPoolConf> _ballPoolConf;
    size_t _group = 0;  // the displayed pool
};
const Registered<BallPoolView> BallPoolViewClass("BallPoolView");

}  // namespace
