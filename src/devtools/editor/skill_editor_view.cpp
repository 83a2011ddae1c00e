// Level editor panel for the skills and items of a level, and for its boss.
#include "core/vl_string.h"
#include "devtools/editor/ball_brush.h"
#include "devtools/editor/ball_panel.h"
#include "devtools/editor/cell_editor.h"
#include "engine/scene/registered.h"
#include "engine/ui/toggle.h"

namespace {

class SkillEditorView final : public BallPanel {
public:
    void OnStart() override {
        // Binds "Toggle1" to "Toggle4" to the bits 1, 2, 4 and 8 of BaseSkill. The three item
        // toggles use PropSkill in the same way.
        BindBits("Toggle", 4, &LevelConf::BaseSkill);
        BindBits("PropToggle", 3, &LevelConf::PropSkill);
        _boosHpInput->onEndEdit.Add({this, &SkillEditorView::OnBossHpChange});
        StoreOn(EventDefine::EditorBossBallChange, [this] {
            // The whole line of boss balls is taken over on each change and saved at once.
            Root().UpdateConf([this](LevelConf& level) { level.BossBalls = _bossCellLine->GetSpriteBalls(); });
        });
    }
    void OnEnable() override {
        // Done each time the panel is enabled, so it shows the level's present values.
        InitBoosInfo();
        BrushView::Instance->InitEditorPanelBall();
    }

private:
    void InitBoosInfo() {
        const LevelConf& level = Root().Config();
        // With no boss health the field is not filled in.
        if (level.BossHp > 0) _boosHpInput->SetWords(std::to_string(level.BossHp));
        _bossCellLine->SetBalls(level.BossBalls);
    }
    void OnBossHpChange(const std::string& text) {
        Root().UpdateConf([&text](LevelConf& level) { level.BossHp = VLString::IntValue(text); });
    }
    // One toggle for each bit.
    template <class Bits>
    void BindBits(const std::string& name, int count, Bits LevelConf::*bits) {
        for (int i = 0; i < count; i++) {
            // The node names count from 1 while the bits count from 0.
            const Ref<Toggle> toggle = node->Find(name + std::to_string(i + 1))->Get<Toggle>();
            const int bit = 1 << i;
            // Set before the listener is added, so showing the stored bits doesn't save the level.
            toggle->SetOn(int(Root().Config().*bits) & bit);
            const auto select = [bits, bit](bool on) {
                Root().UpdateConf(
                    [=](LevelConf& level) { level.*bits = Bits((int(level.*bits) & ~bit) | (on ? bit : 0)); });
            };
            toggle->onChange.Add({this, select});
        }
    }

    Part<TextInput> _boosHpInput{this, "InputField"};
    Part<SpriteLineEditor> _bossCellLine{this, "BossBallLine"};
};
const Registered<SkillEditorView> SkillEditorViewClass("SkillEditorView");

}  // namespace
