// The secret garden at home: it stands in the room's place, and its buttons in that of the usual ones.
#pragma once
#include <memory>

#include "engine/base/delegate.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"

class TreasureRoom final : public Component {
public:
    static inline Ref<TreasureRoom> Instance;

    void Join();          // the player has accepted the invitation; if it still holds
    void Finish();        // all is over, until the next time
    Routine Go(bool in);  // into the garden or back into the room, from another page
    // When its time is over: pays for the medals, then says goodbye. Calls back when the player has seen it.
    void ShowEnd(Action done = {});

    void OnCreate() override { Instance = this; }
    void OnStart() override;

private:
    void Show();
    void Enter();
    void OnBonusClick();
    void OnLevelClick();
    Routine End(std::shared_ptr<Action> done);
    Routine EndSoon();

    Ref<Node> _garden;
    Part<Node> _levelBtn{this, "BottomNode/LevelBtn"}, _tasksBtn{this, "BottomNode/TasksBtn"};
    Part<Node> _bonusBtn{this, "BottomNode/BonusBtn"}, _treasureLevelBtn{this, "BottomNode/TreasureLevelBtn"};
    Part<Node> _gift{this, "MiddleNode/Gift"};
    Part<Text> _levelText{this, "BottomNode/TreasureLevelBtn/LevelText"};
};
