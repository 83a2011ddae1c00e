// Panels that choose balls: for the launcher, the boss, the fairies and the gifts. Each has a palette of its own.
#include <algorithm>
#include <charconv>

#include "board/ball_config.h"
#include "devtools/editor/ball_brush.h"
#include "devtools/editor/cell_editor.h"
#include "devtools/editor/cell_helper.h"
#include "devtools/editor/level_editor.h"
#include "engine/assets/assets.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "engine/ui/toggle.h"
#include "foundation/global_config.h"

namespace {

LevelConf& Conf() {
    return LevelEditor::Instance->conf;
}
void Save() {
    LevelEditor::Instance->Save();
}

class BallPanel : public Component {
public:
    void OnDisable() override {
        if (BrushView::Instance && BrushView::Instance->IsLive()) BrushView::Instance->InitAllBrush();
    }
};

// --- What is shot

class BulletView final : public BallPanel {
public:
    void OnStart() override {
        node->Find("Close")->Get<Button>()->onClick.Add({this, [this] { node->Parent()->SetOn(false); }});
        LevelEditor::Instance->onBallCount.Add({this, &BulletView::ResetBall});
    }
    void OnEnable() override {
        constexpr int Balls[] = {1, 2, 3, 4, BallConfig::DefaultBall};
        BrushView::Instance->Init(Balls);
        ResetBall();
    }

private:
    void ResetBall() {
        for (const Ref<Node>& ball : _list->Children()) ball->Destroy();
        for (size_t i = 0; i < Conf().BallList.size(); i++) {
            const Ref<Node> ball = Node::Make(std::to_string(i), _list);
            const Ref<Image> picture = ball->Add<Image>();
            CellHelper::SetCellSprite(Conf().BallList[i], *picture);
            ball->Add<Button>()->onClick.Add({this, [i, picture] {
                                                  const int id = BallBrush::Instance->Id();
                                                  if (id < 1 || id > BallConfig::DefaultBall) return;
                                                  CellHelper::SetCellSprite(id, *picture);
                                                  Conf().BallList[i] = id;
                                                  Save();
                                              }});
        }
    }
    Part<Node> _list{this, "BulletScroll/Viewport/Content"};
};

// --- Powers, helpers and the boss

class SkillEditorView final : public BallPanel {
public:
    void OnStart() override {
        Bind("Toggle", 4, Conf().BaseSkill);
        Bind("PropToggle", 3, Conf().PropSkill);
        _boosHpInput->onEndEdit.Add({this, [](const std::string& words) {
                                         int lives = 0;
                                         std::from_chars(words.data(), words.data() + words.size(), lives);
                                         Conf().BossHp = std::max(lives, 0);
                                         Save();
                                     }});
        _bossCellLine->onChange.Add({this, [this] {
                                         Conf().BossBalls = _bossCellLine->GetSpriteBalls();
                                         Save();
                                     }});
    }
    void OnEnable() override {
        constexpr int Balls[] = {11, 16, 17, 18, 19, 21, 1001, 1035, 37, 71, 1, 2, 3, 4, 5};
        BrushView::Instance->Init(Balls);
        if (Conf().BossHp > 0) _boosHpInput->SetWords(std::to_string(Conf().BossHp));
        _bossCellLine->SetBalls(Conf().BossBalls);
    }

private:
    // One toggle for each bit.
    template <class Bits>
    void Bind(const std::string& name, int count, Bits& bits) {
        for (int i = 0; i < count; i++) {
            const Ref<Toggle> toggle = node->Find(name + std::to_string(i + 1))->Get<Toggle>();
            const int bit = 1 << i;
            toggle->SetOn(int(bits) & bit);
            toggle->onChange.Add({this, [&bits, bit](bool on) {
                                      bits = Bits(on ? int(bits) | bit : int(bits) & ~bit);
                                      Save();
                                  }});
        }
    }
    Part<Input> _boosHpInput{this, "InputField"};
    Part<SpriteLineEditor> _bossCellLine{this, "BossBallLine"};
};

// --- What fairies aim at

class SpriteView final : public BallPanel {
public:
    void OnStart() override {
        node->Find("Close")->Get<Button>()->onClick.Add({this, &SpriteView::JudgeToClose});
        _spriteLine->onChange.Add({this, [this] {
                                       auto& ids = Conf().SpriteBallsId;
                                       ids = _spriteLine->GetSpriteBalls();
                                       auto& types = Conf().SpriteBallTypes;
                                       types.assign(_spriteLine->Count(), BubbleType::None);
                                       std::ranges::transform(ids, types.begin(), [](int id) {
                                           return BallConfMgr::Instance().GetBallType(id);
                                       });
                                       _tips->SetOn(false);
                                       LevelEditor::Instance->ChangeSpriteBtnState();
                                       Save();
                                   }});
    }
    void OnEnable() override {
        constexpr int Balls[] = {1,  6,  29,   11,   16,   20,   21, 22, 23, 24, 25, 33, 37, 38, 50,
                                 59, 64, 1001, 1003, 1006, 1035, 63, 68, 71, 72, 73, 74, 82, 83, 84};
        BrushView::Instance->Init(Balls);
        _spriteLine->SetBalls(Conf().SpriteBallsId);
    }

private:
    void JudgeToClose() {
        const bool isRight = LevelEditor::Instance->IsSpriteListRight();
        _tips->SetOn(!isRight);
        if (isRight) node->SetOn(false);
    }
    Part<SpriteLineEditor> _spriteLine{this, "SpriteBallLine"};
    Part<Node> _tips{this, "Tips"};
};

// --- What gifts hold, pool by pool

class BallPoolView final : public BallPanel {
public:
    struct Fields {
        std::string GroupTemplete;
    } fields;

