// The bookkeeping of one run of a level. A run counts as lost from the moment play begins; a win takes that back and
// pays at once, before anything of it is seen. Its values stay until the next run, so that the home knows how it ended.
#pragma once
#include <vector>

#include "core/singleton.h"
#include "engine/base/object.h"
#include "foundation/analytics/ta_events.h"
#include "foundation/prop_id.h"
#include "foundation/reward.h"
#include "level/run/run_host.h"

// When live events and offers have their part in a run; wiring.cpp lists their steps.
enum class RunPhase {
    Ready,  // its level is loaded
    Play,   // life and boosters are taken
    Won,    // everything but the event's own reward is granted
    WinReported,
    Lost  // or left; it has been reported
};

class GameDataMgr : public Singleton<GameDataMgr> {
public:
    static std::vector<void (*)(GameDataMgr&)>& Steps(RunPhase phase);  // called in order
    ~GameDataMgr() override;

    bool IsReady = false;           // a run is prepared or being played
    bool IsGameBack = false;        // the last run was won, and the player is on the way home or there
    bool IsStartPaly = false;       // play has begun
    bool IsFailReturnMain = false;  // the retry form of the start popup has been shown
    int Level = 0;                  // in the treasure room the old level that is played there
    int RewardGoldNum = 0;          // gold that the win paid
    int PiggySaveGoldNum = 0;       // gold that it put into the piggy bank
    int BuyMoveNum = 0;             // how often more balls were bought
    bool UseAdsAddMove = false;     // more balls were given for a video
    int BuySkillPowerNum = 0;       // how often a skill was filled for gold
    bool UseAdSkillPower = false;   // and once for a video
    PropID CollectItem{};           // what the collect event gathers in this run, Tomato or Juice; None when it doesn't
    TAEventLevel Report;

    // Boosters are taken when play begins, not now; `adProp`, given for a video, never. False, and there is no run,
    // when the level can't be read.
    bool ReadyGame(int level, std::vector<PropID> props = {}, PropID adProp = PropID::None);
    void OnPlay();                          // only the first call counts
    void GameOver(bool win);                // ends the run; a win grants and saves everything
    void OnLeave(TALevelEndStatus status);  // lost, or left after play had begun
    void FailSetTemp() { IsFailReturnMain = true; }
    void Clear();  // forgets how the last run went
    void ResetGameBack() { IsGameBack = false; }
    static RewardList BoosterGift(int level);  // what its first win unlocks

    size_t GetUsePropNum() const { return _useProps.size(); }
    bool HasUseProp(PropID item) const;
    size_t GetUsePropIndex(PropID item) const;                  // their number when it isn't among them
    bool HasAdProp() const { return _adProp != PropID::None; }  // it was entered through the free-booster video
    static bool IsGuideFree(PropID item, int level);            // the level that explains the boosters gives them

    void AddBuyMovelNum() { BuyMoveNum++; }
    void AddBuySkillPowerNum();
    void UseFreeSkillPower() { UseAdSkillPower = true; }
    void SetPiggySaveGoldNum(int coins) { PiggySaveGoldNum = coins; }

    int GetBuyMoveCost() const;  // gold for the next balls
    int GetBuyMoveGetNum() const;
    int CalcWinGold() const;  // with the balls that are left now
    int CalcWinBaseGold() const;
    bool CollectIsOpen() const { return CollectItem != PropID::None; }
    bool IsCollectDropBottle() const { return CollectItem == PropID::Juice; }
    int CalcCollectNum() const;     // of a win now, before it is multiplied
    int CalcAllCollectNum() const;  // gathered so far, multiplied: what leaving would lose
    int CalcCollectDifficMul() const;
    bool IsDoubleReward() const { return _isDoubleReward; }

private:
    void OnWin();
    void SendTALevelEnd() const;
    void GrantLevel();

    std::vector<PropID> _useProps;  // in the order of their slots
    PropID _adProp{};
    bool _isDoubleReward = false;
};
