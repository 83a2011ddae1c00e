// All levels, a hundred to a page. A press opens one in the editor.
#include <fmt/core.h>

#include <algorithm>

#include "devtools/editor/level_editor_mgr.h"
#include "engine/assets/assets.h"
#include "engine/scene/operation.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "foundation/level_conf_mgr.h"
#include "scenes/loading_mgr.h"

namespace {

constexpr Color Gray = {0.5f, 0.5f, 0.5f}, Yellow = {1, 0.922f, 0.016f};
constexpr int MaxPage = 20, PageLevelNum = 100, FirstWithSkills = 5;

LevelEditorMgr& Editor() {
    return LevelEditorMgr::Instance();
}

class LevelPageView final : public Component {
public:
    struct Fields {
        std::string ButtonPrefeb;
    } fields;

    void OnStart() override {
        _total = LevelEditorMgr::GetTotalLevel();
        _totalLevel->SetText("总关数: " + std::to_string(_total));
        for (int page = 0; page < MaxPage; page++) {
            const int first = page * PageLevelNum;
            const std::string words = fmt::format("{}-{}", first + 1, first + PageLevelNum);
            _pageText.push_back(Make(_pages, page, words, [this, page] { OnPageClick(page); }));
            _pageText.back()->fields.color = Gray;
        }
        OnPageClick(std::min((Editor().GetCurLevel() - 1) / PageLevelNum, MaxPage - 1));
    }

    void OnNewLevelClick() { OnLevelClick(_total + 1); }
    void OnBackClick() { SceneLoading("Choice").Activate(); }
    void OnNew50Level() {
        LevelConfMgr::Copy50LevelFile();
        LoadingMgr::LoadEditorPage();
    }

private:
    Ref<Text> Make(const Ref<Node>& list, int name, const std::string& words, std::function<void()> onClick) {
        const Ref<Node> button = Assets::Make(fields.ButtonPrefeb, list);
        button->SetName(std::to_string(name));
        button->Get<Button>()->onClick.Add({this, std::move(onClick)});
        const Ref<Text> text = button->GetBelow<Text>();
        text->SetText(words);
        return text;
    }

    void OnPageClick(int page) {
        if (page == _page) return;
        if (_page >= 0) _pageText[size_t(_page)]->fields.color = Gray;
        _page = page;
        _pageText[size_t(_page)]->fields.color = Color();
        for (const Ref<Node>& button : _levels->Children()) button->Destroy();
        const int last = std::min((page + 1) * PageLevelNum, _total);
        for (int level = page * PageLevelNum + 1; level <= last; level++) {
            Make(_levels, level, "关卡" + std::to_string(level), [this, level] { OnLevelClick(level); })->fields.color =
                ColorOf(level);
        }
    }

    static Color ColorOf(int level) {
        if (level == Editor().GetCurLevel()) return Yellow;
        const auto& marks = Editor().GetMarks(level);
        return level >= FirstWithSkills && !marks.haveSkill ? Gray : DifficultyColor(marks.hard);
    }

    void OnLevelClick(int level) {
        Editor().SetCurLevel(level);
        LoadingMgr::LoadLevelEditor();
    }

    Part<Text> _totalLevel{this, "Total"};
    Part<Node> _pages{this, "PageScroll/Viewport/Content"}, _levels{this, "ScrollView/Viewport/Content"};
    std::vector<Ref<Text>> _pageText;
    int _total = 0, _page = -1;
};

const Registered<LevelPageView> LevelPageViewClass("LevelPageView");
const Operation<LevelPageView> Operations[] = {{"OnBackClick", &LevelPageView::OnBackClick},
                                               {"OnNewLevelClick", &LevelPageView::OnNewLevelClick},
                                               {"OnNew50Level", &LevelPageView::OnNew50Level}};

}  // namespace
