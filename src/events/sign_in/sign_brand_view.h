// The card of one day of the sign-in.
#pragma once
#include "engine/scene/part.h"
#include "inventory/prop.h"

class SignBrandView final : public Component {
public:
    void InitBrandInfo(int day, int today);  // of the row of days
    Point GetAwardPos() const { return _awardImg->WorldPosition(); }

    void ShowAwardEffect();  // it glows as long as it can be signed
    void CloseHideEffect() { _glow->SetOn(false); }
    void PlaySignInEffect();
    void PlayTomorrowEffect();  // in front of the others
    void TomorrowStampEnd();
    void OnDisable() override;

private:
    void SignViewState();
    void SetItemInfo();
    void SetItemIcon(const Prop& prop);

    Part<Node> _chosen{this, "ChoseBg"}, _finish{this, "ItemPanel/FinishImg"}, _next{this, "ItemPanel/NextImg"};
    Part<Node> _glow{this, "EffectPanel"}, _awardImg{this, "ItemPanel/AwardImg"};
    Part<Node> _clothes{this, "ItemPanel/ClothesRewards"};
    Ref<Node> _stampEffect;
    int _curIndex = 0, _dayIndex = 0;
};
