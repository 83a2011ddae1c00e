// Going on after a defeat for watched videos: the first one is offered beside gold, up to two more raise its reward.
#pragma once

namespace WatchAdsPlayOnHelper {
bool IsMaxEnergy();  // every skill of the level is full already
}

bool IsHideWatchAdsBtn();     // the video is offered only while the player has not played on in this run
int PlayOnBalls(int videos);  // the reward for that many videos
void OnBuySucess();           // closes the offer and plays on with the reward of the watched videos
