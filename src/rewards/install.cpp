#include "rewards/install.h"

#include "rewards/effect_mgr.h"
#include "ui/neighbours.h"

void InstallRewards() {
    Neighbours::flySpentItems = [](PropID item, int count, Ref<Node> from, Ref<Node> to) {
        EffectMgr& effects = *EffectMgr::Instance;
        return item == PropID::Star ? effects.PlayUseStar(from, to, count) : effects.PlayUse(from, to, count);
    };
}
