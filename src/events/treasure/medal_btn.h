// The garden's medal at home: how far it is to the next one, and until when the garden is open.
#pragma once
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "home/home_icon.h"

class MedalBtn final : public HomeIcon {
public:
    static inline Ref<MedalBtn> Instance;

    void UpdateProgress();  // new medals have landed on it

    bool IsOpen() override;
    void OnPress() override;
    void OnCreate() override { Instance = this; }
    void OnEnable() override;
    void OnDisable() override;

private:
    void ShowMedals(float medals);
    void ShowTime();

    Part<Image> _progress{this, "Progress"}, _medal{this, "Medal"};
    Part<Node> _showTime{this, "ShowTime"}, _showFinished{this, "ShowFinish"}, _redPoint{this, "GameObject/RedPoint"};
    Part<Text> _cdTime{this, "ShowTime/CdTime"};
};
