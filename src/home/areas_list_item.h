// An area in the list of rooms: still locked, being built, or finished and to be seen once more.
#pragma once
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"

class AreasListItem final : public Component {
public:
    void SetArea(int area);         // once
    void OfferEnter(Action enter);  // the player is elsewhere; with none the room shows its own state again
    void OnEnable() override;       // what has changed since the last time is shown as it grows

private:
    enum class AreaStatus { Lock, Building, Finish };
    AreaStatus GetNewStatus() const;
    void ShowStatus(AreaStatus status);
    void SetGray(bool isGray);
    void SetProgress(float percent);

    Part<Image> _smallImage{this, "SmallImage"}, _frame{this, "FrameImage"}, _ribbon{this, "Image"};
    Part<Text> _areaName{this, "AreaName"}, _progressText{this, "Progress/Text"};
    Part<Node> _lock{this, "Lock"}, _progress{this, "Progress"}, _handle{this, "Progress/Handle"};
    Part<Node> _completed{this, "Completed"}, _replay{this, "ReplayBtn"}, _enter{this, "EnterBtn"};
    int _areaId = 0, _shownProgress = 0;
    std::optional<AreaStatus> _status;  // as it was shown last
};
