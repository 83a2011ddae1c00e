// The overlay of a level's tutorial: a dark mask with spotlights, a bubble, a finger or an arrow. Only its button takes
// touches, so that the player can do what the step asks for.
#include "assets/res_mgr.h"
#include "board/game_base.h"
#include "board/game_type.h"
#include "core/event_bus.h"
#include "engine/assets/assets.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/graphics/shapes.h"
#include "engine/platform/input.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "level/main_game.h"
#include "level/round/magic_box.h"
#include "shooting/aim_dots.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/born_box_mgr.h"
#include "shooting/draw_line.h"
#include "shooting/effect_define.h"
#include "tutorial/guide_finger_ctrl.h"
#include "tutorial/guide_game_data.h"
#include "tutorial/install.h"
#include "ui/input_block.h"
#include "ui/popups/ui_mgr.h"

namespace {

// Both radii are handed to PickSkillMaterial, which converts them to the overlay's own scale.
constexpr float LauncherLight = 267, SkillLight = 198;  // radius
// The mask's alpha while a step dims the screen; InitGuideView takes it back to 0.
constexpr float Darkness = 0.7f;
constexpr Point AboveBooster = {0, 1.3f};  // the arrow's tip, world units

// In the order in which they are lit; the finger points at the last one.
constexpr struct SkillAnchor {
    SkillType skill;
    // Chooses the root that `point` is searched under, and the pointer: a bouncing arrow for a
    // booster, the tapping finger for the others.
    bool isBooster;
    const char* point;
} GuideSkill[] = {{SkillType::ThreeCircle, false, "SkillBg/Skill1/GuidePos"},
                  {SkillType::OneCol, false, "SkillBg/Skill2/GuidePos"},
                  {SkillType::OneRow, false, "SkillBg/Skill3/GuidePos"},
                  {SkillType::ThreeArea, false, "SkillBg/Skill4/GuidePos"},
                  {SkillType::LineLaser, true, "BottomImg/SkillPanel/Skill0/SkillIcon"},
                  {SkillType::RemoveColor, true, "BottomImg/SkillPanel/Skill1/SkillIcon"},
                  {SkillType::FourSkill, true, "BottomImg/SkillPanel/Skill2/SkillIcon"}};

// The paths in the table start from two different roots, so a path moved between them needs its
// isBooster changed too. The result may be null, at which UpdateSkillChg stops.
Ref<Node> GetSkillTransform(const SkillAnchor& anchor) {
    return (anchor.isBooster ? MainGame::Instance->GamePanel() : MainGame::Instance->BottomGameTf())
        ->Find(anchor.point);
}

// Null when there is no current step. It is asked anew each time, so the view keeps no step of its
// own that could go stale.
const GuideItemDefine* Step() {
    return GuideGameData::Current()->GetCurGuideInfo();
}

// GuideChange rebuilds the whole overlay through LoadGuideView: InitGuideView blanks it, the
// layout for the step's aim fills it, and ShowEntry adds what the step's own entry holds.
// GuideSkillChg only moves the lights and pointers of an AddSkill step, and GuideLaunch fades
// everything out.
class GuideUIView final : public Component {
public:
    void OnStart() override;
    void OnFrame() override;
    // The back key stays blocked from here until the view is disabled or LoadGuideView finds no
    // step, whichever comes first.
    void OnEnable() override { _backKey = Block(Input::BackKey); }
    void OnDisable() override { _backKey.Release(); }

private:
    Routine ShowAfterMagicBox();
    void LoadGuideView();
    void InitGuideView();
    void FadeOut();
    void OnPlayGuide() { GuideGameData::Current()->CompleteHintAffirmGuide(); }
    void LoadRoundEndView(const GuideViewDefine* view);
    void LoadAddSkillView();
    void LoadSwapBallView();
    void LoadHintAimView(const GuideViewDefine* view);
    void LoadTouchEndView(const GuideViewDefine* view);
    void ShowEntry(const GuideViewDefine& view);
    void ShowFinger(const GuideViewDefine* view, GuideFingerCtrl::Kind kind);
    void ShowMask() { _blackImg->SetAlpha(Darkness); }
    void PickSkillMaterial(Point position, float radius);
    void ArrowsTfTween(Point position, bool isAbove);
    void UpdateSkillChg();
    void ShowLine(std::vector<Point> path);

