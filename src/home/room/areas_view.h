// The page that lists all rooms, the latest on top. Each area has a light slot; only slots in sight hold a row.
#pragma once
#include "engine/scene/part.h"
#include "engine/ui/scroll.h"

class AreasView final : public Component {
public:
    struct Fields {
        std::string item;  // a template whose first child is a row
    } fields;

    void ResetShowItem();                  // scrolls to the room of a pending link, else to the player's own
    bool TreasureTipShowUpOrDown() const;  // true: there is room above the garden's entry

    void OnStart() override;

private:
    int GetMiddleIndex() const;
    void OnValueChanged(Point place);
    void CreateItem(Node& slot, int area);
    Ref<Node> MakeItem();
    Ref<Node> PopItem();
    void ItemRecycle(Ref<Node> row);

    Part<Scroll> _scroll{this, "ScrollView"};
    std::vector<Ref<Node>> _itemPool;
    int _areaCount = 0;  // 0 until it has started
};
