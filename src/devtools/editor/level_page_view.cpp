// The level editor's level list, a hundred per page. A click opens a level.
#include <fmt/core.h>

#include <algorithm>

#include "core/game_theme.h"
#include "devtools/editor/level_editor_mgr.h"
#include "engine/assets/assets.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "foundation/tables/level_conf_mgr.h"
#include "scenes/loading_mgr.h"

namespace {

constexpr Color Gray = {0.5f, 0.5f, 0.5f}, Yellow = {1, 0.922f, 0.016f};
// Levels 1 to 4 are not greyed out for having no skills.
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
        _total = LevelConfMgr::GetTotalLevel();
        // Taking the text out of _added clears it, so the "(+n)" appears once and not on the next
        // visit.
        _totalLevel->SetText(fmt::format("总关数: {}{}", _total, std::exchange(_added, {})));
        // The page buttons must exist before SetPageSelect colours one of them, and the page must
        // be selected before InitLevelScroll works out its level range.
        InitPageSvroll();
        // A level past the last page selects that page: level 2150 would be page 21 and becomes
        // 19.
        SetPageSelect(std::min(GetCurPageByLevel(Editor().GetCurLevel()), MaxPage - 1));
        InitLevelScroll();
    }

    // The number after the last level has no file yet. The editor creates it when loading finds
    // nothing.
    void OnNewLevelClick() { OnLevelClick(_total + 1); }
    void OnBackClick() { SceneLoading("Choice").Activate(); }
    void OnNew50Level() {
        LevelConfMgr::Copy50LevelFile();
        // _total still holds the count from before the copy, so the difference is what was really
        // added. The scene is then reloaded to list the new levels.
        _added = fmt::format(" (+{})", LevelConfMgr::GetTotalLevel() - _total);
        LoadingMgr::LoadEditorPage();
    }

private:
    // Builds a button for either list, named by its number. The label is returned so that the
    // caller can colour it.
    Ref<Text> Make(const Ref<Node>& list, int name, const std::string& caption, std::function<void()> onClick) {
        const Ref<Node> button = Assets::Make(fields.ButtonPrefeb, list);
        button->SetName(std::to_string(name));
        button->Get<Button>()->onClick.Add({this, std::move(onClick)});
        const Ref<Text> text = button->GetBelow<Text>();
        text->SetText(caption);
        return text;
    }

    // Levels count from 1 and pages from 0: level 100 is on page 0 and level 101 on page 1.
    static int GetCurPageByLevel(int level) { return (level - 1) / PageLevelNum; }
    int GetStartLevel() const { return _page * PageLevelNum + 1; }
    // The last page ends at the last level: with 250 levels, page 2 runs from 201 to 250. On a
    // page beyond that the end is below the start, so no buttons are made.
    int GetEndLevel() const { return std::min((_page + 1) * PageLevelNum, _total); }

    void InitPageSvroll() {
        for (int page = 0; page < MaxPage; page++) {
            const std::string caption = fmt::format("{}-{}", page * PageLevelNum + 1, (page + 1) * PageLevelNum);
            _pageText.push_back(Make(_pages, page, caption, [this, page] { OnPageClick(page); }));
            _pageText.back()->fields.color = Gray;
        }
    }
    void SetPageSelect(int page) {
        // The old page is greyed before _page changes. On the first call that is page 0, which is
        // grey already.
        _pageText[size_t(_page)]->fields.color = Gray;
        _page = page;
        _pageText[size_t(_page)]->fields.color = Color();
    }
    void InitLevelScroll() {
        for (int level = GetStartLevel(); level <= GetEndLevel(); level++) {
            const auto open = [this, level] { OnLevelClick(level); };
            SetColor(*Make(_levels, level, "关卡" + std::to_string(level), open), ColorOf(level));
        }
    }
    void ClearLevelPage() {
        for (const Ref<Node>& button : _levels->Children()) button->Destroy();
    }
    void OnPageClick(int page) {
        // A click on the open page would only rebuild the same buttons.
        if (page == _page) return;
        ClearLevelPage();
        SetPageSelect(page);
        InitLevelScroll();
    }

    // Pure blue text is unreadable on the dark button, so that button becomes white.
    static void SetColor(Text& label, Color color) {
        label.fields.color = color;
        // Of the colours used here only the blue of hard levels has more blue than red. White,
        // grey, yellow and red leave the button as it is.
        if (color.blue <= color.red) return;
        label.fields.style = TextStyle::Ink;
        label.node->Parent()->Get<Image>()->fields.color = Color();
    }
    static Color ColorOf(int level) {
        // The order decides: the selected level is yellow even without skills, and a level without
        // skills is grey whatever its difficulty.
        if (level == Editor().GetCurLevel()) return Yellow;
        if (level >= FirstWithSkills && !Editor().GetHaveSkill(level)) return Gray;
        return DifficultyColor(Editor().GetCurLevelHard(level));
    }

    void OnLevelClick(int level) {
        // Stored before the scene changes, because the editor asks for the current level as soon
        // as it is created.
        Editor().SetCurLevel(level);
        LoadingMgr::LoadLevelEditor();
    }

    Part<Text> _totalLevel{this, "Total"};
    Part<Node> _pages{this, "PageScroll/Viewport/Content"}, _levels{this, "ScrollView/Viewport/Content"};
    std::vector<Ref<Text>> _pageText;
    int _total = 0, _page = 0;
    static inline std::string _added;  // shown once the scene has been loaded again
};

const Registered<LevelPageView> LevelPageViewClass("LevelPageView");
const Operation<LevelPageView> LevelPageViewOperations[] = {{"OnBackClick", &LevelPageView::OnBackClick},
                                                            {"OnNewLevelClick", &LevelPageView::OnNewLevelClick},
                                                            {"OnNew50Level", &LevelPageView::OnNew50Level}};

}  // namespace
