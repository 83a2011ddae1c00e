// Over the garden's box: how many keys it has and what is in it; opens it when it is full.
#pragma once
#include <memory>

#include "engine/base/delegate.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"

class TreasureGift final : public Component, public PressRole {
public:
    static inline Ref<TreasureGift> Instance;

    void ShowRound(Action done);  // what a won round has brought
    void OpenGifts(Action done);  // one after the other, as long as there are keys enough

    void OnCreate() override;
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;

private:
    void OnGiftBtnClick();
    void OpenProgress();
    void ShowKeys(float keys);
    Routine FlyRound(std::shared_ptr<Action> done);
    Routine FlyMedals(bool isDouble);
    Routine Open(std::shared_ptr<Action> done);

    Part<Button> _giftBtn{this, ""};
    Part<Node> _progress{this, "Progress"}, _handle{this, "Progress/Handle"}, _tipRoot{this, "TipRoot"};
    Part<Text> _progressText{this, "Progress/Text"};
};
