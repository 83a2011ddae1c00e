// A row in the list of rooms: locked, being built, or finished with a replay button. Rows are pooled.
#pragma once
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"

enum class AreaStatus { Lock, Building, Finish };

class AreasListItem final : public Component {
public:
    void SetData(int area);  // call before activating the row

    void OnCreate() override;
    void OnEnable() override;  // animates what has changed since it was last shown

private:
    AreaStatus GetNewStatus() const;
    void ResetStatus(AreaStatus status);
    void JudgeBtnShow();
    void SetGray(bool isGray);
    void SetSmallImage();
    void UpdateProgress(int progress);
    void SetProress(float percent);
    void OnReplayClick();

    Part<Image> _smallImage{this, "SmallImage"}, _frame{this, "FrameImage"}, _ribbon{this, "Image"};
    Part<Text> _areaName{this, "AreaName"}, _progressText{this, "Progress/Text"};
    Part<Node> _lock{this, "Lock"}, _progress{this, "Progress"}, _handle{this, "Progress/Handle"};
    Part<Node> _completed{this, "Completed"}, _replay{this, "ReplayBtn"};
    Part<Button> _replayBtn{this, "ReplayBtn/Button"}, _enterBtn{this, "EnterBtn"};
    Tween _counting;
    RoutineHandle _loading;
    AreaStatus _status = AreaStatus::Lock;
    int _areaId = 0, _oldProgress = 0;
    bool _isReset = false;
};
