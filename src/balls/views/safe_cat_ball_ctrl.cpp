#include "balls/views/safe_cat_ball_ctrl.h"

#include <array>

#include "assets/aab_util.h"
#include "assets/sound_base.h"
#include "assets/sprite_atlas_mgr.h"
#include "board/model.h"
#include "board/views/view_kinds.h"
#include "core/device.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "level/camera_move_ctrl.h"
#include "level/main_game.h"

namespace {

const BallView<SafeCatBallCtrl> View(BubbleType::SafeCat);

struct Look {
    const char *back, *front, *state, *pet;
};
const Look& LookOf(EColorType color) {
    static const std::array<Look, 5> looks = {{{"icon_60007", "icon_60014", "Ani_CatBall_Blue", "board/pet-cat"},
                                               {"icon_60001", "icon_60011", "Ani_CatBall_Red", "board/pet-panda"},
                                               {"icon_60003", "icon_60012", "Ani_CatBall_Orange", "board/pet-rabbit"},
                                               {"icon_60007", "icon_60014", "Ani_CatBall_Blue", "board/pet-cat"},
                                               {"icon_60005", "icon_60013", "Ani_CatBall_Green", "board/pet-fox"}}};
    return looks[size_t(color)];
}

constexpr float NearTop = 8;  // world units above the camera's centre; a pet higher than this hops downwards

}  // namespace

void SafeCatBallCtrl::SetBallInfo(BallBase& ball) {
    BallCtrl::SetBallInfo(ball);
    ShowColor();
}

void SafeCatBallCtrl::ShowColor() {
    const Look& look = LookOf(_curBall->ColorType());
    _pet = look.pet;
    _back->SetPicture(SpriteAtlasMgr::GetGameSprite(look.back));
    _front->SetPicture(SpriteAtlasMgr::GetGameSprite(look.front));
    if (_isPlayEffect) _ballAnimator->Play(look.state);
}

void SafeCatBallCtrl::ChgBallColor() {
    if (_curBall && std::exchange(_curBall->IsWaitChangeColor, false)) ShowColor();
}

void SafeCatBallCtrl::IsPlayBallEffect() {
    if (_isPlayEffect || !_curBall || _curBall->IsWiped()) return;
    if (!Model().CurBallIsInScreen(_curBall->Index())) return;
    _isPlayEffect = true;
    _catImg->SetOn(false);
    _catBall->SetOn(true);
    ShowColor();
    Run(LookAbout());
}

Routine SafeCatBallCtrl::LookAbout() {
    static constexpr std::array Looks = {"Ani_CatBall_Blink", "Ani_CatBall_Look", "Ani_CatBall_Kick"};
    for (double wait = 5;; wait = LookRandom().Real(5, 8.3)) {
        co_await Seconds(wait);
        if (_curBall->IsWiped()) co_return;
        const char* look = Device::ISLow() ? "Ani_CatBall_Look_Low" : Looks[size_t(LookRandom().Below(3))];
        _catBall->Get<Animator>()->Play(look);
    }
}

void SafeCatBallCtrl::AddRigidbody() {
    DestoryAction();  // it never reaches the bottom, so its energy is released here
    CurState = BallState::FALLEN;
    PetFallAnimator();
}

void SafeCatBallCtrl::DelBallCtrl() {
    PetFallAnimator();
}

void SafeCatBallCtrl::PetFallAnimator() {
    PlayElementDestory();
    node->SetParent(MainGame::Instance->DropBallTf(), Keep::World);
    if (const Ref<BoxCollider> circle = node->Get<BoxCollider>()) circle->SetEnabled(false);
    _catBall->SetOn(false);
    _catImg->SetOn(false);
    SoundBase::Play("target_appear");
    Run(HopOut());
}

Routine SafeCatBallCtrl::HopOut() {
    const bool down = node->WorldPosition().y - CameraMoveCtrl::Instance->node->WorldPosition().y > NearTop;
    if (const Ref<Node> hop = AABUtil::InstantiateGamePrefab("CatBall_Hit", node)) {
        hop->Find("Pet")->Get<Sprite>()->SetPicture(_pet);
        hop->Get<Clips>()->Play(down ? "CatBall_Hit_Down" : "CatBall_Hit");
        co_await Seconds(0.6);
    }
    const Ref<Node> flight = AABUtil::InstantiateGamePrefab("PetFallCtrl", MainGame::Instance->node);
    if (flight) {
        flight->Find("FX_Special_CatFly/Pet")->Get<Sprite>()->SetPicture(_pet);
        flight->SetWorldPosition(node->WorldPosition() + Point{0, down ? -1 : 0.6f});
    } else {
        MainGame::Instance->FlyItemAddGoalView();
    }
    node->Destroy();
}
