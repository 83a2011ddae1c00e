// Leads players at home: to their first levels, to what their stars build, to the wardrobe.
#include <algorithm>

#include "assets/res_mgr.h"
#include "engine/scene/part.h"
#include "foundation/cache.h"
#include "foundation/data_manager.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/prop_id.h"
#include "foundation/user_module.h"
#include "home/area_module.h"
#include "home/home_view.h"
#include "home/main_view.h"
#include "rewards/prop_module.h"
#include "tutorial/guide_define.h"
#include "tutorial/guide_main_data.h"
#include "tutorial/guide_main_view.h"
#include "tutorial/install.h"
#include "ui/base_view.h"
#include "ui/main_task_controller.h"
#include "ui/ui_mgr.h"

namespace {

UserModule& User() {
    return DataManager::Get<UserModule>();
}

// What has begun in this visit at home.
bool IsLedOn;   // the first piece was built: on to the next level
// Raised by the wardrobe lesson and lowered by the one for the save button, which is how the
// second follows the first.
bool IsTrying;  // an outfit was tried on

bool IsPlayWanted() {
    return GuideMainData::HasGuide(GuideID::Play);
}
bool IsBuildWanted() {
    return User().Level > 1 && GuideMainData::HasGuide(GuideID::Buid);
}
// Building has changed since they began to play.
bool IsNewBuildWanted() {
    // A star to spend and an unfinished area are required, as otherwise there would be nothing to
    // build in the lesson.
    return User().CompatibleData.OldBuildGuide && !User().IsFinishNewBuildGuide &&
           DataManager::Get<PropModule>().IsEnough(PropID::Star, 1) && !DataManager::Get<AreaModule>().IsFinish();
}
// Holds only at the very level that unlocks the booster, whereas the wardrobe's lesson below stays
// open at later levels until it is done.
bool AreBoostersNew() {
    return User().Level == GlobalConf::GetPropUnlockLv(PropID::FiveMovesBooster) && !User().IsFinishSkillGuide;
}
bool IsWardrobeNew() {
    return !User().IsFinishRoleGuide && User().Level >= GlobalConf::GetInt(GlobalConfig::RoleClothesOpenLevel);
}

// IsLedOn then stays up until HomeGuide starts again, and brings on the lessons that lead to the
// next level.
void LeadOn() {
    GuideMainData::NextGuide();
    IsLedOn = true;
}
template <bool UserFields::*Field>
void Finish() {
    // With the field as a template argument, this is a plain function that fits Lesson::begin. It
    // saves at once, so the lesson stays done after a restart.
    User().*Field = true;
    User().Save();
}

using enum GuideSign;

struct Lesson {
    // Compared with the name of the node that FindPage returns.
    const char* page;  // a popup, or a page of the home
    bool (*isWanted)();
    // Paths below the page, at least one. The first decides whether the lesson can start and when
    // it ends; the others are only highlighted with it.
    std::vector<const char*> targets;
    const char* explain = "";
    // Runs once the overlay is set up, not when the lesson ends, so a lesson counts as done as
    // soon as it is shown.
    void (*begin)() = nullptr;
    GuideSign sign = Finger;
    bool endsAnywhere = false;  // by a touch anywhere
};

// The first one that is wanted and whose target shows.
const std::vector<Lesson>& Lessons() {
    // The order matters. While the wardrobe is new, its clothes item comes before AttireButton1,
    // so the button is pointed at only as long as the item does not show. The list is built once,
    // which keeps the pointers from FindLesson valid.
    static const std::vector<Lesson> lessons = {
        {"HomeView", IsPlayWanted, {"BottomNode/LevelBtn"}, "^guide_base_100001"},
        {"HomeView", IsBuildWanted, {"BottomNode/TasksBtn"}, "^guide_base_100004"},
        {"HomeView", [] { return IsLedOn; }, {"BottomNode/LevelBtn"}},
        {"BuildView", IsBuildWanted, {"AreaBuildItem0"}, "^guide_base_100004", LeadOn},
        {"BuildView", [] { return IsLedOn; }, {"AreaBuildItem0"}},
        {"BuildView",
         IsNewBuildWanted,
         {"AreaBuildItem0"},
         "^guide_base_100004",
         Finish<&UserFields::IsFinishNewBuildGuide>,
         Finger,
         true},
        {"EarnStars", [] { return IsLedOn; }, {"Continue"}},
        {"LevelsReady",
         AreBoostersNew,
         {"Contain/Booster0", "Contain/Booster1", "Contain/Booster2"},
         "^guide_base_100030",
         Finish<&UserFields::IsFinishSkillGuide>,
         None,
         true},
        {"LevelsReady", [] { return IsLedOn || IsPlayWanted(); }, {"Contain/PlayBtn"}},
        {"RoleClothsView", [] { return IsTrying; }, {"SaveBtn"}, "", [] { IsTrying = false; }, Arrow, true},
        {"RoleClothsView",
         IsWardrobeNew,
         {"ClothesList1/Viewport/Content/2"},
         "^attire_guide03",
         [] {
             // Finish makes IsWardrobeNew false, so from here only IsTrying can bring up the save
             // button's lesson.
             IsTrying = true;
             Finish<&UserFields::IsFinishRoleGuide>();
         },
         Arrow},
        {"RoleClothsView", IsWardrobeNew, {"IconBg/AttireButton1"}, "^attire_guide02", nullptr, Arrow},
    };
    return lessons;
}

// Where the player is, once nothing moves there and touches count. None: nowhere yet.
Ref<Node> FindPage() {
    if (!GuideDefine::IsGuideOpen || !EventSystem::TakesTouches()) return nullptr;
    // A popup that is still moving gives null and not the home behind it, which it covers.
    if (const Ref<BaseView> popup = UIMgr::Instance->GetTopView()) return popup->IsFreeze() ? nullptr : popup->node;
    const Ref<HomeView> home = HomeView::Instance;
    // The home's own queue of tasks goes first; no lesson starts before it is empty.
    if (!home || home->IsMoving() || home->IsUIOut() || !MainTaskController::IsCompletedAllTasks()) return nullptr;
    const Ref<MainView> pages = MainView::Instance;
    if (pages->IsInHomeView()) return home->node;
    return pages->CurIndex() == HomePage::Attire ? pages->node->FindBelow("RoleClothsView") : nullptr;
}

class HomeGuide final : public Component {
public:
    void OnStart() override {
        // The flags belong to the file and outlive this component, so each start has to clear
        // them.
        IsLedOn = IsTrying = false;
        Run(Lead());
    }

private:
    Routine Lead() {
        constexpr double Pause = 0.1;
        for (;;) {
            // Stands at the top of the loop so that `continue` also waits; otherwise a page
            // without a lesson would spin forever.
            co_await Seconds(Pause);
            const Ref<Node> page = FindPage();
            const Lesson* lesson = page ? FindLesson(page) : nullptr;
            if (!lesson) continue;
            // Remembered before the lesson starts, to notice later that another popup has come on
            // top or this one has gone.
            const Ref<BaseView> popup = UIMgr::Instance->GetTopView();
            const Ref<Node> target = page->Find(lesson->targets[0]);
            Teach(*lesson, page);
            co_await Until(
                [&] { return !_view || !target || !target->IsActive() || UIMgr::Instance->GetTopView() != popup; });
            // The overlay may have ended by itself, for example by a touch anywhere.
            if (_view) _view->EndGuide();
        }
    }

