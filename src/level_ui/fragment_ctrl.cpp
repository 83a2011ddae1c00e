// Effects over the board: colour fragments that fly from wiped balls to their skill, the collect event's counters, and
// the skill hint for an idle player.
#include <algorithm>
#include <cmath>
#include <map>

#include "assets/aab_util.h"
#include "board/game_base.h"
#include "board/game_type.h"
#include "board/pieces/ball_base.h"
#include "board/views/create_ball.h"
#include "board/views/game_res_mgr.h"
#include "core/event_bus.h"
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"
#include "level/main_game.h"
#include "level/run/game_data_mgr.h"
#include "rewards/prop_view.h"
#include "shooting/ball_skill_ctrl.h"
#include "shooting/ball_skill_mgr.h"

namespace {

constexpr double FragmentRests = 0.3, FragmentFlies = 0.5, CounterShown = 1.05, IdleSeconds = 5;
constexpr Point BelowSkill = {0, -0.86f};  // where fragments land, relative to the skill button
constexpr Point CounterSize = {1.68f, 0.84f};

// A "+N" counter of collected tomatoes or bottles.
class TomatoCollectCtrl final : public Component {
public:
    void SetCollectNum(int count) { _collectNumTxt->SetText("+" + std::to_string(count)); }
    Routine AppearAction(PropID item) {
        _tomatoSpRend->SetPicture(PropView::SmallPicture(item));
        node->SetOn(true);
        co_await Seconds(CounterShown);
    }

private:
    Part<Text> _collectNumTxt{this, "ImgBg/AddNum"};
    Part<Sprite> _tomatoSpRend{this, "ImgBg/TomatoImg"};
};

class FragmentCtrl final : public Component {
public:
    void OnStart() override {
        for (const Ref<BallSkillCtrl>& skill : node->GetAllBelow<BallSkillCtrl>())
            _skills[skill->GetColorType()] = skill;
        EnumEvent::Register(EventDefine::GameStandbyStateChg, {this, &FragmentCtrl::OnStandbyChange});
        EnumEvent::Register(EventDefine::GameCleanSkill, {this, &FragmentCtrl::CancelItemSkill});
        EnumEvent::Register(EventDefine::GameVictory, {this, [this] { _idle.Kill(); }});
        MainGame& game = *MainGame::Instance;
        game.OnBallEnergy.Add({this, &FragmentCtrl::AddFragmentItem});
        const GameDataMgr& attempt = GameDataMgr::Instance();
        if (attempt.CollectItem == PropID::Tomato) game.OnTomatoes.Add({this, &FragmentCtrl::AddTomatoCollect});
        if (!attempt.IsCollectDropBottle()) return;
        game.OnBottlesFall.Add({this, &FragmentCtrl::AddBottleCollectBallId});
        game.OnBallBottom.Add({this, &FragmentCtrl::ShowDropBottle});
        game.OnBottleRow.Add({this, &FragmentCtrl::AddDropBottleCollect});
    }

private:
    using Pool = std::vector<Ref<Node>>;
    Ref<Node> Take(Pool& pool, const char* key) {
        if (pool.empty()) return AABUtil::InstantiateGamePrefab(key, node);
        const Ref<Node> idle = pool.back();
        pool.pop_back();
        return idle;
    }
    void RecycleFragSprite(Ref<Node> fragment) {
        fragment->SetOn(false);
        _fragments.push_back(fragment);
    }
    void RecycleTomatoCollect(Ref<Node> counter) {
        counter->SetOn(false);
        counter->SetParent(node, Keep::Local);
        std::erase(_shownCounters, counter);
        _counters.push_back(counter);
    }

    void AddFragmentItem(const BallBase& ball, Point from) {
        const auto found = _skills.find(ball.ColorType());
        if (found == _skills.end() || !found->second->IsShowSkill()) return;
        const Ref<BallSkillCtrl> skill = found->second;
        const Ref<Node> fragment = Take(_fragments, "Fragment");
        fragment->Get<Sprite>()->SetPicture(GameResMgr::Instance->GetBallBurstSprite(ball.ColorType()));
        fragment->SetWorldPosition(from);
        fragment->SetOn(true);
        MoveWorld(fragment, skill->node->WorldPosition() + BelowSkill, FragmentFlies)
            .Delay(FragmentRests)
            .Then(this, [this, fragment, skill] {
                skill->AddOneSkillEnergy();
                RecycleFragSprite(fragment);
            });
    }

    // --- The collect event

    void AddTomatoCollect(int count, Point at, SkillType skill) {  // scrolls with the board, but doesn't rotate
        Run(ShowCounter(count, at, CreateBall::Instance->GetRotateBox(), BallSkillMgr::GetWipeBeginWaitTime(skill)));
    }
    void AddBottleCollectBallId(int ballId, int count) { _bottles[ballId] = count; }
    void ShowDropBottle(const BallBase& ball, Point at) {
        if (const auto carried = _bottles.extract(ball.Id())) AddDropBottleCollect(carried.mapped(), at);
    }
    void AddDropBottleCollect(int count, Point at) { Run(ShowCounter(count, at, node, 0)); }
    // Inside the screen, and above the others: two wipes side by side would cover each other's number.
    Point FindPlace(Point at) const {
        const float edge = (World::ScreenSize().width / 100 - CounterSize.x) / 2;
        at.x = std::clamp(at.x, -edge, edge);
        for (const Ref<Node>& other : _shownCounters) {
            const Point apart = at - other->WorldPosition();
            const bool overlaps = std::abs(apart.x) < CounterSize.x && std::abs(apart.y) < CounterSize.y;
            if (overlaps) at.y = other->WorldPosition().y + CounterSize.y;
        }
        return at;
    }
    Routine ShowCounter(int count, Point at, Ref<Node> parent, double wait) {
        const Ref<Node> counter = Take(_counters, "TomatoCollect");
        counter->SetOn(false);
        counter->SetParent(parent, Keep::Local);
        counter->SetWorldPosition(FindPlace(at));
        _shownCounters.push_back(counter);
        const Ref<TomatoCollectCtrl> ctrl = counter->Get<TomatoCollectCtrl>();
        ctrl->SetCollectNum(count);
        if (wait > 0) co_await Seconds(wait);
        co_await ctrl->AppearAction(GameDataMgr::Instance().CollectItem);
        RecycleTomatoCollect(counter);
    }

    // --- The hint

    void OnStandbyChange() {
        _idle.Kill();
        GameTypeMgr& game = GameTypeMgr::Instance();
        if (game.StateIsPlayGame()) StartIdleTimer();
        if (game.GameModel().BallSkill() == SkillType::None) ShowHint(false);
    }
    void CancelItemSkill() {  // also dispatched in mid-round, when a skill is fired
        if (GameTypeMgr::Instance().StateIsPlayGame()) StartIdleTimer();
    }
    void StartIdleTimer() {
        _idle.Kill();
        _idle = Wait(this, IdleSeconds).Then(this, [this] { ShowHint(true); });
    }
    void ShowHint(bool isShown) {
        for (const auto& [color, skill] : _skills) {
            if (skill->IsShowSkill()) skill->ShowHintEffect(isShown);
        }
    }

    std::map<EColorType, Ref<BallSkillCtrl>> _skills;
    Pool _fragments, _counters, _shownCounters;
    Tween _idle;
    std::map<int, int> _bottles;  // count by the id of the falling ball; shown when it lands
};

const Registered<TomatoCollectCtrl> TomatoCollectCtrlClass("TomatoCollectCtrl");
const Registered<FragmentCtrl> FragmentCtrlClass("FragmentCtrl");

}  // namespace
