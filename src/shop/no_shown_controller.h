// What was bought is the player's at once, and shown later: once the player has been thanked, one show follows the
// other.
#pragma once
#include <functional>
#include <span>
#include <vector>

#include "core/singleton.h"
#include "engine/base/delegate.h"

enum class IAPProductID;
enum class PropID;
enum class PopType;
class Node;

class NoShownController : public Singleton<NoShownController> {
public:
    void PushIAPProps(PropID item, int count);
    void PushIAPProps(std::span<const int> rewards);  // item, count, item, count
    void PushPiggy();                                 // its bank is saved as bought, too
    void PushCake();                                  // ends its offer
    void PushGoldPass() { _hasGoldPass = true; }
    void PushSecondPack(IAPProductID product, int outfit) { _secondPacks.emplace_back(product, outfit); }

    bool HasCake() const { return _hasCake; }
    bool IsEmpty() const;
    void RunTasks();    // the next show, and after it the one that follows
    Action OnAllShown;  // once

private:
    static void ShowCake();
    static void Fly(int coins, std::vector<int> items, const Action& next);
    void Open(const std::function<Ref<Node>(PopType)>& popup);

    int _coins = 0;
    std::vector<int> _items;                                 // item, count, item, count
    std::vector<std::pair<IAPProductID, int>> _secondPacks;  // of seasons, with their outfits
    bool _hasPiggy = false, _hasCake = false, _hasGoldPass = false;
};
