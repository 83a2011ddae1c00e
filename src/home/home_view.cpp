/*
 * Runs the home page's buttons and slides its interface off the screen to make room for popups. A
 * press usually goes through Open, which calls UIMoveOut and opens the popup partway through the
 * slide; UIMoveIn later brings the same nodes back. Both slides share _sliders, whose resting
 * places NoteHome measures before a slide out, and one sequence, so a new slide replaces the
 * running one. The flags _isUIOut, _isMovingOut and _isMovingIn decide which calls are accepted,
 * and Cache.Freeze holds input back until the popup is due. Events about stars, areas and videos
 * refresh the red points and icons.
 */
#include "home/home_view.h"

#include "core/event_bus.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/scene/signal.h"
#include "engine/scene/world.h"
#include "engine/ui/button.h"
#include "foundation/cache.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/level_conf.h"
#include "foundation/level_conf_mgr.h"
#include "foundation/neighbours.h"
#include "foundation/prop_id.h"
#include "foundation/user_module.h"
#include "home/area_module.h"
#include "home/bottom_switch.h"
#include "home/home_icon.h"
#include "home/main_view.h"
#include "home/role_cloths_view.h"
#include "home/room_view.h"
#include "rewards/effect_mgr.h"
#include "services/ads_mgr.h"
#include "services/ads_module.h"
#include "ui/main_task_controller.h"
#include "ui/top_energy_bar.h"
#include "ui/ui_mgr.h"

namespace {

const Registered<HomeView> HomeViewClass("HomeView");

constexpr float IconGap = 30;
constexpr float IconsTop = -210, IconsBelowCollect = -363;

const char* LevelPicture(HardType hard) {
    switch (hard) {
        case HardType::Hard:
            return "Common/main_btn_003_01";
        case HardType::SuperHard:
            return "Common/main_btn_003_02";
        default:
            return "Common/main_btn_003";
    }
}

}  // namespace

void HomeView::OnStart() {
    _levelBtn->Get<Button>()->onClick.Add({this, &HomeView::OnLevelClick});
    _tasksBtn->Get<Button>()->onClick.Add({this, &HomeView::OnTasksClick});
    _topNode->Find("TopStar")->Get<Button>()->onClick.Add({this, [this] { Open({"EarnStars2", PopType::Normal}); }});
    _topNode->Find("TopGold")->Get<Button>()->onClick.Add(
        {this, [this] { UIMoveOut([] { UIMgr::Instance->PopShopView(); }); }});
    // The first refreshes are done by hand, since the events registered below report later changes
    // and not the present state.
    ShowSides();
    UpdateLevels();
    UpdateTaskRedPoint();
    EnumEventIntParam::Register(EventDefine::AreaUnlock, {this, [this](int) { UpdateTaskRedPoint(); }});
    EnumEvent::Register(EventDefine::ANewDay, {this, &JudgeIcons});
    EnumEventIntParam::Register(EventDefine::AdsCacheVideoOK, {this, [this](int isFirst) {
                                                                   UpdateFreeGoldTip();
                                                                   if (isFirst) JudgeIcons();  // those that need videos
                                                               }});
    EnumEventIntParam::Register(EventDefine::PropAdd, {this, &HomeView::OnPropChange});
    EnumEventIntParam::Register(EventDefine::PropUse, {this, &HomeView::OnPropChange});
    UpdateFreeGoldTip();
    EnumEvent::Register(EventDefine::AdsCacheChange, {this, &HomeView::UpdateFreeGoldTip});
    EnumEvent::Register(EventDefine::AdsWatchNumChange, {this, &HomeView::UpdateFreeGoldTip});
    if (UIMgr::Instance) UIMgr::Instance->OnAllViewClosed = {this, [this] { UIMoveIn(); }};
}

// Gives the place the button has with page and interface at rest, so a reward can fly there while
// they are away. Slider offsets are divided by 100 to match world positions: a top node pushed out
// by its full 500 gives a correction of -500 / 100 = -5.
FlyTarget HomeView::AtRest(Ref<Node> button) const {
    Point position = button->WorldPosition();
    // Takes out the sideways shift of a page that is scrolled away. Buttons outside this page,
    // such as those of the tab bar, don't move with it and keep their x.
    if (button->IsBelow(*node)) position.x -= node->WorldPosition().x;
    for (const Slider& slider : _sliders) {
        if (_isUIOut && button->IsBelow(*slider.node)) position += (slider.home - slider.node->Position()) / 100;
    }
    return {button, position};
}

