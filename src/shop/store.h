// The store that takes the money. What stands here asks on a sheet over everything, and answers later; no money moves.
// Whatever was paid is granted exactly once, also when the program ended right after it.
#pragma once
#include <string>

#include "core/singleton.h"
#include "engine/base/delegate.h"

enum class IAPProductID;
enum class TAPayScene;

enum class StoreAnswer { Bought, Failed, UserCancelled, ConnectionFailed };

struct IAPTransaction {
    IAPProductID ProductID{};
    int Quantity = 1;
    TAPayScene PayScene{};  // from where it was bought, with the level played there
    bool IsTreasure = false;
    int LevelID = 0;
};

class Store : public Singleton<Store> {
public:
    using Answer = Delegate<void(StoreAnswer)>;

    static std::string Price(IAPProductID product);  // "$4.99"; "" for what isn't sold
    // What was bought is the player's when it answers. One purchase at a time: another is refused without an answer.
    bool Buy(IAPProductID product, TAPayScene scene, Answer answer);

private:
    void OnDecided(StoreAnswer answer);

    IAPTransaction _order;
    Answer _answer;
    bool _isAsking = false;
};
