#include "level/main_game.h"

#include <algorithm>

#include "assets/aab_util.h"
#include "assets/music_base.h"
#include "assets/particle_pools.h"
#include "assets/res_mgr.h"
#include "assets/sound_base.h"
#include "board/model.h"
#include "board/views/create_ball.h"
#include "core/device.h"
#include "core/event_bus.h"
#include "core/game_constant.h"
#include "core/platform_facts.h"
#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "foundation/cache.h"
#include "foundation/prop_id.h"
#include "foundation/saves/user_module.h"
#include "level/bottom_game_ctrl.h"
#include "level/camera_move_ctrl.h"
#include "level/modes/rotate_center_ctrl.h"
#include "level/modes/upwards_game_view.h"
#include "level/round/magic_box.h"
#include "level/round/skill_titles.h"
#include "rewards/effect_mgr.h"
#include "scenes/resident.h"
#include "shooting/born_box_ctrl.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<MainGame> MainGameClass("MainGame");

}  // namespace

void MainGame::OnCreate() {
    if (Instance) return node->Destroy();
    Instance = this;
    LevelStage::Instance = this;
    RoundStage::OnCreate();
    EnumEvent::Register(EventDefine::GameFail, {this, &MainGame::OnGameFail});
}

// --- The scene

Ref<Node> MainGame::TakeObject(const std::string& name, Ref<Node> parent) {
    const Ref<Node> object = Resident::Instance().GameLoader.GetSceneObject(name);
    object->SetParent(parent, Keep::Local);
    return object;
}

void MainGame::HideCounters() {
    SetGoldBarActive(false);
    SetEnergyBarActive(false);
}

void MainGame::OnStart() {
    EnumEvent::Register(EventDefine::PropAddInGame, {this, &MainGame::HideCounters});
    InitBorder();
    InitShield();
    InitBottomGameObj();
    CreateBall::Instance->StartCreate();
    InitGameScene();
    SetFuzzyBg();
    for (const char* burst : {"BallEffect1", "BallEffect2", "BallEffect3", "BallEffect4", "FX_Base_Fall"}) {
        ParticlePools::Instance->ReservePaticle(burst, 12);
    }
    MusicBase::PlayGameMusic();
    InitGameUI();
}

void MainGame::InitBorder() {
    fields.TopBorder->SetOn(false);
    TakeObject("Border", fields.GameRoot)->SetOn(true);
}

void MainGame::InitShield() {
    _shieldTf = TakeObject("Shield", fields.GameRoot);
    _shieldTf->SetOn(Mode().hasShield);
}

void MainGame::InitBottomGameObj() {
    LogGame("IsSliceLauncher: {}", GameConstant::IsSliceLauncher() ? "True" : "False");
    _bottomGame = TakeObject("BottomGameObj2", fields.GameRoot);
    _bottomGame->SetOn(false);
    _bottomGame->SetName("BottomGameObj");
}

void MainGame::InitGameScene() {
    NewGamePlayObject();
    GameTypeMgr::Instance().SetGameState(GameState::Starting);
    CameraMoveCtrl::Instance->OnMoved.Add({this, &MainGame::MoveBackground});
    CameraMoveCtrl::Instance->GameStartMoveCamera();
}

void MainGame::NewGamePlayObject() {
    const std::string key = Mode().view;
    if (!key.empty()) AABUtil::InstantiateSyn(key, fields.GameRoot->Find("Meshes"));
}

void MainGame::InitGameUI() {
    _gamePanel = TakeObject("GamePanel2", UIMgr::Instance->node);
    _gamePanel->SetName("GamePanel");
    _gamePanel->SetSiblingIndex(1);  // in front of the awning
    _gamePanel->SetOn(true);
    CameraMoveCtrl::Instance->OnMoved.Add({this, &MainGame::FadeBottomBar});
}

