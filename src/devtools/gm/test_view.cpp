// Developer popup that opens other popups directly, outside their normal flow.
#include "devtools/gm/gm_panel.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"

namespace {

class TestView final : public BaseView {};
const Registered<TestView> TestViewClass("TestView");

struct Opens : Operation<TestView> {
    Opens(const char* name, const char* popup) : Operation(name, OpensPopup(popup, PopType::Normal)) {}
};
const Opens Openers[] = {{"OpenPraise1", "Praise1"},
                         {"OpenPraise2", "Praise2"},
                         {"OpenPraise3", "Praise3"},
                         {"OpenNotConnectedView", "NotConnectedView"},
                         {"OpenExitLevel", "QuitLevel"},
                         {"OpenBuyMove", "BuyMoves"},
                         {"OpenUnlockView", "UnlockView"},
                         {"OpenEarnStars", "EarnStars"},
                         {"OpenFreeCoinsView", "FreeCoins"},
                         {"OpenVersionUpdateTipView", "Renew"},
                         {"OpenVersionUpdateRewardView", "RenewClaim"},
                         {"OpenBuySuccessView", "RechargeSuccessView"},
                         {"OpenGameStartView", "StartGameAim"},
                         {"OpenCakePackView", "CakePackview"},
                         {"OpenMagicHatStart", "MagicHatStartView"},
                         {"OpenMagicHatView", "MagicView"},
                         {"OpenLevelMax", "LevelMax"},
                         {"OpenPromptView", "PromptView"}};
const Operation<TestView> SendLog("OnUpLog", OnUpLog);

}  // namespace
