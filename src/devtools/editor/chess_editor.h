// The edited board, line by line. It stands in the world: the right mouse button or a second finger moves the camera
// along it, everything else paints.
#pragma once
#include "engine/scene/part.h"
#include "engine/ui/pointer.h"

class ChessEditor final : public Component, public DragRole {
public:
    static inline Ref<ChessEditor> Instance;
    void OnCreate() override { Instance = this; }
    void OnStart() override;

    void Show();               // as the level is now
    void SetPreview(bool on);  // small and without what helps to edit
    bool IsInPreview() const { return _isInPreview; }
    bool HasFlowers() const;

    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

private:
    void ScrollTo(float y);

    Part<Node> _group{this, "Group"}, _previewBg{this, "PreviewBg"};
    bool _isInPreview = false, _draging = false;
};