// The launcher sinks below the bar while the camera is up.
void MainGame::FadeBottomBar(float cameraHeight) {
    constexpr float Hidden = 1.2f;
    _gamePanel->Find("BottomImg")->SetAlpha(std::max(1 - cameraHeight / Hidden, 0.0f));
}

void MainGame::SetFuzzyBg() {
    const std::string& room = ResMgr::Instance->BgSprite().Key();
    std::string key = room.starts_with("AreaBg/") ? room : "AreaBg/DimLoungeBg";
    _bgMiddle->SetPicture(key);
    if (Device::ISWideScreen()) {
        _bgLeft->SetPicture(key + "01");
        _bgRight->SetPicture(key + "02");
    }
    key.replace(key.rfind("Bg"), 2, "Awning");
    for (const Ref<Node>& part : UIMgr::Instance->node->Find("Awning")->Children()) {
        part->SetOn(Device::ISWideScreen() || part->Name() == "Middle");
        part->Get<Image>()->SetPicture(key);
    }
}

// The background stays fixed as long as the awning hides its upper edge, then follows the camera. Long screens show
// more of it, so there it follows sooner.
void MainGame::MoveBackground(float cameraHeight) {
    constexpr float Awning = 150;
    const float reach = (_bgMiddle->node->GetSize().height - World::ScreenSize().height) / 2 + Awning;
    const float height = std::max(cameraHeight * 100 - reach, 0.0f);
    for (const Ref<Sprite>& part : {_bgMiddle.Get(), _bgLeft.Get(), _bgRight.Get()}) part->node->SetY(height);
}

float MainGame::GameBottomHeight() {
    const float surplus = float(Platform().screenHeight) - float(Platform().screenWidth) / 0.5625f;  // pixels
    return 150 + std::clamp(std::trunc(surplus), 0.0f, 100.0f);
}

Ref<Node> MainGame::GoldBarGo() const {
    return _gamePanel->Find("GoalUI/TopNode/TopGold/Icon");
}

Ref<Node> MainGame::EnergyTF() const {
    return _gamePanel->Find("GoalUI/TopNode/TopEnergy/Icon");
}

Ref<Node> MainGame::GetPasueTF() const {
    return _gamePanel->Find("Bottom/Pasue/Button");
}

Ref<Node> MainGame::GetPropFlyTF(PropID item) const {
    switch (item) {
        case PropID::RocketGun:
            return _gamePanel->Find("BottomImg/SkillPanel/Skill0");
        case PropID::RainbowBall:
            return _gamePanel->Find("BottomImg/SkillPanel/Skill1");
        case PropID::Whirlwind:
            return _gamePanel->Find("BottomImg/SkillPanel/Skill2");
        default:
            return GetPasueTF();
    }
}

// --- The start

void MainGame::ShowGameAimView() {
    if (RotateCenterCtrl::Instance) RotateCenterCtrl::Instance->StartMoveCameraEnd();
    EnumEvent::Dispatch(EventDefine::InitGameDic);
    fields.TopBorder->SetOn(true);
    if (!UIMgr::Instance->PopView("StartGameAim", PopType::Normal, PopupStyle::Bounce)) GameStartViewClose();
}

// On tall screens the launcher moves down, but stays above the taller bottom bar, whose extra height is rounded down to
// whole world units.
void MainGame::ResetBoxPosition() {
    if (Device::ISWideScreen()) return;
    const int barUnits = (int(GameBottomHeight()) - 100) / 100;
    const float lower = (World::ScreenSize().height - 1920) / 2 - float(100 * barUnits);
    for (const Ref<Node>& part : {_bottomGame, _shieldTf}) part->SetY(part->Position().y - lower);
}

void MainGame::GameStartViewClose() {
    ResetBoxPosition();
    _bottomGame->SetOn(true);
    BornBoxCtrl::Instance->InitBabyBalls();
    EnumEvent::Dispatch(EventDefine::BornFirstBallChg);
}

