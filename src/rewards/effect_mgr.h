// Short effects that many pages share. They only show: whoever starts one has granted or taken the items already.
#pragma once
#include <string>

#include "engine/clips/tween.h"

class EffectMgr final : public Component {
public:
    static inline Ref<EffectMgr> Instance;  // of the home and of the level

    // A small panel within a page comes and goes; who closes it switches it off in the callback.
    static void PopViewEffect(Ref<Node> view);
    static void CloseViewEffect(Ref<Node> view, Action callback = {});

    // So many copies of `from` fly one after the other to what they pay for. For co_await: over when the last has
    // landed.
    Routine PlayUseStar(Ref<Node> from, Ref<Node> to, int count);
    // Goes away by itself. `key` as in "Other/GetSparks_Medium.prefab"; a place in the world.
    Ref<Node> CreateSparks(const std::string& key, Point position);

    void OnCreate() override { Instance = this; }

private:
    Tween FlyStar(Ref<Node> from, Ref<Node> to);
};
