// What cells are painted with, and the palette from which it is taken.
#pragma once
#include <span>
#include <string>

#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"

class BallBrush final : public Component {
public:
    static inline Ref<BallBrush> Instance;
    int GiftPoolIndex = 0;  // gifts that are painted now draw from this pool
    bool Filling = false;   // a finger paints

    void OnCreate() override { Instance = this; }
    int Id() const { return _id; }
    void ChangeId(int id);
    void OnPanClicked();  // opens the panel that belongs to it, or turns it

private:
    Part<Image> _icon{this, "Icon"};
    Part<Node> _tag{this, "Tag"};
    Part<Text> _tagLabel{this, "Tag/Label"};
    int _id = -1;
};

std::string PoolName(int pool);

class BrushView final : public Component {
public:
    static inline Ref<BrushView> Instance;

    void OnCreate() override { Instance = this; }
    void OnStart() override { InitAllBrush(); }
    void InitAllBrush();
    // For a panel: these alone, and the first one is taken.
    void Init(std::span<const int> ids, bool isForPools = false);
    bool IsForPools() const { return _isForPools; }

private:
    void Fill(std::span<const int> ids);

    Part<Node> _panel{this, "Scroll View/Viewport/Content"};
    bool _isForPools = false;
};
