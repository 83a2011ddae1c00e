// Toast message of the phone stand-in. Uses unscaled time, because it may be shown while the game is paused.
#pragma once
#include "engine/scene/part.h"
#include "engine/text/text.h"

class SystemMessage final : public Component {
public:
    void SetText(const std::string& message) { _text->SetText(message); }
    void OnFrame() override;

private:
    Part<Node> _bar{this, "Bar"};
    Part<Text> _text{this, "Bar/Text"};
    double _age = 0;
};
