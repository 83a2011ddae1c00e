// Widget for one day's card in the daily sign-in popup.
#pragma once
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "inventory/prop.h"

class SignBrandView final : public Component {
public:
    void InitBrandInfo(int day, int today);  // both 1 to 7, within the streak
    Point GetAwardPos() const { return _awardImg->WorldPosition(); }

    void ShowAwardEffect();  // glows while the day can be claimed
    void CloseHideEffect() { _glow->SetOn(false); }
    void PlaySignInEffect();
    void PlayTomorrowEffect();  // also moves the card in front of the others
    void TomorrowStampEnd();    // clip event
    void OnDisable() override;

private:
    void SignViewState();
    void SetItemInfo();
    void SetItemIcon(const Prop& prop);

    Part<Node> _chosen{this, "ChoseBg"}, _finish{this, "ItemPanel/FinishImg"}, _next{this, "ItemPanel/NextImg"};
    Part<Node> _glow{this, "EffectPanel"}, _awardImg{this, "ItemPanel/AwardImg"};
    Part<Node> _clothes{this, "ItemPanel/ClothesRewards"};
    Part<Text> _dayName{this, "DayTxt1"}, _awardNum{this, "ItemPanel/AwardImg/AwardNum"};
    // Only the last day's card has these.
    Part<Node> _badge{this, "Subscript", Need::Optional}, _awardBtn{this, "AwardBtn", Need::Optional};
    Part<Node> _preview{this, "ItemPanel/TipRoot/Preview/Rewards", Need::Optional};
    Ref<Node> _stampEffect;
    int _curIndex = 0, _dayIndex = 0;
};
