// Lies over a level while it explains something: the dark ground with its lights, the words, what points at things. It
// takes no touches but those on its button, so that the player can do what is asked for.
#include <algorithm>

#include "assets/res_mgr.h"
#include "board/game_base.h"
#include "board/game_type.h"
#include "core/event_bus.h"
#include "engine/assets/assets.h"
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/graphics/shapes.h"
#include "engine/platform/input.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "foundation/cache.h"
#include "level/main_game.h"
#include "shooting/aim_dots.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/draw_line.h"
#include "shooting/effect_define.h"
#include "tutorial/guide_finger_ctrl.h"
#include "tutorial/guide_game_data.h"
#include "tutorial/install.h"
#include "ui/ui_mgr.h"

namespace {

constexpr float LauncherLight = 267, SkillLight = 140;  // radius
constexpr float WordsGap = 125, EdgeGap = 160;          // from the middle of the words to a light, and to the edge
constexpr float HighWords = 450, LowWords = -96;        // where nothing is lit on the board
constexpr float ArrowGap = 30;                          // below a light
constexpr float Darkness = 0.7f;
constexpr double FadeTime = 0.2;

struct SkillPlace {
    SkillType skill;
    bool isBooster;
    const char* button;
};
constexpr SkillPlace SkillPlaces[] = {{SkillType::ThreeCircle, false, "SkillBg/Skill1"},
                                      {SkillType::OneCol, false, "SkillBg/Skill2"},
                                      {SkillType::OneRow, false, "SkillBg/Skill3"},
                                      {SkillType::ThreeArea, false, "SkillBg/Skill4"},
                                      {SkillType::LineLaser, true, "BottomImg/SkillPanel/Skill0"},
                                      {SkillType::RemoveColor, true, "BottomImg/SkillPanel/Skill1"},
                                      {SkillType::FourSkill, true, "BottomImg/SkillPanel/Skill2"}};

class GuideUIView final : public Component {
public:
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override { Cache.EscEnable = true; }

private:
    void LoadGuideView();
    void Clear();
    void LightUp(Point position, float radius);
    float WordsHeight(GuideAimType aim) const;
    void ShowArrow(Point position, bool isAbove);
    void ShowLauncher();
    void ShowSkills();
    void ShowLine(std::vector<Point> way);

