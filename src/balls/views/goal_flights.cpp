// Fly animations of saved pets and finished flowers to the goal counter.
#include <algorithm>

#include "assets/sound_base.h"
#include "board/time_define.h"
#include "core/vl_geometry.h"
#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "level/main_game.h"

namespace {

class GoalFlight : public Component {
public:
    void OnStart() override { CalculateCatEndPos(); }  // not OnCreate: it is positioned after creation

protected:
    virtual void CalculateCatEndPos() = 0;
    void Fly(float seconds) {
        const Point bend = MainGame::Instance->node->Find("FlyBezier1")->WorldPosition();
        const auto path = VLGeometry::Bezier2Path(node->WorldPosition(), bend, Goal());
        MoveWorldAlong(node, {path.begin(), path.end()}, seconds).Ease(Ease::InOutQuad).Then(this, &GoalFlight::Arrive);
    }
    static Point Goal() { return MainGame::Instance->GetFlyTargetTf()->WorldPosition(); }

private:
    void Arrive() {
        SoundBase::Play("target_enter");
        MainGame::Instance->FlyItemAddGoalView();
        node->Destroy();
    }
};

class SavePetFallCtrl final : public GoalFlight {
private:
    void CalculateCatEndPos() override {
        const float seconds =
            std::clamp(Distance(node->WorldPosition(), Goal()) / TimeDefine::Now.SafeCatSpeed, 0.4f, 1.5f);
        SoundBase::Play("target_start");
        Scale(_pet.Get(), 1, seconds);
        Fly(seconds);
    }

    Part<Node> _pet{this, "FX_Special_CatFly"};
};

class FlowerFallCtrl final : public GoalFlight {
private:
    void CalculateCatEndPos() override { Fly(1); }
};

const Registered<SavePetFallCtrl> PetFlight("SavePetFallCtrl");
const Registered<FlowerFallCtrl> FlowerFlight("FlowerFallCtrl");

}  // namespace
