// Stars build pieces into the room. The popup lies over it without a dark ground.
#pragma once
#include "home/build_item.h"
#include "ui/base_view.h"

class BuildTaskView final : public BaseView {
public:
    bool IsShowBlackMark() const override { return false; }
    void StartInit() override;
    void OnEnable() override { _isComing = true; }
    void ReinvokeInOnEnable() override;
    void ShowPopupStyle(bool isHide) override;
    void HideStyle(std::function<void()> callBack) override;

private:
    void SlideIn();
    void ShowStarsHelp();
    void ShowTasks();
    void AddItem(int task);
    void SetProgress(float percent);
    void FadeAll(float alpha);
    void OnDoitClick(Ref<BuildItem> item);
    Routine Build(Ref<BuildItem> item);
    Routine FollowUp();
    Routine Pulse();
    Ref<Node> StarBar() const;

    Part<Node> _giftPro{this, "AreaProgress"}, _handle{this, "AreaProgress/Progress/Handle"};
    Part<Text> _progressText{this, "AreaProgress/Progress/Text"};
    Part<Node> _flyStar{this, "FlyStar"}, _close{this, "Close"};
    std::vector<Ref<BuildItem>> _slots;
    float _barWidth = 0;
    bool _isStarLeaving = false;  // the sparks of what is being built let it go
    bool _isComing = false;       // it was away; a popup above it may just have closed
    bool _isBusy = false;
};
