/*
 * Draws the clock once for the seconds it is given, where 0 already counts as over; the caller
 * repeats it to keep the time current.
 */
#include "ui/countdown.h"

#include "core/time_util.h"
#include "engine/clips/clip_player.h"
#include "engine/text/text.h"

void ShowCountdown(Ref<Node> clock, int64_t seconds) {
    const bool isOver = seconds <= 0;
    const Ref<Node> time = clock->Find("timeTxt");
    time->SetOn(!isOver);
    clock->Find("Finished")->SetOn(isOver);
    if (!isOver) time->Get<Text>()->SetText(TimeUtil::SecStringFormat(seconds));
    const Ref<Animator> hands = clock->Find("Clock")->Get<Animator>();
    if (isOver) {
        hands->Sample("Clock");
        hands->Stop();
    } else if (!hands->IsPlaying()) {
        // Skipped while the hands turn, so repeated calls do not restart them.
        hands->Play("Clock");
    }
}
