// The level editor's brush (the ball or element being painted) and its palette.
#pragma once
#include <span>
#include <string>

#include "devtools/editor/edited_board.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/scroll.h"
#include "foundation/tables/global_config.h"

class BallBrush final : public Component {
public:
    static inline Ref<BallBrush> Instance;
    static constexpr int RandomBallId = GlobalConfig::RandomBallId;  // the last of the plain balls
    int GiftPoolIndex = 0;                                           // pool of newly painted gift balls
    bool Filling = false;                                            // a drag is painting

    void OnCreate() override { Instance = this; }
    int Id() const { return _id; }
    bool IsEmpty() const { return _id == NoBrushId; }
    void ChangeId(int id);
    void OnPanClicked();  // opens the brush's panel, or rotates a directional ball

private:
    void ShowTag();  // shows the name of the current gift pool
    void HideTag() { _tag->SetOn(false); }

    Part<Image> _icon{this, "Icon"};
    Part<Node> _tag{this, "Tag"};
    Part<Text> _tagLabel{this, "Tag/Label"};
    int _id = NoBrushId;
};

std::string PoolName(int pool);

enum class EditorViewType { Main, GiftBallPool };

class BrushView final : public Component {
public:
    static inline Ref<BrushView> Instance;

    void OnCreate() override { Instance = this; }
    void OnStart() override { InitAllBrush(); }
    void InitAllBrush();
    // Palettes of the individual panels. All but the launcher's select their first brush.
    void InitBulletBrush();
    void InitEditorPanelBall();
    void InitSpritePanelBall();
    void InitSkillBalls();
    bool IsMainEditor() const { return _viewType == EditorViewType::Main; }

    // Not called by the game
    void InitBossBrush();

private:
    void Fill(std::span<const int> ids);
    void FillAndSelect(std::span<const int> ids);
    void ClearAll();
    void NewBrush(int id);
    static void OnClickBinding(int id);

    Part<Node> _panel{this, "Scroll View/Viewport/Content"};
    Part<Scroll> _scroll{this, "Scroll View"};
    EditorViewType _viewType = EditorViewType::Main;
};
