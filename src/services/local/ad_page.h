// The full-screen ad of the ad network stand-ins: a countdown that raises an ad's events.
#pragma once
#include <functional>
#include <string>

#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "services/ads/ad_types.h"
#include "services/service_page.h"

std::string AdOutcome();  // the service option "ads.video" (see local_sdks.h)
void CallLater(const std::function<void()>& call, float delay = 0);  // on the main thread; `call` may be null

class AdPage final : public ServicePage {
public:
    struct Events {
        std::function<void()> opened, failed, rewarded, closed, paid;
    };

    static void Show(AdKind kind, const Events& events);
    void OnFrame() override;
    bool OnEscapeClick() override;

private:
    void Begin(AdKind kind, const Events& events);
    void ShowTime();
    void End();

    Part<Text> _time{this, "Time/Number"};
    Part<Node> _done{this, "Time/Done"}, _reward{this, "Reward"};
    Part<Button> _close{this, "Close"};
    Events _events;
    bool _isVideo = false;
    double _left = 0;  // seconds
};
