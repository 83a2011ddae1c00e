// The lives at the top of the screen, and when the next one comes.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"

class TopEnergyBar final : public Component {
public:
    void Init();         // shows what there is, and follows it again
    void CloseChange();  // stands still while lives are on their way to it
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
