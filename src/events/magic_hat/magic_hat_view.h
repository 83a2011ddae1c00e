// The magic hats: the player picks one of four, keeps what was in it, and climbs the ladder as long as he dares.
#pragma once
#include <array>

#include "events/magic_hat/magic_girl_ctrl.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_ladder.h"
#include "events/magic_hat/magic_pot.h"
#include "ui/base_view.h"

class MagicHatItem;

class MagicHatView final : public BaseView {
public:
    void StartMagicHat(TAMagicHatOpenType type);  // a run

    bool IsAllowBlankClick() const override { return false; }
    bool IsAllowEscClick() const override { return false; }
    void StartInit() override;
    void ReinvokeInOnEnable() override;
    void ShowPopupStyle(bool isHide) override;
    void OnDisable() override { _isOpen = false; }

private:
    void ShowStartView();
    void Resume();
    void ShowButtons();
    void ShowFigures(bool isShown);
    void OnCloseOrCollect();
    void OnHelp();

    void OnPick(Ref<MagicHatItem> hat);
    void RevealJoker(Ref<MagicHatItem> hat);
    void FillHats(int joker = -1);
    void ShowOtherReward();
    void Cheer();
    Routine WinReward(Ref<MagicHatItem> hat);
    Routine LoseToJoker();
    Routine ReturnFromJoker();

    Routine ChangeTitle();
    Routine MoveHatsIn();
    Routine ShowNewStage();
    Routine FinishRewardAni();

    void ShowGuide(const char* key);
    void HideGuide();

    std::array<Ref<MagicHatItem>, 4> _magicHatItems;  // from left to right
    Part<MagicLadder> _ladder{this, "MagicLevelList"};
    Part<MagicPot> _pot{this, "RewardsList"};
    Part<MagicGirlCtrl> _girl{this, "MagicRole"};
    Part<Clips> _lamp{this, "lamp"}, _prize{this, "Imageroot"};
    Part<Node> _time{this, "Time"}, _title{this, "RewardsListTitle"}, _showTxt{this, "ShowTxt"};
    Part<Node> _introHat1{this, "introHat1"}, _introHat2{this, "introHat2"}, _newStage{this, "NewStage"};
    Part<Node> _sparks{this, "GetSparks_Magic"};
    Part<Node> _guideTxt{this, "GuideTxt"}, _guideArrow{this, "GuideArrow"}, _guideArrowStart{this, "GuideArrowStart"};
    bool _mustBeJoker = false;  // the next pick
    bool _isOpen = false, _wasCovered = false, _isJokerOut = false;
    int _getPropNum = 0;  // picks since the girl cheered last
};
