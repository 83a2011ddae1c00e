// The collect event on the home page: whether its bar shows, and when periods begin. It sits on the page's root, which
// stays active while the bar is hidden or has slid out.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/part.h"
#include "events/collect/collect_progress.h"

class CollectHome final : public Component {
public:
    static inline Ref<CollectHome> Instance;

    void ShowCollect(Action done);                // plays out the last level's yield
    void PlayCollectStartView(Action done = {});  // begins the next period, if it can

    void OnCreate() override { Instance = this; }
    void OnStart() override;

private:
    void OnNewDayJudegCollect();
    void StartAfterComplete();
    Routine PlayOut();
    Routine Unlock();

    Part<CollectProgress> _bar{this, "TopNode/Collectionprogress"};
    Action _done;  // until the routine that is starting has taken it
};

bool IsHomeIdle();  // a popup may open by itself