FlyTarget HomeView::FindFlyMainTarget(PropID item) const {
    switch (item) {
        case PropID::Gold:
            return AtRest(_topNode->Find("TopGold/Icon"));
        case PropID::Life:
        case PropID::InfiniteLife:
            return AtRest(_topNode->Find("TopEnergy/Icon"));
        case PropID::AttireCoin:
        case PropID::RoleClothes:
            // Away from the home page, clothes fly to the atlas button of the open wardrobe;
            // otherwise they go to the attire tab.
            if (!MainView::Instance->IsInHomeView() && RoleClothsView::Instance) {
                return RoleClothsView::Instance->node->Find("TopLeftNode/AtlasButton");
            }
            return AtRest(BottomSwitch::Instance->fields.buttons[HomePage::Attire]);
        case PropID::GoldPass:
            // A pass button that is switched off is no visible target, so the level button takes
            // its place.
            if (const Ref<Node> pass = node->FindBelow("GoldPassButton"); pass->IsOn()) return AtRest(pass);
            return AtRest(_levelBtn);
        default:
            return AtRest(_levelBtn);
    }
}

void HomeView::OnDestroy() {
    if (_isMovingOut) Cache.Freeze = false;  // the call that would have lifted it never comes
    EscapeMgr::Instance().RemoveListener(this);
}

Ref<RoomView> HomeView::GetRoom() const {
    return fields.room->Get<RoomView>();
}

bool HomeView::IsMoving() const {
    return _isMovingIn || _isMovingOut || (BottomSwitch::Instance && BottomSwitch::Instance->IsInMove());
}

// MainView's button gate asks this for each press, so a state missing here would let buttons work
// during it.
bool HomeView::IsBusy() const {
    const bool hasPopup = UIMgr::Instance && UIMgr::Instance->HasPopView();
    return IsMoving() || Cache.Freeze || hasPopup || !MainTaskController::IsCompletedAllTasks();
}

// The signal is raised when the popup closes, or by Open itself if the view can't be opened, so a
// failed popup doesn't leave the caller waiting.
Routine HomeView::OpenAndWait(const char* view) {
    Signal closed;
    Open({view, PopType::Normal}, closed.Raiser());
    co_await closed.Wait();
}

void HomeView::Open(HomePopup popup, Action whenClosed) {
    const auto open = [this, popup, whenClosed] {
        if (const Ref<Node> view = UIMgr::Instance->PopView(popup.view, popup.type, popup.style)) {
            if (whenClosed) view->Get<BaseView>()->RegisterMainTaskCallBackEvent(whenClosed);
        } else {
            // Without a view nothing will report a closing later, so the callback runs now and the
            // interface that made room returns.
            whenClosed();
            UIMoveIn();
        }
    };
    // This condition is the very one on which UIMoveOut drops a call, so a popup is opened
    // directly exactly when its callback would have been lost.
    _isUIOut && !_isMovingIn ? open() : UIMoveOut({this, open});
}

// --- The sides

void HomeView::ShowSides() {
    const Size screen = World::ScreenSize();
    for (const Ref<Node>& column : {_topLeftNode.Get(), _topRightNode.Get()}) {
        // The vertical gap grows with the screen's height: 1080 by 1920 gives 30, and 1080 by 2400
        // gives 30 * 2400 / 1080 * 9 / 16 = 37.5.
        column->Get<Grid>()->fields.gap = {IconGap, IconGap * screen.height / screen.width * 9 / 16};
        column->MarkLayout();
        ShowIcons(column);
    }
}

void HomeView::HideCollectProgress(bool isHide) {
    _topNode->Find("Collectionprogress")->SetOn(!isHide);
    for (Node* column : {&*_topLeftNode, &*_topRightNode}) {
        column->SetAt({column->At().x, isHide ? IconsTop : IconsBelowCollect});
    }
}

// There is gold for a video.
void HomeView::UpdateFreeGoldTip() {
    const bool isFree = AdsMgr::Instance().IsVideoReady() && DataManager::Get<AdsModule>().HasLeft(FreeVideo::Gold);
    _topNode->Find("TopGold/RedPoint")->SetOn(isFree);
}

// --- The buttons below

void HomeView::UpdateLevels() {
    const int level = DataManager::Get<UserModule>().Level;
    _levelText->fields.size = level < 1000 ? 80 : 70;
    _levelText->SetText(std::to_string(level));
    const bool isPast = LevelConfMgr::IsLevelMax(level);
    const HardType hard = isPast ? HardType::Normal : ConfigMgr::Instance().GetLevelHard();
    _levelBtn->Get<Image>()->SetPicture(LevelPicture(hard));
    for (const Ref<Node>& child : _levelBtn->Children()) {
        const Ref<Text> text = child->Get<Text>();
        if (text) text->fields.tone = hard == HardType::Normal ? Tone::Green : Tone::Ink;
    }
}

void HomeView::OnLevelClick() {
    auto& user = DataManager::Get<UserModule>();
    if (user.IsShowWinSteak || !user.IsOpenWinStreak()) return OpenLevel(PopType::Normal, PopupStyle::Bounce);
    user.IsShowWinSteak = true;  // explained once; the level follows
    user.Save();
    Open({"WInStreakView", PopType::Normal});
}

