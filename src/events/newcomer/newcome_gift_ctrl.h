// Progress bar widget for the current newcomer gift, with a tooltip of its contents (template "ui/NewcomeGiftBar"). No
// screen uses it yet.
#pragma once
#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"

class NewcomeGiftCtrl final : public Component {
public:
    bool IsShowNewcomeGift();                     // shows or hides the widget accordingly
    void UpdateProgress(int newNum, int maxNum);  // animates from `newNum - 1`
    void SetProgress(float value);                // 0 to 1

    // Not called by the game
    void ViewInit();  // call once
    void UpdateNewcomeGiftCtrl();
    void UpdateTipList();
    void CloseClicked();  // closes the tooltip without an animation

private:
    void OnGiftBtnClick();

    Part<Node> _handle{this, "ProgressBg/Handle"}, _tipRoot{this, "TipRoot"};
    Part<Node> _giftIcon{this, "ImageProp"}, _giftEffect{this, "TreasureChestIcon"};
    Part<Text> _progressText{this, "ProgressBg/Num"};
    Part<Button> _giftBtn{this, "GiftBtn"};
    Tween _autoClose;
};