void MainGame::GameStart() {
    const bool hasTreats = Cache.WinStreakNum > 0 && User().IsOpenWinStreak() &&
                           GameTypeMgr::Instance().GameState() == GameState::Starting;
    const Ref<Node> box = hasTreats ? AABUtil::InstantiateGamePrefab("MagicBox", node) : nullptr;
    if (!box) return StartGame();
    box->Get<MagicBox>()->ShowMagicBox(std::min(Cache.WinStreakNum, UserModule::MaxWinStreak),
                                       {this, &MainGame::StartGame});
}

void MainGame::StartGame() {
    if (const Ref<Node> goal = _gamePanel->Find("GoalUI/Goal/GoalRight/MiniIcon")) {
        _flyTarget->SetWorldPosition(goal->WorldPosition());
    }
    GameTypeMgr::Instance().SetGameState(GameState::Playing);
    UIMgr::Instance->IsShowGuideView();
    EnumEvent::Dispatch(EventDefine::GameStart);
    Run(IntervalRun());
    if (Cache.IsMagicBoxRainBall && Model().AddPropSkill(SkillType::RemoveColor)) {
        SoundBase::Play("game_skill_common04");
        BornBoxCtrl::Instance->ShowInitiateEffect(
            ParticlePools::Instance->GetParticleEffect("FX_Skill_RainbowBall_Initiate"));
        BornBoxCtrl::Instance->SetSkillBallSprite();
    }
}

void MainGame::ResumeWith(int balls) {
    BornBoxCtrl::Instance->BuyBalls(balls);
    GameTypeMgr::Instance().SetGameState(GameState::Playing);
}

void MainGame::PlayOn(int balls, Action resumed) {
    const auto landed = [balls, resumed] {
        ResumeWith(balls);
        resumed();
    };
    _bottomGame->Get<BottomGameCtrl>()->PlayFailAddMove(balls, {this, landed});
}

Routine MainGame::IntervalRun() {
    for (;;) {
        co_await Seconds(3);
        for (const int id : Model().CurScreenInfo().RandomFireFly3BallId()) {
            if (const Ref<BallCtrl> firefly = GetBallCtrlById(id)) firefly->PlayIdle();
        }
    }
}

// --- The end

Routine MainGame::ShowBuyMoves() {
    SoundBase::Play("cup_empty");
    co_await Seconds(0.5);
    UIMgr::Instance->PopView("BuyMoves", PopType::Normal, PopupStyle::Bounce);
}

// --- Skills and the aim

int MainGame::AddSkillAT(SkillType skill) {
    return node->Get<SkillTitles>()->AddSkillAT(skill);
}

int MainGame::UsedSkillNum() const {
    return node->Get<SkillTitles>()->UsedSkillNum();
}

void MainGame::DelayedItemSkillEffect() {
    Wait(this, 0.3).Then(this, [this] {
        if (!Model().HasPropSkill()) return;  // cancelled, or its round is over already
        node->Get<SkillTitles>()->ShowUltimateAT();
        BornBoxCtrl::Instance->SetSkillBallSprite();
    });
}

void MainGame::CleanBallSkill() {
    node->Get<SkillTitles>()->CleanBallSkill();
}

void MainGame::SetLucencyUpwards(int cell) {
    if (UpwardsGameView::Instance) UpwardsGameView::Instance->SetLucencyUpwards(cell);
}

void MainGame::RotateMap() {
    if (RotateCenterCtrl::Instance) RotateCenterCtrl::Instance->RotateMap();
}

void MainGame::StopRotateMap() {
    if (RotateCenterCtrl::Instance) RotateCenterCtrl::Instance->StopRotateMap();
}

// --- HUD

void MainGame::HideTap() {
    _gamePanel->Find("BottomImg/VictoryText")->SetOn(false);
}

int MainGame::ShownProgress() const {
    return Mode().goalItemsFly ? _goalItems : Model().GetCurProgress();
}

bool MainGame::IsFullProgress() const {
    return ShownProgress() >= Model().GetCurProgress();
}

void MainGame::FlyItemAddGoalView() {
    _goalItems++;
    OnGoalItem();
}