    void OnStart() override {
        const auto bind = [this](const char* button, void (BallPoolView::*call)()) {
            node->Find(button)->Get<Button>()->onClick.Add({this, call});
        };
        bind("Close", &BallPoolView::Close);
        bind("AddGroup", &BallPoolView::AddPoolGroup);
        bind("DelGroup", &BallPoolView::DelPoolGroup);
        _line1->onChange.Add({this, &BallPoolView::TakeLines});
        _line2->onChange.Add({this, &BallPoolView::TakeLines});
    }
    void OnEnable() override {
        BrushView::Instance->Init(GlobalConfig::SkillBallIds, true);
        if (Pools().empty()) Pools().push_back(NewPool(0));
        UpdatePage();
    }

private:
    static std::vector<BallPoolConf>& Pools() { return Conf().GiftBallPools; }
    static int& Selected() { return BallBrush::Instance->GiftPoolIndex; }
    static BallPoolConf NewPool(int id) {
        return {id, {GlobalConfig::SkillBallIds.begin(), GlobalConfig::SkillBallIds.end()}, {}};
    }

    void UpdatePage() {
        Selected() = std::clamp(Selected(), 0, int(Pools().size()) - 1);
        for (const Ref<Node>& tab : _contentTF->Children()) tab->Destroy();
        for (int pool = 0; pool < int(Pools().size()); pool++) {
            const Ref<Node> tab = Assets::Make(fields.GroupTemplete, _contentTF);
            const Ref<Text> label = tab->GetBelow<Text>();
            label->fields.color = pool == Selected() ? Color{0, 1, 0} : Color();
            label->SetText(PoolName(pool));
            tab->Get<Button>()->onClick.Add({this, [this, pool] {
                                                 Selected() = pool;
                                                 UpdatePage();
                                             }});
        }
        const std::span<const int> ids = Pools()[size_t(Selected())].Ids;
        const size_t first = std::min(ids.size(), _line1->Count());
        _line1->SetBalls(ids.first(first));
        _line2->SetBalls(ids.subspan(first));
    }

    void TakeLines() {
        std::vector<int> ids = _line1->GetSpriteBalls();
        for (const int id : _line2->GetSpriteBalls()) ids.push_back(id);
        Pools()[size_t(Selected())].Ids = ids;
        Save();
    }

    void AddPoolGroup() {
        Selected() = int(Pools().size());
        Pools().push_back(NewPool(Selected()));
        UpdatePage();
        Save();
    }

    void DelPoolGroup() {
        if (Pools().size() < 2) return;
        Pools().erase(Pools().begin() + Selected());
        LevelEditor::Instance->board.ForgetPool(Selected());
        UpdatePage();
        LevelEditor::Instance->SaveBoard();
    }

    void Close() {
        const int selected = Selected();
        node->SetOn(false);
        Selected() = selected;  // for the gifts that are painted next
        BallBrush::Instance->ChangeId(GiftBallId);
        Save();
    }

    Part<SpriteLineEditor> _line1{this, "BallLine1"}, _line2{this, "BallLine2"};
    Part<Node> _contentTF{this, "Scroll View/Viewport/Content"};
};

const Registered<BulletView> BulletViewClass("BulletView");
const Registered<SkillEditorView> SkillEditorViewClass("SkillEditorView");
const Registered<SpriteView> SpriteViewClass("SpriteView");
const Registered<BallPoolView> BallPoolViewClass("BallPoolView");

}  // namespace
