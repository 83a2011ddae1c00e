#include "board/views/fairies.h"

#include <algorithm>
#include <array>
#include <memory>

#include "assets/aab_util.h"
#include "assets/animation_controller.h"
#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "board/model.h"
#include "board/time_define.h"
#include "board/views/create_ball.h"
#include "board/views/game_res_mgr.h"
#include "board/views/level_stage.h"
#include "core/vl_geometry.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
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
    void OnLateFrame() override { node->SetWorldRotation(0); }  // while its flower turns

private:
    void FlyToTrigger(FairySkill& fairy) {
        if (!fairy.TrigBall()) return node->Destroy();
        Run(Fly());
    }

    Routine Fly() {
        LevelStage::Instance->WaitFor(this);
        const int target = _fairy->TrigBall()->Index();
        SoundBase::Play(_look->startSound);
        if (_flight) {
            if (const Ref<Node> trailer = _flight->Find("Trailer")) trailer->SetOn(true);
        }
        if (IsRotateMap()) {
            co_await MoveToTrigger(target);
        } else {
            const double seconds = TimeDefine::Now.FairySpeed + LookRandom().Real(0, 0.3);
            co_await Fairies::MoveBethelPath(node, CreateBall::Instance->GetSquareByIndex(target), seconds);
        }
        if (_flight) _flight->Destroy();
        co_await TouchTrigger(target);
    }
    Routine TouchTrigger(int target) {
        if (*_look->hit) {
            GameResMgr::PlayEffectAt(*node, ParticlePools::Instance->GetParticleEffect(_look->hit));
            co_await Seconds(0.2);
        }
        DelayTrigger(target);
    }
    void DelayTrigger(int target) {
        if (*_look->hitSound) SoundBase::Play(_look->hitSound);
        LevelStage::Instance->DestroyNormalWipe(target);
        node->Destroy();
    }
    Routine MoveToTrigger(int target) {  // homes in every frame, since the board rotates
        constexpr float Speed = 7;
        const double end = GameTime().now + 2;
        while (GameTime().now < end) {
            const Point at = node->WorldPosition(), to = CreateBall::Instance->GetSquareByIndex(target);
            if (Distance(at, to) <= 0.1f) break;
            node->SetWorldPosition(MoveTowards(at, to, Speed * float(GameTime().delta)));
            co_await NextFrame();
        }
    }

    Fairy _fairy;
    const Look* _look = nullptr;
    Ref<Node> _flight;
};
const Registered<FairyItemCtrl> FairyItemCtrlClass("FairyItemCtrl");

// One star of a gem ball. Its clip hops to the neighbour and fires an event on arrival.
class GemStar final : public Component {
public:
    void FlyNebulaFairy(int cell) {
        _cell = cell;
        LevelStage::Instance->WaitFor(this);
        node->Get<AnimatorEvent>()->OnCallback.Add({this, &GemStar::TouchTrigger});
        node->Get<Animator>()->Play(LookRandom().Below(2) ? "GemStarHit" : "GemStarHit01");
    }

private:
    void TouchTrigger(const std::string&) {
        LevelStage::Instance->DestroyNormalWipe(_cell);
        node->Destroy();
    }
    int _cell = -1;
};

// The stars of a gem ball circle where it was, and hop to its neighbours all at once.
class GemStars final : public Component {
public:
    void Wait(std::vector<Fairy> stars) {
        _stars = std::move(stars);
        _stars[0]->SetTrigEvent.Add({this, &GemStars::NebulaFairyFlyToTrigger});  // one event launches all stars
    }

private:
    void NebulaFairyFlyToTrigger(FairySkill&) {
        for (const Fairy& star : _stars) {
            if (star->TrigBall()) SendStar(*star->TrigBall(), star->FromBall()->BallHex());
        }
        _stars.clear();
        node->Get<Animator>()->Play("Ani_Special_GemReady_End");
        node->Get<AnimatorEvent>()->OnCallback.Add({this, [this](const std::string&) { node->Destroy(); }});
    }
    void SendStar(const BallBase& target, Hex from) {
        static constexpr std::array names = {"FX_Special_GemStarPurple", "FX_Special_GemStarBlue",
                                             "FX_Special_GemStarGreen",  "FX_Special_GemStarYellow",
                                             "FX_Special_GemStarOrange", "FX_Special_GemStarRed"};
        const int direction = std::max(target.BallHex().GetNeighborDirec(from), 0);
        const Ref<Node> star = AABUtil::InstantiateGamePrefab(names[size_t(direction)], node->Parent());
        if (!star) return;
        star->SetWorldPosition(node->WorldPosition());
        star->Add<GemStar>()->FlyNebulaFairy(target.Index());
    }
    std::vector<Fairy> _stars;
};

void CreatFairyCtrl(const Fairy& fairy, Point from) {
    const Ref<Node> node = CreateBall::Instance->PlaceOnBoard("FairyCtrl", from);
    if (node) node->Get<FairyItemCtrl>()->SetFairyData(fairy);
}

void CreateNebulaFairyReady(std::vector<Fairy> gems, Point from) {
    const Ref<Node> ready = CreateBall::Instance->PlaceOnBoard("FX_Special_GemStarReady", from);
    if (ready) ready->Add<GemStars>()->Wait(std::move(gems));
}

}  // namespace

Tween Fairies::MoveBethelPath(Ref<Node> fairy, Point to, double seconds) {
    constexpr float Wall = 5.4f;
    const Point from = fairy->WorldPosition();
    const Point bend = {LookRandom().Below(2) ? Wall : -Wall, from.y - float(LookRandom().Real()) * (from.y - to.y)};
    const auto path = VLGeometry::Bezier2Path(from, bend, to);
    return MoveWorldAlong(fairy, {path.begin(), path.end()}, seconds).Ease(Ease::Linear);
}

void Fairies::CreatFairyList(const ElementBallInfo& record, Point from) {
    const auto& rounds = Model().FairyList;
    std::vector<Fairy> gems;
    for (const int index : record.TrigFairy) {
        if (size_t(record.SkillRound) >= rounds.size()) break;
        const auto& round = rounds[size_t(record.SkillRound)];
        if (size_t(index) >= round.size() || !round[size_t(index)] || round[size_t(index)]->NoneTarget()) continue;
        const Fairy& fairy = round[size_t(index)];
        if (fairy->CurSkill() == SkillType::NebulaFairy) {
            gems.push_back(fairy);
        } else {
            CreatFairyCtrl(fairy, from);
        }
    }
    if (!gems.empty()) CreateNebulaFairyReady(std::move(gems), from);
}
