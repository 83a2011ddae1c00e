// Level editor panel for the launcher's queue of balls.
#include "core/event_bus.h"
#include "core/log_help.h"
#include "devtools/editor/ball_brush.h"
#include "devtools/editor/ball_panel.h"
#include "devtools/editor/cell_helper.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "scenes/loading_mgr.h"

namespace {

// One ball of the launcher. Only plain balls can be painted on it.
class BulletEditor final : public Component {
public:
    int Id() const { return _id; }
    void SetBall(int id) {
        _id = id;
        CellHelper::SetCellSprite(id, *_ballImage);
    }
    void OnButtonClicked() {
        const int brush = BallBrush::Instance->Id();
        // Accepts 1 to RandomBallId. Any other brush leaves the ball alone and sends nothing.
        if (brush < 1 || brush > BallBrush::RandomBallId) return;
        SetBall(brush);
        EnumEventIntParam::Dispatch(EventDefine::EditorBallChange, 1);
    }

private:
    Part<Image> _ballImage{this, ""};
    int _id = 0;
};

// Entries and BallList are matched by position: child i shows BallList[i], and a click on it
// updates index i.
class BulletView final : public BallPanel {
public:
    void OnStart() override {
        _close->onClick.Add({this, &BulletView::CloseEditorPanel});
        Root().onBallCount.Add({this, &BulletView::ResetBall});
    }
    void OnEnable() override {
        BrushView::Instance->InitBulletBrush();
        ResetBall();
    }

private:
    // Runs at each opening and whenever the ball count changes. The old nodes must leave _list
    // first, or OnClickBinding would find the wrong child.
    void ResetBall() {
        ClearAll();
        InitBulletList();
    }
    void ClearAll() {
        for (const Ref<Node>& ball : _list->Children()) ball->Destroy();
    }
    void InitBulletList() {
        for (size_t i = 0; i < Root().BallNum(); i++) {
            const Ref<Node> ball = Node::Make(std::to_string(i), _list);
            // SetBall below draws on this Image, so it is added first.
            ball->Add<Image>();
            const Ref<Button> button = ball->Add<Button>();
            const Ref<BulletEditor> entry = ball->Add<BulletEditor>();
            entry->SetBall(Root().Config().BallList[i]);
            // The entry's own listener is added first because the second one reads the id it sets.
            // In the opposite order the level would receive the old ball.
            button->onClick.Add({&*entry, &BulletEditor::OnButtonClicked});
            button->onClick.Add({this, [this, i] { OnClickBinding(i); }});
        }
    }
    void OnClickBinding(size_t index) {
        LogHelp::LogDebug(LogLabel::Editor, "ball binding={}", index);
        // If the brush was refused, this writes the unchanged id back.
        Root().UpdateBullet(index, _list->Child(int(index))->Get<BulletEditor>()->Id());
    }
    void CloseEditorPanel() { LoadingMgr::LoadLevelEditor(); }

    Part<Node> _list{this, "BulletScroll/Viewport/Content"};
    Part<Button> _close{this, "Close"};
};
const Registered<BulletView> BulletViewClass("BulletView");

}  // namespace
