// The build screen, where stars buy pieces for the room. A popup over the room, without a dark mask.
#pragma once
#include "home/room/build_item.h"
#include "ui/popups/base_view.h"
#include "ui/widgets/progress_bar.h"

class GuideMainView;

class BuildTaskView final : public BaseView {
public:
    bool IsShowBlackMark() const override { return false; }
    bool IsInShow() const override { return _isBusy; }
    void StartInit() override;
    void OnEnable() override { _isShowMove = true; }
    void OnDisable() override;
    void ReinvokeInOnEnable() override;
    void ShowPopupStyle(bool isHide) override;
    void HideStyle(std::function<void()> callBack) override;

private:
    void PlayShowView();
    void ChangeAlpha(float alpha);
    Ref<Node> StarBar() const;
    void ShowStarsHelp();
    void OnGiftBtnClick();

    void InitTaskList();
    void AddItem(int task);
    void ShowNewTask();
    void SetProgress(float percent) { SetBarPercent(*_handle, percent); }
    void ShowCount();
    Routine UpdateProgress(int before);
    Routine Pulse();
    void ApplyFinishedTask();

    void OnDoitClick(Ref<BuildItem> item);
    void HideCurBuildItem(Ref<BuildItem> item);
    Routine Build(Ref<BuildItem> item);
    Tween FlyStarToPro();

    void JudgeGuide();
    void ShowGuide(float explainY);
    void ShowFingerToClose();
    void CloseGuideView();

    Part<Node> _giftPro{this, "AreaProgress"}, _handle{this, "AreaProgress/Progress/Handle"};
    Part<Text> _progressText{this, "AreaProgress/Progress/Text"};
    Part<Button> _giftBtn{this, "AreaProgress/Gift"};
    Part<Node> _tipRoot{this, "AreaProgress/TipRoot"}, _flyStar{this, "FlyStar"}, _close{this, "Close"};
    std::vector<Ref<BuildItem>> _slots, _taskList;  // all markers; those in use, oldest first
    Ref<GuideMainView> _guideView;
    RoutineHandle _pulsing;
    bool _isStarLeaving = false;  // the room has dispatched BuildShowFlyStar
    bool _isShowMove = false;     // it was inactive, not just covered by another popup
    bool _isBusy = false;
};
