// The plain ball, which is the base class of all colour-matching kinds, and the simple obstacle kinds.
#pragma once
#include "board/pieces/ball_base.h"

class NormalBall : public BallBase {
public:
    bool NormalEliminate(const BallBase& near, EColorType color) const override;
    int ChangeNormalColor(EColorType color) override;
};

// Takes a colour of the level when it is first placed, and is a plain ball from then on.
class StartRandomBall : public NormalBall {
public:
    void SetBallOffset(int index) override;
    bool CanVariant() const override { return false; }

private:
    bool _isRandom = false;
};

// Colourless: removed only by skills or by falling.
class StoneBall : public BallBase {
public:
    int FairyAimType() const override;
};

// A balloon: a shot flies through it and may land in its cell.
class EmptyBall : public BallBase {
public:
    bool IsLaunchTarget() const override { return !IsParcelElement(); }
};

// Nothing harms it.
class ImmuneBall : public BallBase {
public:
    int GetEliminateType() const override { return Immune; }
    int FairyAimType() const override { return Immune; }
    int OnEliminateBall() override { return Immune; }
};

// The centre of a flower and its anchor.
class RotateMapBall : public ImmuneBall {
public:
    RotateMapBall() { _isFloat = true; }
    bool CanVariant() const override { return false; }
};
