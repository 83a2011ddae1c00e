// What lower folders ask of those that build on them. Each gives its answers in its Install function, which wiring.cpp
// calls. A question that is left without an answer is an error at the start.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/object.h"
#include "foundation/reward.h"

class BoardLauncher;
class BoardSkills;
class ILoader;
class LevelHost;
class Node;
class Routine;
struct FlyTarget;

struct CollectGoal {
    int count;  // things that it takes
    RewardList reward;
};

class Neighbours {
    struct Known {
        const char* name;
        bool isAnswered = false;
    };
    std::vector<const Known*> _questions;

public:
    template <class Signature>
    class Question : Known, std::function<Signature> {
    public:
        Question(Neighbours* all, const char* name) : Known{name} { all->_questions.push_back(this); }
        Question(const Question&) = delete;
        void operator=(std::function<Signature> answer) {
            isAnswered = bool(answer);
            std::function<Signature>::operator=(std::move(answer));
        }
        using std::function<Signature>::operator();
    };
    std::vector<std::string> Unanswered() const;

    // services
    Question<bool()> showInterstitial{this, "showInterstitial"};  // true if one shows
    Question<bool()> hasAdChoices{this, "hasAdChoices"};          // the player may choose about personalised ads
    Question<bool()> isAdDisabled{this, "isAdDisabled"};          // ads are off because they freeze this device
    Question<std::string()> supportCode{this, "supportCode"};     // by which support finds the analytics events

    // rewards
    Question<bool()> areRewardsFlying{this, "areRewardsFlying"};
    // Flies spent items from their counter to what they pay for.
    Question<Routine(PropID item, int count, Ref<Node> from, Ref<Node> to)> flySpentItems{this, "flySpentItems"};

    // shooting
    Question<BoardLauncher&()> launcher{this, "launcher"};
    Question<BoardSkills&()> skills{this, "skills"};

    // level
    Question<bool()> isLevelReady{this, "isLevelReady"};  // one is being readied or played

    // home
    Question<std::unique_ptr<ILoader>()> makeMainLoader{this, "makeMainLoader"};
    Question<Ref<Node>(const std::string& key)> roomNode{this, "roomNode"};  // a loaded piece of the room, or null
    Question<std::string()> getClothesName{this, "getClothesName"};          // the name of the skin that she wears
    Question<std::string()> getRoleName{this, "getRoleName"};                // the name of her figure
    Question<void()> removeShowLevelReady{this, "removeShowLevelReady"};     // it has opened; the home need not open it
    Question<void()> openLives{this, "openLives"};
    // Where an item flies in this scene: its counter's icon, or the button that uses it. Null: nowhere.
    Question<FlyTarget(PropID item)> flightTarget{this, "flightTarget"};

    // tutorial
    Question<std::unique_ptr<LevelHost>()> makeLevelHost{this, "makeLevelHost"};
    Question<bool()> hasLevelGuide{this, "hasLevelGuide"};  // it still has something to say in this level
    Question<bool()> isHomeGuideUp{this, "isHomeGuideUp"};  // it blocks the back key and paging

    // shop
    // The piggy bank after a won level, if it is due; then it calls back.
    Question<bool(std::function<void()> done)> showPiggyBank{this, "showPiggyBank"};
    Question<bool(int outfit)> isSeasonalGiftOn{this, "isSeasonalGiftOn"};  // the one with this outfit
    Question<void()> onPlayerReturned{this, "onPlayerReturned"};  // after a long time; the shop may offer more

    // events
    Question<bool()> isInGarden{this, "isInGarden"};
    Question<int()> treasureLevel{this, "treasureLevel"};  // the level to play there, drawn if need be; else 0
    Question<void()> returnToRoom{this, "returnToRoom"};   // from the garden
    Question<int()> treasureRound{this, "treasureRound"};  // the number that players see for it
    // The same for a player who has joined the treasure event, also while home shows the room.
    Question<std::optional<int>()> joinedTreasureRound{this, "joinedTreasureRound"};
    Question<bool()> isJokerWaiting{this, "isJokerWaiting"};   // its popup was closed without an answer
    Question<const char*()> runningRace{this, "runningRace"};  // "AirShip", "Balloon"; "" without one
    // The goal of the collect event that so many more things would reach.
    Question<std::optional<CollectGoal>(int more)> collectGoal{this, "collectGoal"};
};
Neighbours& AskNeighbours();
