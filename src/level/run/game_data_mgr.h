// State of one level attempt: costs, boosters, rewards and analytics. An attempt counts as lost from the start of play;
// a win reverses that and grants the rewards at once, before any animation. The values stay until the next attempt, so
// that the home screen can read the result.
#pragma once
#include <vector>

#include "core/singleton.h"
#include "foundation/analytics/ta_events.h"
#include "foundation/prop_id.h"
#include "foundation/reward.h"
#include "level/run/run_host.h"

// The points in an attempt at which live events and offers hook in; wiring.cpp lists their steps.
enum class RunPhase {
    Ready,  // its level is loaded
    Play,   // the life and the boosters have been consumed
    Won,    // everything but the event's own reward is granted
    WinReported,
    Lost  // or quit; before the analytics event is sent
};

class GameDataMgr : public Singleton<GameDataMgr> {
public:
    static std::vector<void (*)(GameDataMgr&)>& Steps(RunPhase phase);  // called in order
    ~GameDataMgr() override;

    bool IsReady = false;           // an attempt is prepared or being played
    bool IsGameBack = false;        // the last attempt was won; the player is going home or is there
    bool IsStartPaly = false;       // play has begun
    bool IsFailReturnMain = false;  // the retry form of the start popup has been shown
    int Level = 0;                  // in the treasure room: the earlier level being replayed
    int RewardGoldNum = 0;          // gold that the win paid
    int PiggySaveGoldNum = 0;       // gold that it put into the piggy bank
    int BuyMoveNum = 0;             // how often more balls were bought
    bool UseAdsAddMove = false;     // extra balls were granted for a rewarded ad
    int BuySkillPowerNum = 0;       // how often a skill was filled for gold
    bool UseAdSkillPower = false;   // a skill was filled for a rewarded ad
    PropID CollectItem{};           // what the collect event gathers in this attempt: Tomato, Juice or None
    TAEventLevel Report;

    // Prepares an attempt. Boosters are consumed later, in OnPlay; `adProp`, the reward of an ad, is free. Returns
    // false if the level can't be loaded.
    bool ReadyGame(int level, std::vector<PropID> props = {}, PropID adProp = PropID::None);
    void OnPlay();                          // only the first call counts
    void GameOver(bool win);                // ends the attempt; a win grants and saves everything
    void OnLeave(TALevelEndStatus status);  // lost, or quit after play had begun; a play test leaves no trace
    void FailSetTemp() { IsFailReturnMain = true; }
    void Clear();  // forgets the last attempt's result and gifts
    void ResetGameBack() { IsGameBack = false; }
    static RewardList BoosterGift(int level);  // boosters granted for winning the level that unlocks them

    size_t GetUsePropNum() const { return _useProps.size(); }
    bool HasUseProp(PropID item) const;
    size_t GetUsePropIndex(PropID item) const;                  // GetUsePropNum() if it wasn't chosen
    bool HasAdProp() const { return _adProp != PropID::None; }  // started through the free-booster ad
    static bool IsGuideFree(PropID item, int level);            // boosters are free in their tutorial level

    void AddBuyMovelNum() { BuyMoveNum++; }
    void AddBuySkillPowerNum();
    void UseFreeSkillPower() { UseAdSkillPower = true; }
    void SetPiggySaveGoldNum(int coins) { PiggySaveGoldNum = coins; }

    int GetBuyMoveCost() const;  // gold price of the next extra balls
    int GetBuyMoveGetNum() const;
    int CalcWinGold() const;  // with the balls that are left now
    int CalcWinBaseGold() const;
    bool CollectIsOpen() const { return CollectItem != PropID::None; }
    bool IsCollectDropBottle() const { return CollectItem == PropID::Juice; }
    int CalcCollectNum() const;     // for a win right now, before multipliers
    int CalcAllCollectNum() const;  // gathered so far, with multipliers: what quitting would lose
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
