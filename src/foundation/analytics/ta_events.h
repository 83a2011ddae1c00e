// Payloads of the analytics events that ta_manager.h sends. Enums are sent as numbers.
#pragma once

enum class TALevelType { None, Main, Treasure };
enum class TALevelPlayOnFree { None, Guide, Video };
enum class TALevelEndStatus { Unknow, Success, Fail, Exit };
enum class TAAttireCoinConsume { Unknow, BuyNewClothes };
enum class TAAttireCoinBonus { Unknow, NewComeGift, BuildGift, DailyBonus, Collect, Race, Treasure, Pay, Gacha };
enum class TAAttireClothesFrom { Unknow, Free, Shop, Activity };
enum class ElementCollectType { Tomato = 1, Juices };
enum class TAExceptionCode { None, PersistentPathError, ArchiveDamage, BackupDamage };
enum class TAMagicHatOpenType { None, Free, Video, Coins };
enum class TAMagicHatEndStatus { None, Claim, Fail };
enum class RaceChallengeType { None, AirShip, Balloon };  // Balloon: a lost level costs all levels of the round

// Where the shop or an offer was opened from.
enum class TAPayScene {
    Unknow,
    MainCoinStore,
    MainLifeStore,
    OutOfLives,
    PlayOn,
    BuyBooster,
    BuyProp,
    BuySkillEnergy,
    BuyPiggyBank,
    BuyCakePack,
    MagicHat,
    BuyGoldPass,
    BuyChristmasGift,
    BuyNewYearGift,
    BuyValentineGift
};

enum class TAVideoAdScene {
    Unknow,
    LuckySpin,
    LevelBooster,
    FreeLife = 4,
    MainCoinStore,
    MainCoinStoreDouble,
    FreeSkillPower,
    OutOfMoves = 20,
    OutOfMoves_1,
    OutOfMoves_2,
    OutOfMoves_3,
    MagicHat,
    DoubleCoins,
    Gacha
};

// 1 to 3 are the sizes of a bundle; PlayOn1 to 5 count the purchases within one attempt.
enum class TACoinConsume {
    Unknow,
    RefillLives,
    FiveMoveBooster1 = 11,
    FiveMoveBooster2,
    FiveMoveBooster3,
    TreeBallBooster1,
    TreeBallBooster2,
    TreeBallBooster3,
    RandomPowerBooster1,
    RandomPowerBooster2,
    RandomPowerBooster3,
    BuyRocketGun1 = 21,
    BuyRocketGun2,
    BuyRocketGun3,
    BuyRainbowBall1,
    BuyRainbowBall2,
    BuyRainbowBall3,
    BuyWhirlwind1,
    BuyWhirlwind2,
    BuyWhirlwind3,
    PlayOn1 = 31,
    PlayOn2,
    PlayOn3,
    PlayOn4,
    PlayOn5,
    PlayOnOther = 50,
    BuySkillEnergy = 60,
    BuyMagicStart = 70,
    BuyMagicJokerReplay
};
constexpr TACoinConsume operator+(TACoinConsume first, int steps) {
    return TACoinConsume(int(first) + steps);
}

enum class TACoinBonus {
    Unknow,
    LevelCompleted,
    LuckySpin,
    DailyBonus,
    RoomReward,
    CoinStoreVideo,
    Pay = 10,
    Treasure = 21,
    Collect = 31,
    NewComeGift = 50,
    MagicJoker,
    DoubleCoins,
    GoldPass,
    ReturnGift = 57
};

// One attempt at a level, filled in while it is played.
struct TAEventLevel {
    TALevelType LevelType{};
    int LevelID = 0;
    int PlayOnNum = 0;       // times the player continued after running out of moves
    int PlayOnCoinsNum = 0;  // of these, paid with gold
    TALevelPlayOnFree PlayOnFree{};
    int PlayOnDisplayNum = 0;       // times that was offered
    int PlayOnFreeDisplayNum = 0;   // of these, with a video button
    int PlayOnFree1DisplayNum = 0;  // for a single video
    int PlayOnFree3DisplayNum = 0;  // for up to three
    int UsedCoins = 0;              // gold spent on continuing
    int GameUsedCoins = 0;          // gold spent on anything within the level
    TALevelEndStatus EndStatus{};
    int JoinNum = 0, RoundId = 0;  // of the treasure room
    int ReplenishNum = 0;          // skills filled for gold
    int InvalidNum = 0;            // shots that removed nothing

