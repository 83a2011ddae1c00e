// Going on after a defeat for watched videos: the first one is offered beside gold, up to two more raise its reward.
#pragma once

bool IsHideWatchAdsBtn();     // it is offered only while nothing else was taken in this run
bool IsMaxEnergy();           // every skill of the level is full already
int PlayOnBalls(int videos);  // for so many of them
void PlayOnForVideo();        // with what the watched ones have brought
