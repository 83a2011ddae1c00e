// Lives widget at the top of the screen: the count and the time until the next life.
#pragma once
#include "engine/scene/part.h"
#include "engine/text/text.h"

class TopEnergyBar final : public Component {
public:
    void Init();         // refreshes the display and resumes updates
    void CloseChange();  // pauses updates while lives are flying to it
    void OnEnable() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    enum class EnergyStatus { None, Full, Infinite, Recover };
    static EnergyStatus GetCurStatus();
    void ChangeStatus(EnergyStatus status);
    void OnClickBar();
    void OnClockUpdate();

    Part<Text> _barText{this, "Number"}, _energyText{this, "Icon/NumText"};
    Part<Node> _infinite{this, "Icon/Infinite"}, _fullText{this, "FullText"};
    EnergyStatus _status = EnergyStatus::None;
    bool _stopChangeStatus = false;
};
