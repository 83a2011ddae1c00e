// The treasure garden at home: it takes the room's place, and its buttons that of the usual ones.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "events/treasure/medal_btn.h"
#include "events/treasure/treasure_gift.h"

class TreasureRoom final : public Component {
public:
    static inline Ref<TreasureRoom> Instance;

    void OnTreasureViewBtnCick();                    // joins, if the invitation still holds
    void EnterGiftRoom() { Run(ChangeRoom(true)); }  // from the list of rooms, behind the curtain
    void ReturnNormalRoom() { Run(ChangeRoom(false)); }
    void UpdateTreasureLevels();
    void UpdateGiftPro() {  // the key bar rises, then a box that is due opens
        _gift->ProgressUp({this, [this] { _gift->TreasureGiftTask({}); }});
    }

    // The key and the medal of a won round fly to the box and to the medal button.
    void ShowTreasureReward(Action done);
    void ShowRewardInTreasure(int keyNum, int medalNum);  // only the flights
    void JumpRewardTest();                                // the same for a doubled round

    // When its time is over: the medal's award, then the farewell. Calls back when the player is back at home.
    void JudgeFinishTreasure(Action done = {});
    void OnMedalClick();
    void PopFinishViewSoon();  // the award has been claimed
    void FinishTreasure();

    void OnCreate() override { Instance = this; }
    void OnStart() override;

private:
    enum class Face { Normal, Bonus, Garden };
    void Show(Face face);
    void JudgeTreasureOpen();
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
    RoutineHandle _finishView;  // the pause between the award and the farewell
    Listeners<> _onEndShown;
    Action _onRoundShown;  // until FlyRoundKey has taken it
};
