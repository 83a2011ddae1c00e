#include "level/round/magic_box.h"

#include <fmt/core.h>

#include "assets/sound_base.h"
#include "board/model.h"
#include "board/views/create_ball.h"
#include "core/game_constant.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "foundation/cache.h"
#include "level/round/skill_effects.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/born_box_mgr.h"

namespace {

const Registered<MagicBox> MagicBoxClass("MagicBox");

using GameConstant::FrameTime;
constexpr double OpenTime = 70 * FrameTime, ThrowGap = 15 * FrameTime, FlyTime = 50 * FrameTime,
                 LeaveTime = 235 * FrameTime;

}  // namespace

void MagicBox::ShowMagicBox(int winStreak, Action then) {
    _body->SetPicture(fmt::format("MagicboxUI/magicbox{}_1", winStreak));
    _cap->SetPicture(fmt::format("MagicboxUI/magicbox{}_2", winStreak));
    _hole->SetPicture(fmt::format("MagicboxUI/magicbox{}_3", winStreak));
    _body->node->SetSize({winStreak <= 2 ? 300.0f : 310.0f, 207});
    node->SetOn(true);
    _onRainBallLanded = std::move(then);
    Run(Show(winStreak));
}

Routine MagicBox::Show(int winStreak) {
    const std::vector<int> cells = Model().GetReplaceListRandom(Replacements[winStreak]);
    node->Get<Clips>()->Play("Ani_Magicbox");
    SoundBase::Play("build_box_fly");
    co_await Seconds(OpenTime);
    SoundBase::Play("game_use_boosts_1");
    for (size_t i = 0; i < cells.size(); i++) Treat(i)->SetOn(true);
    for (size_t i = 0; i < cells.size(); i++) {
        ThrowReplacement(i, cells[i]);
        co_await Seconds(ThrowGap);
    }
    if (winStreak >= UserModule::MaxWinStreak) {
        ThrowIntoCup("ThreeBall", -1, {this, [] {
                                           BornBoxMgr::Instance().AddBallByQueueSize(MoreBalls);
                                           BornBoxCtrl::Instance->UpdateRemainNum();
                                           BornBoxCtrl::Instance->BottomNumShake();
                                       }});
    }
    co_await Seconds(ThrowGap);
    Cache.IsMagicBoxRainBall = true;
    ThrowIntoCup("RainBall", 1, _onRainBallLanded);
    co_await Seconds(LeaveTime - OpenTime - ThrowGap * double(cells.size() + 1));
    node->Destroy();
}

Ref<Node> MagicBox::Treat(size_t index) const {
    const bool isSnow = BallConfMgr::Instance().GetBallType(Model().ReplacementId(index)) == BubbleType::SnowBall;
    return node->Find(isSnow ? "SnowBall" : fmt::format("Replace{}", index));
}

void MagicBox::ThrowReplacement(size_t index, int cell) {
    const Ref<Node> treat = Treat(index);
    SoundBase::Play("game_use_boosts_2");
    const Point from = treat->WorldPosition(), to = CreateBall::Instance->GetSquareByIndex(cell);
    const float way = to.x - from.x;
    MoveWorldCurve(treat, to, {from.x + way / 3, to.y + 2}, {from.x + way * 2 / 3, to.y + 2.5f}, FlyTime)
        .Ease(Ease::InOutQuad)
        .Then(this, [treat, cell, id = Model().ReplacementId(index)] {
            SkillEffects::Show("FX_Magicbox_ItemsHit", treat->WorldPosition());
            SoundBase::Play("game_wipe_bubble");
            Sequence(treat).Append(Scale(treat, 1.1f, 0.2)).Append(Scale(treat, 1, 0.1)).Then([treat] {
                treat->SetOn(false);
            });
            Model().WinStreakRandomReplaceOne(cell, id);
        });
}

void MagicBox::ThrowIntoCup(const char* name, float side, Action then) {
    const Ref<Node> treat = node->Find(name);
    treat->SetOn(true);
    SoundBase::Play("game_use_boosts_2");
    const Point from = treat->WorldPosition(), to = BornBoxCtrl::Instance->RemainNumPos();
    MoveWorldCurve(treat, to, {from.x + side * 3, from.y + 10}, {from.x + side * 5, to.y + 2}, 1)
        .Ease(Ease::InOutQuad)
        .Then(this, [treat, then] {
            SoundBase::Play("game_use_boosts_3");
            treat->Get<Sprite>()->SetAlpha(0);
            for (const Ref<Node>& part : treat->Children()) part->SetOn(part->Name() == "BuffHit");
            then();
        });
}
