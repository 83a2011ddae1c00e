// An average player: sees most direct shots and some bank shots, looks one shot ahead, and makes mistakes.
#pragma once
#include "devtools/aim.h"
#include "level/headless_game.h"

class Bot {
public:
    Bot(HeadlessGame& game, uint64_t seed) : _game(game), _random(seed) {}
    bool Shoot();  // false: there is no cell to shoot at

private:
    struct Choice {
        AimTarget target;
        bool swap = false;
        SkillType skill = SkillType::None;
        double value = 0;
    };
    void Play(const Choice& choice);
    double Try(const HeadlessGame::Moment& from, const Choice& choice);
    double LookAhead(const HeadlessGame::Moment& from, const Choice& choice);
    double Noise();

    HeadlessGame& _game;
    Random _random;
};
