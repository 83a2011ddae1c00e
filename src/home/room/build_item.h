// A piece that can be built now, at its place in the room, with its price.
#pragma once
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"

class BuildItem final : public Component {
public:
    int TaskId() const { return _taskId; }
    void SetTaskId(int task);
    void Appear();                                // with a small jump
    void ShowLight();                             // the same, and a light runs over it
    Ref<Node> Star() const { return _doitStar; }  // where the stars that pay for it land

private:
    void Swell();

    Part<Image> _card{this, "Card"}, _iconImg{this, "Icon"};
    Part<Text> _starNum{this, "DoIt/Num"};
    Part<Node> _doitStar{this, "DoIt/Image"};
    int _taskId = 0;
};
