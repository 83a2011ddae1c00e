// What an advertisement network does for the game. Each answer comes in a later frame, never inside the call.
#pragma once
#include <memory>
#include <string>

#include "engine/base/delegate.h"

enum class AdKind { Interstitial, Video };  // shown between two pages; asked for by the player, for a reward

// The two networks, in the numbers of remote values and saved files.
enum class AdMediation { None, Admob, IronSource };

struct AdShow {  // what becomes of an advertisement
    Action opened, failed;
    Action rewarded;  // it was watched to its end: before it is closed, or after that
    Action closed;
};

struct AdPaidValue {   // what one earned
    double value = 0;  // US dollars
    std::string precision = "UNKNOWN", source, format, unitName;
};

class AdNetwork : public Object {
public:
    // Answers whether it runs, and for how many seconds it made the game stand still meanwhile.
    virtual void Start(Delegate<void(bool isGood, float blocked)> done) = 0;
    virtual void Load(AdKind kind, const std::string& unit, Delegate<void(bool isGood)> done) = 0;
    virtual void Show(AdKind kind, const std::string& unit, bool isMute, const AdShow& show) = 0;
    virtual void SetConsent(bool isGiven) = 0;  // to advertisements that suit the player
    Delegate<void(float seconds)> OnBlocked;    // it made the game stand still again
    Delegate<void(const AdPaidValue& paid)> OnPaid;
    bool loadsNothing = false;  // it did so for too long
};

std::unique_ptr<AdNetwork> MakeAdNetwork(AdMediation which);
