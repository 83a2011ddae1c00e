// Item slot widget: an item's icon and its amount in the item's own format. Slots are drawn with UI images
// (ui/ItemSlot, ui/TipSlot) or with world sprites (ui/ItemSprite).
//     PropView::Show(slot, PropID::InfiniteLife, 1800);
#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/clips/tween.h"
#include "engine/graphics/picture.h"
#include "foundation/prop_id.h"
#include "foundation/reward.h"

class Text;

class PropView final : public Component {
public:
    static Ref<PropView> Show(Ref<Node> slot, PropID id, int num, bool isLarge = false);  // isLarge: its large picture
    // Fills the root's children "1", "2", ... with one reward each.
    static std::vector<Ref<PropView>> ShowList(Ref<Node> root, std::span<const Reward> rewards);
    static Picture SmallPicture(PropID id);
    static Picture LargePicture(PropID id);
    static void ReadyWebpIcon(PropID id);  // loads the large picture in the background

    PropID Id() const { return _id; }
    int Num() const { return _num; }
    bool IsWorld() const;
    void DisableNumAnimation() { _countUp.Finish(); }  // gold in a world slot counts up from 0
    void TurnToGray() { Tint(0.45f); }
    void TurnToNormal() { Tint(1); }

private:
    void ShowAmount();
    void Tint(float light);

    PropID _id{};
    int _num = 0;
    Tween _countUp;
    Ref<Text> _shrunk;  // a duration that is drawn smaller than its template says
};

bool IsGold(PropID id);                      // any of the three ids that show coins
std::string NameOf(PropID id);               // for the log
std::string DurationText(int seconds);       // "30m", "2h", "1h30m"
std::string RoughDurationText(int seconds);  // "30m"; whole hours from one hour on
