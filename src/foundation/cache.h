// What the whole program knows of the present run. Nothing of it is saved; "Cache = {}" begins a new run.
#pragma once
#include <string>

enum class SceneType { None, Splash, Main, Game, Loading, LevelEditor };

struct RunCache {
    bool Freeze = false;    // some buttons do nothing now: a video plays, or the guide speaks
    bool EscEnable = true;  // the back key is heard
    std::string NextSceneName = "Main", LastSceneName;  // behind and before the loading scene
    bool IsFirstOpen = false;                           // nothing was saved when this run began
    bool IsFirstMain = false;                           // until the player first leaves home for a level
    bool IsWithTools = false;                           // it began among the developer tools
    bool IsPlayTest = false;                            // the level editor tries its level, and takes the player back
    bool IsTestPlayer = false;                          // this device reports nothing
    SceneType CurScene = SceneType::None;
    int LoadingStyle = 0;
    bool IsSendError = true;        // uncaught errors are reported
    bool IsOpenLevelReady = false;  // the page before a level was open and opens again at home
    bool IsReadyPlayGold = false;
    float SplashStartTime = 0;  // seconds since the program started
    int Boom2rBallNum = 1;
    bool IsMagicBoxRainBall = false;
    int WinStreakNum = 0;  // carried through the level being played
    int ReturnMoves = 0;   // extra shots held when the level began

    bool IsGameScene() const { return CurScene == SceneType::Game; }
    bool IsMainScene() const { return CurScene == SceneType::Main; }
};
inline RunCache Cache;
