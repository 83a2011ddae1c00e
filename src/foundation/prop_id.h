// Item ids. Tables and saves store these numbers.
#pragma once

enum class PropID {
    None = 0,
    Gold = 1,
    Star = 2,
    Life = 3,
    InfiniteLife = 5,  // counted in seconds, like the next four
    InfiniteThreeBall = 11,
    InfiniteFiveMoves = 12,
    InfiniteEnergy = 13,
    DoubleReward = 14,
    ThreeBallBooster = 50,  // boosters, chosen before a level
    FiveMovesBooster = 51,
    EnergyBooster = 52,
    ThreeMovesBooster = 53,
    RocketGun = 60,  // skills, used during a level
    RainbowBall = 61,
    Whirlwind = 62,
    Medal = 70,
    GiftKey = 71,
    BigGold = 10000,  // display only: a pile of gold
    AddMove = 10001,  // display only
    Tomato = 10002,   // display only, like Juice: the collect event's items
    Juice = 10003,
    HandfulGold = 10004,  // in lists of rewards: granted as gold
    AttireCoin = 10005,
    RoleClothes = 10006,  // in lists of rewards: the count is an outfit
    GoldPass = 10007,     // days of the pass
    Moves = 10008,        // a returning player's extra shots
};

// Every value above, ascending.
inline constexpr PropID AllPropIDs[] = {PropID::None,
                                        PropID::Gold,
                                        PropID::Star,
                                        PropID::Life,
                                        PropID::InfiniteLife,
                                        PropID::InfiniteThreeBall,
                                        PropID::InfiniteFiveMoves,
                                        PropID::InfiniteEnergy,
                                        PropID::DoubleReward,
                                        PropID::ThreeBallBooster,
                                        PropID::FiveMovesBooster,
                                        PropID::EnergyBooster,
                                        PropID::ThreeMovesBooster,
                                        PropID::RocketGun,
                                        PropID::RainbowBall,
                                        PropID::Whirlwind,
                                        PropID::Medal,
                                        PropID::GiftKey,
                                        PropID::BigGold,
                                        PropID::AddMove,
                                        PropID::Tomato,
                                        PropID::Juice,
                                        PropID::HandfulGold,
                                        PropID::AttireCoin,
                                        PropID::RoleClothes,
                                        PropID::GoldPass,
                                        PropID::Moves};

// The unlimited form of a booster, which replaces it in every level for a while. Any other item: itself.
constexpr PropID PropIdHomologous(PropID booster) {
    switch (booster) {
        case PropID::ThreeBallBooster:
            return PropID::InfiniteThreeBall;
        case PropID::FiveMovesBooster:
            return PropID::InfiniteFiveMoves;
        case PropID::EnergyBooster:
            return PropID::InfiniteEnergy;
        default:
            return booster;
    }
}
