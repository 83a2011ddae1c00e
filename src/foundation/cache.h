// Global state of the current session. Not saved; "Cache = {}" resets it.
#pragma once
#include <string>

enum class SceneType { None, Splash, Main, Game, Loading, LevelEditor };

struct RunCache {
    std::string NextSceneName = "Main", LastSceneName;  // the scenes after and before the loading scene
    bool IsFirstOpen = false;                           // there was no save when the session began
    bool IsFirstMain = false;                           // until the player first leaves home for a level
    bool IsWithTools = false;                           // the session started in the developer tools
    bool IsPlayTest = false;                            // the level was started from the level editor and returns there
    bool IsTestPlayer = false;                          // this device sends no analytics events
    SceneType CurScene = SceneType::None;
    int LoadingStyle = 0;
    bool IsSendError = true;        // errors are sent to the log server
    bool IsOpenLevelReady = false;  // the pre-level popup has opened since its home task was queued
    bool IsReadyPlayGold = false;   // not used by the game
    float SplashStartTime = 0;      // seconds since the program started
    int Boom2rBallNum = 1;          // only shown and set in the GM panel
    bool IsMagicBoxRainBall = false;
    int WinStreakNum = 0;  // carried through the level being played
    int ReturnMoves = 0;   // extra shots held when the level began

    bool IsGameScene() const { return CurScene == SceneType::Game; }
    bool IsMainScene() const { return CurScene == SceneType::Main; }
};
inline RunCache Cache;
