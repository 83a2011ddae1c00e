// Build marker: shows an open task and its price at the piece's position in the room.
#pragma once
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"

class BuildItem final : public Component {
public:
    int TaskId() const { return _taskId; }
    void SetTaskId(int task);
    void ShowPrice();                             // grey while stars are missing
    void Appear();                                // fades in and pulses
    void ShowLight();                             // pulses, with a shine sweep
    Ref<Node> Star() const { return _doitStar; }  // target of the flying stars that pay for it

private:
    void SetIcon();
    void Swell();

    Part<Image> _card{this, "Card"}, _iconImg{this, "Icon"}, _price{this, "DoIt"};
    Part<Text> _starNum{this, "DoIt/Num"};
    Part<Node> _doitStar{this, "DoIt/Image"};
    int _taskId = 0;
};
