// Ids of the global events (event_bus.h). Events with an int use EnumEventIntParam, those with an object
// EnumEventParams, all others EnumEvent.
#pragma once

enum class EventDefine {
    // The app, loading, areas, lives and ads
    None = 0,
    SoundOnOff = 1,
    MusicOnOff = 2,
    LanguageChange = 3,
    PreloadCompleted = 4,
    ConfigInitCompleted = 5,
    DonotObjectCompleted = 6,
    SoundCompleted = 7,
    PrefabLoadCompleted = 9,
    AreaTaskFinish = 10,
    AreaUnlock = 11,  // int: the area just completed
    AreaReplayFinish = 12,
    UserAddInfinite = 21,
    UserAddEnergy = 22,
    AdsCacheVideoOK = 50,  // int: 1 for the first rewarded video ever, else 0
    AdsWatchNumChange = 51,
    ANewDay = 52,
    AdsCacheChange = 53,
    SafeAreaChange = 60,

    // The board and the round
    NewBallJoin = 200,  // int: the cell in which a shot ball landed
    BallCrash = 201,
    WipeBallList = 202,     // int: a cell that sets off a wipe
    InitiativeWipe = 203,   // int: the cell of a ball that left by itself
    BallColorChange = 204,  // object: BallChangeColorParam
    InitGameDic = 205,
    GameProgress = 206,   // int: the mode's progress
    EmptyBallWipe = 207,  // int: the cell of a removed balloon
    ColorEnergyChange = 210,
    AddInitiative = 211,  // int: a ball that acts this round
    TurnBallAction = 212,
    BornFirstBallChg = 213,
    GameStart = 219,
    GameRestart = 220,
    GameRoundEnd = 221,
    GameSmallRoundDrop = 222,
    GameUseSkill = 223,
    GameCleanSkill = 224,
    GameStandbyStateChg = 225,
    GameSmallRoundEnd = 226,
    GameInitiative = 227,
    GameClockBallInitiative = 228,
    GameVictory = 230,
    GameFail = 231,
    GameEventCrash = 501,
    GameEventDelayWipeElement = 502,

    // The tutorial
    GuideChange = 240,
    GuideSkillChg = 241,
    GuideLaunch = 242,

    // Sign-in, collecting, items and leaving a level
    SignInSuc = 300,
    CollectDrop = 301,
    PropUse = 1000,  // int: the item spent
    PropAdd = 1001,  // int: the item added
    PropAddInGame = 1002,
    CollectStartNewAct = 2000,
    APP_READY_LEAVE_GAME = 5001,
    UIGoldFlyEnd = 10000,

    // Loading and the app's version
    WebpLoaderAllFinish = 20000,
    WebpLoaderOneFinish = 20001,  // object: std::string, the picture's key
    LoadingFinish = 20010,
    AppVersionChange = 20100,  // object: VersionParams

    // Player profile, live events and offers
    PlayerAvatarChange = 30000,
    PlayerNameChange = 30001,
    RaceStartNewRound = 30002,
    PiggyBankLevelUp = 40000,
    CakePackFinish = 50000,
    BuildShowFlyStar = 50001,
    GetNewClothes = 50002,
    NewClothesTip = 50003,
    CloseNewClothesTip = 50004,
    SplashGoldPassIcon = 50005,
    ChristmasFinish = 50006,
    NewYaerFinish = 50007,
    ValentineFinish = 50008,
    UpdateGachaBtnState = 50009,
    RoleOnOff = 50010,
    EventKeyNewRoom = 60000,
    EventKeyNewEvent = 60001,

    // The editors
    EditorEventBegin = 100000,        // marks the start of the range; never dispatched
    EditorLineAdd = 100001,           // int: the line
    EditorLineSub = 100002,           // int: the line
    EditorBallChange = 100003,        // int: 1
    EditorBossBallChange = 100004,    // int: 1
    EditorSpriteBallChange = 100005,  // int: 1
    EditorTestValue = 100006,
    EditorButtonLink = 100007,
    EditorClearCellLink = 100008,
};
