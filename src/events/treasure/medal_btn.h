// The garden's medal icon on the home page: progress to the next medal level and the time left.
#pragma once
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "home/pages/home_icon.h"
#include "ui/widgets/countdown.h"

class MedalBtn final : public HomeIcon {
public:
    static inline Ref<MedalBtn> Instance;  // null until first shown

    void InitProgress();    // excludes medals that have yet to fly to it
    void UpdateProgress();  // call when they have landed

    bool IsOpen() override;
    void OnPress() override;
    void OnCreate() override;
    void OnEnable() override;

    // Not called by the game
    void MedalShake();

private:
    void UpdateMedalButton();

    Part<Image> _progress{this, "Progress"}, _medal{this, "Medal"};
    Part<Node> _showFinished{this, "ShowFinish"}, _redPoint{this, "GameObject/RedPoint"};
    Part<Countdown> _time{this, "ShowTime"};
};
