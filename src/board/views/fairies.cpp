#include "board/views/fairies.h"

#include <algorithm>
#include <array>
#include <memory>

#include "assets/aab_util.h"
#include "assets/animation_controller.h"
#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "board/convert_coord.h"
#include "board/game_base.h"
#include "board/game_type.h"
#include "board/time_define.h"
#include "board/views/create_ball.h"
#include "board/views/game_res_mgr.h"
#include "board/views/level_stage.h"
#include "core/vl_geometry.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/particles/particles.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"

namespace {

using Fairy = std::shared_ptr<FairySkill>;

struct Look {
    SkillType skill;
    const char *flight, *startSound, *hit, *hitSound;  // "" for none
};
constexpr Look Looks[] = {
    {SkillType::FairySkill, "FX_Special_TinyTop_Launch", "game_skill_blue02", "FX_Special_TinyTop_Hit",
     "game_skill_blue03"},
    {SkillType::WishBottleSkill, "FX_Special_BottleStar", "game_ball_bottle02", "FX_Special_BottleStarHit",
     "game_ball_bottle03"},
    {SkillType::TwoCircle, "FX_Skill_RedTop", "game_skill_blue02", "", ""},
    {SkillType::OneArea, "FX_Skill_BlueTop", "game_skill_blue02", "", ""},
    {SkillType::ShortRow, "FX_Skill_OrangeTop", "game_skill_blue02", "", ""},
    {SkillType::ShortCol, "FX_Skill_GreenTop", "game_skill_blue02", "", ""},
};
const Look& LookOf(SkillType skill) {
    const auto* found = std::ranges::find(Looks, skill, &Look::skill);
    return found == std::end(Looks) ? Looks[0] : *found;
}

class FairyItemCtrl final : public Component {
public:
    void SetFairyData(const Fairy& fairy) {
        _fairy = fairy;
        _look = &LookOf(fairy->CurSkill());
        _flight = AABUtil::InstantiateGamePrefab(_look->flight, node);
        fairy->SetTrigEvent.Add({this, &FairyItemCtrl::FlyToTrigger});
    }

private:
    void FlyToTrigger(FairySkill& fairy) { fairy.TrigBall() ? void(Run(Fly())) : node->Destroy(); }

    Routine Fly() {
        LevelStage::Instance->WaitFor(this);
        const int target = _fairy->TrigBall()->Index();
        SoundBase::Play(_look->startSound);
        if (_flight) {
            if (const Ref<Node> trailer = _flight->Find("Trailer")) trailer->SetOn(true);
        }
        if (GameTypeMgr::Instance().CurGameType() == GameType::RotateMap) {
            co_await Chase(target);
        } else {
            co_await FlyTo(CreateBall::Instance->GetSquareByIndex(target));
        }
        if (_flight) _flight->Destroy();
        if (*_look->hit) {
            GameResMgr::PlayEffectAt(*node, ParticlePools::Instance->GetParticleEffect(_look->hit));
            co_await Seconds(0.2);
            SoundBase::Play(_look->hitSound);
        }
        LevelStage::Instance->DestroyNormalWipe(target);
        node->Destroy();
    }
    Tween FlyTo(Point to) {  // in a bend along one of the walls
        const Point from = node->WorldPosition();
        const float side = LookRandom().Below(2) ? 5.4f : -5.4f;
        const Point bend = {side, from.y - float(LookRandom().Real()) * (from.y - to.y)};
        const auto path = VLGeometry::Bezier2Path(from, bend, to);
        const double seconds = BoardTimes.FairySpeed + LookRandom().Real(0, 0.3);
        return MoveWorldAlong(node, {path.begin(), path.end()}, seconds).Ease(Ease::Linear);
    }
    Routine Chase(int target) {  // the cell turns with its board
        constexpr float Speed = 7;
        const double end = GameTime().now + 2;
        while (GameTime().now < end) {
            const Point at = node->WorldPosition(), to = CreateBall::Instance->GetSquareByIndex(target);
            const float way = Distance(at, to), step = Speed * float(GameTime().delta);
            if (way <= 0.1f) break;
            node->SetWorldPosition(way <= step ? to : at + (to - at) * (step / way));
            co_await NextFrame();
        }
    }

    Fairy _fairy;
    const Look* _look = nullptr;
    Ref<Node> _flight;
};
const Registered<FairyItemCtrl> FairyItemCtrlClass("FairyItemCtrl");

// The six stars of a gem ball: they turn where it was, and hop out to its neighbours all at once.
class GemStars final : public Component {
public:
    void Wait(std::vector<Fairy> stars) {
        _stars = std::move(stars);
        _stars[0]->SetTrigEvent.Add({this, &GemStars::Hop});  // it speaks for all
    }

private:
    void Hop(FairySkill&) {
        for (const Fairy& star : _stars) {
            if (star->TrigBall()) Run(HopTo(*star->TrigBall(), star->FromBall()->BallHex()));
        }
        _stars.clear();
        node->Get<Animator>()->Play("Ani_Special_GemReady_End");
        node->Get<EffectSource>()->StopEffect();
        Run(Leave());
    }
    Routine HopTo(const BallBase& target, Hex from) {
        static constexpr std::array names = {"FX_Special_GemStarPurple", "FX_Special_GemStarBlue",
                                             "FX_Special_GemStarGreen",  "FX_Special_GemStarYellow",
                                             "FX_Special_GemStarOrange", "FX_Special_GemStarRed"};
        const int cell = target.Index(), direction = std::max(target.BallHex().GetNeighborDirec(from), 0);
        if (const Ref<Node> star = AABUtil::InstantiateGamePrefab(names[size_t(direction)], node->Parent())) {
            LevelStage::Instance->WaitFor(star->Get<AnimatorEvent>());
            star->SetWorldPosition(node->WorldPosition());
            bool arrived = false;
            star->Get<AnimatorEvent>()->OnCallback.Add({this, [&arrived](const std::string&) { arrived = true; }});
            star->Get<Animator>()->Play(LookRandom().Below(2) ? "GemStarHit" : "GemStarHit01");
            co_await Until([&] { return arrived || !star; });
            if (star) star->Destroy();
        }
        LevelStage::Instance->DestroyNormalWipe(cell);
    }
    Routine Leave() {
        co_await Seconds(2);  // longer than any hop
        node->Destroy();
    }
    std::vector<Fairy> _stars;
};

}  // namespace

void Fairies::Send(const ElementBallInfo& record, Point from) {
    const auto& rounds = GameTypeMgr::Instance().GameModel().FairyList;
    std::vector<Fairy> gems;
    for (const int place : record.TrigFairy) {
        if (size_t(record.SkillRound) >= rounds.size()) break;
        const auto& round = rounds[size_t(record.SkillRound)];
        if (size_t(place) >= round.size() || !round[size_t(place)] || round[size_t(place)]->NoneTarget()) continue;
        const Fairy& fairy = round[size_t(place)];
        if (fairy->CurSkill() == SkillType::NebulaFairy) {
            gems.push_back(fairy);
        } else if (const Ref<Node> node =
                       AABUtil::InstantiateGamePrefab("FairyCtrl", LevelStage::Instance->SkillEffectTf())) {
            node->SetWorldPosition(from);
            node->Get<FairyItemCtrl>()->SetFairyData(fairy);
        }
    }
    if (gems.empty()) return;
    const Ref<Node> ready =
        AABUtil::InstantiateGamePrefab("FX_Special_GemStarReady", LevelStage::Instance->SkillEffectTf());
    if (!ready) return;
    ready->SetWorldPosition(from);
    ready->Add<GemStars>()->Wait(std::move(gems));
}
