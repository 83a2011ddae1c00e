#include "events/magic_hat/magic_ladder.h"

#include <algorithm>

#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "events/magic_hat/magic_hat_module.h"

// One level.
class MagicHatListItem final : public Component {
public:
    void Show(int level, int current) {
        KillTweens(_green.Get());
        _green->SetOn(level < current);
        _green->SetAlpha(1);
        _number->SetOn(level >= current);
        _frame->SetOn(level == current);
        _toGreen->SetOn(false);
        _pointTo->SetOn(false);
    }
    void ShowGreenBg() {
        _frame->SetOn(false);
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
        Wait(effect, 0.5).Then([effect] { effect->SetOn(false); });
    }

    Part<Node> _number{this, "LevelNum"}, _green{this, "GreenBg"}, _frame{this, "Eff_bg_mask"};
    Part<Node> _toGreen{this, "Eff_ToGreen"}, _pointTo{this, "Eff_PointTo"};
};

namespace {

const Registered<MagicLadder> MagicLadderClass("MagicLadder");
const Registered<MagicHatListItem> MagicHatListItemClass("MagicHatListItem");

constexpr int LastLevel = MagicHatModule::LastLevel;
constexpr int PointerLevels = 7, Seen = 8;  // levels
constexpr float Step = 78, ListY = 1143, PointerY = 22.5f;
constexpr double MoveTime = 0.5;

int Below(int level) {  // so many levels are out of sight
    return std::clamp(level - PointerLevels, 0, LastLevel - PointerLevels);
}

float SideOf(int pointer) {  // the steps get wider
    return 88 + 5 * float(pointer - 1);
}

}  // namespace

Ref<MagicHatListItem> MagicLadder::Row(int level) const {
    return node->Find("MagicRoot" + std::to_string(level) + "/MagicLevel")->Get<MagicHatListItem>();
}

void MagicLadder::ShowRows(int level, int first, int last) {
    for (int row = 1; row <= LastLevel; row++) {
        const Ref<MagicHatListItem> item = Row(row);
        item->node->SetOn(row >= first && row <= last);
        item->Show(row, level);
    }
}

void MagicLadder::Place(float list, int pointer) {
    KillTweens(node);
    KillTweens(fields.pointer);
    node->SetY(list);
    fields.pointer->SetY(PointerY + Step * float(pointer - 1));
    fields.pointer->Find("Point1")->SetX(-SideOf(pointer));
    fields.pointer->Find("Point2")->SetX(SideOf(pointer));
}

void MagicLadder::ShowLevel(int level) {
    const int below = Below(level);
    ShowRows(level, below + 1, std::min(below + Seen, LastLevel));
    Place(ListY - Step * float(below), std::min(level, PointerLevels));
}

void MagicLadder::ShowTop() {
    ShowRows(0, LastLevel - PointerLevels + 1, LastLevel);
    Place(ListY - Step * float(Below(LastLevel)), PointerLevels);
}

void MagicLadder::LevelUp(int level) {
    Row(level - 1)->ShowGreenBg();
    if (level > LastLevel) return;
    const auto arrive = [this, level] {
        Row(level)->ShowPointTo();
        if (Below(level) == 0) return;
        Row(Below(level))->node->SetOn(false);
        if (level < LastLevel) Row(level + 1)->node->SetOn(true);
    };
    if (Below(level) > 0) {
        MoveY(node, ListY - Step * float(Below(level)), MoveTime).Then(this, arrive);
        return;
    }
    MoveY(fields.pointer, PointerY + Step * float(level - 1), MoveTime).Then(this, arrive);
    MoveX(fields.pointer->Find("Point1"), -SideOf(level), MoveTime);
    MoveX(fields.pointer->Find("Point2"), SideOf(level), MoveTime);
}
