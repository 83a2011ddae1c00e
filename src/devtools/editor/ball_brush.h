// What cells are painted with, and the palette from which it is taken.
#pragma once
#include <span>
#include <string>

#include "devtools/editor/edited_board.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/scroll.h"

class BallBrush final : public Component {
public:
    static inline Ref<BallBrush> Instance;
    static constexpr int RandomBallId = 5;  // the last of the plain balls
    int GiftPoolIndex = 0;                  // gifts that are painted now draw from this pool
    bool Filling = false;                   // a finger paints

    void OnCreate() override { Instance = this; }
    int Id() const { return _id; }
    bool IsEmpty() const { return _id == NoBrushId; }
    void ChangeId(int id);
    void OnPanClicked();  // opens the panel that belongs to it, or turns it

private:
    void ShowTag();  // names the pool of the gifts that are painted
    void HideTag() { _tag->SetOn(false); }

    Part<Image> _icon{this, "Icon"};
    Part<Node> _tag{this, "Tag"};
    Part<Text> _tagLabel{this, "Tag/Label"};
    int _id = NoBrushId;
};

std::string PoolName(int pool);

class BrushView final : public Component {
public:
    static inline Ref<BrushView> Instance;

    void OnCreate() override { Instance = this; }
    void OnStart() override { InitAllBrush(); }
    void InitAllBrush();
    // The palettes of the panels. All but the launcher's select their first brush.
    void InitBulletBrush();
    void InitBossBrush();
    void InitEditorPanelBall();
    void InitSpritePanelBall();
    void InitSkillBalls();
    bool IsMainEditor() const { return !_isForPools; }

private:
    void Fill(std::span<const int> ids);
    void FillAndSelect(std::span<const int> ids);
    void ClearAll();
    void NewBrush(int id);
    static void OnClickBinding(int id);

    Part<Node> _panel{this, "Scroll View/Viewport/Content"};
    Part<Scroll> _scroll{this, "Scroll View"};
    bool _isForPools = false;
};
