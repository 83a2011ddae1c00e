/*
 * Shows the levels of a round as rows and marks the current one. LayOut sets a still picture for a
 * level, and LevelUp animates one step from the picture of the level before. Both work out their
 * positions from HiddenRows and the same step constants, so a change to one must be matched in the
 * other. Up to level 7 the pointer moves and the list stands still; from level 8 on the pointer
 * stays and the list moves down.
 */
#include "events/magic_hat/magic_ladder.h"

#include <algorithm>

#include "core/log_help.h"
#include "engine/assets/assets.h"
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/magic_hat/magic_hat_helper.h"
#include "events/magic_hat/magic_hat_module.h"

// One row of the ladder.
class MagicHatListItem final : public Component {
public:
    void UpdateMagicItem(int level) {
        LogHelp::LogDebug(LogLabel::MagicHat, "UpdateMagicItem Leve:{}", level);
        // Stored for InitMagicLevelBg, which compares it with the current level, so a new row must
        // pass through here first.
        _level = level;
        for (const Ref<Text> text : {_number->Get<Text>(), _greenNumber.Get()}) text->SetText(std::to_string(level));
        const int background =
            MagicHatHelper::ReturnRewardLevel(level == MagicHatModule::LastLevel ? level + 1 : level);
        _background->SetPicture("Magic/magichat_bg_10" + std::to_string(background));  // the last level has its own
    }
    void InitMagicHatLevelItem() {  // stops a running level-up animation
        KillTweens(_green.Get());
        _green->SetAlpha(1);
        _toGreen->SetOn(false);
        _pointTo->SetOn(false);
    }
    void InitMagicLevelBg(int current) {
        InitMagicHatLevelItem();
        // With current = 5, row 4 is green, row 5 shows its number and the frame, and row 6 shows
        // just its number.
        _green->SetOn(_level < current);
        _number->SetOn(_level >= current);
        _frame->SetOn(_level == current);
    }
    void ShowGreenBg() {
        _frame->SetOn(false);
        // The green background carries its own number, so the plain one is hidden to avoid showing
        // both.
        _number->SetOn(false);
        _green->SetOn(true);
        _green->SetAlpha(0);
        Fade(_green, 1, 0.2);
        Flash(_toGreen);
    }
    void ShowPointTo() {
        _frame->SetOn(true);
        Flash(_pointTo);
    }

private:
    void Flash(Ref<Node> effect) {
        effect->SetOn(true);
        // InitMagicHatLevelItem may switch the effect off sooner; doing it again here changes
        // nothing.
        Wait(effect, 0.5).Then([effect] { effect->SetOn(false); });
    }

    Part<Node> _number{this, "LevelNum"}, _green{this, "GreenBg"}, _frame{this, "Eff_bg_mask"};
    Part<Node> _toGreen{this, "Eff_ToGreen"}, _pointTo{this, "Eff_PointTo"};
    Part<Text> _greenNumber{this, "GreenBg/LevelNumGreen"};
    Part<Image> _background{this, "MagicLevelBg"};
    int _level = 0;
};

namespace {

const Registered<MagicLadder> MagicLadderClass("MagicLadder");
const Registered<MagicHatListItem> MagicHatListItemClass("MagicHatListItem");

constexpr int LastLevel = MagicHatModule::LastLevel;
constexpr int PointerLevels = 7, VisibleRows = 8;  // above level PointerLevels the list scrolls
constexpr float Step = 78, LastStep = 93, ListY = 1143, PointerY = 22.5f;
constexpr double MoveTime = 0.5;

int HiddenRows(int level) {  // number of rows scrolled out of view
    // Levels 1 to 7 give 0, level 9 gives 2 and level 30 gives 23. The clamp makes level 31,
    // reached after the last win, count as 30.
    return std::clamp(level, PointerLevels, LastLevel) - PointerLevels;
}

float SideOf(int pointer) {  // the steps get wider
    // From 88 at the first position to 118 at the seventh.
    return 88 + 5 * float(pointer - 1);
}

}  // namespace

