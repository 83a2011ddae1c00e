// Notification badge (red dot) on a button. Its child "Num" shows the count.
#pragma once
#include "engine/scene/part.h"
#include "engine/text/text.h"

class RedPoint final : public Component {
public:
    void Show();
    void Hide() { node->SetOn(false); }
    void SetNum(const std::string& text);  // and shows it
    void SetNum(int num) { SetNum(std::to_string(num)); }
    void ShowTip() { SetNum("!"); }

private:
    Part<Text> _numText{this, "Num"};
};
