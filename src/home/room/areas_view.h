// The page that lists all rooms, the latest on top. Each area has an empty slot; visible slots get a row from a pool.
#pragma once
#include "engine/scene/part.h"
#include "engine/ui/scroll.h"

class AreasView final : public Component {
public:
    struct Fields {
        std::string item;  // a template whose first child is a row
    } fields;

    void ResetShowItem();                  // scrolls to a pending deep link's room, else the current one
    bool TreasureTipShowUpOrDown() const;  // true if the tooltip fits above the garden's row

    void OnStart() override;

private:
    int GetMiddleIndex() const;
    void OnValueChanged(Point position);
    void CreateItem(Node& slot, int area);
    Ref<Node> MakeItem();
    Ref<Node> PopItem();
    void ItemRecycle(Ref<Node> row);

    Part<Scroll> _scroll{this, "ScrollView"};
    std::vector<Ref<Node>> _itemPool;
    int _areaCount = 0;  // 0 before OnStart
};