    Part<Spotlights> _mask{this, ""};
    Part<Image> _blackImg{this, ""}, _ballImg{this, "BallImg"};
    Part<Button> _playBtn{this, "PlayBtn"};
    Part<Node> _explainBg{this, "ExplainBg"}, _arrowsTf{this, "ArrowsImg"};
    Part<Text> _explain{this, "ExplainBg/titleguide"};
    Part<GuideFingerCtrl> _guideFinger{this, "GuideFinger"};
    // Made by ShowLine for one step and destroyed by InitGuideView, unlike the parts above, which
    // are only switched on and off.
    Ref<Node> _line, _lineEnd;
    // InitGuideView and FadeOut end this wait, so that a step change or a shot during it is not
    // followed by a late second showing.
    RoutineHandle _waiting;
    InputBlock _backKey;
    // _isShown lasts until a fade-out has finished, and tells LoadGuideView whether to fade in
    // from nothing.
    bool _isTouchEndGuide = false, _isShown = false;
};

const Registered<GuideUIView> GuideUIViewClass("GuideUIView");

void GuideUIView::OnStart() {
    _playBtn->onClick.Add({this, &GuideUIView::OnPlayGuide});
    EnumEvent::Register(EventDefine::GuideChange, {this, &GuideUIView::LoadGuideView});
    EnumEvent::Register(EventDefine::GuideSkillChg, {this, &GuideUIView::UpdateSkillChg});
    EnumEvent::Register(EventDefine::GuideLaunch, {this, &GuideUIView::FadeOut});
    _waiting = Run(ShowAfterMagicBox());
}

// Waits for the win-streak box, which is over the board at the level's start and would cover the spotlight.
Routine GuideUIView::ShowAfterMagicBox() {
    // Blanks the overlay first, so that nothing of it is seen during the wait.
    InitGuideView();
    if (const Ref<MagicBox> box = MainGame::Instance->node->GetBelow<MagicBox>()) {
        // The box may be destroyed while it is waited for, so that is tested before its clips are
        // asked.
        co_await Until([box] { return !box || !box->node->Get<Clips>()->IsPlaying(); });
    }
    LoadGuideView();
}

void GuideUIView::OnFrame() {
    if (_isTouchEndGuide && GameInput().First()) GuideGameData::Current()->CompleteTouchEndGuide();
}

// The common blank state, set at the start, before each step and after a fade-out. It leaves the
// node's own alpha and the back key alone, as its callers handle these.
void GuideUIView::InitGuideView() {
    _waiting.End();
    _isTouchEndGuide = _isShown = false;
    _blackImg->SetAlpha(0);
    _mask->fields.lights.clear();
    // The arrow's bounce loops without end, so switching the arrow off is not enough to finish it.
    KillTweens(_arrowsTf.Get());
    const Ref<Node> parts[] = {_playBtn->node, _explainBg, _arrowsTf, _ballImg->node, _guideFinger->node};
    for (const Ref<Node>& part : parts) part->SetOn(false);
    for (const Ref<Node>& part : {_line, _lineEnd}) {
        if (part) part->Destroy();
    }
}

void GuideUIView::FadeOut() {
    _waiting.End();
    // Lowered at once and not after the fade, or a touch in these 0.15 seconds would report the
    // step's end again.
    _isTouchEndGuide = false;
    // A fade-in may still be running and would pull the same alpha the other way.
    KillTweens(node);
    Fade(node, 0, 0.15).Then(this, [this] {
        InitGuideView();
        // A launch fades the overlay out while a step may still be current, so UIMgr is called
        // only if none is left.
        if (!Step()) UIMgr::Instance->IsShowGuideView();
    });
}

void GuideUIView::LoadGuideView() {
    const GuideItemDefine* step = Step();
    if (!step) {
        // Released before the fade, so that the player has the back key again at once.
        _backKey.Release();
        return FadeOut();
    }
    KillTweens(node);
    // Must come before InitGuideView, which clears _isShown. A step that interrupts a fade-out at
    // alpha 0.4 goes on from 0.4 to 1 and does not blink.
    if (!_isShown) node->SetAlpha(0);
    InitGuideView();
    _isShown = true;
    Fade(node, 1, 0.2);
    if (step->Explain) {
        _explain->SetKey(step->Explain);
        _explainBg->SetOn(true);
    }
    // Points into the step's data, or is null if the step has no entry; each layout has to cope
    // with null.
    const GuideViewDefine* view = step->View ? &*step->View : nullptr;
    switch (step->GuideAim) {
        case GuideAimType::RoundEnd:
            LoadRoundEndView(view);
            break;
        case GuideAimType::AddSkill:
            LoadAddSkillView();
            break;
        case GuideAimType::BallArrive:
            ShowFinger(view, GuideFingerCtrl::Taps);
            break;
        case GuideAimType::SwapBall:
            LoadSwapBallView();
            break;
        case GuideAimType::HintAffirm:
            LoadHintAimView(view);
            break;
        case GuideAimType::TouchEnd:
            LoadTouchEndView(view);
            break;
        case GuideAimType::ItemSkillEnd:  // the player just fires
            break;
    }
    // Comes last, so that an entry's ExplainPos wins over the place that the layout gave the
    // bubble. Its lights are added to the layout's.
    if (view) ShowEntry(*view);
}

// --- One layout per GuideAimType

void GuideUIView::LoadRoundEndView(const GuideViewDefine* view) {
    _explainBg->SetPosition({0, 460});
    if (!view) _guideFinger->SetFingerLocalPostion({68, 5});
}

void GuideUIView::LoadAddSkillView() {
    _explainBg->SetPosition({0, -96});
    UpdateSkillChg();
}

void GuideUIView::LoadSwapBallView() {
    _explainBg->SetPosition({0, 435});
    const Point cup = MainGame::Instance->BottomGameTf()->Find("BornBox/GuidePos")->WorldPosition();
    PickSkillMaterial(cup, LauncherLight);
    _guideFinger->SetFingerPostion(cup, GuideFingerCtrl::Taps);
}

void GuideUIView::LoadHintAimView(const GuideViewDefine* view) {
    ShowMask();
    _playBtn->node->SetOn(true);
    _explainBg->SetPosition({0, 234});
    // Entries hold hundredths of a world unit: a FingerPos of (250, -100) puts the arrow at (2.5,
    // -1).
    if (view && view->FingerPos) ArrowsTfTween(*view->FingerPos / 100, false);
}

void GuideUIView::LoadTouchEndView(const GuideViewDefine* view) {
    _isTouchEndGuide = true;
    ShowFinger(view, GuideFingerCtrl::Aims);
    if (view && !view->LinePos.empty()) ShowLine(view->LinePos);
}

void GuideUIView::ShowEntry(const GuideViewDefine& view) {
    if (view.ExplainPos) {
        // The shift adds the bottom's whole world y. With the ball at y = -4 and the bottom at y =
        // -0.5, an ExplainPos y of -600 becomes -6 and then -6.5, while 200 stays at 2.
        Point at = *view.ExplainPos / 100;
        // Below the launcher, which stands lower on tall screens
        if (at.y < BornBoxCtrl::Instance->LaunchBallPos().y)
            at.y += MainGame::Instance->BottomGameTf()->WorldPosition().y;
        _explainBg->SetWorldPosition(at);
    }
    for (const Point light : view.LightPos) PickSkillMaterial(light / 100, view.Slider);
}

void GuideUIView::ShowFinger(const GuideViewDefine* view, GuideFingerCtrl::Kind kind) {
    // Aims needs a FingerPos as well, although its finger is then placed at the launcher's ball
    // and not there.
    if (!view || !view->FingerPos) return;
    const bool aims = kind == GuideFingerCtrl::Aims;
    _guideFinger->SetFingerPostion(aims ? BornBoxCtrl::Instance->LaunchBallPos() : *view->FingerPos / 100, kind);
}

// Adds one light and dims the screen; clearing the earlier lights is up to the caller. Dividing by
// the node's scale keeps the size: at a scale of 0.5, a radius of 198 is stored as 396.
void GuideUIView::PickSkillMaterial(Point position, float radius) {
    ShowMask();
    // On wide screens the canvas has another scale than the board.
    _mask->fields.lights.push_back({node->FromWorld(position).value_or(Point()), radius / ScaleOf(node->ToWorld())});
}

void GuideUIView::ArrowsTfTween(Point position, bool isAbove) {
    // UpdateSkillChg can call this while the arrow is bouncing. The old bounce has to go before
    // the position is set, and the new one starts from that position.
    KillTweens(_arrowsTf.Get());
    _arrowsTf->SetRotation(isAbove ? 0 : 180);
    _arrowsTf->SetWorldPosition(position);
    _arrowsTf->SetOn(true);
    Punch(_arrowsTf, {0, -30}, 1).Loop();
}

// Lights the skills that are still to be armed.
void GuideUIView::UpdateSkillChg() {
    const GuideItemDefine* step = Step();
    // The event can also come during a step with another aim, whose lights must stay.
    if (!step || step->GuideAim != GuideAimType::AddSkill) return;
    _mask->fields.lights.clear();
    const SkillType armed = GameTypeMgr::Instance().GameModel().BallSkill();
    for (const SkillAnchor& anchor : GuideSkill) {
        // If the step asks for ThreeCircle and OneRow and ThreeCircle is armed, only Skill3 is lit
        // and gets the finger.
        if (!IsContainSkill(step->GuideSkill, anchor.skill) || IsContainSkill(armed, anchor.skill)) continue;
        const Ref<Node> point = GetSkillTransform(anchor);
        if (!point) return;
        PickSkillMaterial(point->WorldPosition(), SkillLight);
        if (anchor.isBooster) {
            ArrowsTfTween(point->WorldPosition() + AboveBooster, true);
        } else {
            _guideFinger->SetFingerPostion(point->WorldPosition(), GuideFingerCtrl::Taps);
        }
    }
}

// An aim line and the launcher's ball, drawn above the mask.
void GuideUIView::ShowLine(std::vector<Point> path) {
    // Works on its own copy, so the step's data keeps its hundredths. The ball's position is
    // already in world units and therefore goes in after the division.
    for (Point& point : path) point = point / 100;
    path.insert(path.begin(), BornBoxCtrl::Instance->LaunchBallPos());
    _line = Assets::Make(EffectDefine::LineRdPrefabName, node);
    _line->Get<AimDots>()->SetPath(path, DrawLine::Instance->GetCurBallLineMaterial());
    _lineEnd = DrawLine::Instance->GetEndGo()->Copy(node);
    DrawLine::PlaceEnd(*_lineEnd, path);
    _ballImg->SetPicture(BornBoxMgr::Instance().GetBabySprite(0));
    _ballImg->node->SetWorldPosition(path.front());
    _ballImg->node->SetOn(true);
}

}  // namespace

Routine LoadLevelGuide() {
    if (Host().IsHaveGuide()) ResMgr::Instance->GameGuideObj();
    co_return;
}
