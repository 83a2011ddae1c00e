// Playing on for rewarded videos after the last shot. The first video is offered beside the gold price; up to two more
// raise the reward.
#pragma once

class BaseView;

namespace WatchAdsPlayOnHelper {
bool IsMaxEnergy();  // every skill of the level is full already
}

bool IsHideWatchAdsBtn();           // the video is offered only before the first play-on of an attempt
int PlayOnBalls(int videos);        // the reward for that many videos
void AddLateBalls(int balls);       // for a video whose reward arrives after the player has played on
void OnBuySucess(BaseView& offer);  // closes the offer and plays on with the reward of the watched videos
