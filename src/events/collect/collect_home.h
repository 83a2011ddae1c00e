// Controls the collect event on the home page: shows or hides its progress bar and starts new periods. It is on the
// page's root node, which stays active while the bar is hidden or slid out.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/part.h"
#include "events/collect/collect_progress.h"

class CollectHome final : public Component {
public:
    static inline Ref<CollectHome> Instance;

    void ShowCollect(Action done);                // animates and claims the last level's items
    void PlayCollectStartView(Action done = {});  // starts the next period, if allowed

    void OnCreate() override { Instance = this; }
    void OnStart() override;

private:
    void OnNewDayJudegCollect();
    void StartAfterComplete();
    Routine PlayOut();
    Routine Unlock();

    Part<CollectProgress> _bar{this, "TopNode/Collectionprogress"};
    Action _done;  // handed to the coroutine that is about to start
};