    static const Lesson* FindLesson(Ref<Node> page) {
        const auto& lessons = Lessons();
        const auto found = std::ranges::find_if(lessons, [&](const Lesson& lesson) {
            if (page->Name() != lesson.page || !lesson.isWanted()) return false;
            const Ref<Node> target = page->Find(lesson.targets[0]);
            return target && target->IsActive();
        });
        return found == lessons.end() ? nullptr : &*found;
    }

    void Teach(const Lesson& lesson, Ref<Node> page) {
        const bool isPopup = UIMgr::Instance->HasPopView();
        const Ref<Node> view = UIMgr::Instance->AddGuideView(isPopup ? UIMgr::Instance->GetPopUICanvasRoot() : nullptr);
        // As begin has not run, the lesson is still wanted and is tried again after the next
        // pause.
        if (!view) return;
        _view = view->Get<GuideMainView>();
        for (const char* target : lesson.targets) _view->SetGuideBtn(page->Find(target), lesson.sign);
        if (*lesson.explain) _view->SetGuideExplain(lesson.explain);
        if (lesson.endsAnywhere) _view->SetTouchEndGuide();
        if (lesson.begin) lesson.begin();
    }

    Ref<GuideMainView> _view;
};

}  // namespace

void PrepareHomeGuide() {
    if (Cache.IsMainScene()) ResMgr::Instance->PrefabGroup.TryPrepare("View/GuideMainView.prefab");
    if (Cache.IsMainScene() && IsBuildWanted()) UIMgr::Instance->TryPrepareView("BuildView");
}

// Call it once for each visit: every call adds another component with its own loop.
void StartHomeGuide() {
    UIMgr::Instance->node->Add<HomeGuide>();
}
