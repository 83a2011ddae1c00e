// Tooltip on a locked stage of the collect event; its text depends on the period's item.
#include "engine/scene/component.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/collect/collect_act_module.h"

namespace {

class TextTipDownView final : public Component {
public:
    void OnStart() override {
        const bool isTomato = CollectEvent().IsTomato();
        node->GetBelow<Text>()->SetKey(isTomato ? "^treasurechallenge.unlock.tomato"
                                                : "^treasurechallenge.unlock.juices");
    }
};
const Registered<TextTipDownView> TextTipDownViewClass("TextTipDownView");

}  // namespace
