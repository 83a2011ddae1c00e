// Header widget of the collect popups: the current stage, its reward and the time left.
#pragma once
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "ui/widgets/countdown.h"

class CollectProgressItem final : public Component {
public:
    void InitProgress();
    void OnStart() override;

private:
    static constexpr float FullWidth = 560;
    Part<Text> _number{this, "Progress/Num"}, _title{this, "Image/TitleText"};
    Part<Node> _handle{this, "Progress/Handle"}, _reward{this, "Progress/ImageProp"};
    Part<Countdown> _time{this, "ClockBg"};
    Part<Node> _tomato{this, "Progress/TomatoImg"}, _bottle{this, "Progress/BottleImg"};
};
