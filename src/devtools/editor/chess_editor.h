// The edited board, line by line, with its undo steps, preview and play test.
#pragma once
#include "devtools/editor/edited_board.h"
#include "engine/scene/part.h"

class ChessEditor final : public Component {
public:
    static inline Ref<ChessEditor> Instance;
    void OnCreate() override { Instance = this; }
    void OnStart() override;

    EditedBoard& Board() { return _board; }
    void SaveConf();  // after a change of the board: an undo step, a save, and the new picture
    void Show();
    void ScrollTo(float y);
    bool HasFlowers() const;

    // What the buttons around the board call.
    void ResetPubble();  // undo
    void PushLine();
    void PopLine();
    void FlowerInit();      // a new board of flowers, where they are the goal
    void ClickWatchBall();  // the preview: small and without what helps to edit
    void ExitPreview();
    void ScreenShot();
    void ClickPlayGame();

private:
    void InitAllBubble(const LevelConf& level);
    void AddLine();  // the view of one more line
    void SubLine(int index);
    void ResetIndex();  // each line's view shows the line at its position
    void AddPair(int start);
    void SubPair(int start);

    Part<Node> _group{this, "Group"}, _previewBg{this, "PreviewBg"}, _meshBg{this, "MeshBg"};
    EditedBoard _board;
    BoardHistory _backup;
};
