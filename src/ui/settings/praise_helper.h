// Decides when to ask the player to rate the game: after certain levels and when a room unlocks, a few times in total,
// days apart.
#pragma once

namespace PraiseHelper {

bool IsLevelPassReview(int level);  // whether returning home from this level prompts
void LevelPassPrepare(int level);   // call when `level` has been won
bool HasPraise();                   // whether a prompt is allowed now
void TryShowInAppReview();          // the system's review sheet
void TryGogoGooglePraise();         // fallback: the game's own rating popups

void UnlockScenePrepare();  // call shortly before a room unlocks
void UnlockSceneTryReview();

}  // namespace PraiseHelper
