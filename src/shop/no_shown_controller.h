// Queue of purchases that are granted but not yet presented. When the success popup closes, their reward animations
// play one after another in a fixed order.
#pragma once
#include <functional>
#include <set>
#include <span>

#include "core/singleton.h"
#include "engine/base/delegate.h"
#include "foundation/reward.h"

enum class IAPProductID;
enum class PopType;

class NoShownController : public Singleton<NoShownController> {
public:
    static constexpr int PlayOnBalls = 5;  // for a cake pack bought in a lost level

    void PushIAPProps(PropID item, int count);
    void PushIAPProps(std::span<const Reward> rewards);
    void PushPiggy();  // also saves the bank as bought
    void PushCake();   // also ends the offer
    void PushGoldPass() { IsHaveGoldPass = true; }
    void PushSecondPack(IAPProductID product) { _secondPacks.insert(product); }  // of a seasonal offer

    int IAPCoins = 0;
    bool IsHavePiggy = false, IsHaveCake = false, IsHaveGoldPass = false;  // cleared when its animation starts
    bool CanPlayOn() const;  // a cake pack was bought, and the player hasn't given up the lost level
    bool IsHaveNormalReward() const { return IAPCoins > 0 || !_iapProps.empty(); }
    bool IsEmpty() const;

    void RunTasks();    // plays the next animation, and calls itself again when that ends
    Action OnAllShown;  // called once, when the queue is empty

    // Not called by the game
    const RewardList& GetIAPProps() const { return _iapProps; }

private:
    void ShowNormal();
    void ShowCake();
    void ShowInPopup(const std::function<bool(PopType type, const Action& done)>& open);

    RewardList _iapProps;
    std::set<IAPProductID> _secondPacks;  // in presentation order
};
