// Controls the treasure garden on the home page: swaps the room and its buttons for the garden's, animates a round's
// rewards and runs the popups at the event's end.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "events/treasure/medal_btn.h"
#include "events/treasure/treasure_gift.h"

class TreasureRoom final : public Component {
public:
    static inline Ref<TreasureRoom> Instance;

    void OnTreasureViewBtnCick();                    // joins the event if it is still open
    void EnterGiftRoom() { Run(ChangeRoom(true)); }  // from the room list, behind the loading screen
    void ReturnNormalRoom() { Run(ChangeRoom(false)); }
    void JudgeTreasureOpen();  // shows the button to the next level, or to the garden
    void UpdateTreasureLevels();
    void UpdateGiftPro() {  // for the developer panel: animates the key bar, then opens any box that is due
        _gift->ProgressUp({this, [this] { _gift->TreasureGiftTask({}); }});
    }

    // The key and the medal of a won round fly to the box and to the medal button.
    void ShowTreasureReward(Action done);

    // If the event is over, shows the medal reward and then the closing popup. Calls `done` once back on the home page.
    void JudgeFinishTreasure(Action done = {});
    void OnMedalClick();
    void PopFinishViewSoon();  // call after the medal reward is claimed
    void FinishTreasure();

    void OnCreate() override { Instance = this; }
    void OnStart() override;

    // Not called by the game
    void ShowRewardInTreasure(int keyNum, int medalNum);  // animation only
    void JumpRewardTest();                                // the same for a double-reward round

private:
    enum class Mode { Normal, Bonus, Garden };
    void Show(Mode mode);
    void GiftRoomInitInHome();
    void CelebrateEntry();
    Routine ChangeRoom(bool toGarden);
    void OnBonusClick();
    void OnLevelClick();
    Routine FlyKeys(int count, bool isDouble);
    Routine FlyMedals(int count, bool isDouble);
    Routine FlyRoundKey(bool isDouble);
    Routine FlyRoundMedal(bool isDouble);
    Routine DelayJudgeGift();
    Routine DelayFinishView();
    Routine WaitForEnd();

    Part<Node> _levelBtn{this, "BottomNode/LevelBtn"}, _tasksBtn{this, "BottomNode/TasksBtn"};
    Part<Node> _bonusBtn{this, "BottomNode/BonusBtn"}, _treasureLevelBtn{this, "BottomNode/TreasureLevelBtn"};
    Part<Text> _levelText{this, "BottomNode/TreasureLevelBtn/LevelText"};
    Part<TreasureGift> _gift{this, "MiddleNode/Gift"};
    Part<MedalBtn> _medalBtn{this, "TopRightNode/MedalButton"};
    bool _isGardenShown = false;
    RoutineHandle _finishView;  // the delay between the medal reward and the closing popup
    Listeners<> _onEndShown;
    Action _onRoundShown;  // handed to FlyRoundKey when it starts
};
