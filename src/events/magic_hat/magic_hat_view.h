// The magic hat screen: the player picks one of four hats, adds its reward to the pot, and climbs the ladder until they
// hit the joker or collect. Opening and closing are in magic_hat_view.cpp, a round in magic_hat_round.cpp, the hats'
// animation sequences in magic_hat_moves.cpp.
#pragma once
#include <array>

#include "engine/text/text.h"
#include "events/magic_hat/magic_girl_ctrl.h"
#include "events/magic_hat/magic_hat_item.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_ladder.h"
#include "events/magic_hat/magic_pot.h"
#include "ui/popups/base_view.h"
#include "ui/widgets/countdown.h"

class MagicHatView final : public BaseView {
public:
    bool MustBeJoker = false;  // the next pick

    void StartMagicHat(TAMagicHatOpenType type);        // starts a round that is already paid for
    void SetIsBuyJoker() { _isBuyJokerReturn = true; }  // the next opening keeps the hats' state
    void ShowFigures();                                 // the girl and the hats, after an overlay

    // --- Called by MagicHatItem
    void SetTwoRewardAndJoker();
    void SetOtherThreeReward() { FillClosedHats(-1); }
    void ShowOtherReward();
    void PlayGirlWave2();  // counts a winning pick, and cheers for some
    void PlayGirlWaveFail() { _magicGril->PlayWaveFailAni(); }
    void ClearGetPropNum() { _getPropNum = 0; }
    void HideGuide();
    Point ReturnPosInList(PropID id) const { return _pot->ReturnPosInList(id); }
    void OnRewardArrived(PropID id, Point position);  // adds it to the pot and advances a level
    void HideThreeProp();
    void PopJokerView();
    void ResetAllMagicHatPos();

    bool IsAllowBlankClick() const override { return false; }
    bool IsAllowEscClick() const override { return false; }
    void StartInit() override;
    void ReinvokeInOnEnable() override;
    void ShowPopupStyle(bool isHide) override;
    void HideInFade() override;
    void OnEnable() override;
    void OnDisable() override;

    // Not called by the game: a replay with the three other hats in a row. It uses DelayShowJokerReturn instead.
    void ResetThreeRewwards();
    void ShowThreeRewardsAfterJoker();
    Routine DelayMoveToReplayPos();
    void MoveReplayOutAndReMoveIn() { Run(HatRemoveToView()); }

private:
    void OnSecond();
    void InitMagicHatView();
    void ResumeMagicHatInNormal();
    void RusumeMagicHatInJoker();
    void RusumeMagicHatInReplay();
    void WaitForStartView();
    void ShowStartView();
    void ResumeShowStartView();
    Routine HideTimeShow();
    void ShowHat();
    void HideAllMagicHat();
    void ShowMagicGirl();
    void HideFigures();
    void ShowMagicRetain();
    void PopJokerHelpView();

    void ShowWhichButton();
    void HideAllStartButton();
    void ShowRoundButtons();
    void BuyStartMagicHat();
    void InitMagicHatProp();
    void FillClosedHats(int joker);
    void StartNewRoundMagicHat();
    void ShowMagicLevelUp();
    void ShowMagicSparks(Point position);
    void InitFinishReward();
    Routine FinishRewardAni();  // plays the grand prize, then ends the round
    void ShowGuide1();
    void ShowGuide2();  // call PointAtHats when the hats are closed again
    void ShowGuideText(const char* key);
    void PointAtHats();

    void ResetMagicHatItemData();
    void MagicHatToNormal();
    void AllMagicHatMoveIN();
    Routine DelayMoveIn();
    void HideAllProp();
    Routine AllPropJumpIn();  // brings in the next level's hats
    Routine DelayShowNewStage();
    Routine DelayShowJokerReturn();
    void SetThreeMagicHatAndAjoker();  // only the joker's hat stays on its table
    void AllHatOnlyJumpIn();
    void ResetThreeMagicHat();
    void TableMoveOut();
    Routine HatRemoveToView();
    std::vector<Ref<MagicHatItem>> OtherHats() const;  // all but the joker's, three at most

    std::array<Ref<MagicHatItem>, 4> _magicHatItems;  // from left to right
    Part<MagicLadder> _ladder{this, "MagicLevelList"};
    Part<MagicPot> _pot{this, "RewardsList"};
    Part<MagicGirlCtrl> _magicGril{this, "MagicRole"};
    Part<Clips> _magicListAni{this, ""}, _lampAni{this, "lamp"}, _finishAni{this, "Imageroot"};
    Part<Clips> _finishRays{this, "Imageroot/Image_bg_Eff_Big"};
    Part<Node> _finishLabel{this, "Imageroot/Image/txtbtn01"}, _ribbon{this, "Eff_Ribbon"},
        _ribbon1{this, "Eff_Ribbon01"};
    Part<Countdown> _time{this, "Time"};
    Part<Node> _title{this, "RewardsListTitle"}, _showTxt{this, "ShowTxt"};
    Part<Node> _introHat1{this, "introHat1"}, _introHat2{this, "introHat2"}, _newStage{this, "NewStage"};
    Part<Node> _freestartBtn{this, "PlayBtn"}, _payplayBtn{this, "PayPlayBtn"}, _adsPlayBtn{this, "StartByAdsBtn"};
    Part<Node> _collectBtn{this, "ContinueBtn"}, _closeBtn{this, "CloseBtn"}, _helpBtn{this, "Help"};
    Part<Node> _guideTxt{this, "GuideTxt"}, _guideArrow{this, "GuideArrow"}, _guideArrowStart{this, "GuideArrowStart"};
    Part<Text> _guideLabel{this, "GuideTxt/Text"};
    Part<Node> _sparks{this, "GetSparks_Magic"};
    bool _isOpen = false;
    bool _isHide = false;  // it is being shown again after an overlay
    bool _isBuyJokerReturn = false;
    int _getPropNum = 0;  // winning picks since the girl last cheered
};

void RestoreNode(Ref<Node> node);  // cancels its tweens and shows it at full size and alpha
