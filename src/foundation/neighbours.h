// Callbacks through which lower layers call higher ones without including them. Each layer assigns its callbacks in its
// Install function, which wiring.cpp calls. An unassigned callback is logged as an error at start-up.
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
    int count;  // items to collect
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
    Question<bool()> showInterstitial{this, "showInterstitial"};  // true if an ad is shown
    Question<bool()> hasAdChoices{this, "hasAdChoices"};          // the player can change their ad consent
    Question<bool()> isAdDisabled{this, "isAdDisabled"};          // ads are off because they freeze this device
    Question<std::string()> supportCode{this, "supportCode"};     // identifies the player's analytics events

    // rewards
    Question<bool()> areRewardsFlying{this, "areRewardsFlying"};
    // Flies spent items from their counter to what they pay for.
    Question<Routine(PropID item, int count, Ref<Node> from, Ref<Node> to)> flySpentItems{this, "flySpentItems"};

    // shooting
    Question<BoardLauncher&()> launcher{this, "launcher"};
    Question<BoardSkills&()> skills{this, "skills"};

    // level
    Question<bool()> isLevelReady{this, "isLevelReady"};  // a level is being prepared or played

    // home
    Question<std::unique_ptr<ILoader>()> makeMainLoader{this, "makeMainLoader"};
    Question<Ref<Node>(const std::string& key)> roomNode{this, "roomNode"};  // a loaded piece of the room, or null
    Question<std::string()> getClothesName{this, "getClothesName"};          // skin name of the character's outfit
    Question<std::string()> getRoleName{this, "getRoleName"};                // the character's name for that outfit
    Question<void()> removeShowLevelReady{this, "removeShowLevelReady"};     // cancels the home's pre-level popup
    Question<void()> openLives{this, "openLives"};
    // Where an item flies to in this scene: its counter's icon or the button that uses it. Null if there is neither.
    Question<FlyTarget(PropID item)> flightTarget{this, "flightTarget"};

    // tutorial
    Question<std::unique_ptr<LevelHost>()> makeLevelHost{this, "makeLevelHost"};
    Question<bool()> hasLevelGuide{this, "hasLevelGuide"};  // this level has tutorial steps left
    Question<bool()> isHomeGuideUp{this, "isHomeGuideUp"};  // it blocks the back key and paging

    // shop
    // Opens the piggy bank popup after a win if it is due, and calls `done` afterwards.
    Question<bool(std::function<void()> done)> showPiggyBank{this, "showPiggyBank"};
    Question<bool(int outfit)> isSeasonalGiftOn{this, "isSeasonalGiftOn"};  // the one with this outfit
    Question<void()> onPlayerReturned{this, "onPlayerReturned"};            // after a long absence; may start offers

    // events
    Question<bool()> isInGarden{this, "isInGarden"};
    Question<int()> treasureLevel{this, "treasureLevel"};  // the garden's next level, picked on demand; else 0
    Question<void()> returnToRoom{this, "returnToRoom"};   // from the garden
    Question<int()> treasureRound{this, "treasureRound"};  // the round number shown to the player
    // The same for a player who has joined the treasure event, even while the home shows the room.
    Question<std::optional<int>()> joinedTreasureRound{this, "joinedTreasureRound"};
    Question<bool()> isJokerWaiting{this, "isJokerWaiting"};   // its popup was closed without a choice
    Question<const char*()> runningRace{this, "runningRace"};  // "AirShip", "Balloon", or "" if no race is on
    // The collect event's goal that `more` additional items would reach, if any.
    Question<std::optional<CollectGoal>(int more)> collectGoal{this, "collectGoal"};
};
Neighbours& AskNeighbours();