    void PlayOnDisplay(bool hasFreeButton) {
        PlayOnDisplayNum++;
        PlayOnFreeDisplayNum += hasFreeButton;
    }
    void PlayOnFree1Display() { PlayOnFree1DisplayNum++; }
    void PlayOnFree3Display() { PlayOnFree3DisplayNum++; }
    void PlayOn() { PlayOnNum++; }
    void PlayOnForCoins() { PlayOnCoinsNum++; }
    void PlayOnForFree(TALevelPlayOnFree kind) { PlayOnFree = kind; }
    void AddUsedCoins(int coins) { UsedCoins += coins; }
    void AddGameUsedCoins(int coins) { GameUsedCoins += coins; }
};

struct TAEventPay {
    int ProductID = 0;
    bool IsFirstPay = false;
    float PriceInUSD = 0;
    int UserLevel = 0;
    TALevelType LevelType{};
    int LevelID = 0;
    TAPayScene PayScene{};
    int PayCoins = 0;
    int UserCoins = 0;  // before the purchase
    int Quantity = 1;

    void SetLevel(TALevelType type, int id) {
        LevelType = type;
        LevelID = id;
    }

    // Not called by the game
    bool IsSameProduct(int productID) const { return productID != 0 && productID == ProductID; }
};

struct TAEventVideoAd {
    TAVideoAdScene VideoScene{};
    int TodayCompleted = 0;
};

// Gold spent or gained; the type of `scene` decides which.
struct TAEventCoins {
    TAEventCoins(TACoinConsume scene, int coins) : IsConsumed(true), ConsumeScene(scene), Coins(coins) {}
    TAEventCoins(TACoinBonus scene, int coins) : BonusScene(scene), Coins(coins) {}

    bool IsConsumed = false;
    TACoinConsume ConsumeScene{};
    TACoinBonus BonusScene{};
    int Coins;

    // Not called by the game
    void AddCoins(int coins) { Coins += coins; }
};

struct TAEventAttireCoins {
    TAEventAttireCoins(TAAttireCoinConsume scene, int coins)
        : IsConsumed(true), ConsumeScene(scene), AttireCoins(coins) {}
    TAEventAttireCoins(TAAttireCoinBonus scene, int coins) : BonusScene(scene), AttireCoins(coins) {}

    bool IsConsumed = false;
    TAAttireCoinConsume ConsumeScene{};
    TAAttireCoinBonus BonusScene{};
    int AttireCoins;

    // Not called by the game
    void AddCoins(int coins) { AttireCoins += coins; }
};

struct TAEventCollectUpgrade {
    ElementCollectType CollectType{};
    int JoinNum = 0, LevelNum = 0, Stage = 0;
};

struct TAEventException {
    TAExceptionCode ExceptionCode{};
};

struct TAEventMagicHat {
    TAMagicHatOpenType MagicHatOpenType{};
    int MagicHatReviveFree = 0, MagicHatReviveCoins = 0;  // counts of revivals
    int ConsumeCoins = 0, BonusCoins = 0;
    int Stage = 0;
    TAMagicHatEndStatus MagicHatEndStatus{};

    // Not called by the game
    void AddReviveFree() { MagicHatReviveFree++; }
    void AddReviveCoins() { MagicHatReviveCoins++; }
    void AddConsumeCoins(int coins) { ConsumeCoins += coins; }
    void AddBonusCoins(int coins) { BonusCoins += coins; }
};

struct TAEventRoomGiftClaim {
    int RoomId = 0, UserLevel = 0;
};

struct TAEventCakePack {
    int ProductID = 0, UserLevel = 0;
    double EndDate = 0;  // Unix seconds
};