// With no levels left and no treasure level, LevelMax opens straight over the interface, which
// stays in place; the other branch makes room first.
void HomeView::OpenLevel(PopType type, PopupStyle style) {
    if (!AskNeighbours().treasureLevel() && LevelConfMgr::IsLevelMax(DataManager::Get<UserModule>().Level)) {
        UIMgr::Instance->PopView("LevelMax", type, style);
    } else {
        Open({"LevelsReady", type, style});
    }
}

// A finished area that has a successor outranks the number of things to build, so the tip replaces
// the count. With neither, the point is hidden.
void HomeView::UpdateTaskRedPoint() {
    auto& area = DataManager::Get<AreaModule>();
    const bool hasUnlock = area.IsFinish() && !area.IsLastArea();
    const int count = area.GetCanBuildNum();
    _unlockEffect->SetOn(hasUnlock);
    if (hasUnlock) {
        _taskRedPoint->ShowTip();
    } else if (count > 0) {
        _taskRedPoint->SetNum(count);
    } else {
        _taskRedPoint->Hide();
    }
}

// Stars are the one prop whose change refreshes the task button here.
void HomeView::OnPropChange(int id) {
    if (PropID(id) == PropID::Star) UpdateTaskRedPoint();
}

void HomeView::OnTasksClick() {
    auto& area = DataManager::Get<AreaModule>();
    if (!area.IsFinishAndReceived()) {
        Open({"BuildView", PopType::Normal, PopupStyle::Custom});
    } else {
        UIMgr::Instance->PopView(area.IsLastArea() ? "LevelMax" : "UnlockView", PopType::Normal, PopupStyle::Bounce);
    }
}

// --- Making room

void HomeView::NoteHome() {
    _sliders = {{_topNode, {0, 500}}, {_bottomNode, {0, -550}}, {_topRightNode, {550, 0}}, {_topLeftNode, {-550, 0}}};
    if (BottomSwitch::Instance) _sliders.push_back({BottomSwitch::Instance->node, {0, -500}});
    for (Slider& slider : _sliders) slider.home = slider.node->Position();
}

// Ignored when the interface is out or leaving. Otherwise the callback runs at atPosition, by
// default 0.22 seconds into a slide of 0.5, so the popup appears while the interface is still
// leaving.
void HomeView::UIMoveOut(Action callback, double atPosition) {
    if (_isUIOut && !_isMovingIn) return;
    _isMovingOut = _isUIOut = _isStopDrag = Cache.Freeze = true;
    // When a slide in is turned round, the nodes are somewhere in between. Measuring them now
    // would store wrong homes, so the earlier ones are kept.
    if (!std::exchange(_isMovingIn, false)) NoteHome();
    _movingSequence.Kill();
    _movingSequence = Sequence(this);
    // The freeze is lifted before the callback, which may itself open something that needs input.
    _movingSequence.InsertCall(atPosition, this, [callback] {
        Cache.Freeze = false;
        callback();
    });
    for (const Slider& slider : _sliders) {
        _movingSequence.Insert(0, Move(slider.node, slider.home + slider.way, fields.moveTime).Ease(Ease::InOutBack));
    }
    _movingSequence.Then(this, [this] {
        for (const Slider& slider : _sliders) slider.node->SetOn(false);
        _isMovingOut = false;
    });
}

// Dropped while staysOut is set, when the interface is in or already returning, and in a level. It
// may interrupt a slide out; the nodes then turn back from where they are, and that slide's end,
// which would switch them off, is killed.
void HomeView::UIMoveIn(Action callback) {
    if (staysOut || !_isUIOut || _isMovingIn || Cache.IsGameScene()) return;
    _isMovingOut = _isStopDrag = Cache.Freeze = false;  // the call that would have lifted it may not have come yet
    _isMovingIn = true;
    _movingSequence.Kill();
    _movingSequence = Sequence(this);
    for (const Slider& slider : _sliders) {
        slider.node->SetOn(true);
        _movingSequence.Insert(0, Move(slider.node, slider.home, fields.moveTime).Ease(Ease::OutBack));
    }
    // _isUIOut falls before the callbacks and _isMovingIn after them. A callback may thus call
    // Open or UIMoveOut at once: the call is accepted, and the homes already noted are reused.
    _movingSequence.Then(this, [this, callback] {
        _isUIOut = false;
        callback();
        OnMoveInCompleted();
        // The stored action is taken out before it runs, so it can set a new one for the next time
        // without that being wiped.
        std::exchange(OnMoveInCallBack, {})();
        _isMovingIn = false;
    });
}

// Being an escape listener is what swallows the back key: OnEscapeClick returns true and does
// nothing else. ResumeTouch has to follow, or key and drags stay blocked.
void HomeView::StopTouch() {
    _isStopTouch = true;
    EscapeMgr::Instance().AddListener(this);
}

void HomeView::ResumeTouch() {
    _isStopTouch = false;
    EscapeMgr::Instance().RemoveListener(this);
}
