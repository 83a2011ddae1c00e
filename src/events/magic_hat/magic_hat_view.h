// The magic hat screen: the player picks one of four hats, keeps what was in it, and climbs the ladder until the joker
// comes or they collect. Opening is in magic_hat_view.cpp, a run in magic_hat_run.cpp, the hats' sequences in
// magic_hat_moves.cpp.
#pragma once
#include <array>

#include "events/magic_hat/magic_girl_ctrl.h"
#include "events/magic_hat/magic_hat_item.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_ladder.h"
#include "events/magic_hat/magic_pot.h"
#include "ui/popups/base_view.h"

class MagicHatView final : public BaseView {
public:
    bool MustBeJoker = false;  // the next pick

    void StartMagicHat(TAMagicHatOpenType type);        // a run, already paid for
    void SetIsBuyJoker() { _isBuyJokerReturn = true; }  // the next opening goes on with the hats as they stand
    void ShowFigures();                                 // the girl and the hats, after an overlay

    // --- For the hats
    void SetTwoRewardAndJoker();
    void SetOtherThreeReward() { FillClosedHats(-1); }
    void ShowOtherReward();
    void PlayGirlWave2();  // counts a winning pick, and cheers for some
    void PlayGirlWaveFail() { _magicGril->PlayWaveFailAni(); }
    void ClearGetPropNum() { _getPropNum = 0; }
    void HideGuide();
    Point ReturnPosInList(PropID id) const { return _pot->ReturnPosInList(id); }
    void OnRewardArrived(PropID id, Point position);
    void HideThreeProp();
    void PopJokerView();

    // --- A replay with the three other hats in a row. The game uses DelayShowJokerReturn instead.
    void ResetThreeRewwards();
    void ShowThreeRewardsAfterJoker();
    void ResetAllMagicHatPos();
    Routine DelayMoveToReplayPos();
    void MoveReplayOutAndReMoveIn() { Run(HatRemoveToView()); }

    bool IsAllowBlankClick() const override { return false; }
    bool IsAllowEscClick() const override { return false; }
    void StartInit() override;
    void ReinvokeInOnEnable() override;
    void ShowPopupStyle(bool isHide) override;
    void HideInFade() override;
    void OnDisable() override;

private:
    void InitMagicHatView();
    void ResumeMagicHatInNormal();
    void RusumeMagicHatInJoker();
    void RusumeMagicHatInReplay();
    void WaitForStartView();
    void ShowStartView();
    void ResumeShowStartView();
    Routine HideTimeShow();
    void TimeClick();
    void ShowHat();
    void HideFigures();
    void ShowMagicRetain();
    void PopJokerHelpView();

    void ShowWhichButton();
    void HideAllStartButton();
    void ShowRunButtons();
    void BuyStartMagicHat();
    void InitMagicHatProp();
    void FillClosedHats(int joker);
    void StartNewRoundMagicHat();
    void ShowMagicLevelUp();
    void ShowMagicSparks(Point position);
    void InitFinishReward();
    Routine FinishRewardAni();
    void ShowGuide1();
    void ShowGuide2();
    void ShowGuideText(const char* key);

    void ResetMagicHatItemData();
    void MagicHatToNormal();
    void AllMagicHatMoveIN();
    Routine DelayMoveIn();
    void HideAllProp();
    Routine AllPropJumpIn();
    Routine DelayShowNewStage();
    Routine DelayShowJokerReturn();
    void ResetThreeMagicHat();
    void TableMoveOut();
    Routine HatRemoveToView();
    std::vector<Ref<MagicHatItem>> OtherHats() const;  // than the joker's

    std::array<Ref<MagicHatItem>, 4> _magicHatItems;  // from left to right
    Part<MagicLadder> _ladder{this, "MagicLevelList"};
    Part<MagicPot> _pot{this, "RewardsList"};
    Part<MagicGirlCtrl> _magicGril{this, "MagicRole"};
    Part<Clips> _magicListAni{this, ""}, _lampAni{this, "lamp"}, _finishAni{this, "Imageroot"};
    Part<Clips> _finishRays{this, "Imageroot/Image_bg_Eff_Big"};
    Part<Node> _finishLabel{this, "Imageroot/Image/txtbtn01"}, _ribbon{this, "Eff_Ribbon"},
        _ribbon1{this, "Eff_Ribbon01"};
    Part<Node> _time{this, "Time"}, _title{this, "RewardsListTitle"}, _showTxt{this, "ShowTxt"};
    Part<Node> _introHat1{this, "introHat1"}, _introHat2{this, "introHat2"}, _newStage{this, "NewStage"};
    Part<Node> _freestartBtn{this, "PlayBtn"}, _payplayBtn{this, "PayPlayBtn"}, _adsPlayBtn{this, "StartByAdsBtn"};
    Part<Node> _collectBtn{this, "ContinueBtn"}, _closeBtn{this, "CloseBtn"}, _helpBtn{this, "Help"};
    Part<Node> _guideTxt{this, "GuideTxt"}, _guideArrow{this, "GuideArrow"}, _guideArrowStart{this, "GuideArrowStart"};
    Part<Node> _sparks{this, "GetSparks_Magic"};
    bool _isOpen = false;
    bool _isHide = false;  // it is being shown again after an overlay
    bool _isBuyJokerReturn = false;
    int _getPropNum = 0;  // picks since the girl cheered last
};

void RestoreNode(Ref<Node> node);  // shown at full size, however it was closed