Ref<Node> MagicLadder::Root(int level) const {
    // Levels outside the range give the nearest end row, so callers may ask for level + 1 at the
    // top.
    return node->Find("MagicRoot" + std::to_string(std::clamp(level, 1, LastLevel)));
}

Ref<MagicHatListItem> MagicLadder::Row(int level) {
    const Ref<Node> root = Root(level);
    // The row hangs under its root as the first child, so an empty root means that it has not been
    // made yet.
    if (root->ChildCount() == 0) {
        const Ref<Node> row = Assets::Make("PopView/MagicLevel", root);
        row->SetName("MagicLevel");
        row->Get<MagicHatListItem>()->UpdateMagicItem(level);
    }
    return root->Child(0)->Get<MagicHatListItem>();
}

void MagicLadder::LayOut(int level, int current) {
    const int hidden = HiddenRows(level), pointer = std::clamp(level, 1, PointerLevels);
    for (int row = 1; row <= LastLevel; row++) {
        // At level 10 three rows are hidden and rows 4 to 11 are on. At level 30 rows 24 to 30
        // remain, one fewer than the limit.
        Root(row)->SetOn(row > hidden && row <= hidden + VisibleRows);
        Row(row)->InitMagicLevelBg(current);  // all rows, since they scroll past when a round starts
    }
    const Ref<Node> left = fields.pointer->Find("Point1"), right = fields.pointer->Find("Point2");
    // A LevelUp may still be moving these nodes and would carry them away from the positions set
    // below.
    for (const Ref<Node>& moved : {Ref<Node>(node), fields.pointer, left, right}) KillTweens(moved);
    // At level 10 this gives 1143 - 3 * 78 = 909, while the pointer stays at its seventh position.
    node->SetY(ListY - Step * float(hidden));
    fields.pointer->SetY(PointerY + Step * float(pointer - 1));
    left->SetX(-SideOf(pointer));
    right->SetX(SideOf(pointer));
}

void MagicLadder::InitMagicHatLevelList(int level) {
    LogHelp::LogDebug(LogLabel::MagicHat, "InitMagicHatLevelList!!!!");
    LayOut(level, level);
}

void MagicLadder::ShowPreview() {
    // Scrolls to the last level but treats level 1 as current, so no row shows as passed.
    LayOut(LastLevel, 1);
}

void MagicLadder::LevelUp(int level) {
    Row(level - 1)->ShowGreenBg();
    if (level > LastLevel) return;
    const auto pointAtRow = [this, level] { Row(level)->ShowPointTo(); };
    if (HiddenRows(level) > 0) {
        // The start is calculated from the previous level, not read from the node, so a move that
        // was cut short does not shift later ones. For level 8 it is 1143, and the list moves to
        // 1065.
        const float from = ListY - Step * float(HiddenRows(level - 1));
        MoveY(node, from - (level == LastLevel ? LastStep : Step), MoveTime)
            .Then(this, pointAtRow)
            .Then(this, [this, level] { SplashMagicList(level); });
        return;
    }
    // Level 3 puts the pointer at 22.5 + 2 * 78 = 178.5, and its two side points spread to fit the
    // wider step.
    MoveY(fields.pointer, PointerY + Step * float(level - 1), MoveTime).Then(this, pointAtRow);
    MoveX(fields.pointer->Find("Point1"), -SideOf(level), MoveTime);
    MoveX(fields.pointer->Find("Point2"), SideOf(level), MoveTime);
}

void MagicLadder::SplashMagicList(int level) {
    // Runs after the move, so the row leaving the view stays visible while it scrolls. On reaching
    // level 8, row 1 goes off and row 9 comes on.
    Root(HiddenRows(level))->SetOn(false);
    Root(level + 1)->SetOn(true);
}