    Part<Spotlights> _mask{this, ""};
    Part<Image> _blackImg{this, ""}, _ballImg{this, "BallImg"};
    Part<Button> _playBtn{this, "PlayBtn"};
    Part<Node> _explainBg{this, "ExplainBg"}, _arrowsTf{this, "ArrowsImg"};
    Part<Text> _explain{this, "ExplainBg/titleguide"};
    Part<GuideFingerCtrl> _guideFinger{this, "GuideFinger"};
    Ref<Node> _line, _lineEnd;
    bool _isTouchEndGuide = false;
};

const Registered<GuideUIView> GuideUIViewClass("GuideUIView");

Routine Prepare() {
    if (Hosts().level->IsHaveGuide()) ResMgr::Instance->GameGuideObj();
    co_return;
}

void GuideUIView::OnStart() {
    _blackImg->SetAlpha(0);
    _playBtn->onClick.Add({this, [] { GuideGameData::Current()->CompleteHintAffirmGuide(); }});
    EnumEvent::Register(EventDefine::GuideChange, {this, &GuideUIView::LoadGuideView});
    EnumEvent::Register(EventDefine::GuideSkillChg, {this, &GuideUIView::ShowSkills});
    EnumEvent::Register(EventDefine::GuideLaunch, {this, &GuideUIView::Clear});
    LoadGuideView();
}

void GuideUIView::OnFrame() {
    if (_isTouchEndGuide && GameInput().First()) GuideGameData::Current()->CompleteTouchEndGuide();
}

void GuideUIView::Clear() {
    _isTouchEndGuide = false;
    Fade(_blackImg, 0, FadeTime);
    KillTweens(_arrowsTf.Get());
    const Ref<Node> parts[] = {_playBtn->node, _explainBg, _arrowsTf, _ballImg->node, _guideFinger->node};
    for (const Ref<Node>& part : parts) part->SetOn(false);
    for (const Ref<Node>& part : {_line, _lineEnd}) {
        if (part) part->Destroy();
    }
}

void GuideUIView::LoadGuideView() {
    const GuideItemDefine* step = GuideGameData::Current()->GetCurGuideInfo();
    if (!step) return UIMgr::Instance->IsShowGuideView();
    Clear();
    const GuideViewDefine& view = step->view;
    const bool isAffirmed = step->GuideAim == GuideAimType::HintAffirm;
    _explainBg->SetOn(!view.Explain.empty());
    _explain->SetKey(view.Explain);
    _playBtn->node->SetOn(isAffirmed);
    _isTouchEndGuide = step->GuideAim == GuideAimType::TouchEnd;

    _mask->fields.lights.clear();
    for (const auto& light : view.LightPos) {
        LightUp(light.middle / 100, light.radius);
        if (isAffirmed) ShowArrow((light.middle - Point{0, light.radius + ArrowGap}) / 100, false);
    }
    _explainBg->SetPosition({0, WordsHeight(step->GuideAim)});
    if (step->GuideAim == GuideAimType::SwapBall) ShowLauncher();
    ShowSkills();
    if (isAffirmed || !_mask->fields.lights.empty()) Fade(_blackImg, Darkness, FadeTime);

    if (view.FingerPos) {
        _guideFinger->SetFingerPostion(*view.FingerPos / 100,
                                       _isTouchEndGuide ? GuideFingerCtrl::Aims : GuideFingerCtrl::Taps);
    }
    if (!view.LinePos.empty()) ShowLine(view.LinePos);
}

void GuideUIView::LightUp(Point position, float radius) {
    // On wide screens the interface is larger than the board.
    _mask->fields.lights.push_back({node->FromWorld(position).value_or(Point()), radius / ScaleOf(node->ToWorld())});
}

float GuideUIView::WordsHeight(GuideAimType aim) const {
    const auto& lights = _mask->fields.lights;
    if (lights.empty()) return aim == GuideAimType::AddSkill ? LowWords : HighWords;
    float top = 0;
    for (const auto& light : lights) top = std::max(top, light.middle.y + light.radius);
    return std::min(top + WordsGap, node->GetSize().height / 2 - EdgeGap);
}

void GuideUIView::ShowArrow(Point position, bool isAbove) {
    KillTweens(_arrowsTf.Get());
    _arrowsTf->SetTurn(isAbove ? 0 : 180);
    _arrowsTf->SetWorldPosition(position);
    _arrowsTf->SetOn(true);
    Punch(_arrowsTf, {0, isAbove ? 30.f : -30.f}, 1).Loop();
}

void GuideUIView::ShowLauncher() {
    const Point cup = MainGame::Instance->BottomGameTf()->Find("BornBox/GuidePos")->WorldPosition();
    LightUp(cup, LauncherLight);
    _guideFinger->SetFingerPostion(cup, GuideFingerCtrl::Taps);
}

// Those that are still to be armed.
void GuideUIView::ShowSkills() {
    const GuideItemDefine* step = GuideGameData::Current()->GetCurGuideInfo();
    if (step->GuideAim != GuideAimType::AddSkill) return;
    _mask->fields.lights.clear();
    const SkillType armed = GameTypeMgr::Instance().GameModel().BallSkill();
    for (const SkillPlace& place : SkillPlaces) {
        if (!IsContainSkill(step->GuideSkill, place.skill) || IsContainSkill(armed, place.skill)) continue;
        const Ref<Node> panel = place.isBooster ? MainGame::Instance->GamePanel() : MainGame::Instance->BottomGameTf();
        const Ref<Node> button = panel->Find(place.button);
        LightUp(button->WorldPosition(), SkillLight);
        if (place.isBooster) {
            ShowArrow(button->WorldPosition() + Point{0, button->GetSize().height / 200}, true);
        } else {
            _guideFinger->SetFingerPostion(button->WorldPosition(), GuideFingerCtrl::Taps);
        }
    }
}

// What an aim would show, over the dark ground.
void GuideUIView::ShowLine(std::vector<Point> way) {
    for (Point& point : way) point = point / 100;
    way.insert(way.begin(), BornBoxCtrl::Instance->LaunchBallPos());
    _line = Assets::Make(EffectDefine::LineRdPrefabName, node);
    _line->Get<AimDots>()->SetPath(way, DrawLine::Instance->GetCurBallLineMaterial());
    _lineEnd = DrawLine::Instance->GetEndGo()->Copy(node);
    _lineEnd->SetWorldPosition(way.back());
    _lineEnd->SetOn(true);
    _ballImg->SetPicture(BornBoxCtrl::GetBabySprite(0));
    _ballImg->node->SetWorldPosition(way.front());
    _ballImg->node->SetOn(true);
}

}  // namespace

Routine LoadLevelGuide() {
    return Prepare();
}
