// Header widget of the collect popups: the current stage, its reward and the time left.
#pragma once
#include "engine/scene/part.h"
#include "engine/text/text.h"

class CollectProgressItem final : public Component {
public:
    void InitProgress();
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnClolkUpdate();

    static constexpr float FullWidth = 560;
    Part<Text> _number{this, "Progress/Num"}, _title{this, "Image/TitleText"}, _timeTxt{this, "ClockBg/timeTxt"};
    Part<Node> _handle{this, "Progress/Handle"}, _reward{this, "Progress/ImageProp"}, _time{this, "ClockBg"};
    Part<Node> _tomato{this, "Progress/TomatoImg"}, _bottle{this, "Progress/BottleImg"};
};
