// When the player is asked to rate the game: after certain levels and when a room opens, a few times in all, days
// apart.
#pragma once

namespace PraiseHelper {

bool IsLevelPassReview(int level);  // whether coming home from this level asks for it
void LevelPassPrepare(int level);   // it has just been won
bool HasPraise();                   // whether it may be asked now at all
void TryShowInAppReview();          // by the system's sheet
void TryGogoGooglePraise();         // where there is none, by popups of our own

void UnlockScenePrepare();  // a room will open soon
void UnlockSceneTryReview();

}  // namespace PraiseHelper
