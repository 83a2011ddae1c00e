// The garden's medal at home: how far it is to the next level, and how long the garden stays open.
#pragma once
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "home/pages/home_icon.h"

class MedalBtn final : public HomeIcon {
public:
    static inline Ref<MedalBtn> Instance;  // once it has been shown

    void InitProgress();    // without the medals that have still to fly to it
    void UpdateProgress();  // they have landed
    void MedalShake();

    bool IsOpen() override;
    void OnPress() override;
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void UpdateMedalButton();

    Part<Image> _progress{this, "Progress"}, _medal{this, "Medal"};
    Part<Node> _showTime{this, "ShowTime"}, _showFinished{this, "ShowFinish"}, _redPoint{this, "GameObject/RedPoint"};
    Part<Text> _cdTime{this, "ShowTime/CdTime"};
};
