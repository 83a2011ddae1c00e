// What was bought is the player's at once, and shown later: once the player has been thanked, one show follows the
// other.
#pragma once
#include <span>
#include <vector>

#include "core/singleton.h"
#include "engine/base/delegate.h"

enum class IAPProductID;
enum class PropID;

class NoShownController : public Singleton<NoShownController> {
public:
    void PushIAPProps(PropID item, int count);
    void PushIAPProps(std::span<const int> rewards);  // item, count, item, count
    void PushPiggy();                                 // its bank is saved as bought, too
    void PushCake();                                  // ends its offer
    void PushGoldPass() { _hasGoldPass = true; }
    void PushSecondPack(IAPProductID product) { _secondPacks.push_back(product); }

    bool HasCake() const { return _hasCake; }
    bool IsEmpty() const;
    void RunTasks();  // the next show, and after it the one that follows

private:
    static void ShowCake();
    static void Fly(int coins, std::vector<int> items, const Action& next);
    static void Open(const char* view, const Action& next);
    static void ShowRewards(IAPProductID product, const Action& next);

    int _coins = 0;
    std::vector<int> _items;  // item, count, item, count
    std::vector<IAPProductID> _secondPacks;
    bool _hasPiggy = false, _hasCake = false, _hasGoldPass = false;
};
